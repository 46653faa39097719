/*
 * Keeps the goals of the first seven days in step with the server and tells the windows about
 * them. The full check fills the map of days, while replies about rewards and changes patch single
 * goals or days in it; refused rewards lead to a new check. Goal objects are updated in place and
 * shared, so a goal that waits to be announced shows its latest state. Once every known day is
 * fully rewarded, this is also noted on the device, until news of a goal revokes it.
 */
#include "client/stores/SevenDayGoalDataProxy.h"

#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/Wording.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/messages/OfferKinds.h"
#include "client/net/Ask.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using Days = GameEventType::SevenDayGoalEvent;
using State = ESevenDayTaskState;
using Type = SevenDayTaskType;

bool HasPass() { return SevenDayGoalDataProxy::inst()->SevenDayFlag; }
// The user's id is part of the key, so accounts that share a device keep separate marks.
void KeepOver(bool isOver) { DeviceSettings().SetInt(gameFacts.userId() + "SevenDayState", isOver); }
// What was to be taken may be taken already: the window has to show how things stand.
void AskAnew() { Trigger(Days::REQUEST_SEVENDAYCHECK); }

// Goals of one state stand together, the first ones above.
int PlaceOf(State state) {
  if (state == State::CanReward) return -2;
  // With the pass, a goal whose first reward is taken still has another to give, so it ranks just
  // behind those at -2. Without the pass it falls back to its plain state number.
  if (state == State::Rewarded && HasPass()) return -1;
  return int(state);
}

}  // namespace

// ---- SevenDayGoalSingle

void SevenDayGoalSingle::setData(const OneDayTask& data) {
  id = data.id;
  process = data.param;
  limit = data.limit;
  rewardId1 = data.reward1Id;
  rewardId2 = data.reward2Id;
  rewardId3 = data.reward3Id;
  state = State(data.state);
  cfg = SevenDayTaskConfigManger::inst()->GetConfig(id);
}

int SevenDayGoalSingle::CompareTo(const SevenDayGoalSingle& other) const {
  // Within one state the lower id comes first. Between states the rank decides: goal 5 at
  // CanReward stands before goal 2 at Rewarded with the pass, as -2 - (-1) is -1.
  return state == other.state ? id - other.id : PlaceOf(state) - PlaceOf(other.state);
}

// ---- SevenDayGoalData

void SevenDayGoalData::setData(const SevenDayTask& data) {
  id = data.taskListId;
  listRewardId = data.taskListRewardId;
  listState = State(data.taskListState);
  // Goals are merged in, not replaced: one that the message leaves out stays as it was.
  for (const OneDayTask& goal : data.taskList) updateSingleData(goal);
  cfg = SevenDayAwardConfigManager::inst()->GetConfig(id);
}

void SevenDayGoalData::updateSingleData(const OneDayTask& data) {
  // Checked before the map is touched, since operator[] would leave an empty entry for a goal that
  // the tables lack.
  if (!SevenDayTaskConfigManger::inst()->GetConfig(data.id)) return;
  auto& goal = sevenDayDic[data.id];
  // An existing object is reused, so whoever holds a pointer to it, such as waitSingleData, sees
  // the new values.
  if (!goal) goal = std::make_shared<SevenDayGoalSingle>();
  goal->setData(data);
}

std::vector<std::shared_ptr<SevenDayGoalSingle>> SevenDayGoalData::sevenDayList() const {
  std::vector<std::shared_ptr<SevenDayGoalSingle>> list;
  for (auto& [goalId, goal] : sevenDayDic) list.push_back(goal);
  std::ranges::stable_sort(list, [](auto& a, auto& b) { return a->CompareTo(*b) < 0; });
  return list;
}

int SevenDayGoalData::GetCountByState(State state) const {
  return int(std::ranges::count_if(sevenDayDic, [=](auto& one) { return one.second->state == state; }));
}

std::shared_ptr<SevenDayGoalSingle> SevenDayGoalData::GetSingleDataById(int goal) const {
  auto found = sevenDayDic.find(goal);
  return found == sevenDayDic.end() ? nullptr : found->second;
}

