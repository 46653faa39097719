#include "client/menu/GameShopUIMediator.h"

#include "client/menu/MenuUIView.h"
#include "client/menu/TopSubUIView.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Items = GameEventType::ItemChangeEvent;

void GameShopUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_SHOPSCENE, this, &GameShopUIMediator::ShowMainUI);
  events->AddListener(GameEventType::HIDEUI_SHOPSCENE, this, Hides<MenuUIView>());
  for (bool room : {true, false})
    events->AddListener(room ? GameEventType::MAINUI_SHIFTOUT : GameEventType::MAINUI_SHIFTIN, this, [room] {
      if (auto* menu = GUIManager::Shown<MenuUIView>()) menu->MakeRoom(room);
    });
  ToMenu(GameEventType::ProductionEvent::UPDATEUI_EQUIP_MAKESLOT, &MenuUIView::updateMakeSlots);
  ToMenu(GameEventType::ProductionEvent::UIHanlde_RefreshMakeBtnState, &MenuUIView::RefreshMakeBtnState);
  ToMenu(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip_SFX, &MenuUIView::PlayEquipFly);
  ToMenu(GameEventType::EquipEvent::SET_EQUIPFLY, &MenuUIView::SetEquipFly);
  ToMenu(GameEventType::EquipEvent::SET_GUIDETARGET, &MenuUIView::setTarget);
  ToMenu(GameEventType::EmailEvent::SHOWUI_RefreshTaskRedPoint, &MenuUIView::RefreshRedPoint);
  ToMenu(GameEventType::REFRESHMAINUIREDPOINT, &MenuUIView::RefreshRedPoint);
  ToMenu(GameEventType::GlobalBuffEvent::GLOBALBUFF_REFRESHUI_BUFFITEM, &MenuUIView::RefreshGlobalBuff);
  ToMenu(GameEventType::MenuEvent::REFRESHMAINUIPAYGIFTBTNS, &MenuUIView::RefreshPayGiftBtns);
  ToMenu(GameEventType::MenuEvent::REFRESHONLINEREWARDBTNS, &MenuUIView::RefreshOnlineRewardBtns);
  ToMenu(GameEventType::MenuEvent::REFRESHREFUGEBTN, &MenuUIView::RefreshRefugeBtn);
  ToMenu(GameEventType::MenuEvent::SETREFUGEBTNSTATE, &MenuUIView::SetRefugeBtnState);
  ToMenu(GameEventType::MenuEvent::REFRESHLUXURYBTN, &MenuUIView::RefreshLuxuryItem);
  events->AddListener(GameEventType::SHOWUI_SHOWTOPINFOUI, this, &GameShopUIMediator::ShowTopPlayerInfo);
  events->AddListener(GameEventType::SHOWUI_SUBTOP, this, &GameShopUIMediator::showSubTop);
  events->AddListener(GameEventType::MenuEvent::SETTOPBTNSTATE, this, &GameShopUIMediator::setTopBtnState);

  auto refresh = [] {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->updateResUI();
  };
  events->AddListener(GameEventType::BagEvent::BAG_DATA_UPDATE, this, refresh);
  events->AddListener(GameEventType::BagEvent::BAG_RES_UPDATE, this, [refresh](int) { refresh(); });

  events->AddListener(GameEventType::MoneyBoxEvent::MONEYBOX_ONDATAUPDATE, this, [this] {
    if (auto* bar = Bar()) bar->updateMoneyBoxData();
  });

  Counts(Items::GOLDNUM_ADD, TopPlayerInfoView::kGold);
  Counts(Items::GEMNUM_ADD, TopPlayerInfoView::kGem);
  Counts(Items::ENERGYNUM_ADD, TopPlayerInfoView::kEnergy);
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

  Flies(GameEventType::GOLD_FLY, &TopPlayerInfoView::AddFlyGold, true);
  Flies(GameEventType::ENERGY_FLY, &TopPlayerInfoView::AddFlyEnergy, false);
  Flies(GameEventType::UnionCoin_FLY, &TopPlayerInfoView::AddFlyUnionCoin, false);
  Flies(GameEventType::Activity_WorkerGameCoin_Fly, &TopPlayerInfoView::AddFlyActivityWorkerGameCoin, false);
  events->AddListener(GameEventType::GEM_FLY, this, [](int64_t number) {
    if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->AddFlyGem(number);
  });
}

TopPlayerInfoView* GameShopUIMediator::Bar() {
  auto* bar = GUIManager::GetWindow<TopPlayerInfoView>();
  return bar && bar->contentPane ? bar : nullptr;
}

template <class... Args>
void GameShopUIMediator::ToMenu(std::string_view event, void (MenuUIView::*operation)(Args...)) {
  EventController::inst()->AddListener(event, this, [operation](std::decay_t<Args>... args) {
    if (auto* menu = GUIManager::Shown<MenuUIView>()) (menu->*operation)(args...);
  });
}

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
  if (!GUIManager::Shown<TopPlayerInfoView>()) GUIManager::OpenView<TopPlayerInfoView>();
}

// Not above news that have a window; those that only slide by keep nobody from it.
void GameShopUIMediator::showSubTop() {
  uiWindow* window = GUIManager::CurrWindow();
  bool isReading = ReceiveAwardUIMediator::ismsguishow && window && !GUIManager::IsPlace(*window);
  if (!isReading) GUIManager::OpenView<TopSubUIView>();
}

void GameShopUIMediator::setTopBtnState(TopPlayerShowType type) {
  GUIManager::curLuaTopPlayerShowType = type;
  if (auto* bar = GUIManager::Shown<TopPlayerInfoView>())
    bar->shiftIn();
  else
    GUIManager::OpenView<TopPlayerInfoView>([](TopPlayerInfoView* opened) { opened->shiftIn(); });
}

}  // namespace game
