/*
 * Runs the board of tasks that a union's members take, work off and are paid for. Deal hangs up a
 * task, open or already in a resident's hands; for an open one TargetOf picks what it would be
 * about for the player who looks. Start fixes that target and notes how often he has done such a
 * deed before, and ReckonUnionTask later measures his progress from there. The exact progress is
 * kept with the player, a coarser copy on the board for the others. ClaimDone and Finish both end
 * in PayTask, which takes the task down. Changes to the board raise boardChanges, which the news
 * is made from.
 */
#include "server/UnionTasks.h"

#include "client/config/WorldPar.h"
#include "client/messages/UnionTaskMessages.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Expeditions.h"
#include "server/News.h"
#include "server/Now.h"
#include "server/People.h"
#include "server/Ranking.h"
#include "server/Tasks.h"
#include "server/Turn.h"
#include "server/UnionRights.h"

namespace server {
namespace {

// The column `big_type`.
enum Kind { kMake = 1, kServe, kGather, kFind, kEarn, kInvest, kConquer };

// Counted from the moment when a task is done, and set in place of its old end, however much time
// was left.
constexpr int kClaimSeconds = 7 * kDaySeconds;

// ---- What tasks are about

// What the player can make or reach; a 0 for what needs no thing.
std::vector<int> TargetsFor(const Player& player, int kind, const Rules& rules) {
  // An empty list and {0} mean different things: empty says that he can do nothing of this kind,
  // and TargetOf then hides the task, while {0} is one valid target that names no thing.
  std::vector<int> targets;
  switch (kind) {
    case kMake:
      for (const EquipDrawingsConfig* drawing : BestMakeable(player, rules)) targets.push_back(drawing->id);
      break;
    case kGather:
      for (const OneProduction& material : player.materials) targets.push_back(material.itemId);
      break;
    case kFind:
    case kConquer:
      // Areas count up to the difficulty that is open to him there, and without heroes none do. To
      // find something is about the first drop of a journey, to conquer about the journey itself,
      // so two journeys with the same drop list that item twice.
      for (const ExploreGroupData& area : player.areas) {
        int open = GainsOf(area, rules).difficult;
        for (const ExploreInstanceConfigData* journey : rules.journeys.All())
          if (!player.heroes.empty() && journey->instance_group == area.groupId && !journey->isBoss() &&
              journey->difficulty <= open)
            targets.push_back(kind == kFind ? journey->drop1_id : journey->id);
      }
      break;
    default:
      return {0};
  }
  return targets;
}

// A resident has no areas or materials of his own to look at, so fixed bounds stand in for them:
// drawings of his trade up to level 5, whatever the union offers list, and journeys of difficulty
// 1.
std::vector<int> TargetsFor(const Resident& resident, int kind, const Rules& rules) {
  constexpr int kHighest = 5;
  std::vector<int> targets;
  switch (kind) {
    case kMake:
      for (const EquipDrawingsConfig* drawing : rules.drawings.All())
        if (drawing->level <= kHighest && std::ranges::count(resident.trade, drawing->sub_type))
          targets.push_back(drawing->id);
      break;
    case kGather:
      for (const UnionResourceConfig* material : rules.unionOffers.All())
        targets.push_back(material->item_id);
      break;
    case kFind:
    case kConquer:
      for (const ExploreInstanceConfigData* journey : rules.journeys.All())
        if (!journey->isBoss() && journey->difficulty == 1)
          targets.push_back(kind == kFind ? journey->drop1_id : journey->id);
      break;
    default:
      return {0};
  }
  return targets;
}

// A journey stands for its area: whatever he wins there counts.
int64_t DoneOf(const Player& player, int kind, int target, const Rules& rules) {
  // In the order of Kind, which starts at 1: kFind is 4 and so takes index 3, Deed::kBring. A new
  // kind needs its place in both, and the range test below has to reach it.
  constexpr Deed kDeeds[] = {Deed::kMake, Deed::kServe,  Deed::kGrow,       Deed::kBring,
                             Deed::kEarn, Deed::kInvest, Deed::kExploreArea};
  const ExploreInstanceConfigData* journey = kind == kConquer ? rules.journeys.Find(target) : nullptr;
  if (journey) target = journey->instance_group;
  return kind >= kMake && kind <= kConquer ? TimesDone(player, kDeeds[kind - kMake], target) : 0;
}

// An id that the table does not have gives an empty row instead of null, so callers read the
// fields without asking. The row is static because a reference to it is handed out.
const UnoinTaskConfig& RowOf(const Bounty& task, const Rules& rules) {
  static const UnoinTaskConfig kNone;
  const UnoinTaskConfig* row = rules.unionTasks.Find(task.taskId);
  return row ? *row : kNone;
}

// Deeds are counted over the player's whole time, so what he had when he began is taken off. With
// 40 before, 47 now and a limit of 5, the difference of 7 is cut to 5. The clamp works on 64 bits,
// before the result is narrowed to int.
int ProgressOf(const Player& player, const Bounty& task, const Rules& rules) {
  int64_t done = DoneOf(player, RowOf(task, rules).big_type, task.target, rules) - player.unionTask.before;
  return int(std::clamp<int64_t>(done, 0, task.limit));
}

// An open task is about something else for each who looks at it; none when it is not for him.
std::optional<int> TargetOf(const Player& player, const Bounty& task, const Rules& rules) {
  std::vector<int> targets = TargetsFor(player, RowOf(task, rules).big_type, rules);
  if (targets.empty()) return std::nullopt;
  // The seed is made of the task and the player, so he finds the same target each time he looks
  // while his list of targets stays the same. Start counts on this when it works the target out
  // again. An id that is no number counts as 0.
  auto fate = Fate({task.uid, ToNumber<int>(player.userId).value_or(0)});
  return AnyOf(targets, fate);
}

// ---- What is shown

// None when the player cannot see it.
std::optional<OneUnionTaskData> Show(Turn& turn, const Bounty& task) {
  const Player& player = turn.Me();
  const UnoinTaskConfig& row = RowOf(task, turn.rules);
  OneUnionTaskData shown;
  shown.taskUid = task.uid;
  shown.taskId = row.id;
  shown.point = row.difficulty;
  shown.limit = row.parameter_2;
  shown.state = shown.kOpen;
  // Nobody has an open task yet, so its target is worked out for the one who looks, and the fields
  // about a taker and an end stay empty.
  if (task.IsOpen()) {
    auto target = TargetOf(player, task, turn.rules);
    if (!target) return std::nullopt;
    shown.taskTargetId = *target;
    return shown;
  }
  // A task can be given to somebody ahead of time; until it begins it is hidden.
  if (task.begins > turn.now) return std::nullopt;
  bool isResidents = IsResident(task.userId), isMine = task.userId == player.userId;
  UserData taker = isMine ? player.data : CardOf(turn, task.userId);
  shown.userId = task.userId;
  shown.name = taker.nickName;
  shown.gender = taker.gender;
  shown.userDress = taker.userDress;
  shown.level = taker.level;
  shown.taskTargetId = task.target;
  // His own count is exact, while that of others comes from the board, where ReckonUnionTask
  // writes it in steps.
  shown.process = isMine ? player.unionTask.progress : task.progress;
  // Residents do no deeds, so theirs grows with the time: with a limit of 20, half an hour into
  // two hours shows 5. The product is taken in 64 bits, and a task without length divides by 1.
  if (isResidents)
    shown.process =
        int(int64_t(shown.limit) * (turn.now - task.begins) / std::max(1, task.ends - task.begins));
  // A resident's task is shown as running even when its count is full.
  shown.state = !isResidents && shown.process >= shown.limit ? shown.kFinished : shown.kRunning;
  // At least one second is shown, even when the end has passed.
  shown.endTime = std::max(1, task.ends - turn.now);
  return shown;
}

template <class Reply>
Reply WithTimes(Turn& turn) {
  const Player& player = turn.Me();
  Reply reply;
  reply.unionTaskRefreshTime = UntilMidnight(turn.now);
  // Zero once the pause after giving up is over, never a negative time.
  reply.unionTaskCancelCoolTime = std::max(0, player.unionPast.nextCancelTime - turn.now);
  reply.unionTaskLevel = 1;
  if (const Union* mine = turn.unions.Of(player.userId)) {
    reply.unionTaskLevel = mine->TaskLevel(turn.rules);
    reply.unionTaskPoint = mine->renown;
  }
  return reply;
}

// Without a union it is empty.
template <class Reply>
Reply ShowBoard(Turn& turn) {
  Reply reply = WithTimes<Reply>(turn);
  if (const Union* mine = turn.unions.Of(turn.Me().userId))
    for (const Bounty& task : mine->board)
      if (auto shown = Show(turn, task)) reply.taskList.push_back(*shown);
  return reply;
}

// The 1 sets a union whose board has never changed apart from no union, which gives 0. Whatever
// alters the board has to raise boardChanges, or the number stays as it was.
const News kNews{&Response_Heartbeat::newUnionTaskEvent, [](Turn& turn) -> int64_t {
                   const Union* mine = turn.unions.Of(turn.Me().userId);
                   return mine ? 1 + mine->boardChanges : 0;
                 }};

Response_Union_TaskList AskBoard(Turn& turn, const Request_Union_TaskList&) {
  kNews.Fetched(turn);
  return ShowBoard<Response_Union_TaskList>(turn);
}

Response_Union_CheckUnionTask Look(Turn& turn, const Request_Union_CheckUnionTask& request) {
  const Union& mine = UnionOf(turn);
  const Bounty* task = FindIn(mine.board, request.taskUid, &Bounty::uid);
  // A task that is not on the board and one that he may not see are refused alike.
  auto shown = task ? Show(turn, *task) : std::nullopt;
  Demand(shown.has_value(), Refused::kNotYours);
  auto reply = WithTimes<Response_Union_CheckUnionTask>(turn);
  reply.taskData = *shown;
  return reply;
}

// ---- At work

Response_Union_StartUnionTask Start(Turn& turn, const Request_Union_StartUnionTask& request) {
  Player& player = turn.Change();
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  turn.DemandLevel(Par::UnionTasksLevel);
  Demand(!mine.TaskOf(player.userId), Refused::kNotNow, "one at a time");
  // One may be left of yesterday.
  UnionDay& today = BeginUnionDay(player, turn.now);
  int most = TasksADay(mine, turn.rules);
  Demand(today.tasks <= (today.tasks ? std::min(most, today.mostTasks) : most), Refused::kTooMany,
         "another union brings no more of them");
  // Who takes them again and again, and does none, leaves them to others.
  constexpr int kMostLeft = 2;
  // The count goes up with this very start. With none done today he can begin two and is refused
  // the third; each one done makes room for one more.
  Demand(today.begun++ < today.tasks + kMostLeft, Refused::kTooMany);
  Bounty* task = FindIn(mine.board, request.taskId, &Bounty::uid);
  // It may have been taken, or taken down, since he last saw the board.
  Demand(task && task->IsOpen(), Refused::kUnionTaskTaken);
  auto target = TargetOf(player, *task, turn.rules);
  Demand(target.has_value(), Refused::kNotYours, "not for him");
  const UnoinTaskConfig& row = RowOf(*task, turn.rules);
  // From here the task is his. Target and limit are written into it, so that what he can make or
  // reach later no longer changes what it is about.
  task->userId = player.userId;
  task->target = *target;
  task->begins = task->moved = turn.now;
  task->ends = turn.now + turn.rules.Unions().task_seconds;
  task->limit = row.parameter_2;
  task->hasSpare = false;
  ++mine.boardChanges;
  mine.nextEvent = 0;  // it may have been the last one
  // A copy, because player.unionTask is overwritten below while the old values are still needed.
  const UnionTask left = player.unionTask;
  // In another union something else may hang there under that number.
  bool goesOn = left.leftUid == task->uid && left.leftTarget == *target && left.leftProgress < task->limit;
  // When he goes on, the starting count is set back by what he had: with 4 done then and 50 deeds
  // now, before becomes 46, and the next deed makes 5. Deeds from the time between do not count.
  // The left fields are emptied by this too.
  player.unionTask = {
      .uid = task->uid,
      .before = DoneOf(player, row.big_type, *target, turn.rules) - (goesOn ? left.leftProgress : 0),
      .progress = goesOn ? left.leftProgress : 0};
  task->progress = player.unionTask.progress;
  auto reply = WithTimes<Response_Union_StartUnionTask>(turn);
  // There is always something to show here, since the task is taken and begins now.
  reply.taskData = *Show(turn, *task);
  return reply;
}

Bounty& FindMine(Turn& turn, Union& mine, int uid) {
  Bounty* task = mine.TaskOf(turn.Me().userId);
  // The number is compared as well, so that a late request about an earlier task does not touch
  // the one he has now.
  Demand(task && task->uid == uid, Refused::kNotYours);
  return *task;
}

// Somebody else can take it then.
Response_Union_CancelUnionTask GiveUp(Turn& turn, const Request_Union_CancelUnionTask& request) {
  Player& player = turn.Change();
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  Bounty& task = FindMine(turn, mine, request.taskId);
  // A finished task cannot be given up, and neither can another one before the pause since the
  // last is over.
  Demand(player.unionPast.nextCancelTime <= turn.now && !task.IsDone(), Refused::kNotNow);
  player.unionPast.nextCancelTime = turn.now + turn.rules.Unions().cancel_pause;
  // ProgressOf still reads the old before, as the right side is worked out before the assignment.
  // Reset unionTask any earlier and the progress to keep would be wrong.
  player.unionTask = {
      .leftUid = task.uid, .leftTarget = task.target, .leftProgress = ProgressOf(player, task, turn.rules)};
  // Without a taker it is open again for whoever looks.
  task.userId.clear();
  ++mine.boardChanges;
  return ShowBoard<Response_Union_CancelUnionTask>(turn);
}

template <class Reply>
Reply Claim(Turn& turn, Union& mine, const Bounty& done) {
  Player& player = turn.Change();
  // PayTask removes the task from the board, and done refers to that very entry, so it must not be
  // used after this line.
  OneRewardItem reward = PayTask(turn, mine, player, done);
  const Comrade& me = *mine.Find(player.userId);
  // Read after the payment, which has already counted this task: with manager_tasks at 10, the
  // tenth one makes him a manager at once. This happens where residents lead; elsewhere the job
  // stays as it is.
  bool isProven = me.job == int(EUnionJob::Common) && me.tasks >= turn.rules.Unions().manager_tasks;
  if (isProven && mine.IsOfResidents())
    mine.SetJob(player.userId, EUnionJob::Manager, turn.now, mine.President().userId);
  auto reply = ShowBoard<Reply>(turn);
  reply.rewardList.push_back(reward);
  return reply;
}

Response_Union_RewardUnionTask ClaimDone(Turn& turn, const Request_Union_RewardUnionTask& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  Bounty& task = FindMine(turn, mine, request.taskId);
  Demand(task.IsDone(), Refused::kNotNow);
  return Claim<Response_Union_RewardUnionTask>(turn, mine, task);
}

Response_Union_AccelUnionTask Finish(Turn& turn, const Request_Union_AccelUnionTask& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  Bounty& task = FindMine(turn, mine, request.taskId);
  Demand(!task.IsDone(), Refused::kNotNow, "it is done");
  turn.reason = EItemLogReason::UnionTask;
  // The prices have to follow one another from UnionTaskGems on: difficulty 1 takes that parameter
  // itself, difficulty 3 the one two places further.
  turn.Pay(0, int64_t(turn.rules.Parameter(Par::UnionTaskGems + (RowOf(task, turn.rules).difficulty - 1))));
  return Claim<Response_Union_AccelUnionTask>(turn, mine, task);
}

// ---- The week

Response_Union_UnionTaskRankList Rank(Turn& turn, const Request_Union_UnionTaskRankList&) {
  Response_Union_UnionTaskRankList reply;
  const Union* mine = turn.unions.Of(turn.Me().userId);
  if (!mine) return reply;
  for (const Comrade& comrade : mine->members) {
    if (!comrade.points) continue;
    UserData data = CardOf(turn, comrade.userId);
    reply.rankList.push_back({comrade.userId, data.nickName, data.gender, data.userDress, comrade.points});
  }
  // Highest first; those with equal points stay in the order of the members.
  std::ranges::stable_sort(reply.rankList, std::greater(), &OneUnionRankData::point);
  return reply;
}

// Each member sees it once.
Response_Union_TaskResult ShowWeek(Turn& turn, const Request_Union_TaskResult&) {
  enum { kShown, kNothing };
  Response_Union_TaskResult reply;
  reply.showFlag = kNothing;
  const Union* mine = turn.unions.Of(turn.Me().userId);
  // Nothing to show without a union, without a best member in the last week, or when he has seen
  // that week already. The player is opened for change after these tests, so that asking in vain
  // writes nothing.
  if (!mine || mine->lastWeek.best.empty() || turn.Me().membership.seenWeek >= mine->lastWeek.number)
    return reply;
  const UnionWeek& week = mine->lastWeek;
  turn.Change().membership.seenWeek = week.number;
  UserData best = CardOf(turn, week.best);
  reply.showFlag = kShown;
  reply.unionTaskLevel = week.level;
  reply.unionPoint = week.funds;
  reply.userId = week.best;
  reply.name = best.nickName;
  reply.gender = best.gender;
  reply.userDress = best.userDress;
  reply.userPoint = week.points;
  return reply;
}

// ---- New ones

using Kinds = std::map<int, std::vector<const UnoinTaskConfig*>>;

// There is something for everybody on the board before anything hangs there twice.
void KeepRarest(Kinds& kinds, const Union& one, const Rules& rules) {
  // Counts the open tasks of each kind that could be dealt and keeps the kinds with the fewest.
  // With two open for making and one each for serving and earning, the last two stay. One kind at
  // least remains, but kinds must not be empty at the start, as the smallest count is read
  // unasked.
  std::map<int, int> open;
  for (auto& [kind, rows] : kinds) open[kind] = 0;
  for (const Bounty& task : one.board)
    if (auto kind = open.find(RowOf(task, rules).big_type); kind != open.end() && task.IsOpen())
      ++kind->second;
  int least = std::ranges::min_element(open, {}, &std::pair<const int, int>::second)->second;
  std::erase_if(kinds, [&](auto& entry) { return open[entry.first] > least; });
}

const Commands kCommands{AskBoard, Look, Start, GiveUp, ClaimDone, Finish, Rank, ShowWeek};

}  // namespace

int TasksADay(const Union& one, const Rules& rules) {
  constexpr auto kMore = EUnionScienceType::UnionTaskLimit;
  // Without a row for the union's level nothing is added to the basic number.
  const UnionTechnologyConfig* row = rules.Science(int(kMore), one.LevelOf(kMore));
  return rules.Unions().tasks + (row ? row->add_num : 0);
}

// Without a taker the task hangs open for players; with one it gets his id and a target, but its
// beginning and end are left to the caller. Null when no row fits the union's level. Don't keep
// the pointer past the next change to the board.
Bounty* Deal(Union& one, const Resident* taker, std::minstd_rand& fate, const Rules& rules) {
  int level = one.TaskLevel(rules);
  Kinds kinds;
  for (const UnoinTaskConfig* row : rules.unionTasks.All())
    if (row->level <= level) kinds[row->big_type].push_back(row);
  if (kinds.empty()) return nullptr;
  if (!taker) KeepRarest(kinds, one, rules);
  // First the kind, then a row of it, so that a kind with many rows is not dealt more often for
  // that.
  auto kind = std::next(kinds.begin(), Random(0, int(kinds.size()) - 1, fate));
  const UnoinTaskConfig& row = *AnyOf(kind->second, fate);
  Bounty task{.uid = ++one.lastBounty, .taskId = row.id, .limit = row.parameter_2};
  if (taker) {
    task.userId = ToText(taker->id);
    task.target = AnyOf(TargetsFor(*taker, row.big_type, rules), fate);
  }
  return &one.board.emplace_back(task);
}

void Reward(Union& one, const Bounty& task, const Rules& rules) {
  constexpr int kFunds = 10007;
  const UnoinTaskConfig& row = RowOf(task, rules);
  // Renown grows whatever the type of the reward, while funds grow by the same number just for the
  // one type.
  one.renown += row.union_reward_num;
  if (row.union_reward_type == kFunds) one.funds += row.union_reward_num;
  // The taker may no longer be a member; the union has its reward all the same.
  if (Comrade* comrade = one.Find(task.userId)) {
    ++comrade->tasks;
    comrade->points += row.union_reward_num;
  }
  ++one.boardChanges;
}

// The task comes as a copy, because the original is erased from the board below and its uid is
// still compared during that. The player must be a member, as his entry is used without a test.
OneRewardItem PayTask(Turn& turn, Union& one, Player& player, const Bounty done) {
  const UnoinTaskConfig& row = RowOf(done, turn.rules);
  turn.reason = EItemLogReason::UnionTask;
  OneRewardItem reward = Give(player, row.reward_type, row.reward_number, turn.rules);
  Reward(one, done, turn.rules);
  one.Find(player.userId)->seen = turn.now;
  std::erase_if(one.board, [&](const Bounty& task) { return task.uid == done.uid; });
  player.unionTask = {};
  UnionDay& today = BeginUnionDay(player, turn.now);
  int most = TasksADay(one, turn.rules);
  // Keeps the lowest limit among the unions that he has worked for today: 5, then 3, then 5 again
  // leaves 3. It has to stand before the count goes up, since a count of 0 marks the first task of
  // the day.
  today.mostTasks = today.tasks ? std::min(today.mostTasks, most) : most;
  ++today.tasks;
  return reward;
}

UnionDay& BeginUnionDay(Player& player, int now) {
  // On a new day all counters start again from zero, so call this before reading any of them.
  if (player.unionDay.number != DayOf(now)) player.unionDay = {.number = DayOf(now)};
  return player.unionDay;
}

// Others see that he has begun, and then how far he is in tenths: the board is not written for each piece that he sells.
void ReckonUnionTask(Turn& turn, Player& player) {
  const Union* mine = turn.unions.Of(player.userId);
  const Bounty* task = mine ? mine->TaskOf(player.userId) : nullptr;
  // The board no longer has the player's task as his: it was taken from him, or he is in another
  // union or none.
  if (!task || task->uid != player.unionTask.uid) {
    // Where it hangs there again, he can go on.
    UnionTask& his = player.unionTask;
    const Bounty* left = mine ? FindIn(mine->board, his.uid, &Bounty::uid) : nullptr;
    if (left && left->IsOpen())
      his = {.leftUid = left->uid, .leftTarget = left->target, .leftProgress = his.progress};
    // What he had left earlier stays noted when the task does not hang open here.
    his.uid = his.progress = 0;
    return;
  }
  int progress = player.unionTask.progress = ProgressOf(player, *task, turn.rules);
  // With a limit of 50, 4 pieces are tenth 0 and 5 are tenth 1. Tenth 10 is reached at the limit
  // and not before, so the finish always gets written.
  auto tenths = [&](int count) { return 10 * count / std::max(1, task->limit); };
  bool hasBegun = progress && !task->progress;
  if (!hasBegun && tenths(progress) <= tenths(task->progress)) return;
  Union& changed = turn.unions.Change(*mine);
  // Looked up again in the union opened for change, since task points to the one that may only be
  // read.
  Bounty& shown = *changed.TaskOf(player.userId);
  shown.progress = progress;
  shown.moved = changed.Find(player.userId)->seen = turn.now;
  // IsDone has to be asked after the new progress is in.
  if (shown.IsDone()) shown.ends = turn.now + kClaimSeconds;
  ++changed.boardChanges;
}

void TellUnionTask(Turn& turn, const Player& before, const Player& after) {
  // Any command numbered between these two counts as one about tasks, so a new one placed there is
  // included as well.
  constexpr int kFirst = Request_Union_TaskList::wCmd, kLast = Request_Union_AccelUnionTask::wCmd;
  bool isSaid = turn.command >= kFirst && turn.command <= kLast;
  bool isSame =
      before.unionTask.uid == after.unionTask.uid && before.unionTask.progress == after.unionTask.progress;
  turn.Tell(0, !isSame, isSaid, [&] { return ShowBoard<Response_Union_UnionTaskChange>(turn); });
}

}  // namespace server
