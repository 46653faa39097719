// The main line of tasks: one after the other, each counted from its beginning.
#include "client/messages/GuideMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Tasks.h"
#include "server/Town.h"
#include "server/Turn.h"
#include "server/Workers.h"

namespace server {
namespace {

using Type = MainTaskType;

using State = EMainTaskState;
constexpr int kNewcomer = 3;  // the highest level of one
// Goes out as mainTaskFlag once isLineDone is set; until then the flag is 0.
constexpr int kAllDone = 1;
// The first tasks ask for what the first lesson has taught.
constexpr int kLessons = 2;

int HighestHero(const Player& player) {
  int best = 0;
  for (const HeroInfo& hero : player.heroes) best = std::max(best, hero.level);
  return best;
}

// Such tasks name a drop or a boss, but the deeds are counted by area. The first journey that has
// the id among its drops or as its boss gives the area; 0 means that no journey has it.
int AreaOf(int find, const Rules& rules) {
  for (const ExploreInstanceConfigData* journey : rules.journeys.All())
    if (journey->drop1_id == find || journey->drop2_id == find || journey->drop3_id == find ||
        journey->boss_id == find)
      return journey->instance_group;
  return 0;
}

// What he has and is counts at once; none when it is something that he does.
std::optional<int64_t> Possessed(const Player& player, const TaskMainConfigData& task, const Rules& rules) {
  // What the id names depends on the type: a kind of furniture, a worker, an area, a drawing or a
  // building. Types that count a whole list or read one level of the player do not look at it.
  int object = task.condition_id;
  switch (Type(task.task_type)) {
    case Type::kOwnFurniture:
      return int64_t(LevelsOf(player, object, rules).size());
    case Type::kFurnitureLevel: {
      std::vector<int> levels = LevelsOf(player, object, rules);
      // The maximum of an empty range is undefined, so owning none has to be answered first.
      return levels.empty() ? 0 : std::ranges::max(levels);
    }
    case Type::kRecruitWorker:
      return FindWorker(player, object) ? 1 : 0;
    case Type::kRecruitHero:
      return int64_t(player.heroes.size());
    case Type::kShopSize:
      return player.shop.shopLevel;
    case Type::kAreaLevel: {
      const ExploreGroupData* area = FindIn(player.areas, object, &ExploreGroupData::groupId);
      return area ? area->level : 0;
    }
    case Type::kLearnDrawing:
      return IsActive(player, object);
    case Type::kHeroLevel:
      return HighestHero(player);
    case Type::kPlayerLevel:
      return player.data.level;
    case Type::kMakingSlots:
      return int64_t(player.slots.size());
    case Type::kParties:
      return int64_t(player.expeditions.size());
    case Type::kMasterDrawing:
      return player.data.masterCount;
    case Type::kBuildingLevel:
      return LevelOf(player, object);
    case Type::kBelongToUnion:
      return player.membership.unionId.empty() ? 0 : 1;
    // What he knows already need not be shown again.
    case Type::kDiscount:
      // This is the running count of the deed, and ReckonMainTask takes nothing off it. Somebody
      // who gave two discounts long ago has a task for one fulfilled as soon as it begins.
      return TimesDone(player, Deed::kDiscount);
    case Type::kSurcharge:
      return TimesDone(player, Deed::kSurcharge);
    case Type::kSuggest:
      return TimesDone(player, Deed::kSuggest);
    // These are not soon done again: his stalls may be taken for a day, nobody changes his profession often, and a hero
    // who wears his best has no use for more.
    case Type::kOffer:
      return TimesDone(player, Deed::kOffer);
    case Type::kChangeProfession:
      return TimesDone(player, Deed::kChangeProfession);
    case Type::kWearEquipment:
      return TimesDone(player, Deed::kDressHero);
    default:
      // No value, as opposed to 0, sends ReckonMainTask to DoneOf and to the count from the task's
      // beginning.
      return std::nullopt;
  }
}

// Gives the running count of the deed; the caller takes off what was there before the task. Types
// outside the table give 0, among them those that Possessed answers, so `before` is 0 for them.
int64_t DoneOf(const Player& player, const TaskMainConfigData& task, const Rules& rules) {
  constexpr std::pair<Type, Deed> kCounts[] = {{Type::kMake, Deed::kMake},
                                               {Type::kSell, Deed::kSell},
                                               {Type::kExpeditions, Deed::kExploreArea},
                                               {Type::kInvest, Deed::kInvest},
                                               {Type::kOpenBoxes, Deed::kOpenBox},
                                               {Type::kStockShelves, Deed::kStock},
                                               {Type::kTurnWheel, Deed::kTurnWheel},
                                               {Type::kBeatBoss, Deed::kBeatBoss}};
  Type asked{task.task_type};
  bool isJourney = asked == Type::kExpeditions || asked == Type::kBeatBoss;
  int object = isJourney ? AreaOf(task.condition_id, rules) : task.condition_id;
  for (auto [type, deed] : kCounts)
    if (type == asked) return TimesDone(player, deed, object);
  return 0;
}

// Replaces the old task altogether, so that none of its counts stay behind. A null row closes the
// line.
void Begin(Player& player, const TaskMainConfigData* row, const Rules& rules) {
  player.mainTask = {};
  if (!row) {
    player.mainTask.isLineDone = true;
    return;
  }
  // The id has to be set before ReckonMainTask runs, which finds the row by it.
  player.mainTask.id = row->id;
  auto rows = rules.mainTasks.All();
  // The place in the table matters here, not the id: the rows at places 0 and 1 are lessons. Their
  // `before` stays 0, so what was done before they began counts for them.
  bool isLesson = std::ranges::find(rows, row) - rows.begin() < kLessons;
  // With 40 sales so far `before` becomes 40, and after three more the task has reached 43 - 40 =
  // 3. It must be taken before the reckoning below, or the old sales would count.
  if (!isLesson) player.mainTask.before = DoneOf(player, *row, rules);
  ReckonMainTask(player, rules);
}

// The rows are chained by pre_id, which names the row before. Begin takes a null from here as the
// end of the line.
const TaskMainConfigData* Next(const TaskMainConfigData& row, const Rules& rules) {
  return rules.mainTasks.First([&](const TaskMainConfigData& next) { return next.pre_id == row.id; });
}

// Whoever has played before there was a line begins where players of his level are.
const TaskMainConfigData* FirstFor(const Player& player, const Rules& rules) {
  auto rows = rules.mainTasks.All();
  // An empty table gives null, and Begin then marks the line as done at once.
  const TaskMainConfigData* first = rows.empty() ? nullptr : rows[0];
  // A later match replaces an earlier one, so the last level task that he fulfils in the table's
  // order decides. With level tasks for 5, 10 and 15 in that order, a player of level 12 begins
  // with the task after the one for 10. If nothing follows it, his line is done.
  for (const TaskMainConfigData* row : rows)
    if (row->task_type == int(Type::kPlayerLevel) && row->parameter_num <= player.data.level &&
        player.data.level > kNewcomer)
      first = Next(*row, rules);
  return first;
}

// Shows `reached` as it was last reckoned. Claim asks for the state that is made here, so this
// also decides whether a reward can be taken.
OneMainTask Show(const Player& player, const Rules& rules) {
  const TaskMainConfigData* row = rules.mainTasks.Find(player.mainTask.id);
  if (!row) return {};
  OneMainTask shown;
  shown.taskId = row->id;
  shown.taskParam = player.mainTask.reached;
  shown.taskLimit = row->parameter_num;
  bool isDone = player.mainTask.reached >= row->parameter_num;
  shown.taskState = int(isDone ? State::CanReward : State::Idle);
  return shown;
}

std::vector<OneRewardItem> RewardsOf(const Player& player, const Rules& rules) {
  const TaskMainConfigData* row = rules.mainTasks.Find(player.mainTask.id);
  std::vector<OneRewardItem> rewards;
  if (!row) return rewards;
  // A place whose id is 0 is unused and left out, so the list has two entries, one or none.
  for (auto [type, id, count] : {std::tuple(row->award_1_type, row->award_1_id, row->award_1_num),
                                 std::tuple(row->award_2_type, row->award_2_id, row->award_2_num)})
    if (id > 0) rewards.push_back({.itemType = type, .itemId = id, .count = count});
  return rewards;
}

Response_User_MainTask ShowLine(Turn& turn, const Request_User_MainTask&) {
  Demand(turn.Me().data.guideId == kTutorialOver, Refused::kNotNow);
  // The line is begun when he first looks at it. A finished line has no task id either, so without
  // the second condition it would start again.
  if (!turn.Me().mainTask.id && !turn.Me().mainTask.isLineDone) {
    Player& player = turn.Change();
    Begin(player, FirstFor(player, turn.rules), turn.rules);
  }
  Response_User_MainTask reply;
  reply.mainTaskFlag = turn.Me().mainTask.isLineDone ? kAllDone : 0;
  reply.task = Show(turn.Me(), turn.rules);
  reply.rewardList = RewardsOf(turn.Me(), turn.rules);
  return reply;
}

Response_User_MainTaskReward Claim(Turn& turn, const Request_User_MainTaskReward&) {
  Player& player = turn.Change();
  const TaskMainConfigData* row = turn.rules.mainTasks.Find(player.mainTask.id);
  Demand(row && Show(player, turn.rules).taskState == int(State::CanReward), Refused::kNotNow);
  Response_User_MainTaskReward reply;
  // The old task and its rewards have to be read before Begin, which overwrites the task that Show
  // and RewardsOf look up. `row` lies in the rules and outlasts that.
  reply.task = Show(player, turn.rules);
  turn.reason = EItemLogReason::MainTask;
  for (const OneRewardItem& reward : RewardsOf(player, turn.rules))
    reply.rewardList.push_back(Give(player, reward.itemId, reward.count, turn.rules));
  // Begin comes after Give, so a next task that asks for something owned is reckoned with the
  // reward already in hand and may be claimable at once.
  Begin(player, Next(*row, turn.rules), turn.rules);
  reply.mainTaskFlag = player.mainTask.isLineDone ? kAllDone : 0;
  reply.nowTask = Show(player, turn.rules);
  reply.nowRewardList = RewardsOf(player, turn.rules);
  return reply;
}

const Commands kCommands{ShowLine, Claim};

}  // namespace

// Pieces are compared by their two types and not by id, so another id of the same kind counts too.
// Stored pieces count as well. An unknown id gives an empty list.
std::vector<int> LevelsOf(const Player& player, int furnitureId, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(furnitureId);
  std::vector<int> levels;
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* row = rules.furniture.Find(piece.furnitureId);
    if (kind && row && row->type_1 == kind->type_1 && row->type_2 == kind->type_2)
      levels.push_back(piece.level);
  }
  return levels;
}

