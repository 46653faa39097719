/*
 * Joins the wardrobe's windows to the rest of the game through events. AddListeners ties the
 * store's answers about purchases to messages and further events, and ties the game's events to
 * the methods below, which open, refill or hide a view. Button states and finished purchases are
 * passed on to a view only while it is shown, so such an event is dropped when its window is
 * closed.
 */
#include "client/wardrobe/WardrobeSystem.h"

#include "client/core/EventController.h"
#include "client/core/Tips.h"
#include "client/ui/WindowEvents.h"

namespace game {

void WardrobeSystem::AddListeners() {
  using Events = GameEventType;
  EventController* events = EventController::inst();
  ShopkeeperDataProxy& store = *ShopkeeperDataProxy::inst();
  // One sold piece sends two events, and both come back to this system through the listeners
  // below: the buying window closes first, then the list hears that the purchase is complete.
  store.singleSold.Add(Stay(), [] {
    Trigger(Events::HIDEUI_SINGLEBUY);
    Trigger(Events::DressUpEvent::BUYSINGLEDRESS);
  });
  store.notSold.Add(Stay(), [] { ShowRefusal("交易失败 请重试"); });
  store.unanswered.Add(Stay(),
                       [](const std::string& text) { Trigger(Events::SHOWUI_MSGBOX, LocalText(text)); });
  events->AddListener(Events::ShopkeeperComEvent::INITCLOTHE, this, &WardrobeSystem::InitRoleClothe);
  events->AddListener(Events::SHOWUI_SHOPKEEPERPANEL, this, &WardrobeSystem::ShowShopkeeperPanelView);
  events->AddListener(Events::HIDEUI_SHOPKEEPERPANEL, this, &WardrobeSystem::HideShopkeeperPanelView);
  events->AddListener(Events::SHOWUI_SHOPKEEPERSUBPANEL, this, &WardrobeSystem::showSubShopkeeperUI);
  events->AddListener(Events::SETSPBTNSTATE, this, &WardrobeSystem::setSpBtnState);
  events->AddListener(Events::JUDGESHOPKEEPERDRESS, this, &WardrobeSystem::judgeShopkeeperDress);
  events->AddListener(Events::SHOWUI_SINGLEBUY, this, &WardrobeSystem::showSingleBuyUI);
  events->AddListener(Events::HIDEUI_SINGLEBUY, this, &WardrobeSystem::hideSingleBuyUI);
  events->AddListener(Events::DressUpEvent::BUYSINGLEDRESS, this, &WardrobeSystem::BuyDressComplete);
  events->AddListener(Events::SHOWUI_PROMPT, this, &WardrobeSystem::showPromptUI);
  events->AddListener(Events::HIDEUI_PROMPT, this, &WardrobeSystem::hidePromptUI);
}

void WardrobeSystem::InitRoleClothe() { ShopkeeperDataProxy::inst()->InitClotheOnRole(); }

// ---- The wardrobe

// Where it lies above the other windows it stays as it is.
void WardrobeSystem::ShowShopkeeperPanelView() {
  // The callback keeps the view in _shopkeeperPanel, which scripts read; the methods here ask
  // GUIManager for the shown view instead.
  GUIManager::RefillView<ShopkeeperPanelView>([this](ShopkeeperPanelView* view) { _shopkeeperPanel = view; });
}

void WardrobeSystem::HideShopkeeperPanelView() { GUIManager::HideView<ShopkeeperPanelView>(); }

void WardrobeSystem::setSpBtnState(bool state) {
  // True brings the finish button, false the buttons for a changed look.
  if (auto* view = GUIManager::Shown<ShopkeeperPanelView>()) view->ShowFinishBtnOrChangeBtn(state);
}

void WardrobeSystem::judgeShopkeeperDress(bool judge) { setSpBtnState(judge); }

// ---- Its list

void WardrobeSystem::showSubShopkeeperUI(PanelType type) {
  // OpenWith hands the type to setData, which picks the tabs for exterior or fashion.
  _subView = OpenWith(&ShopkeeperSubUIView::setData, type);
}

void WardrobeSystem::showSingleBuyUI(const std::shared_ptr<RoleSubTypeData>& piece) {
  _singleBuyView = OpenWith(&ShopkeeperSingleBuyView::setData, piece);
}

void WardrobeSystem::hideSingleBuyUI() { GUIManager::HideView<ShopkeeperSingleBuyView>(); }

void WardrobeSystem::BuyDressComplete() {
  if (auto* view = GUIManager::Shown<ShopkeeperSubUIView>()) view->BuyDressComplete();
}

// ---- What he has on, and does not own

void WardrobeSystem::showPromptUI() { GUIManager::OpenView<ShopkeeperPromptView>(); }

void WardrobeSystem::hidePromptUI() { GUIManager::HideView<ShopkeeperPromptView>(); }

}  // namespace game
