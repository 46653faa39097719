// The small tasks of the day, and the boxes that their points open.
#include "client/config/OfferRules.h"
#include "client/messages/DailyTaskMessages.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Tasks.h"
#include "server/Till.h"
#include "server/Turn.h"
#include "server/Workers.h"

namespace server {
namespace {

using Type = DailyTaskType;

using Box = OneActiveReward;
constexpr int kOpenTasks = 3, kPointsForOne = 20, kFreeReplacements = 2;
constexpr int kPauseSeconds = 10 * 60, kReplacementSeconds = 4 * 3600;

// ---- What can be asked for

int64_t DoneOf(const Player& player, const OneDailyTask& task) {
  // Some kinds share a deed and differ only in the target passed along: kMakeDrawing carries a
  // drawing's id, kMake carries 0.
  constexpr std::pair<Type, Deed> kCounts[] = {{Type::kMakeDrawing, Deed::kMake},
                                               {Type::kSellDrawing, Deed::kSell},
                                               {Type::kMake, Deed::kMake},
                                               {Type::kSell, Deed::kSell},
                                               {Type::kChat, Deed::kChat},
                                               {Type::kEarnGold, Deed::kEarn},
                                               {Type::kMakeOfClass, Deed::kMakeOfClass},
                                               {Type::kGather, Deed::kBring},
                                               {Type::kExpeditions, Deed::kExplore},
                                               {Type::kInvest, Deed::kInvest},
                                               {Type::kSurcharge, Deed::kSurcharge},
                                               {Type::kDiscount, Deed::kDiscount},
                                               {Type::kOpenBoxes, Deed::kOpenBox},
                                               {Type::kPrizeWheel, Deed::kTurnWheel},
                                               {Type::kStreetFinds, Deed::kPickUp}};
  for (auto [type, deed] : kCounts)
    if (int(type) == task.taskType) return TimesDone(player, deed, task.taskTarget);
  return 0;
}

// What the task is about: kNothing when he cannot do it now.
constexpr int kNothing = -1;
// The answer depends on the kind: a drawing's id, its sub_type, a find of a journey, or 0 for a
// kind that needs no target. That is why kNothing is -1 and not 0.
int TargetOf(const Player& player, Type type, const Rules& rules) {
  constexpr int kSurchargeLevel = 2, kWheelLevel = 5;
  switch (type) {
    case Type::kMakeDrawing:
    case Type::kSellDrawing:
    case Type::kMakeOfClass: {
      const EquipDrawingsConfig* row = AnyOf(BestMakeable(player, rules));
      if (!row) return kNothing;
      return type == Type::kMakeOfClass ? row->sub_type : row->id;
    }
    case Type::kGather: {
      if (player.heroes.empty()) return kNothing;
      std::vector<int> finds;
      for (const ExploreInstanceConfigData* journey : rules.journeys.All())
        if (std::ranges::count(player.areas, journey->instance_group, &ExploreGroupData::groupId))
          finds.push_back(journey->drop1_id);
      return finds.empty() ? kNothing : AnyOf(finds);
    }
    case Type::kExpeditions:
      return player.heroes.empty() ? kNothing : 0;
    case Type::kOpenBoxes:
      for (auto [item, count] : player.items) {
        const itemConfig* row = rules.items.Find(item);
        if (count > 0 && row && row->type == int(ItemType::Box)) return 0;
      }
      return kNothing;
    case Type::kPrizeWheel:
      return player.data.level >= kWheelLevel ? 0 : kNothing;
    case Type::kSurcharge:
    case Type::kDiscount:
      return player.data.level >= kSurchargeLevel ? 0 : kNothing;
    default:
      return 0;
  }
}

// Of each kind the one that is as large as his level asks for.
std::map<int, const TaskItemConfig*> KindsFor(const Player& player, const Rules& rules) {
  std::map<int, const TaskItemConfig*> kinds;
  // Later rows overwrite earlier ones, so within a kind the table has to be in rising order of
  // level. With rows for levels 1, 5 and 10, a player at level 7 keeps the one for 5.
  for (const TaskItemConfig* row : rules.dailyTasks.All())
    if (row->parameter_1 <= player.data.level) kinds[row->type] = row;
  return kinds;
}

// One of a kind that does not lie open already.
std::optional<DailyTask> Deal(const Player& player, const Rules& rules) {
  auto kinds = KindsFor(player, rules);
  // Kinds that lie open are out, and so is the kind claimed last, so that the same request does
  // not come twice in a row.
  for (const DailyTask& open : player.day.tasks) kinds.erase(open.shown.taskType);
  kinds.erase(player.day.lastType);
  while (!kinds.empty()) {
    auto kind = std::next(kinds.begin(), Random(0, int(kinds.size()) - 1));
    const TaskItemConfig& row = *kind->second;
    // Taken out before its target is checked, so that each kind is tried at most once and the loop
    // ends even when none suits.
    kinds.erase(kind);
    int target = TargetOf(player, Type(row.type), rules);
    if (target == kNothing) continue;
    DailyTask task;
    task.shown = {.taskId = row.id,
                  .taskType = row.type,
                  .taskTarget = target,
                  .taskCondition = row.parameter_2,
                  .rewardId = row.reward,
                  .rewardNumber = row.reward_number};
    // Only what is done from now on counts: with 40 done at this point, a count of 43 later is a
    // progress of 3.
    task.before = DoneOf(player, task.shown);
    return task;
  }
  return std::nullopt;
}

// ---- The day

bool IsDue(const Player& player, int now) {
  // Only looks, so that AskDay can leave the player unchanged when nothing is due. The conditions
  // have to match those in Advance, or something due would wait until another request calls Today.
  const Day& day = player.day;
  return day.number != DayOf(now) || (day.tasks.size() < kOpenTasks && day.nextTaskTime <= now) ||
         (!day.replacements && day.nextReplacementTime <= now);
}

// Open tasks stay over midnight, but for those not begun that he has outgrown; points and boxes begin anew.
void Advance(Player& player, int now, const Rules& rules) {
  Day& day = player.day;
  if (day.number != DayOf(now)) {
    day.number = DayOf(now);
    day.points = 0;
    day.boxes.clear();
    day.replacements = kFreeReplacements;
    // Zero lets the loop at the end fill the gaps at once on a new day, even if a pause was still
    // running.
    day.nextTaskTime = 0;
    auto kinds = KindsFor(player, rules);
    std::erase_if(day.tasks, [&](const DailyTask& task) {
      // A task goes only if its progress is 0 and its kind now has another row for his level; a
      // kind without a row for him stays. In here, now is that row and not the time.
      auto now = kinds.find(task.shown.taskType);
      return !task.shown.taskProgress && now != kinds.end() && now->second->id != task.shown.taskId;
    });
  }
  if (!day.replacements && day.nextReplacementTime <= now) day.replacements = kFreeReplacements;
  // Gaps fill together when the pause ends, not one for each pause: with one task left, up to two
  // are dealt at once.
  if (day.nextTaskTime > now) return;
  while (day.tasks.size() < kOpenTasks) {
    auto task = Deal(player, rules);
    if (!task) break;
    day.tasks.push_back(*task);
  }
}

Box::State StateOf(const Player& player, const ActiveTaskConfig& box) {
  // Asked first, since opening a box spends no points and a claimed one would otherwise look
  // claimable again.
  if (std::ranges::count(player.day.boxes, box.id)) return Box::kClaimed;
  return player.day.points >= box.need_point ? Box::kClaimable : Box::kClosed;
}

template <class Reply>
Reply ShowDay(Turn& turn, const Player& player) {
  Reply reply;
  for (const DailyTask& task : player.day.tasks) reply.taskList.push_back(task.shown);
  reply.nextTime = std::max(0, player.day.nextTaskTime - turn.now);
  reply.refreshTime = player.day.replacements ? 0 : std::max(0, player.day.nextReplacementTime - turn.now);
  reply.refreshNumber = player.day.replacements;
  reply.activePoint = player.day.points;
  for (const ActiveTaskConfig* row : turn.rules.pointBoxes.All()) {
    OneActiveReward box;
    box.activeRewardId = row->id;
    box.activeRewardState = StateOf(player, *row);
    box.activeRewardItem = {row->reward1_id, row->reward1_num, 0};
    reply.activeRewardList.push_back(box);
  }
  return reply;
}

Player& Today(Turn& turn) {
  Player& player = turn.Change();
  // Brings the day up to date before a handler looks for its task or box, so that yesterday's
  // points and boxes do not count.
  Advance(player, turn.now, turn.rules);
  return player;
}

DailyTask& FindTask(Player& player, int id) {
  // The reference handed back points into the task list, so it is good only until a task is added
  // or removed.
  auto task = std::ranges::find_if(player.day.tasks, [id](auto& one) { return one.shown.taskId == id; });
  Demand(task != player.day.tasks.end(), Refused::kNotYours);
  return *task;
}

Response_DailyTask_Data AskDay(Turn& turn, const Request_DailyTask_Data&) {
  const Player& player = IsDue(turn.Me(), turn.now) ? Today(turn) : turn.Me();
  auto reply = ShowDay<Response_DailyTask_Data>(turn, player);
  reply.activeRefreshTime = UntilMidnight(turn.now);
  return reply;
}

Response_DailyTask_Reward ClaimTask(Turn& turn, const Request_DailyTask_Reward& request) {
  Player& player = Today(turn);
  // A copy, because the erase below removes the original while its fields are still needed, down
  // to the reply.
  const OneDailyTask done = FindTask(player, request.taskId).shown;
  Demand(done.taskState == done.kDone, Refused::kNotNow);
  turn.reason = EItemLogReason::DailyTask;
  OneRewardItem reward = Give(player, done.rewardId, done.rewardNumber, turn.rules);
  player.day.points += kPointsForOne;
  // Set before Advance, which may deal the next task at once and must not pick the same kind
  // again.
  player.day.lastType = done.taskType;
  std::erase_if(player.day.tasks, [&](auto& one) { return one.shown.taskId == done.taskId; });
  Advance(player, turn.now, turn.rules);
  auto reply = ShowDay<Response_DailyTask_Reward>(turn, player);
  reply.itemList.push_back(reward);
  reply.taskId = done.taskId;
  return reply;
}

Response_DailyTask_Refresh ReplaceTask(Turn& turn, const Request_DailyTask_Refresh& request) {
  Player& player = Today(turn);
  DailyTask& old = FindTask(player, request.taskId);
  Demand(old.shown.taskState != OneDailyTask::kDone && player.day.replacements > 0, Refused::kNotNow);
  // The old task still lies open while this deals, so its own kind is ruled out too. When nothing
  // else suits, neither the task nor a replacement is used up.
  auto other = Deal(player, turn.rules);
  Demand(other.has_value(), Refused::kNotNow, "there is no other one");
  old = *other;
  // The wait starts only with the last one: going from 2 to 1 sets no time, going from 1 to 0 sets
  // it four hours ahead. Once that has passed, Advance gives two back.
  if (!--player.day.replacements) player.day.nextReplacementTime = turn.now + kReplacementSeconds;
  return ShowDay<Response_DailyTask_Refresh>(turn, player);
}

Response_Active_Reward OpenBox(Turn& turn, const Request_Active_Reward& request) {
  Player& player = Today(turn);
  const ActiveTaskConfig* row = turn.rules.pointBoxes.Find(request.activeRewardId);
  Demand(row && StateOf(player, *row) == Box::kClaimable, Refused::kNotNow);
  Demand(IsBoxFor(*row, RightsOf(player, turn.rules)), Refused::kNotYours);
  player.day.boxes.push_back(row->id);
  turn.reason = EItemLogReason::ActiveReward;
  std::vector<OneRewardItem> rewards;
  for (auto [id, count] :
       {std::pair(row->reward1_id, row->reward1_num), std::pair(row->reward2_id, row->reward2_num)})
    if (id > 0) rewards.push_back(Give(player, id, count, turn.rules));
  auto reply = ShowDay<Response_Active_Reward>(turn, player);
  reply.itemList = rewards;
  return reply;
}

const Commands kCommands{AskDay, ClaimTask, ReplaceTask, OpenBox};

}  // namespace

std::vector<const EquipDrawingsConfig*> BestMakeable(const Player& player, const Rules& rules) {
  std::vector<const EquipDrawingsConfig*> rows;
  for (const EquipInfo& drawing : player.drawings) {
    const EquipDrawingsConfig* row = rules.drawings.Find(drawing.equipDrawingId);
    if (row && drawing.equipState == drawing.kActive && !row->component1_id && CanMake(player, *row))
      rows.push_back(row);
  }
  // The best ones: nobody goes back to iron swords.
  std::ranges::stable_sort(rows, std::greater(), &EquipDrawingsConfig::level);
  // Drawings of equal level keep the order in which the player has them, so at the cut after six
  // the earlier ones stay.
  constexpr size_t kBest = 6;
  if (rows.size() > kBest) rows.resize(kBest);
  return rows;
}

void ReckonDailyTasks(Player& player, int now) {
  for (DailyTask& task : player.day.tasks) {
    // Read before the state is written anew, so that only the step into done can start the pause,
    // not a task that was done already.
    bool wasDone = task.shown.taskState == OneDailyTask::kDone;
    int64_t reached = DoneOf(player, task.shown) - task.before;
    // Stops at what was asked for: with 5 wanted, 40 before and 47 now, the progress is 5 and not
    // 7. The condition must not be negative, as clamp needs its bounds in order.
    task.shown.taskProgress = int(std::clamp<int64_t>(reached, 0, task.shown.taskCondition));
    task.shown.taskState =
        task.shown.taskProgress >= task.shown.taskCondition ? OneDailyTask::kDone : OneDailyTask::kUnderWay;
    // The next one is on its way from here on, not only once this one is claimed; whoever waits does not wait anew.
    bool isNew = !wasDone && task.shown.taskState == OneDailyTask::kDone;
    // A task done at 1000 sets the time to 1600. Another one done at 1200 leaves it there, so
    // finishing more tasks does not push the next one back.
    if (isNew && player.day.nextTaskTime <= now) player.day.nextTaskTime = now + kPauseSeconds;
  }
}

void TellDailyTasks(Turn& turn, const Player& before, const Player& after) {
  for (const DailyTask& task : after.day.tasks) {
    int id = task.shown.taskId;
    auto old = std::ranges::find_if(before.day.tasks, [id](auto& one) { return one.shown.taskId == id; });
    // A task just dealt has no earlier state to compare with, so it does not count as moved.
    bool hasMoved = old != before.day.tasks.end() && old->shown.taskProgress != task.shown.taskProgress;
    turn.Tell(id, hasMoved, [&] {
      Response_DailyTask_Change change;
      change.task = task.shown;
      return change;
    });
  }
}

}  // namespace server
