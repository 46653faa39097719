// The goals of a player's first seven days, and what they bring.
#include "client/messages/SevenDayMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Tasks.h"
#include "server/Till.h"
#include "server/Town.h"
#include "server/Turn.h"

namespace server {
namespace {

using Type = SevenDayTaskType;
using State = ESevenDayTaskState;
using Goal = SevenDayTaskConfigData;

constexpr int kDays = 7;
constexpr int kNothingComes = 99999;  // no further day opens

// ---- What a goal asks for

struct Aim {
  // Stays 0 for goals that name nothing in particular.
  int of = 0;  // which
  // AimOf keeps this at 1 or more, also when the table's cell is empty or 0; TellSevenDays divides
  // by it.
  int count = 1;
};

// Which parameter is the count depends on the type. With 4 and 10, kMakeOfClass asks for 10 of
// class 4, while kHeroesOfLevel with 3 and 20 asks for 3 at level 20, and kMake with 50 for 50 of
// anything. Only the first number of a cell is read.
Aim AimOf(const Goal& goal) {
  auto number = [](const std::vector<int>& cell) { return cell.empty() ? 0 : cell[0]; };
  int first = number(goal.parameter_1), second = number(goal.parameter_2);
  switch (Type(goal.type)) {
    case Type::kLearnDrawing:
    case Type::kMasterDrawing:
      return {first, 1};
    case Type::kMakeOfClass:
    case Type::kOwnFurniture:
    case Type::kFurnitureLevel:
    case Type::kBuildingLevel:
    case Type::kExploreArea:
      return {first, std::max(1, second)};
    case Type::kMakeOfQuality:
    case Type::kHeroesOfLevel:
      return {second, std::max(1, first)};
    default:
      return {0, std::max(1, first)};
  }
}

// Adds up the investments in each building of the school type, as the deeds are counted by
// building and not by type.
int64_t ClicksInSchools(const Player& player, const Rules& rules) {
  constexpr int kSchool = 3;
  int64_t clicks = 0;
  for (const BuildingConfig* building : rules.buildings.All())
    if (building->architecture_type == kSchool) clicks += TimesDone(player, Deed::kInvest, building->id);
  return clicks;
}

// What he has and is counts at once; none when it is something that he does.
std::optional<int64_t> Possessed(const Player& player, const Goal& goal, const Rules& rules) {
  // The types answered here are missing from the table in DoneOf, which gives 0 for them. So Begin
  // notes no earlier total for them, and what the player had before the first day counts in full.
  int of = AimOf(goal).of;
  switch (Type(goal.type)) {
    case Type::kLearnDrawing:
      // Yes or no becomes 1 or 0, which fits the count of 1 that AimOf gives for drawings.
      return IsActive(player, of);
    case Type::kMasterDrawing: {
      const EquipInfo* drawing = FindDrawing(player, of);
      return drawing && drawing->progressLevel >= kMilestones;
    }
    case Type::kOwnFurniture:
      return int64_t(LevelsOf(player, of, rules).size());
    case Type::kFurnitureLevel: {
      std::vector<int> levels = LevelsOf(player, of, rules);
      // The largest of an empty range is undefined, so owning none of this furniture has to be
      // answered first.
      return levels.empty() ? 0 : std::ranges::max(levels);
    }
    case Type::kShopSize:
      return player.shop.shopLevel;
    case Type::kJoinUnion:
      return !player.membership.unionId.empty();
    case Type::kBuildingLevel:
      return LevelOf(player, of);
    case Type::kHeroesOfLevel:
      // Read from the deeds, yet placed here so that heroes raised before the first day count too.
      return TimesDone(player, Deed::kRaiseHero, of);
    case Type::kMakingSlots:
      return int64_t(player.slots.size());
    case Type::kPlayerLevel:
      return player.data.level;
    default:
      return std::nullopt;
  }
}

// The whole total of the deed, including what was done before the first day; ReachedOf takes that
// part off. A type that is neither here nor in Possessed stays at 0, and such a goal can be
// reached only through ReachSevenDays.
int64_t DoneOf(const Player& player, const Goal& goal, const Rules& rules) {
  constexpr std::pair<Type, Deed> kCounts[] = {{Type::kEarnGold, Deed::kEarn},
                                               {Type::kMakeOfClass, Deed::kMakeOfClass},
                                               {Type::kMake, Deed::kMake},
                                               {Type::kMakeOfQuality, Deed::kMakeOfQuality},
                                               {Type::kChat, Deed::kChat},
                                               {Type::kRecruitHeroes, Deed::kHireHero},
                                               {Type::kRecruitHero, Deed::kHireHero},
                                               {Type::kHeroLevels, Deed::kRaiseHero},
                                               {Type::kExploreArea, Deed::kExploreArea},
                                               {Type::kDefeatBoss, Deed::kBeatBoss},
                                               {Type::kSell, Deed::kSell},
                                               {Type::kStreetFinds, Deed::kPickUp},
                                               {Type::kMarketOffers, Deed::kOffer},
                                               {Type::kSurcharge, Deed::kSurcharge},
                                               {Type::kExpeditions, Deed::kExplore},
                                               {Type::kDiscount, Deed::kDiscount},
                                               {Type::kBuyFromCustomers, Deed::kBuy}};
  if (Type(goal.type) == Type::kScience) return ClicksInSchools(player, rules);
  for (auto [type, deed] : kCounts)
    if (type == Type(goal.type)) return TimesDone(player, deed, AimOf(goal).of);
  return 0;
}

int ReachedOf(const Player& player, const Goal& goal, const Rules& rules) {
  int most = AimOf(goal).count;
  // Once noted, a goal stays full even if what it asked for is lost again, such as by leaving the
  // union. Goals that ReachSevenDays grants also show as full this way, whatever was really done.
  if (player.sevenDays.goals.contains(goal.id)) return most;
  auto owned = Possessed(player, goal, rules);
  // With 12 done before the first day and 15 now, 3 are reached. At 20 it would be 8, which a goal
  // of 5 shows as 5.
  int64_t reached = owned ? *owned : DoneOf(player, goal, rules) - ValueOf(player.sevenDays.before, goal.id);
  return int(std::clamp<int64_t>(reached, 0, most));
}

// ---- The days

// From 1 on; beyond the seventh they count on.
int Today(const Player& player, int now) { return DayOf(now) - player.sevenDays.firstDay + 1; }

// A goal without an entry is still being worked on; entries begin with CanReward.
State TakenOf(const Player& player, const Goal& goal) {
  return State(ValueOf(player.sevenDays.goals, goal.id, int(State::Doing)));
}

// Without the pass nobody can take what belongs to it.
bool IsTaken(const Player& player, const Goal& goal) {
  // Compares by the order of the enumerators, as StateOf and TakeGoal do: Doing, CanReward,
  // Rewarded, VIPRewarded must keep rising.
  return TakenOf(player, goal) >= (player.sevenDays.hasPass ? State::VIPRewarded : State::Rewarded);
}

// Over means that the seventh day has passed and every day's and every goal's reward is collected,
// with the pass its part as well. Comparing sizes is enough because TakeDay adds a day only while
// it is CanReward, which it no longer is once listed.
bool IsOver(const Player& player, int now, const Rules& rules) {
  return Today(player, now) > kDays && player.sevenDays.days.size() >= rules.sevenDayAwards.All().size() &&
         std::ranges::all_of(rules.sevenDayGoals.All(),
                             [&](const Goal* goal) { return IsTaken(player, *goal); });
}

State StateOf(const Player& player, const SevenDayAwardConfigData& day, int now, const Rules& rules) {
  if (day.day > Today(player, now)) return State::NotUnlock;
  // A collected day stays Rewarded until everything is over; then all of them turn to VIPRewarded
  // together.
  if (std::ranges::count(player.sevenDays.days, day.id))
    return IsOver(player, now, rules) ? State::VIPRewarded : State::Rewarded;
  bool isDone = std::ranges::all_of(rules.sevenDayGoals.All(), [&](const Goal* goal) {
    // Goals of other days do not matter. Those of this day must have been collected, not merely
    // reached, before the day's own reward can be taken.
    return goal->day != day.day || TakenOf(player, *goal) >= State::Rewarded;
  });
  return isDone ? State::CanReward : State::Doing;
}

OneDayTask Show(const Player& player, const Goal& goal, int now, const Rules& rules) {
  OneDayTask shown;
  shown.id = goal.id;
  shown.param = ReachedOf(player, goal, rules);
  shown.limit = AimOf(goal).count;
  // A goal of a later day may already be noted as reached, so the lock is checked first and hides
  // that until its day comes.
  shown.state = int(goal.day > Today(player, now) ? State::NotUnlock : TakenOf(player, goal));
  shown.reward1Id = goal.reward1;
  shown.reward2Id = goal.reward2;
  shown.reward3Id = goal.reward3;
  return shown;
}

SevenDayTask Show(const Player& player, const SevenDayAwardConfigData& day, int now, const Rules& rules) {
  SevenDayTask shown;
  shown.taskListId = day.id;
  shown.taskListState = int(StateOf(player, day, now, rules));
  shown.taskListRewardId = day.reward;
  for (const Goal* goal : rules.sevenDayGoals.All())
    if (goal->day == day.day) shown.taskList.push_back(Show(player, *goal, now, rules));
  return shown;
}

// The order matters: ReckonSevenDays does nothing without a first day, and without the earlier
// totals it would count old deeds towards the goals. Possessions may complete goals right here.
void Begin(Player& player, int now, const Rules& rules) {
  SevenDays& days = player.sevenDays;
  days.firstDay = DayOf(now);
  for (const Goal* goal : rules.sevenDayGoals.All())
    if (int64_t done = DoneOf(player, *goal, rules)) days.before[goal->id] = done;
  ReckonSevenDays(player, rules);
}

// ---- What clients ask

// The first question is that of the first login.
Response_Activity_SevenDayCheck ShowDays(Turn& turn, const Request_Activity_SevenDayCheck&) {
  // A first day of 0 means that the days have not begun.
  if (!turn.Me().sevenDays.firstDay) Begin(turn.Change(), turn.now, turn.rules);
  const Player& player = turn.Me();
  int today = Today(player, turn.now);
  Response_Activity_SevenDayCheck reply;
  for (const SevenDayAwardConfigData* day : turn.rules.sevenDayAwards.All())
    reply.sevenDayList.push_back(Show(player, *day, turn.now, turn.rules));
  // On the seventh day this still counts down to midnight; from the eighth on nothing more opens,
  // while nowDay stays at 7.
  reply.refreshTime = today > kDays ? kNothingComes : UntilMidnight(turn.now);
  reply.nowDay = std::min(today, kDays);
  reply.sevenDayFlag = player.sevenDays.hasPass;
  reply.payProduct = PassOffer(turn);
  return reply;
}

// Who owns the pass gets its part too, now or later.
Response_Activity_SevenDayReward TakeGoal(Turn& turn, const Request_Activity_SevenDayReward& request) {
  Player& player = turn.Change();
  const Goal* goal = turn.rules.sevenDayGoals.Find(request.sevenDayTaskId);
  // The first day is checked before Today is used, for with 0 there the days would seem long past
  // and every goal open.
  Demand(goal && player.sevenDays.firstDay && goal->day <= Today(player, turn.now), Refused::kNotYours);
  State state = TakenOf(player, *goal);
  Demand(state >= State::CanReward && !IsTaken(player, *goal), Refused::kNotNow);
  turn.reason = EItemLogReason::SevenDayTask;
  Response_Activity_SevenDayReward reply;
  auto give = [&](int item, int count) {
    if (item > 0 && count > 0) reply.rewardItemList.push_back(Give(player, item, count, turn.rules));
  };
  // From Rewarded on just the pass's part can still be due, so the first two rewards are not given
  // twice.
  if (state == State::CanReward) {
    give(goal->reward1, goal->reward1_number);
    give(goal->reward2, goal->reward2_number);
  }
  if (player.sevenDays.hasPass) give(goal->reward3, goal->reward3_number);
  // Written before Show, which reads it for the reply.
  player.sevenDays.goals[goal->id] = int(player.sevenDays.hasPass ? State::VIPRewarded : State::Rewarded);
  reply.sevenDayTask = Show(player, *goal, turn.now, turn.rules);
  return reply;
}

Response_Activity_SevenDayListReward TakeDay(Turn& turn, const Request_Activity_SevenDayListReward& request) {
  Player& player = turn.Change();
  const SevenDayAwardConfigData* day = turn.rules.sevenDayAwards.Find(request.sevenDayListId);
  Demand(day && player.sevenDays.firstDay, Refused::kNotYours);
  Demand(StateOf(player, *day, turn.now, turn.rules) == State::CanReward, Refused::kNotNow);
  // Has to go to the end of the list, where TellSevenDays looks for the day just taken, and has to
  // come before Show so that the reply has the new state.
  player.sevenDays.days.push_back(day->id);
  turn.reason = EItemLogReason::SevenDayTaskList;
  Response_Activity_SevenDayListReward reply;
  reply.rewardItemList.push_back(Give(player, day->reward, day->reward_number, turn.rules));
  reply.sevenDayInfo = Show(player, *day, turn.now, turn.rules);
  return reply;
}

const Commands kCommands{ShowDays, TakeGoal, TakeDay};

}  // namespace

// Adds goals that have become reached and leaves existing entries alone, so a collected goal does
// not fall back to CanReward. Goals of later days are noted too and wait behind their lock.
void ReckonSevenDays(Player& player, const Rules& rules) {
  SevenDays& days = player.sevenDays;
  if (!days.firstDay) return;
  for (const Goal* goal : rules.sevenDayGoals.All())
    if (!days.goals.contains(goal->id) && ReachedOf(player, *goal, rules) >= AimOf(*goal).count)
      days.goals[goal->id] = int(State::CanReward);
}

// Pays the pass's part for goals already collected; those still at CanReward get it in TakeGoal,
// now that hasPass is set. Calling it again pays nothing, as no goal is left at Rewarded.
std::vector<OneRewardItem> GivePass(Player& player, const Rules& rules) {
  player.sevenDays.hasPass = true;
  std::map<int, int> owed;
  for (auto& [id, state] : player.sevenDays.goals) {
    const Goal* goal = rules.sevenDayGoals.Find(id);
    if (!goal || State(state) != State::Rewarded) continue;
    state = int(State::VIPRewarded);
    // Sums by item, so two goals with 50 each of the same item become one reward of 100.
    if (goal->reward3 > 0 && goal->reward3_number > 0) owed[goal->reward3] += goal->reward3_number;
  }
  std::vector<OneRewardItem> rewards;
  for (auto [item, count] : owed) rewards.push_back(Give(player, item, count, rules));
  return rewards;
}

// Marks a day's goals as reached without looking at progress. As emplace keeps existing entries,
// rewards already collected stay collected.
void ReachSevenDays(Player& player, int day, const Rules& rules) {
  for (const Goal* goal : rules.sevenDayGoals.All())
    if (goal->day == day) player.sevenDays.goals.emplace(goal->id, int(State::CanReward));
}

// A goal is news when it is half done, when it is reached and when the pass has paid for it; one at a time, as the client
// announces the last one of each message.
void TellSevenDays(Turn& turn, const Player& before, const Player& after) {
  // The turn in which the days begin tells nothing: there is no earlier state to compare with.
  if (!before.sevenDays.firstDay) return;
  const Rules& rules = turn.rules;
  auto halves = [&](const Player& player, const Goal& goal) {
    // Gives 0, 1 or 2 halves. Of a goal of 5, reaching 2 gives 0, 3 gives 1 and 5 gives 2; a goal
    // of 1 jumps from 0 to 2. The doubling is done in 64 bits so that large counts do not
    // overflow.
    return 2 * int64_t(ReachedOf(player, goal, rules)) / AimOf(goal).count;
  };
  auto tell = [&](const Goal* goal, bool hasMoved) {
    turn.Tell(goal ? goal->id : 0, hasMoved, [&] {
      Response_Activity_SevenDayChange change;
      if (goal) change.sevenDayTaskList.push_back(Show(after, *goal, turn.now, rules));
      change.sevenDayFlag = after.sevenDays.hasPass;
      return change;
    });
  };
  bool isPassNew = before.sevenDays.hasPass != after.sevenDays.hasPass;
  // Without a goal the message carries just the pass flag, under the id 0.
  tell(nullptr, isPassNew);
  // Goals behind their lock are left out. A changed state counts only along with a new pass, since
  // collecting a goal is answered by TakeGoal itself.
  for (const Goal* goal : rules.sevenDayGoals.All())
    if (goal->day <= Today(after, turn.now))
      tell(goal, halves(after, *goal) > halves(before, *goal) ||
                     (isPassNew && TakenOf(after, *goal) != TakenOf(before, *goal)));
  for (const SevenDayAwardConfigData* day : rules.sevenDayAwards.All()) {
    // The list has grown and ends with this day, so TakeDay's reply has already shown it.
    bool isSaid =
        before.sevenDays.days.size() < after.sevenDays.days.size() && after.sevenDays.days.back() == day->id;
    // Both sides are judged at the same time, so midnight alone makes no difference here.
    // Collecting the last reward can change several days at once, when IsOver turns the earlier
    // ones to VIPRewarded.
    bool isSame = StateOf(before, *day, turn.now, rules) == StateOf(after, *day, turn.now, rules);
    turn.Tell(day->id, !isSame, isSaid, [&] {
      Response_Activity_SevenDayListChange change;
      change.sevenDayTaskList = Show(after, *day, turn.now, rules);
      return change;
    });
  }
}

}  // namespace server