// ---- SevenDayGoalDataProxy

void SevenDayGoalDataProxy::Init() {
  sevenDayDic.clear();
  OnReply(this, &SevenDayGoalDataProxy::GetSevenDayCheckData, AskAgain<Request_Activity_SevenDayCheck>());
  OnReply(this, &SevenDayGoalDataProxy::GetSevenDayReward, AskAnew);
  OnReply(this, &SevenDayGoalDataProxy::GetSevenDayListRewardData, AskAnew);
  OnReply(this, &SevenDayGoalDataProxy::GetSevenDayChange);
  OnReply(this, &SevenDayGoalDataProxy::GetSevenDayListChange);
}

void SevenDayGoalDataProxy::Clear() {
  // Only the memory is emptied; the mark that KeepOver stored on the device stays.
  sevenDayDic.clear();
  nextDay_.Clear();
  waitSingleData = nullptr;
  isAllOver = SevenDayFlag = false;
  curDay = 0;
  sevenDayPassPayProduct = {};
}

bool SevenDayGoalDataProxy::isShowRedPoint() {
  return std::ranges::any_of(sevenDayDic, [this](auto& one) {
    const SevenDayGoalData& day = *one.second;
    // A locked day shows no dot, whatever its goals say. With the pass, the day's great reward and
    // goals at Rewarded count as well: a day whose goals are all at Rewarded shows a dot to its
    // holder and none to others.
    if (day.listState == State::NotUnlock) return false;
    return day.GetCountByState(State::CanReward) > 0 ||
           (SevenDayFlag && (day.listState == State::CanReward || day.GetCountByState(State::Rewarded) > 0));
  });
}

std::shared_ptr<SevenDayGoalData> SevenDayGoalDataProxy::GetDataByDayIndex(int day) {
  // An empty map is only logged; the search still runs and gives null.
  if (sevenDayDic.empty()) LogError("七日目标的数据列表是空的");
  auto found = sevenDayDic.find(day);
  return found == sevenDayDic.end() ? nullptr : found->second;
}

std::string SevenDayGoalDataProxy::setTaskDescByType(const SevenDayGoalSingle& goal) {
  constexpr int kLastType = 30;
  // Goals without a row or with a type outside 1 to 30 get an empty text.
  if (!goal.cfg || goal.cfg->type < 1 || goal.cfg->type > kLastType) return "";
  auto number = [](const std::vector<int>& cell) { return cell.empty() ? 0 : cell[0]; };
  int first = number(goal.cfg->parameter_1), second = number(goal.cfg->parameter_2);
  // Fills the text with the name from a table row and the second parameter. A missing row leaves
  // the name empty instead of being dereferenced.
  auto about = [&](const auto* row, auto name, int count = 1) {
    return LocalText(goal.cfg->type_des, {row ? CountedName(row->*name, count) : "", Grouped(second)});
  };
  if (goal.cfg->type == kLastType) return LocalText(goal.cfg->type_des, {Grouped(first), Grouped(second)});
  switch (Type(goal.cfg->type)) {
    case Type::kMakeOfClass:
      return about(EquipConfigManager::inst()->GetEquipTypeByID(first), &EquipClassification::name, second);
    case Type::kLearnDrawing:
    case Type::kMasterDrawing:
      return about(EquipConfigManager::inst()->GetEquipDrawingsCfg(first), &EquipDrawingsConfig::name);
    case Type::kOwnFurniture:
      return about(FurnitureConfigManager::inst()->getConfig(first), &FurnitureConfig::name, second);
    case Type::kFurnitureLevel:
      return about(FurnitureConfigManager::inst()->getConfig(first), &FurnitureConfig::name);
    case Type::kBuildingLevel:
      return about(BuildingConfigManager::inst()->GetConfig(first), &BuildingConfig::name);
    case Type::kExploreArea:
      return about(ExploreInstanceConfigManager::inst()->GetConfigByGroupId(first),
                   &ExploreInstanceConfigData::instance_name);
    case Type::kJoinUnion:
    case Type::kRecruitHero:
    case Type::kDefeatBoss:
      return LocalText(goal.cfg->type_des);
    case Type::kMakeOfQuality:
    case Type::kHeroesOfLevel:
      return LocalText(goal.cfg->type_des, {Grouped(first), Grouped(second)});
    default:
      // Other types show the first parameter alone, shortened.
      return LocalText(goal.cfg->type_des, {AbbreviationUtility::AbbreviateNumber(first, 2)});
  }
}

