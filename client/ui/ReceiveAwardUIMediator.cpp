/*
 * Keeps pop-ups in a sorted queue and opens them one by one. A record comes in by AddReceive,
 * which asks the scripts for a turn; their answer, NEWITEM_MSG_REALY, starts the chain of nextmsg,
 * showUI and PopMsgView. From then on each GO_ON calls nextmsg again, until the queue is empty and
 * the turn goes back with EventSystem_EventEnd. ismsguishow tells whether the turn is held: while
 * it is set, new records just join the queue. PopMsgView sends a record to an event, a script or,
 * for a queueItem, to ReceiveAwardUIView.
 */
#include "client/ui/ReceiveAwardUIMediator.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/LuaManager.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIView.h"
#include "client/ui/Rewards.h"
#include "engine/reflect/Json.h"

namespace game {

using Kind = ReceiveInfoUIType;
using Receive = GameEventType::ReceiveEvent;

void AnnouncePopUp(const std::shared_ptr<PopUIInfoBase>& info) { Trigger(Receive::NEWITEM_MSG, info); }

void ReceiveAwardUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Receive::NEWITEM_MSG, this, &ReceiveAwardUIMediator::AddReceive);
  events->AddListener(Receive::NEWITEM_MSG_REALY, this, &ReceiveAwardUIMediator::addReceive_realy);
  events->AddListener(Receive::GO_ON, this, &ReceiveAwardUIMediator::nextmsg);
  events->AddListener(Receive::Equip_IMPROVING_QUALITY, this, &ReceiveAwardUIMediator::EquipImprovingQuality);
  User().onAward.Add(Stay(), [](const AccessoryData& award) { AnnounceAward(award); });
  OnReply(this, &ReceiveAwardUIMediator::OnEquipMakeImprove, [this] { nextmsg(); });
}

void ReceiveAwardUIMediator::ReInitSystem() {
  BaseSystem::ReInitSystem();
  // Left set, it would keep the next record from asking for a turn.
  ismsguishow = false;
  msgQueue.clear();
}

// Those that slide in at the edge keep nobody from anything.
bool ReceiveAwardUIMediator::IsToast() {
  return !msgQueue.empty() &&
         (msgQueue[0]->type == Kind::UnionTaskTip || msgQueue[0]->type == Kind::DailyTaskTip);
}

void ReceiveAwardUIMediator::AddReceive(const std::shared_ptr<PopUIInfoBase>& item) {
  msgQueue.push_back(item);
  // Higher extend first, then the smaller type; being stable, the sort leaves equals in order of
  // arrival. AdvacedEquip with extend 1 goes before a waiting LookBack with extend 0, though its
  // type is larger.
  std::ranges::stable_sort(msgQueue, [](auto& a, auto& b) {
    return a->extend != b->extend ? a->extend > b->extend : a->type < b->type;
  });
  if (!ismsguishow) AskForTurn(*item);
}

void ReceiveAwardUIMediator::AskForTurn(PopUIInfoBase& item) {
  // Cleared, or addReceive_realy would ignore the turn when it comes.
  ismsguishow = false;
  // The real class is written, not just the base: typeid names it and the cast to void* gives the
  // start of the whole object.
  Tell("EventSystem_AddEvent", std::string(Receive::NEWITEM_MSG_REALY),
       ToJsonText(*FindType(typeid(item))->type, dynamic_cast<void*>(&item)), 0);
}

// Several records may have asked before the first turn came: that one reaches them all.
void ReceiveAwardUIMediator::addReceive_realy(const std::string& jsonData) {
  if (ismsguishow) return;
  PopUIInfoBase asked;
  FromJson(ParseJson(jsonData, "pop-up"), asked);
  // A lone item opens at once; all else goes through nextmsg, which first closes an old award and
  // pauses.
  bool isOnlyItem = asked.type == Kind::GetItem && msgQueue.size() == 1;
  isOnlyItem ? showUI() : nextmsg();
}

void ReceiveAwardUIMediator::HideAward() {
  if (GUIManager::Shown<ReceiveAwardUIView>()) GUIManager::HideView<ReceiveAwardUIView>();
}

void ReceiveAwardUIMediator::nextmsg() {
  // Windows that others have opened say GO_ON too; an award that is still being read will do so itself.
  auto* award = GUIManager::Shown<ReceiveAwardUIView>();
  if (award && !award->IsAnswered()) return;
  HideAward();
  ismsguishow = !msgQueue.empty();
  if (!ismsguishow) return Tell("EventSystem_EventEnd");
  if (!IsToast()) FGUI::inst()->showGlobalMask(GUIManager::PauseSeconds());
  // A second GO_ON within the pause starts it over instead of opening two.
  Tween::Kill(this);
  Tween::Wait(this, GUIManager::PauseSeconds()).OnEnd(this, [this] { showUI(); });
}

void ReceiveAwardUIMediator::showUI() {
  ismsguishow = !msgQueue.empty();
  if (!IsToast()) FGUI::inst()->showGlobalMask(GUIManager::PauseSeconds());
  if (msgQueue.empty()) return HideAward();
  // What opened now would close before it has been read.
  if (gameFacts.isChangingState()) return AskForTurn(*msgQueue.front());
  // Taken out before it opens, for opening may call nextmsg at once, which must not meet the same
  // record again.
  auto next = msgQueue.front();
  msgQueue.erase(msgQueue.begin());
  PopMsgView(next);
}

