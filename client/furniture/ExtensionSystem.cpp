/*
 * Turns events from the windows into requests to enlarge the shop, and the replies into new shop
 * data and window changes. Buying with gold and with gems share one request, and a running
 * expansion can be ended by another. When a reply shows that the shop has its new size, Grown
 * stores the data, closes the older windows and opens the final one; the handlers compare levels
 * before that, while the old level is still there.
 */
#include "client/furniture/ExtensionSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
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
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = ExtensionSystem;
  using Extension = Events::ExtensionEvent;
  on(Events::SHOWUI_EXTENSIONPANEL, &My::ShowExtensionPanel);
  on(Events::HIDEUI_EXTENSIONPANEL, &My::HideExtensionPanel);
  on(Extension::EXTENSION_POST_COINEXTENSION, &My::SendCoinExtension);
  on(Extension::EXTENSION_POST_DIAMEXTENSION, &My::SendDimoExtension);
  on(Events::SHOWUI_EXTENDINGPANEL, &My::ShowExtendingPanel);
  on(Events::SHOWUI_EXTENSIONFINISHPANEL, &My::ShowExtensionFinishPanel);
  on(Extension::EXTENSION_POST_FINISHEXTENSION, &My::PostExtensionFinishRequest);
  // The listeners above start requests; this adds the handlers for their replies.
  ExtensionCallbacks();
}

void ExtensionSystem::ExtensionCallbacks() {
  // Given to the two paid requests, so that a failed one shows a message box. Finish and refresh
  // are registered without it.
  auto failed = [] { Trigger(Events::SHOWUI_MSGBOX, LocalText("请求扩建失败！")); };
  OnReply(this, &ExtensionSystem::OnUpgrade, failed);
  OnReply(this, &ExtensionSystem::OnImmediately, failed);
  OnReply(this, &ExtensionSystem::OnFinish);
  OnReply(this, &ExtensionSystem::OnRefresh);
}

// ---- Windows

void ExtensionSystem::ShowExtensionPanel() { GUIManager::OpenView<ExtensionPanelView>(); }
void ExtensionSystem::HideExtensionPanel() { GUIManager::HideView<ExtensionPanelView>(); }
void ExtensionSystem::ShowExtendingPanel() { GUIManager::OpenView<ExtendingPanelView>(); }
void ExtensionSystem::hideExtendingPanel() { GUIManager::HideView<ExtendingPanelView>(); }
void ExtensionSystem::ShowExtensionFinishPanel() { GUIManager::OpenView<ExtensionFinishView>(); }

// ---- Requests

void ExtensionSystem::SendCoinExtension() { SendOnce(this, Of(&Request_Design_ShopUpgrade::useGem, 0)); }
// Same request as for gold, with useGem 1 instead of 0.
void ExtensionSystem::SendDimoExtension() { SendOnce(this, Of(&Request_Design_ShopUpgrade::useGem, 1)); }
void ExtensionSystem::PostExtensionFinishRequest() { SendOnce(this, Request_Design_ShopImmediately()); }

// ---- Replies

void ExtensionSystem::OnUpgrade(const Reply<Response_Design_ShopUpgrade>& reply) {
  auto& shop = ShopDataProxy::inst()->shopData;
  // A refusal leaves the shop data and the open window as they are.
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  int level = reply->shopData.shopLevel;
  // Reaching level 2 logs "Expand_1" and level 6 "Expand_5"; other levels are not logged.
  if (level >= 2 && level <= 6) LogGameEvent(Concat("Expand_", level - 1));
  if (!shop) return;
  // A higher level in an idle shop means that the work is already done. Otherwise it has just
  // begun, so the data is stored and the offer closed without the final window.
  if (shop->shopLevel < level && reply->shopData.state == int(kItemState::Idle))
    return Grown(reply->shopData);
  ShopDataProxy::inst()->updateShopData(reply->shopData);
  HideExtensionPanel();
}

void ExtensionSystem::OnImmediately(const Reply<Response_Design_ShopImmediately>& reply) {
  if (!reply->errorCode) return Grown(reply->shopData);
  Logger::Debug("Response_Design_ShopImmediately  errorcode = ", reply->errorCode);
  TellRefusal(Refused(reply->errorCode));
}

void ExtensionSystem::OnFinish(const Reply<Response_Design_ShopFinish>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  Grown(reply->shopData);
  // There may be no such camera, hence the test.
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->GoBack();
}

void ExtensionSystem::Grown(const ShopData& data) {
  // Comes first, because the final window reads the shop level as it is shown. Either of the two
  // older windows may be open, so both are closed.
  ShopDataProxy::inst()->updateShopData(data);
  hideExtendingPanel();
  HideExtensionPanel();
  Trigger(Events::SHOWUI_EXTENSIONFINISHPANEL);
}

void ExtensionSystem::OnRefresh(const Reply<Response_Design_ShopRefresh>& reply) {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (reply->errorCode || !shop) return;
  // Only scripts ask, whenever they like: the shop may have grown since it was last heard of.
  if (shop->shopLevel && shop->shopLevel < reply->shopData.shopLevel) return Grown(reply->shopData);
  // Also taken when the old level is 0: nothing was known before, so a first level of 3 is not
  // celebrated as growth.
  shop->setShopData(reply->shopData);
  if (IndoorMap* map = IndoorMap::inst(); map && map->isSelfe) map->updateUpgradePop();
}

}  // namespace game