// ---- Replies

void SevenDayGoalDataProxy::UpdateDicData(const SevenDayTask& data) {
  // The map is keyed by the day in the table, not by the id in the message. An unknown id is
  // dropped before operator[] could create an empty day.
  const SevenDayAwardConfigData* row = SevenDayAwardConfigManager::inst()->GetConfig(data.taskListId);
  if (!row) return;
  auto& day = sevenDayDic[row->day];
  if (!day) day = std::make_shared<SevenDayGoalData>();
  day->setData(data);
}

void SevenDayGoalDataProxy::UpdateDicData(const OneDayTask& data) {
  const SevenDayTaskConfigData* row = SevenDayTaskConfigManger::inst()->GetConfig(data.id);
  if (!row) return;
  auto& day = sevenDayDic[row->day];
  // A goal may arrive before its day. The day made here has a null cfg and a zero listState until
  // the whole day is sent.
  if (!day) day = std::make_shared<SevenDayGoalData>();
  day->updateSingleData(data);
}

void SevenDayGoalDataProxy::TellWindows() {
  Trigger(Days::RESPONSE_SEVENDAYUIREFRESH);
  Tell("RefreshUI_WelfareContent", EGiftPage::SevenDays);
}

void SevenDayGoalDataProxy::GetSevenDayCheckData(const Reply<Response_Activity_SevenDayCheck>& msg) {
  // The second pair of brackets runs the returned callback at once; what was known before stays
  // untouched.
  if (msg->errorCode) return AskAgain<Request_Activity_SevenDayCheck>(kAfterRefusal)();
  sevenDayPassPayProduct = msg->payProduct;
  SevenDayFlag = msg->sevenDayFlag == 1;
  for (const SevenDayTask& day : msg->sevenDayList) UpdateDicData(day);
  CalculateRefreshTime(msg->refreshTime);
  // A day that this client's tables lack may still hold something.
  if (msg->Has("sevenDayList") && sevenDayDic.size() >= msg->sevenDayList.size()) checkSevenDayIsAllOver();
  curDay = msg->nowDay;
  TellWindows();
}

// The device may sleep until the next day has come.
void SevenDayGoalDataProxy::CalculateRefreshTime(int refreshTime) {
  constexpr int kNever = 99999;
  if (refreshTime == kNever) {
    // This value brings no new countdown, but one that still runs is left to finish; only one that
    // has run out is cleared.
    if (!nextDay_.Left()) nextDay_.Clear();
    return;
  }
  nextDay_.Set(refreshTime);
  nextDay_.Then([] { Trigger(Days::REQUEST_SEVENDAYCHECK); });
}

void SevenDayGoalDataProxy::checkSevenDayIsAllOver() {
  // The test for emptiness is needed because all_of is true for an empty map. Rewarded is not
  // enough: each day must be at VIPRewarded. After a full check this is asked only if the map has
  // at least as many days as the message, so 7 sent and 6 known do not count as over.
  if (sevenDayDic.empty() || !std::ranges::all_of(sevenDayDic, [](auto& one) {
        return one.second->listState == State::VIPRewarded;
      }))
    return;
  isAllOver = true;
  KeepOver(true);
}

void SevenDayGoalDataProxy::GetSevenDayReward(const Reply<Response_Activity_SevenDayReward>& msg) {
  if (msg->errorCode) return AskAnew();
  UpdateDicData(msg->sevenDayTask);
  // The windows are refreshed from the new state before the listeners hear of the payment. They
  // are told even when the list of rewards is empty.
  TellWindows();
  if (msg->rewardItemList.empty()) LogError("没有给七日任务的奖励数据");
  onGoalPaid.Fire(msg->rewardItemList);
  checkSevenDayIsAllOver();
}

