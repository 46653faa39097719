/*
 * Turns game events into calls on the main screen, the bar above it and a secondary top window.
 * AddListeners() ties each event to a handler, and most handlers just pass their arguments on to a
 * window looked up at that moment. The Ref members are set when a window is opened here but are
 * not used for these lookups, so an event works on the window that is there now and not on one
 * kept from before. Handlers for the bar differ in whether it must be shown: FillShown() and
 * Shown() are for a visible window, Bar() also reaches a hidden one.
 */
#include "client/menu/GameShopUIMediator.h"

#include "client/localisation/LanguageManager.h"
#include "client/menu/MenuUIView.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {

// Menu here is the group of menu events; further down the same name stands for MenuUIView. Each
// handler's parameters have to match what its event is triggered with.
void GameShopUIMediator::AddListeners() {
  using Events = GameEventType;
  using Items = Events::ItemChangeEvent;
  using Menu = Events::MenuEvent;
  using Self = GameShopUIMediator;
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOWUI_SHOPSCENE, this, &Self::ShowMainUI);
  events->AddListener(Events::HIDEUI_SHOPSCENE, this, &Self::HideMainUI);
  events->AddListener(Events::MAINUI_SHIFTOUT, this, &Self::MainUIShiftOut);
  events->AddListener(Events::MAINUI_SHIFTIN, this, &Self::MainUIShiftIn);
  events->AddListener(Events::REFRESH_MAINUI_ACTIVITYNAME, this, &Self::refreshMainUIActivityBtnName);
  events->AddListener(Events::SHOWUI_SHOWTOPINFOUI, this, &Self::ShowTopPlayerInfo);
  // Both bag events end in updateResUI(), the second by way of OnResItemChange(), which has the
  // item's id to drop.
  events->AddListener(Events::BagEvent::BAG_DATA_UPDATE, this, &Self::updateResUI);
  events->AddListener(Events::BagEvent::BAG_RES_UPDATE, this, &Self::OnResItemChange);
  events->AddListener(Events::ProductionEvent::UPDATEUI_EQUIP_MAKESLOT, this, &Self::updateEquipMakeSlots);
  events->AddListener(Events::ProductionEvent::UIHanlde_RefreshMakeBtnState, this,
                      &Self::updateEquipMakeBtnState);
  events->AddListener(Events::Activity_WorkerGameCoin_Fly, this, &Self::flyActivityWorkerGameCoin);
  events->AddListener(Events::UnionCoin_FLY, this, &Self::flyUnionCoin);
  events->AddListener(Events::ENERGY_FLY, this, &Self::flyEnergy);
  events->AddListener(Events::GOLD_FLY, this, &Self::flyGold);
  events->AddListener(Events::GEM_FLY, this, &Self::flyGem);
  events->AddListener(Events::MoneyBoxEvent::MONEYBOX_ONDATAUPDATE, this, &Self::updateMoneyBoxData);
  events->AddListener(Items::GOLDNUM_ADD, this, &Self::ChangeGoldNum);
  events->AddListener(Items::GEMNUM_ADD, this, &Self::ChangeGemNum);
  events->AddListener(Items::ENERGYNUM_ADD, this, &Self::ChangeEnergyNumIncrease);
  events->AddListener(Items::ENERGYNUM_REDUCE, this, &Self::ChangeEnergyNumReduce);
  events->AddListener(Items::ENERGYLIMITNUM_CHANGE, this, &Self::ChangeEnergyLimitNum);
  events->AddListener(Items::SELF_UNIONCOIN, this, &Self::ChangeSelfUnionCoinNum);
  events->AddListener(Items::UNION_UNIONCOIN, this, &Self::ChangeUnionCoinNum);
  events->AddListener(Items::ACTIVITY_WORKERGAME_COIN, this, &Self::ChangeActivityWorkerGameCoinNum);
  events->AddListener(Events::FurnitureDisplayEvent::ShelfChange_Equip_SFX, this, &Self::ShelfChangeEquipSFX);
  events->AddListener(Events::EquipEvent::SET_EQUIPFLY, this, &Self::SetEquipFly);
  events->AddListener(Events::EquipEvent::SET_GUIDETARGET, this, &Self::setGuideTarget);
  // Two events share this handler, so a change to it affects mail and tasks as well as the general
  // refresh.
  events->AddListener(Events::EmailEvent::SHOWUI_RefreshTaskRedPoint, this, &Self::refreshMainUIRedPoint);
  events->AddListener(Events::REFRESHMAINUIREDPOINT, this, &Self::refreshMainUIRedPoint);
  events->AddListener(Events::SHOWUI_SUBTOP, this, &Self::showSubTop);
  events->AddListener(Menu::REFRESHMAINUIPAYGIFTBTNS, this, &Self::refreshMainUIPayGiftBtns);
  events->AddListener(Menu::SETTOPBTNSTATE, this, &Self::setTopBtnState);
  events->AddListener(Menu::REFRESHONLINEREWARDBTNS, this, &Self::refreshMainUIOnlineBtns);
  events->AddListener(Menu::REFRESHREFUGEBTN, this, &Self::refreshRefugeBtn);
  events->AddListener(Menu::SETREFUGEBTNSTATE, this, &Self::setRefugeBtnState);
  events->AddListener(Events::USERDATA_EXPCHANGE, this, &Self::PlayerExpChange);
  events->AddListener(Menu::REFRESHLUXURYBTN, this, &Self::refreshLuxuryBtn);
}

