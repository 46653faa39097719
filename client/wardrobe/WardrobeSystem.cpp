#include "client/wardrobe/WardrobeSystem.h"

#include "client/core/EventController.h"
#include "client/core/Tips.h"
#include "client/ui/GUIManager.h"
#include "client/wardrobe/WardrobeViews.h"

namespace game {

void WardrobeSystem::AddListeners() {
  using Events = GameEventType;
  EventController* events = EventController::inst();
  ShopkeeperDataProxy& store = *ShopkeeperDataProxy::inst();
  store.singleSold.Add(this, [] {
    Trigger(Events::HIDEUI_SINGLEBUY);
    Trigger(Events::DressUpEvent::BUYSINGLEDRESS);
  });
  store.notSold.Add(this, [] { ShowRefusal("交易失败 请重试"); });
  store.unanswered.Add(this,
                       [](const std::string& text) { Trigger(Events::SHOWUI_MSGBOX, LocalText(text)); });
  events->AddListener(Events::ShopkeeperComEvent::INITCLOTHE, this, [] {
    ShopkeeperDataProxy::inst()->InitClotheOnRole();
    Send(Request_User_DressList());
  });
  events->AddListener(Events::SHOWUI_SHOPKEEPERPANEL, this, [] {
    GUIManager::OpenView<ShopkeeperPanelView>(
        [](ShopkeeperPanelView* view) { view->OpenList(PanelType::fashion); });
  });
  events->AddListener(Events::HIDEUI_SHOPKEEPERPANEL, this,
                      [] { GUIManager::HideView<ShopkeeperPanelView>(); });
  events->AddListener(Events::SHOWUI_SHOPKEEPERSUBPANEL, this, [](PanelType type) {
    GUIManager::OpenView<ShopkeeperSubUIView>([type](ShopkeeperSubUIView* view) { view->setData(type); });
  });
  events->AddListener(Events::SETSPBTNSTATE, this, [](bool isFinish) {
    if (auto* view = GUIManager::Shown<ShopkeeperPanelView>()) view->ShowFinishBtnOrChangeBtn(isFinish);
  });
  // Whoever closes the list leaves the wardrobe, unless he has something on that he may want to keep.
  events->AddListener(Events::JUDGESHOPKEEPERDRESS, this, [](bool isFinish) {
    auto* view = GUIManager::Shown<ShopkeeperPanelView>();
    if (view) isFinish ? view->hide() : view->ShowFinishBtnOrChangeBtn(false);
  });
  events->AddListener(Events::SHOWUI_SINGLEBUY, this, [](const std::shared_ptr<RoleSubTypeData>& piece) {
    GUIManager::OpenView<ShopkeeperSingleBuyView>(
        [piece](ShopkeeperSingleBuyView* view) { view->setData(piece); });
  });
  events->AddListener(Events::HIDEUI_SINGLEBUY, this,
                      [] { GUIManager::HideView<ShopkeeperSingleBuyView>(); });
  events->AddListener(Events::DressUpEvent::BUYSINGLEDRESS, this, [] {
    if (auto* view = GUIManager::Shown<ShopkeeperSubUIView>()) view->BuyDressComplete();
  });
  events->AddListener(Events::SHOWUI_PROMPT, this, [] { GUIManager::OpenView<ShopkeeperPromptView>(); });
  events->AddListener(Events::HIDEUI_PROMPT, this, [] { GUIManager::HideView<ShopkeeperPromptView>(); });
}

}  // namespace game