void SevenDayGoalDataProxy::GetSevenDayListRewardData(
    const Reply<Response_Activity_SevenDayListReward>& msg) {
  if (msg->errorCode) return AskAnew();
  UpdateDicData(msg->sevenDayInfo);
  TellWindows();
  onDayPaid.Fire(msg->rewardItemList);
  checkSevenDayIsAllOver();
}

void SevenDayGoalDataProxy::GetSevenDayChange(const Reply<Response_Activity_SevenDayChange>& msg) {
  if (msg->errorCode) return;
  SevenDayFlag = msg->sevenDayFlag == 1;
  if (SevenDayFlag) onPass.Fire();
  // There is news of them, so they are not over: a pass that was paid late still brings its rewards.
  if (std::exchange(isAllOver, false)) {
    // The exchange has already reset the flag, so this runs once per change back; the mark on the
    // device must follow it.
    KeepOver(false);
    AskAnew();
  }
  // Each turn of the loop overwrites both variables, so only the last goal of the message can be
  // announced.
  std::shared_ptr<SevenDayGoalSingle> last;
  bool wasBelowHalf = false;
  for (const OneDayTask& goal : msg->sevenDayTaskList) {
    const SevenDayTaskConfigData* row = SevenDayTaskConfigManger::inst()->GetConfig(goal.id);
    auto day = row ? sevenDayDic.find(row->day) : sevenDayDic.end();
    last = day == sevenDayDic.end() ? nullptr : day->second->GetSingleDataById(goal.id);
    // Goals of a locked day are updated but not announced.
    if (last && day->second->listState == State::NotUnlock) last = nullptr;
    // Must be read before the update, which changes the very object that `last` points to. The
    // widening keeps the doubling from overflowing.
    wasBelowHalf = last && 2 * int64_t(last->process) < last->limit;
    UpdateDicData(goal);
  }
  // Now `last` holds the new progress. With a limit of 10, going from 4 to 5 crosses the half: 8 <
  // 10 before, 10 >= 10 after. Going from 5 to 6 does not.
  bool hasCrossed = last && wasBelowHalf && 2 * int64_t(last->process) >= last->limit;
  if (last && (hasCrossed || last->state == State::CanReward)) Announce(last);
  TellWindows();
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

bool SevenDayGoalDataProxy::CanAnnounce() const {
  constexpr int kLastGroupOfBeginners = 9998;
  return gameFacts.isGuideOver() && IsOpen(Par::SevenDaysLevel) &&
         gameFacts.mainTaskGroup() > kLastGroupOfBeginners;
}

void SevenDayGoalDataProxy::Announce(const std::shared_ptr<SevenDayGoalSingle>& goal) {
  std::string window = HotfixBridge::inst()->GetCurrWindowViewID();
  // Without a known window, or before the guide is over, the news is dropped and not kept for
  // later.
  if (!gameFacts.isGuideOver() || window.empty()) return;
  // There is one place to wait, so a newer goal replaces an older one. On the main screen nothing
  // is stored: if CanAnnounce refuses there, the news is gone.
  if (window != "mainUI")
    waitSingleData = goal;
  else if (CanAnnounce())
    Trigger(Days::SEVENDAY_CONTENTCHANGE, goal);
}

void SevenDayGoalDataProxy::AnnounceWaiting() {
  // Asked before the waiting goal is taken out, so that it stays until it can be told.
  if (!CanAnnounce()) return;
  // The player may have taken its rewards meanwhile.
  auto goal = std::exchange(waitSingleData, nullptr);
  // The goal was emptied from its place either way; one whose state has moved beyond CanReward is
  // dropped in silence.
  if (goal && goal->state <= State::CanReward) Trigger(Days::SEVENDAY_CONTENTCHANGE, goal);
}

void SevenDayGoalDataProxy::GetSevenDayListChange(const Reply<Response_Activity_SevenDayListChange>& msg) {
  if (msg->errorCode) return;
  // Only the data and the windows follow here: this reply neither announces a goal nor tests
  // whether all is over.
  UpdateDicData(msg->sevenDayTaskList);
  TellWindows();
}

}  // namespace game
