#include "client/furniture/ExtensionSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/furniture/ExtensionViews.h"
#include "client/platform/PlatformManager.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {

using Events = GameEventType;

void ExtensionSystem::AddListeners() {
  auto* events = EventController::inst();
  events->AddListener(Events::SHOWUI_EXTENSIONPANEL, this,
                      [] { GUIManager::OpenView<ExtensionPanelView>(); });
  events->AddListener(Events::HIDEUI_EXTENSIONPANEL, this,
                      [] { GUIManager::HideView<ExtensionPanelView>(); });
  events->AddListener(Events::SHOWUI_EXTENDINGPANEL, this,
                      [] { GUIManager::OpenView<ExtendingPanelView>(); });
  events->AddListener(Events::SHOWUI_EXTENSIONFINISHPANEL, this,
                      [] { GUIManager::OpenView<ExtensionFinishView>(); });
  using Extension = Events::ExtensionEvent;
  events->AddListener(Extension::EXTENSION_POST_COINEXTENSION, this, [this] { SendExtension(false); });
  events->AddListener(Extension::EXTENSION_POST_DIAMEXTENSION, this, [this] { SendExtension(true); });
  events->AddListener(Extension::EXTENSION_POST_FINISHEXTENSION, this,
                      &ExtensionSystem::PostExtensionFinishRequest);

  auto failed = [] { Trigger(Events::SHOWUI_MSGBOX, LocalText("请求扩建失败！")); };
  OnReply(this, &ExtensionSystem::OnUpgrade, failed);
  OnReply(this, &ExtensionSystem::OnImmediately, failed);
  OnReply(this, &ExtensionSystem::OnFinish);
  OnReply(this, &ExtensionSystem::OnRefresh);
}

void ExtensionSystem::SendExtension(bool forGems) {
  SendOnce(this, Of(&Request_Design_ShopUpgrade::useGem, forGems));
}

void ExtensionSystem::PostExtensionFinishRequest() { SendOnce(this, Request_Design_ShopImmediately()); }

void ExtensionSystem::OnUpgrade(const Reply<Response_Design_ShopUpgrade>& reply) {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  if (!shop) return;
  if (shop->shopLevel < reply->shopData.shopLevel && reply->shopData.state == int(kItemState::Idle))
    return Grown(reply->shopData);
  ShopDataProxy::inst()->updateShopData(reply->shopData);
  GUIManager::HideView<ExtensionPanelView>();
}

void ExtensionSystem::OnImmediately(const Reply<Response_Design_ShopImmediately>& reply) {
  reply->errorCode ? TellRefusal(Refused(reply->errorCode)) : Grown(reply->shopData);
}

void ExtensionSystem::OnFinish(const Reply<Response_Design_ShopFinish>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  Grown(reply->shopData);
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->GoBack();
}

void ExtensionSystem::Grown(const ShopData& data) {
  if (data.shopLevel >= 2 && data.shopLevel <= 6) LogGameEvent(Concat("Expand_", data.shopLevel - 1));
  ShopDataProxy::inst()->updateShopData(data);
  GUIManager::HideView<ExtendingPanelView>();
  GUIManager::HideView<ExtensionPanelView>();
  Trigger(Events::SHOWUI_EXTENSIONFINISHPANEL);
}

void ExtensionSystem::OnRefresh(const Reply<Response_Design_ShopRefresh>& reply) {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (reply->errorCode || !shop) return;
  // Only scripts ask, whenever they like: the shop may have grown since it was last heard of.
  if (shop->shopLevel && shop->shopLevel < reply->shopData.shopLevel) return Grown(reply->shopData);
  shop->setShopData(reply->shopData);
  if (IndoorMap* map = IndoorMap::inst(); map && map->isSelfe) map->updateUpgradePop();
}

}  // namespace game
