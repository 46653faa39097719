// Achievements, and the road that their points lead along. What players do is counted for good, so only what they have
// taken is kept; all else follows from that.
#include "server/Achievements.h"

#include "client/messages/AchievementMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Turn.h"
#include "server/Workers.h"

namespace server {

// The group alone picks the source: a value in the player's data or a count of his deeds. Goals of
// one group thus show the same progress, but for UnlockWorker, which also goes by
// `condition_type`.
int64_t ProgressOf(const Player& player, const AcheivementConfigData& goal) {
  using Type = EAchievementType;
  constexpr int kSSR = 4;
  auto times = [&](Deed deed, int of = 0) { return TimesDone(player, deed, of); };
  switch (Type(goal.group)) {
    case Type::BaseLevel:
      return player.data.level;
    case Type::SellItem:
      return times(Deed::kSell);
    case Type::MakeItem:
      return times(Deed::kMake);
    case Type::DungeonClear:
      return times(Deed::kExplore);
    case Type::HelpNum:
      return player.data.unionHelpCount;
    case Type::SellAmountNumOnce:
      return times(Deed::kBestDeal);
    case Type::GachaRankHero:
      return times(Deed::kHireHero, kSSR);
    case Type::GachaNum:
      return times(Deed::kTurnWheel);
    case Type::HeroLevel:
      return HighestDone(player, Deed::kRaiseHero);
    case Type::HeroChangeJob:
      return times(Deed::kChangeProfession);
    case Type::UnlockWorker:
      return FindWorker(player, goal.condition_type) ? 1 : 0;
    case Type::DungeonDropRes:
      return times(Deed::kBring);
    case Type::DefeatDungeonBoss:
      return times(Deed::kBeatBoss);
    case Type::ItemStarRaise:
      return times(Deed::kAddStar);
    case Type::MasterNum:
      return player.data.masterCount;
    case Type::ShopLevel:
      return player.shop.shopLevel;
    case Type::TreasureChestOpened:
      return times(Deed::kOpenBox);
    case Type::EarnGoldNum:
      return times(Deed::kEarn);
    case Type::BuildCost:
      return times(Deed::kInvest);
    default:
      return 0;  // nothing in the table asks for it
  }
}

namespace {

using State = EAchievementState;
using Stage = EAchievementRoadRewardState;

// The order decides. What was taken stays Rewarded, even if the table asks for more later. A
// player under `unlock_num` gets NotDoable though his deeds may already suffice, so on reaching
// that level a goal can turn Done at once.
State StateOf(const Player& player, const AcheivementConfigData& goal) {
  if (std::ranges::count(player.achievements, goal.id)) return State::Rewarded;
  if (player.data.level < goal.unlock_num) return State::NotDoable;
  return HasReached(player, goal) ? State::Done : State::Doing;
}

OneAchievement Show(const Player& player, const AcheivementConfigData& goal) {
  return {goal.id, int(StateOf(player, goal)), ProgressOf(player, goal)};
}

// Points are compared, not spent: with 50 of them the stages at 20 and at 50 can both be claimed.
Stage StateOf(const Player& player, const AcheivementRoadConfigData& stage, int points) {
  if (std::ranges::count(player.roadStages, stage.id)) return Stage::Rewarded;
  return points >= stage.need_point ? Stage::CanReward : Stage::Disable;
}

// Summed anew from the goals that he has taken, so the points follow the table when it changes; a
// goal that is no longer in it adds nothing.
int PointsOf(const Player& player, const Rules& rules) {
  int points = 0;
  for (int id : player.achievements)
    if (const AcheivementConfigData* goal = rules.achievements.Find(id)) points += goal->reward_points;
  return points;
}

// What all answers tell of the road.
template <class Reply>
Reply ShowRoad(const Player& player, const Rules& rules) {
  Reply reply;
  int points = reply.achievementRoadPoint = PointsOf(player, rules);
  // Counts stages by state; asking for a state that no stage has gives 0. One reward to fetch
  // outweighs everything, then one out of reach, and Finish is left when all are taken or the road
  // is empty.
  std::map<Stage, int> stages;
  for (const AcheivementRoadConfigData* stage : rules.road.All()) {
    Stage state = StateOf(player, *stage, points);
    ++stages[state];
    reply.achievementRoadList.push_back({stage->id, int(state)});
  }
  using Road = EAchievementRoadState;
  reply.achievementRoadState = int(stages[Stage::CanReward] ? Road::CheckReward
                                   : stages[Stage::Disable] ? Road::Disable
                                                            : Road::Finish);
  // The one that he is on his way to; at the end he stays there.
  const AcheivementRoadConfigData* next =
      rules.road.First([=](auto& stage) { return stage.need_point > points; });
  // With stages at 10, 20 and 30 and 20 points the search gives 30, the first beyond; with 30
  // points it gives null and the last stage is shown. This and LengthOf need the table in rising
  // order of `need_point`.
  if (!next && !rules.road.All().empty()) next = rules.road.All().back();
  reply.achievementRoadId = next ? next->id : 0;
  return reply;
}

int LengthOf(const Rules& rules) {
  return rules.road.All().empty() ? 0 : rules.road.All().back()->need_point;
}

// A window that is open already hears only of changes: those that it shows come first.
Response_Achievement_Check ListAll(Turn& turn, const Request_Achievement_Check&) {
  const Player& player = turn.Me();
  auto reply = ShowRoad<Response_Achievement_Check>(player, turn.rules);
  reply.achievementRoadPointLimit = LengthOf(turn.rules);
  Response_Achievement_Change progress;
  // The first goal in Doing claims its group, even with no progress yet, so later ones of the
  // group are not pushed. The insert runs only for Doing, so goals that are taken, done or locked
  // do not use the group up.
  std::set<int> groups;
  for (const AcheivementConfigData* goal : turn.rules.achievements.All()) {
    reply.achievementList.push_back(Show(player, *goal));
    const OneAchievement& shown = reply.achievementList.back();
    if (shown.states == int(State::Doing) && groups.insert(goal->group).second && shown.process > 0)
      progress.achievementChangeList.push_back({int(EAchievementChangeType::Change), shown, shown.process});
  }
  if (!progress.achievementChangeList.empty()) turn.Push(progress);
  return reply;
}

Response_Achievement_Reward Claim(Turn& turn, const Request_Achievement_Reward& request) {
  const AcheivementConfigData* goal = turn.rules.achievements.Find(request.achievementId);
  // Asked before anything changes. A second claim finds the id in `achievements`, so the state is
  // Rewarded and it is refused, as is an unknown id.
  Demand(goal && StateOf(turn.Me(), *goal) == State::Done, Refused::kNotNow);
  Player& player = turn.Change();
  player.achievements.push_back(goal->id);
  turn.reason = EItemLogReason::Achievement;
  OneRewardItem reward = Give(player, goal->reward_type, goal->reward_num, turn.rules);
  // Built after the id was added, so the points include this goal: 40 before and 10 for it show
  // 50, and a stage at 50 can then be claimed.
  auto reply = ShowRoad<Response_Achievement_Reward>(player, turn.rules);
  reply.achievementId = goal->id;
  reply.rewardItemList.push_back(reward);
  // The next one of its chain takes its place.
  for (const AcheivementConfigData* one : turn.rules.achievements.All())
    if (one->group == goal->group) reply.reward.push_back(Show(player, *one));
  return reply;
}

Response_AchievementRoad_Reward ClaimStage(Turn& turn, const Request_AchievementRoad_Reward& request) {
  const AcheivementRoadConfigData* stage = turn.rules.road.Find(request.achievementRoadId);
  Demand(stage && StateOf(turn.Me(), *stage, PointsOf(turn.Me(), turn.rules)) == Stage::CanReward,
         Refused::kNotNow);
  Player& player = turn.Change();
  player.roadStages.push_back(stage->id);
  turn.reason = EItemLogReason::AchievementRoad;
  std::vector<OneRewardItem> rewards;
  // A stage has up to two rewards; an id of 0 or less marks an empty place.
  for (auto [id, count] : {std::pair(stage->reward1_type, stage->reward1_num),
                           std::pair(stage->reward2_type, stage->reward2_num)})
    if (id > 0) rewards.push_back(Give(player, id, count, turn.rules));
  auto reply = ShowRoad<Response_AchievementRoad_Reward>(player, turn.rules);
  reply.achievementRoadPointLimit = LengthOf(turn.rules);
  reply.rewardItemList = rewards;
  return reply;
}

const Commands kCommands{ListAll, Claim, ClaimStage};

}  // namespace

void TellAchievements(Turn& turn, const Player& before, const Player& after) {
  using Change = EAchievementChangeType;
  for (const AcheivementConfigData* goal : turn.rules.achievements.All()) {
    State old = StateOf(before, *goal), state = StateOf(after, *goal);
    bool isDone = state == State::Done;
    // The second argument is true when the state has changed to Done or to one with a higher value
    // in the enum, whose order therefore matters; the third is true unless the goal is Done now.
    // From Doing to Done they are true and false. The message is built only when Tell calls the
    // lambda.
    turn.Tell(goal->id, state != old && state >= State::Done, !isDone, [&] {
      Response_Achievement_Change change;
      // Progress goes along twice: Show gives it as it is after the change, ProgressOf as it was
      // before, such as 5 and 4.
      change.achievementChangeList = {
          {int(isDone ? Change::Done : Change::Change), Show(after, *goal), ProgressOf(before, *goal)}};
      return change;
    });
  }
}

}  // namespace server