// ---- The main screen

using Menu = MenuUIView;

// Opens without asking whether the screen is already shown, unlike ShowTopPlayerInfo().
// HideMainUI() leaves menuUIView as it is, so a set reference does not mean that the screen is
// visible.
void GameShopUIMediator::ShowMainUI() { menuUIView = GUIManager::OpenView<Menu>(); }
void GameShopUIMediator::HideMainUI() {
  if (auto* menu = GUIManager::Shown<Menu>()) menu->hide();
}
// Pairs with MainUIShiftIn(): true makes room, false takes it back. With no main screen shown both
// do nothing, and the request is not remembered for a screen opened later.
void GameShopUIMediator::MainUIShiftOut() {
  if (auto* menu = GUIManager::Shown<Menu>()) menu->MakeRoom(true);
}
void GameShopUIMediator::MainUIShiftIn() {
  if (auto* menu = GUIManager::Shown<Menu>()) menu->MakeRoom(false);
}
void GameShopUIMediator::updateEquipMakeSlots(ESlotAnimType animType) {
  FillShown(&Menu::updateMakeSlots, animType);
}
void GameShopUIMediator::updateEquipMakeBtnState() { FillShown(&Menu::RefreshMakeBtnState); }
void GameShopUIMediator::ShelfChangeEquipSFX(const ShelfChange_Equip_SFX_Data& data) {
  FillShown(&Menu::PlayEquipFly, data);
}
void GameShopUIMediator::SetEquipFly(int slotId, const std::string& equipUid, int toStoreBasket) {
  FillShown(&Menu::SetEquipFly, slotId, equipUid, toStoreBasket);
}
void GameShopUIMediator::setGuideTarget() { FillShown(&Menu::setTarget); }
void GameShopUIMediator::refreshMainUIRedPoint() { FillShown(&Menu::RefreshRedPoint); }
void GameShopUIMediator::refreshMainUIPayGiftBtns() { FillShown(&Menu::RefreshPayGiftBtns); }
void GameShopUIMediator::refreshMainUIOnlineBtns() { FillShown(&Menu::RefreshOnlineRewardBtns); }
void GameShopUIMediator::refreshRefugeBtn() { FillShown(&Menu::RefreshRefugeBtn); }
void GameShopUIMediator::setRefugeBtnState(bool state) { FillShown(&Menu::SetRefugeBtnState, state); }
void GameShopUIMediator::refreshLuxuryBtn() { FillShown(&Menu::RefreshLuxuryItem); }

// Keeps one language listener for each call with true and takes away the latest with false. If a
// second screen registers before the first is gone, the list grows to two and falls back to one,
// so renaming goes on for the screen that stays. A single flag would lose it.
void GameShopUIMediator::refreshMainUIActivityBtnName(bool isAddEvent) {
  auto& changed = LanguageManager::inst()->ChangeLangeuageEvent;
  if (isAddEvent) return renaming_.push_back(changed.Add(this, [this] { refreshActivityBtnNameByLua(); }));
  // A removal without a matching registration is ignored; back() on an empty vector would be
  // undefined.
  if (renaming_.empty()) return;
  // The listeners all do the same, so it does not matter that the latest is removed rather than
  // that of the screen which leaves. The id has to be used before pop_back() discards it.
  changed.Remove(renaming_.back());
  renaming_.pop_back();
}

// The scripts find this message by its text, so the name must stay the same on both sides.
void GameShopUIMediator::refreshActivityBtnNameByLua() { Tell("mainUI_refreshActivityBtnName"); }

