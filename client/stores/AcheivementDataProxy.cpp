/*
 * Holds the player's goals and road stages as the server reports them, and tells windows, red dots
 * and the shopkeeper when they change. Init ties four replies to their handlers: three hand their
 * lists to UpdateAllData, the fourth updates goals one at a time, and then events and signals go
 * out. Records are shared pointers filled in place, so whoever holds one sees later news. A
 * refused reward sets isDoubtful_ and asks for a check; the next check without an error then
 * triggers ACHEIVEMENTSETDATA.
 */
#include "client/stores/AcheivementDataProxy.h"

#include <ranges>

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/MarketDataProxy.h"

namespace game {
namespace {

using GoalEvents = GameEventType::AcheivementEvent;
using GoalState = EAchievementState;

const AcheivementConfigData* GoalRow(int id) {
  const AcheivementConfigData* row = AcheivementConfigManager::inst()->GetConfig(id);
  if (!row) LogError("没有成就id是", id, "的数据");
  return row;
}

}  // namespace

// ---- Records

void AcheivementData::setData(const OneAchievement& record) {
  id = record.id;
  state = GoalState(record.states);
  process = record.process;
  const AcheivementConfigData* row = AcheivementConfigManager::inst()->GetConfig(id);
  // Without a row the id, state and process are already set, while texts, limit and reward keep
  // their former values.
  if (!row) return;
  name = row->name;
  desc = row->desc;
  group = row->group;
  limit = row->Limit();
  itemCfg = ItemconfigManager::inst()->GetConfig(row->reward_type);
  rewardNum = row->reward_num;
  rewardPoints = row->reward_points;
  atlas = row->atlas;
  icon = row->icon;
  condition_type = row->condition_type;
  condition_des = row->condition_des;
}

// false sorts before true, so Done comes first, then the others by rising state, and equal states
// by id: goal 9 in Done goes before goal 2 in Doing. The bool at the end turns into 1 or 0.
int AcheivementData::CompareTo(const AcheivementData& other) const {
  auto place = [](const AcheivementData& one) {
    return std::tuple(one.state != GoalState::Done, one.state, one.id);
  };
  return place(*this) < place(other) ? -1 : place(other) < place(*this);
}

void AcheivementRoadData::setData(const OneAchievementRoad& record) {
  id = record.achievementRoadId;
  state = EAchievementRoadRewardState(record.achievementRoadState);
  if (auto* row = AcheivementRoadConfigManager::inst()->GetConfig(id)) index = row->index;
}

// ---- The store

void AcheivementDataProxy::Init() {
  OnReply(this, &AcheivementDataProxy::GetAcheivementData);
  OnReply(this, &AcheivementDataProxy::GetAcheivementRewardData, [this] { Doubt(); });
  OnReply(this, &AcheivementDataProxy::GetAcheivementRoadAwardData, [this] { Doubt(); });
  OnReply(this, &AcheivementDataProxy::GetAcheivementChangeData);
  gameFacts.hasNewAchievement = [] { return inst()->NeedRedPoint(); };
  // Only a goal still in Doing holds gems back; one the server has not told of does not.
  marketFacts.mayUseGems = [] {
    auto goal = inst()->GetAcheivementDataById(int(WorldPar(Par::MarketGemsGoal)));
    return !goal || goal->state != GoalState::Doing;
  };
}

// With the goals gone, the next check counts none known before it, so the first fill for another
// player does not pass for newly opened goals.
void AcheivementDataProxy::Clear() {
  allAcheivementDic.clear();
  acheivementRoadDic.clear();
  isDoubtful_ = false;
}

bool AcheivementDataProxy::NeedRedPoint() const {
  return std::ranges::any_of(acheivementList(), [](auto& goal) { return goal->state == GoalState::Done; }) ||
         std::ranges::any_of(acheivementRoadDic, [](auto& stage) {
           return stage.second->state == EAchievementRoadRewardState::CanReward;
         });
}

AcheivementDataProxy::Goals AcheivementDataProxy::acheivementList() const {
  Goals list;
  for (auto& [group, goals] : allAcheivementDic) {
    bool isUnderWay = false;
    // Short-circuiting lets only a goal in Doing use up isUnderWay: Done, Doing, Doing in one
    // group yields the first two. Which Doing comes first follows the dictionary's order, not the
    // id.
    for (auto& [id, goal] : goals)
      if (goal->state >= GoalState::Done ||
          (goal->state == GoalState::Doing && !std::exchange(isUnderWay, true)))
        list.push_back(goal);
  }
  std::ranges::sort(list, [](auto& a, auto& b) { return a->CompareTo(*b) < 0; });
  return list;
}

AcheivementDataProxy::Stages AcheivementDataProxy::acheivementRoadList() const {
  auto all = std::views::values(acheivementRoadDic);
  return {all.begin(), all.end()};
}

std::shared_ptr<AcheivementData> AcheivementDataProxy::GetAcheivementDataById(int id) const {
  for (auto& [group, goals] : allAcheivementDic)
    if (auto found = goals.find(id); found != goals.end()) return found->second;
  return nullptr;
}
std::shared_ptr<AcheivementRoadData> AcheivementDataProxy::GetAcheivementRoadDataById(int id) const {
  auto found = acheivementRoadDic.find(id);
  return found == acheivementRoadDic.end() ? nullptr : found->second;
}

// ---- What the server tells

void AcheivementDataProxy::UpdateAllData(int roadId, int roadState, int roadPoint,
                                         const std::vector<OneAchievement>& goals,
                                         const std::vector<OneAchievementRoad>& stages) {
  achievementRoadId = roadId;
  achievementRoadState = EAchievementRoadState(roadState);
  achievementRoadPoint = roadPoint;
  // Adds or overwrites only: what a reply leaves out stays, so a handler may pass an empty list.
  for (const OneAchievement& goal : goals) UpdateAcheivementData(goal);
  for (const OneAchievementRoad& stage : stages) UpdateAcheivementRoadData(stage);
}

void AcheivementDataProxy::UpdateAcheivementData(const OneAchievement& record) {
  // The group, which is the outer key, comes from the row, so a goal without one cannot be filed
  // and is left out.
  const AcheivementConfigData* row = GoalRow(record.id);
  if (!row) return;
  auto& goal = allAcheivementDic[row->group][record.id];
  if (!goal) goal = std::make_shared<AcheivementData>();
  goal->setData(record);
}

void AcheivementDataProxy::UpdateAcheivementRoadData(const OneAchievementRoad& record) {
  auto& stage = acheivementRoadDic[record.achievementRoadId];
  if (!stage) stage = std::make_shared<AcheivementRoadData>();
  stage->setData(record);
}

void AcheivementDataProxy::JudgeShopkeeper() {
  Trigger(GameEventType::UpdateGameRedPoints);
  if (IsInShop() && gameFacts.isGuideOver()) Tell("SHOPKEEPER_ACHEIVEMENTREFRESH");
}

// Something that the window offers could not be taken: it shows how things stand as soon as that is known.
void AcheivementDataProxy::Doubt() {
  isDoubtful_ = true;
  Trigger(GoalEvents::REQUEST_ACHEIVEMENTCHECK);
}

void AcheivementDataProxy::GetAcheivementData(const Reply<Response_Achievement_Check>& reply) {
  if (reply->errorCode) return;
  // Counted before the update changes the store. Going from 5 listed to 6 triggers the event;
  // going from 0 does not, as that is the first fill. An error returns earlier and leaves
  // isDoubtful_ set for the next check.
  size_t known = acheivementList().size();
  UpdateAllData(reply->achievementRoadId, reply->achievementRoadState, reply->achievementRoadPoint,
                reply->achievementList, reply->achievementRoadList);
  // A new level has opened more of them, of which nothing else tells.
  bool hasMore = known && acheivementList().size() > known;
  // The exchange stands on the left so that the flag is reset even when hasMore is true as well.
  if (std::exchange(isDoubtful_, false) || hasMore) Trigger(GoalEvents::ACHEIVEMENTSETDATA);
  JudgeShopkeeper();
}

void AcheivementDataProxy::GetAcheivementRewardData(const Reply<Response_Achievement_Reward>& reply) {
  if (reply->errorCode) return Doubt();
  UpdateAllData(reply->achievementRoadId, reply->achievementRoadState, reply->achievementRoadPoint,
                reply->reward, reply->achievementRoadList);
  Trigger(GoalEvents::ACHEIVEMENTSETDATA);
  onReward.Fire(reply->rewardItemList);
  JudgeShopkeeper();
  PlatformManager* platform = PlatformManager::inst();
  if (platform && reply->achievementId == int(WorldPar(Par::RatingGoal))) platform->show5star();
}

void AcheivementDataProxy::GetAcheivementRoadAwardData(const Reply<Response_AchievementRoad_Reward>& reply) {
  if (reply->errorCode) return Doubt();
  UpdateAllData(reply->achievementRoadId, reply->achievementRoadState, reply->achievementRoadPoint, {},
                reply->achievementRoadList);
  Trigger(GoalEvents::ACHEIVEMENTSETDATA);
  onRoadReward.Fire(reply->rewardItemList);
  JudgeShopkeeper();
}

void AcheivementDataProxy::GetAcheivementChangeData(const Reply<Response_Achievement_Change>& reply) {
  if (reply->errorCode) return;
  for (const OneAchievementChange& change : reply->achievementChangeList) {
    auto known = GetAcheivementDataById(change.achievement.id);
    // Read before the update, since `known` points to the very object that UpdateAcheivementData
    // overwrites.
    bool wasDone = known && known->state >= EAchievementState::Done;
    UpdateAcheivementData(change.achievement);
    auto type = EAchievementChangeType(change.type);
    // Types beyond Change alter the store silently; Change itself triggers only the window's
    // event; the lower ones can also fire a signal.
    if (type > EAchievementChangeType::Change) continue;
    Trigger(GoalEvents::ACHEIVEMENTSETDATA);
    if (type == EAchievementChangeType::Change) continue;
    const AcheivementConfigData* row = GoalRow(change.achievement.id);
    if (!row) return;
    if (wasDone) continue;  // a server that has begun anew tells everything once
    // if_special 0 fires onDone, 1 fires onSpecialDone only in the shop, and other values fire
    // nothing, yet the red dots are refreshed in each case.
    if (!row->if_special)
      onDone.Fire(row->id);
    else if (row->if_special == 1 && IsInShop())
      onSpecialDone.Fire(row->id);
    JudgeShopkeeper();
  }
}

}  // namespace game
