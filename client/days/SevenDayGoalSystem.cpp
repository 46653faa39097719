/*
 * Connects the events of the seven-day goals with their window, the server and the rest of the
 * game. AddListeners ties each event to a method: some open, hide or refresh the window, others
 * send a request. Paid rewards come back through the callbacks of SevenDayGoalDataProxy, which
 * announce them, so the request methods do not wait for a result. JumpPanelOperation goes the
 * other way and leads from a goal to the place where the player can work on it.
 */
#include "client/days/SevenDayGoalSystem.h"

#include "client/config/BuildingConfig.h"
#include "client/core/Tips.h"
#include "client/days/SevenDayGoalView.h"
#include "client/platform/PlatformManager.h"
#include "client/shop/OwnShopSystem.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Days = GameEventType::SevenDayGoalEvent;

static void AnnounceTogether(const std::vector<OneRewardItem>& rewards) {
  AnnouncePopUp(std::make_shared<Award_AboutCommon>(RewardsOf(rewards)));
}

void SevenDayGoalSystem::AddListeners() {
  BaseSystem::AddListeners();
  EventController* events = EventController::inst();
  events->AddListener(Days::SHOWUI_SEVENDAYUI, this, &SevenDayGoalSystem::showSevenDayUI);
  events->AddListener(Days::HIDEUI_SEVENDAYTUI, this, &SevenDayGoalSystem::hideSevenDayUI);
  events->AddListener(Days::REQUEST_SEVENDAYCHECK, this, &SevenDayGoalSystem::requestSevenDayCheck);
  events->AddListener(Days::REQUEST_SEVENDAYAWARD, this, &SevenDayGoalSystem::requestSevenDayAward);
  events->AddListener(Days::REQUEST_SEVENDAYLISTAWARD, this, &SevenDayGoalSystem::requestSevenDayListAward);
  events->AddListener(Days::RESPONSE_SEVENDAYUIREFRESH, this, &SevenDayGoalSystem::refreshSevenDayUI);
  events->AddListener(Days::JUMPTOOTHERPANEL, this, &SevenDayGoalSystem::JumpPanelOperation);
  events->AddListener(Days::SEVENDAY_JUMP, this, &SevenDayGoalSystem::sevenDayJump);
  SevenDayGoalDataProxy::inst()->onPass.Add(Stay(), [] { Tell("HideUI_SevenDayBuyPassUI"); });
  SevenDayGoalDataProxy::inst()->onGoalPaid.Add(Stay(), [](const std::vector<OneRewardItem>& rewards) {
    // Two or more rewards share one pop-up; a single one takes the ordinary announcement.
    rewards.size() > 1 ? AnnounceTogether(rewards) : AnnounceRewards(RewardsOf(rewards));
  });
  // A day's prize uses the shared pop-up even for a single reward, and is logged as an event
  // first.
  SevenDayGoalDataProxy::inst()->onDayPaid.Add(Stay(), [](const std::vector<OneRewardItem>& rewards) {
    LogGameEvent("Collect_7Day", "");
    AnnounceTogether(rewards);
  });
}

// ---- The window

void SevenDayGoalSystem::showSevenDayUI() { sevenDayView = GUIManager::OpenView<SevenDayGoalView>(); }

void SevenDayGoalSystem::hideSevenDayUI() { GUIManager::HideView<SevenDayGoalView>(); }

void SevenDayGoalSystem::refreshSevenDayUI() { FillShown(&SevenDayGoalView::RefreshData); }

void SevenDayGoalSystem::sevenDayJump(int goal) {
  // The view is handed to the callback, so the jump to the goal is made on the window that was
  // opened and not on an older reference.
  GUIManager::OpenView<SevenDayGoalView>([this, goal](SevenDayGoalView* view) {
    sevenDayView = view;
    view->JumpTarget(goal);
  });
}

// ---- The server

void SevenDayGoalSystem::requestSevenDayCheck() { Send(Request_Activity_SevenDayCheck()); }

