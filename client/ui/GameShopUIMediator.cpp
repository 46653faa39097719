/*
 * Turns events into calls on the menu and on the bar with the player's resources. Most listeners
 * look the view up when the event arrives and drop the event if it isn't there; nothing is queued.
 * Counts and Flies register the listeners that differ only in their event and currency. Views are
 * opened only by the four methods at the end.
 */
#include "client/ui/GameShopUIMediator.h"

#include "client/ui/GUIManager.h"
#include "client/ui/MenuUIView.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/TopSubUIView.h"

namespace game {

using Items = GameEventType::ItemChangeEvent;

void GameShopUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_SHOPSCENE, this, &GameShopUIMediator::ShowMainUI);
  events->AddListener(GameEventType::HIDEUI_SHOPSCENE, this, [] {
    if (auto* menu = GUIManager::Shown<MenuUIView>()) menu->hide();
  });
  events->AddListener(GameEventType::MAINUI_SHIFTOUT, this, [] {
    if (auto* menu = GUIManager::Shown<MenuUIView>()) menu->shiftOut();
  });
  events->AddListener(GameEventType::MAINUI_SHIFTIN, this, [] {
    if (auto* menu = GUIManager::Shown<MenuUIView>()) menu->shiftIn();
  });
  events->AddListener(GameEventType::SHOWUI_SHOWTOPINFOUI, this, &GameShopUIMediator::ShowTopPlayerInfo);
  events->AddListener(GameEventType::SHOWUI_SUBTOP, this, &GameShopUIMediator::showSubTop);
  events->AddListener(GameEventType::MenuEvent::SETTOPBTNSTATE, this, &GameShopUIMediator::setTopBtnState);

  auto refresh = [] {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->updateResUI();
  };
  events->AddListener(GameEventType::BagEvent::BAG_DATA_UPDATE, this, refresh);
  // This event carries a number that refresh has no use for, hence the wrapper.
  events->AddListener(GameEventType::BagEvent::BAG_RES_UPDATE, this, [refresh](int) { refresh(); });

  Counts(Items::GOLDNUM_ADD, TopPlayerInfoView::kGold);
  Counts(Items::GEMNUM_ADD, TopPlayerInfoView::kGem);
  Counts(Items::ENERGYNUM_ADD, TopPlayerInfoView::kEnergy);
  // Gains and losses can share one handler, because it shows the new amount and not the change.
  Counts(Items::ENERGYNUM_REDUCE, TopPlayerInfoView::kEnergy);
  Counts(Items::SELF_UNIONCOIN, TopPlayerInfoView::kSelfUnionCoin);
  Counts(Items::UNION_UNIONCOIN, TopPlayerInfoView::kUnionCoin);
  Counts(Items::ACTIVITY_WORKERGAME_COIN, TopPlayerInfoView::kWorkerGameCoin);
  events->AddListener(Items::ENERGYLIMITNUM_CHANGE, this, [] {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->updateEnergyLimitNum();
  });
  events->AddListener(GameEventType::USERDATA_EXPCHANGE, this, [](int64_t change) {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->showExpChange(change);
  });

  // Gold flies only while the bar is showing; the three below also reach a bar that exists but is
  // hidden.
  Flies(GameEventType::GOLD_FLY, &TopPlayerInfoView::AddFlyGold, true);
  Flies(GameEventType::ENERGY_FLY, &TopPlayerInfoView::AddFlyEnergy, false);
  Flies(GameEventType::UnionCoin_FLY, &TopPlayerInfoView::AddFlyUnionCoin, false);
  Flies(GameEventType::Activity_WorkerGameCoin_Fly, &TopPlayerInfoView::AddFlyActivityWorkerGameCoin, false);
  // Gems come with a single number, so they don't fit Flies, whose flights take change, old and
  // new amount. Like gold, they need a bar that is showing.
  events->AddListener(GameEventType::GEM_FLY, this, [](int64_t number) {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->AddFlyGem(number);
  });
}

// Finds the bar even while it isn't showing, which is why Flies checks isShowing itself. A bar
// without its contentPane counts as none.
TopPlayerInfoView* GameShopUIMediator::Bar() {
  auto* bar = GUIManager::GetWindow<TopPlayerInfoView>();
  return bar && bar->contentPane ? bar : nullptr;
}

// Passes on only the event's second number, the amount after the change. An event missed while the
// bar was away is therefore made good by the next one.
void GameShopUIMediator::Counts(std::string_view event, int itemType) {
  EventController::inst()->AddListener(event, this, [itemType](int64_t, int64_t now) {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->updateItemNum(now, itemType);
  });
}

void GameShopUIMediator::Flies(std::string_view event,
                               void (TopPlayerInfoView::*flight)(int64_t, int64_t, int64_t), bool onlyShown) {
  EventController::inst()->AddListener(event, this, [=, this](int64_t change, int64_t old, int64_t now) {
    TopPlayerInfoView* bar = Bar();
    if (bar && (bar->isShowing || !onlyShown)) (bar->*flight)(change, old, now);
  });
}

void GameShopUIMediator::ShowMainUI() { GUIManager::OpenView<MenuUIView>(); }

void GameShopUIMediator::ShowTopPlayerInfo() {
  // A bar that is already showing is left as it is.
  if (!GUIManager::Shown<TopPlayerInfoView>()) GUIManager::OpenView<TopPlayerInfoView>();
}

void GameShopUIMediator::showSubTop() {
  // While that flag is set the request is dropped, not postponed.
  if (!ReceiveAwardUIMediator::ismsguishow) GUIManager::OpenView<TopSubUIView>();
}

void GameShopUIMediator::setTopBtnState(TopPlayerShowType type) {
  // Stored before the bar is touched, so the new type is in place when shiftIn runs or the bar
  // opens.
  GUIManager::curLuaTopPlayerShowType = type;
  if (auto* bar = GUIManager::Shown<TopPlayerInfoView>())
    bar->shiftIn();
  else
    GUIManager::OpenView<TopPlayerInfoView>([](TopPlayerInfoView* opened) { opened->shiftIn(); });
}

}  // namespace game