// ---- The bar above it

using TopBar = TopPlayerInfoView;

// Asks for the window whether or not it is shown. The window can exist before its contentPane
// does, and then counts as missing, so callers need only one null check.
TopPlayerInfoView* GameShopUIMediator::Bar() {
  auto* bar = GUIManager::GetWindow<TopBar>();
  return bar && bar->contentPane ? bar : nullptr;
}

void GameShopUIMediator::ShowTopPlayerInfo() {
  // An open bar is left alone, so repeated events do not open it again.
  if (!GUIManager::Shown<TopBar>()) topPlayerInfoView = GUIManager::OpenView<TopBar>();
}

// The stack of windows says anew what it shows once it has opened.
void GameShopUIMediator::setTopBtnState(TopPlayerShowType type) {
  auto* bar = GUIManager::Shown<TopBar>();
  // type is not stored on this path; the bar is only opened, and relies on being told again.
  if (!bar) return void(topPlayerInfoView = GUIManager::OpenView<TopBar>());
  // shiftIn() is not given the type, so it has to be in the static field before the call.
  GUIManager::curLuaTopPlayerShowType = type;
  bar->shiftIn();
}

void GameShopUIMediator::showSubTop() {
  // While the award message is up the request is dropped, not postponed, and subTopView keeps its
  // former value.
  if (!ReceiveAwardUIMediator::ismsguishow) subTopView = GUIManager::OpenView<TopSubUIView>();
}

void GameShopUIMediator::updateResUI() { FillShown(&TopBar::updateResUI); }
// The id is ignored: whichever item changed, the bar refreshes its resources as a whole.
void GameShopUIMediator::OnResItemChange(int) { updateResUI(); }
void GameShopUIMediator::PlayerExpChange(int64_t addexp) { FillShown(&TopBar::showExpChange, addexp); }
void GameShopUIMediator::ChangeEnergyLimitNum() { FillShown(&TopBar::updateEnergyLimitNum); }

void GameShopUIMediator::updateMoneyBoxData() {
  auto* bar = Bar();
  // The bar need not be showing itself: the main screen or the shopper window being up is enough.
  // That is why Bar() is used here, as a lookup of shown windows would miss a hidden bar.
  if (bar && (bar->isShowing || GUIManager::Showing<Menu>() ||
              GUIManager::GetViewIsShowingByViewID(ViewPrefabName::ShopperUI)))
    bar->updateMoneyBoxData();
}

// ---- Its counters

void GameShopUIMediator::ChangeGoldNum(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kGold);
}
void GameShopUIMediator::ChangeGemNum(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kGem);
}
void GameShopUIMediator::ChangeEnergyNumIncrease(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kEnergy);
}
// Does the same as ChangeEnergyNumIncrease(); the direction lies in the values alone, such as 5 to
// 8 or 8 to 5.
void GameShopUIMediator::ChangeEnergyNumReduce(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kEnergy);
}
// The player's own coins and those of the union are separate counters with separate events, so the
// two constants must not be exchanged.
void GameShopUIMediator::ChangeSelfUnionCoinNum(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kSelfUnionCoin);
}
void GameShopUIMediator::ChangeUnionCoinNum(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kUnionCoin);
}
void GameShopUIMediator::ChangeActivityWorkerGameCoinNum(int64_t oldVal, int64_t newVal) {
  FillShown(&TopBar::updateItemNum, oldVal, newVal, TopBar::kWorkerGameCoin);
}

// ---- What flies to them. Some of it flies also while the bar is hidden.

void GameShopUIMediator::flyGold(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  FillShown(&TopBar::AddFlyGold, changeNum, oldNum, newNum);
}
void GameShopUIMediator::flyGem(int64_t number) { FillShown(&TopBar::AddFlyGem, number); }
void GameShopUIMediator::flyEnergy(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  // Reaches a hidden bar too, and does nothing if there is no bar with content yet. The same holds
  // for the two kinds of coin below.
  if (auto* bar = Bar()) bar->AddFlyEnergy(changeNum, oldNum, newNum);
}
void GameShopUIMediator::flyUnionCoin(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  if (auto* bar = Bar()) bar->AddFlyUnionCoin(changeNum, oldNum, newNum);
}
void GameShopUIMediator::flyActivityWorkerGameCoin(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  if (auto* bar = Bar()) bar->AddFlyActivityWorkerGameCoin(changeNum, oldNum, newNum);
}

}  // namespace game