void SevenDayGoalSystem::requestSevenDayAward(int goal) {
  SendOnce(this, Of(&Request_Activity_SevenDayReward::sevenDayTaskId, goal), goal);
}

void SevenDayGoalSystem::requestSevenDayListAward(int dayList) {
  SendOnce(this, Of(&Request_Activity_SevenDayListReward::sevenDayListId, dayList), dayList);
}

// ---- Where a goal is reached

void SevenDayGoalSystem::btn_expandOnClick() {
  // Without a shop system the tap has no effect.
  if (OwnShopSystem* shop = OwnShopSystem::inst()) shop->Expand();
}

void SevenDayGoalSystem::JumpPanelOperation(const std::shared_ptr<SevenDayGoalSingle>& goal) {
  using Type = SevenDayTaskType;
  using Events = GameEventType;
  // The kind of goal is read from its config row, so a goal without one leads nowhere.
  if (!goal || !goal->cfg) return;
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  switch (Type(goal->cfg->type)) {
    case Type::kEarnGold:
    case Type::kFurnitureLevel:
    case Type::kSell:
    case Type::kSurcharge:
    case Type::kDiscount:
    case Type::kBuyFromCustomers:
      // For these kinds no other window is opened; the seven-day window just makes way.
      return Trigger(Days::HIDEUI_SEVENDAYTUI);
    case Type::kMakeOfClass:
    case Type::kMake:
    case Type::kLearnDrawing:
    case Type::kMakeOfQuality:
    case Type::kMasterDrawing:
      return Open(Events::EquipEvent::EQUIP_PRODUCTION_SELECT, -1);
    case Type::kOwnFurniture:
      return Open(Events::SHOWUI_FURNITUREUI);
    case Type::kShopSize:
      return btn_expandOnClick();
    case Type::kJoinUnion:
      return Open(Events::UnionEvent::ENTER_UNIONSCENE);
    case Type::kScience:
      // Science and market share one event; the building id decides which of them is meant.
      return Open(Events::CityBuildingEvent::BUILDING_ONCLICK, int(CityBuildingId::ScienceLab));
    case Type::kMarketOffers:
      return Open(Events::CityBuildingEvent::BUILDING_ONCLICK, int(CityBuildingId::Market));
    case Type::kRecruitHeroes:
      // Set before the event goes out, so that whoever handles it already finds the new value.
      heroes.enterType = 0;
      return Open(Events::RoleEvent::ROLERECRUIT_SHOWUI);
    case Type::kHeroLevels:
      // Without heroes there is nothing to level, so the player is led to recruiting instead.
      return Open(heroes.HeroList.empty() ? Events::RoleEvent::ROLERECRUIT_SHOWUI
                                          : Events::RoleEvent::ROLE_SHOWUI);
    case Type::kRecruitHero:
      return Open(Events::RoleEvent::ROLERECRUIT_SHOWUI);
    case Type::kHeroesOfLevel:
      // The test also protects the next line, since front() must not be called on an empty list.
      // Otherwise the first hero in the list is opened, whatever his level.
      if (heroes.HeroList.empty()) return Open(Events::RoleEvent::ROLERECRUIT_SHOWUI);
      return Open(Events::RoleEvent::ROLEINFO_SHOWUI, heroes.HeroList.front()->uid);
    case Type::kExploreArea:
    case Type::kDefeatBoss:
    case Type::kExpeditions: {
      // An expedition needs a free slot. If there is none, the player gets a tip and stays where
      // he is; if there is one, its id is stored before the window opens.
      auto slot = ExploreDataProxy::inst()->GetFreeSlotData();
      if (!slot) return ShowTip("当前没有空余槽位");
      ExploreDataProxy::inst()->curSlotId = slot->slotId;
      return Open(Events::ExploreEvent::EXPLORE_SHOWUI);
    }
    case Type::kMakingSlots:
      return Open(Events::SHOWUI_BuyMakingSlot);
    // A kind that is not listed above does nothing.
    default:
      return;
  }
}

}  // namespace game