// An unknown id leaves the present task as it is and gives false. A known one starts afresh, even
// if it is the task that is already running.
bool BeginMainTask(Player& player, int id, const Rules& rules) {
  const TaskMainConfigData* row = rules.mainTasks.Find(id);
  if (row) Begin(player, row, rules);
  return row;
}

// Works out the progress from the beginning each time, so repeating it does no harm. For things
// owned it can also fall again.
void ReckonMainTask(Player& player, const Rules& rules) {
  MainTask& task = player.mainTask;
  const TaskMainConfigData* row = rules.mainTasks.Find(task.id);
  if (!row) return;
  auto owned = Possessed(player, *row, rules);
  int64_t reached = owned ? *owned : DoneOf(player, *row, rules) - task.before;
  // Progress stays between 0 and the goal: with a goal of 10, `before` at 40 and 55 done, 15
  // becomes 10.
  task.reached = int(std::clamp<int64_t>(reached, 0, row->parameter_num));
}

// The next task comes with the answer to the claim.
void TellMainTask(Turn& turn, const Player& before, const Player& after) {
  bool isAnother = before.mainTask.id != after.mainTask.id;
  // As `reached` stops at the goal, one more sale at 10 of 10 changes nothing here and sends no
  // message.
  bool hasMoved = before.mainTask.reached != after.mainTask.reached;
  turn.Tell(0, isAnother || hasMoved, isAnother, [&] {
    Response_User_MainTaskChange change;
    change.task = Show(after, turn.rules);
    change.rewardList = RewardsOf(after, turn.rules);
    return change;
  });
}

}  // namespace server