// Only types listed here go by a route; the star effects and ExploreAward are handled before, and
// queueItem types are left for the view.
static const std::map<Kind, PopUpRoute> kRoutes{
    {Kind::LookBack, {.script = "Open_LookBackUI"}},
    {Kind::UnoinTaskResult, {GameEventType::UnionEvent::SHOWUI_UNIONTASKRESULT}},
    {Kind::BuyGoodsComplete, {.script = "ShowUI_MallBuyVipOtherComUI"}},
    {Kind::VipBuyComplete, {.script = "ShowUI_VipGetRewardUI"}},
    {Kind::CommonReward, {GameEventType::CommonEvent::COMMONREWARD_SETINFO}},
    {Kind::ShopperLvUp, {GameEventType::SHOWUI_PLAYERUPUI}},
    {Kind::ExploreEquipDamaged, {GameEventType::RoleEvent::SHOWUI_EQUIPDAMAGED}},
    {Kind::ExploreEquipDamagedInfo, {GameEventType::RoleEvent::SHOWUI_EQUIPDAMAGEDINFO}},
    {Kind::UnlockWorker, {GameEventType::WorkerCompEvent::Worker_UnLock}},
    {Kind::WorkerUp, {GameEventType::WorkerCompEvent::Worker_LevelChange}},
    {Kind::LuxuryUp, {.script = "ShowUI_LuxuryLevelUp"}},
    {Kind::GlobalBuff, {GameEventType::GlobalBuffEvent::GLOBALBUFF_SHOWUI_DETAIL}},
    {Kind::SpecialAchievement, {GameEventType::AcheivementEvent::SHOWUI_ACHEIVEMENTDONESPECIALUI}},
    {Kind::DirectPurchasePush, {.script = "ShowUI_GiftDetailUIByUid"}},
    {Kind::UnionTaskTip, {.script = "Show_UnionTaskTip"}},
    {Kind::DailyTaskTip, {.script = "Show_DailyTaskTip"}},
    {Kind::Hint, {.script = "QueueResp_ShowGameHintUI"}},
    {Kind::UnlockSystem, {.script = "ShowUI_SystemUnlock"}},
    {Kind::GuideTrigger, {.script = "StartGuideTrigger"}}};

// A server may bring scripts without this module: then each is told everything.
static bool IsHeard(const char* scriptEvent) {
  if (!LuaManager::GetLuaText("Events")) return true;
  // No clear answer counts as not heard, so the record is skipped, not waited for.
  return Script::Require("Events").Get("IsHeard")(scriptEvent).As<bool>().value_or(false);
}

bool PopUpRoute::IsServed() const {
  return script ? IsHeard(script) : EventController::inst()->ContainsEvent(event);
}

void ReceiveAwardUIMediator::PopMsgView(const std::shared_ptr<PopUIInfoBase>& info) {
  switch (info->type) {
    case Kind::ShopperLvUp:
      // Told in addition: the break leads on to the route of the same type below.
      Trigger(GameEventType::UIUnlock::SHOP_ONLVUP);
      break;
    case Kind::StarUpEffectTrigger_return:
    case Kind::StarUpEffectTrigger_double:
    case Kind::StarUpEffectTrigger_super:
      if (!IsHeard("ShowUI_EquipStarUpEffectTrigger")) return nextmsg();
      // These get the whole record, where a route would pass its number alone.
      return Tell("ShowUI_EquipStarUpEffectTrigger", std::dynamic_pointer_cast<Award_AboutVal>(info));
    case Kind::ExploreAward:
      if (!OpenExploreEndUI) return nextmsg();
      // The turn counts as over here, so that records coming meanwhile ask for their own.
      ismsguishow = false;
      return OpenExploreEndUI();
    default:
      break;
  }
  // What no feature shows yet must not keep the others waiting.
  if (auto route = kRoutes.find(info->type); route != kRoutes.end())
    return route->second.IsServed() ? info->Open(route->second) : nextmsg();
  auto item = std::dynamic_pointer_cast<queueItem>(info);
  if (!item) return nextmsg();
  receiveAwardUIView =
      GUIManager::OpenView<ReceiveAwardUIView>([item](ReceiveAwardUIView* view) { view->SetShowInfo(item); });
}

// ---- A better quality

void ReceiveAwardUIMediator::EquipImprovingQuality(const std::string& equipuid) {
  SendOnce(this, Of(&Request_Equip_MakeImprove::equipUid, equipuid), equipuid);
}

void ReceiveAwardUIMediator::OnEquipMakeImprove(const Reply<Response_Equip_MakeImprove>& reply) {
  if (reply->errorCode) {
    TellRefusal(Refused(reply->errorCode));
  } else {
    const BagEquip& better = reply->bagEquip;
    auto item = std::make_shared<queueItem>(Kind::AdvacedEquip, better.equipUid, better.equipId, 0, 1);
    // Puts it before waiting records with extend 0 and tells the view not to offer an improvement
    // again.
    item->extend = 1;
    EquipDataProxy::inst()->toequipUid = better.equipUid;
    AddReceive(item);
  }
  // Needed after a refusal too: the view says no GO_ON when it asks for an improvement.
  nextmsg();
}

}  // namespace game
