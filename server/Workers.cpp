// Those who work for the player.
#include "server/Workers.h"

#include "client/config/MakingRules.h"
#include "server/Town.h"
#include "server/Turn.h"

namespace server {
namespace {

// At the top the last level's figure stands for the next, as it does for the player.
int ExperienceFor(int level, const Rules& rules) {
  // The last row has to be the highest level, and the levels below it must have no gaps, since the
  // row found is used unchecked. With 40 levels, asking for 41 gives the figure of 40.
  return rules.workerLevels.Find(std::min(level, rules.workerLevels.All().back()->artisan_lv))->artisan_exp;
}

// What his school can teach him.
int HighestLevel(const Player& player, int workerId, const Rules& rules) {
  const WorkerConfig* row = rules.workers.Find(workerId);
  // The school is the building that the worker's row names. For a worker without a row the limit
  // is 0, so Learn never raises him.
  return row ? int(EffectOf(player, row->connect_build_id, rules)) : 0;
}

// Beyond the school's limit experience gathers until the next level is full.
void Learn(WorkerInfo& worker, int limit, int experience, const Rules& rules) {
  worker.exp += experience;
  // One lesson may bring several levels. At level 1 with 80, 150 more make 230; if level 2 needs
  // 100 and level 3 needs 200, he ends at level 2 with 130. If the limit is 1 he stays there with
  // 100, and the first lesson after the school has grown raises him.
  for (int next; worker.exp >= (next = ExperienceFor(worker.workerLevel + 1, rules));) {
    if (worker.workerLevel >= limit) {
      worker.exp = next;
      return;
    }
    worker.exp -= next;
    ++worker.workerLevel;
  }
}

}  // namespace

void Hire(Player& player, int workerId) {
  // Hiring him again must not put him back to the first level.
  if (FindWorker(player, workerId)) return;
  player.workers.push_back({workerId, workerId, int(EWorkerState::Unlock), 0, 1});
}

std::vector<WorkerInfo> WorkersOf(const Player& player, const Rules& rules) {
  std::vector<WorkerInfo> workers;
  // The list has one entry for each row of the table, whoever is hired; TellWorkers relies on
  // that.
  for (const WorkerConfig* row : rules.workers.All()) {
    const WorkerInfo* hired = FindWorker(player, row->id);
    auto state = player.data.level >= row->level ? EWorkerState::CanUnlock : EWorkerState::Locked;
    workers.push_back(hired ? *hired : WorkerInfo{row->id, row->id, int(state), 0, 1});
  }
  return workers;
}

bool CanMake(const Player& player, const EquipDrawingsConfig& drawing) {
  // Every maker has to be hired and skilled enough. A drawing that names no makers can be made by
  // anybody.
  return std::ranges::all_of(MakersOf(drawing), [&](const Maker& maker) {
    const WorkerInfo* worker = FindWorker(player, maker.workerId);
    return worker && worker->workerLevel >= maker.level;
  });
}

float SpeedOfMakers(const Player& player, const EquipDrawingsConfig& drawing, const Rules& rules) {
  float percents = 0;
  for (const Maker& maker : MakersOf(drawing)) {
    const WorkerInfo* worker = FindWorker(player, maker.workerId);
    const WorkerUpConfig* row = worker ? rules.workerLevels.Find(worker->workerLevel) : nullptr;
    // The bonuses are added up, not multiplied; a maker who is not hired brings nothing.
    if (row) percents += row->crafting_speed_bonus / 100;
  }
  return percents;
}

void TeachMakers(Turn& turn, const EquipDrawingsConfig& drawing, int experience) {
  for (const Maker& maker : MakersOf(drawing)) {
    WorkerInfo* worker = FindWorker(turn.Change(), maker.workerId);
    if (!worker) continue;
    Learn(*worker, HighestLevel(turn.Me(), worker->workerId, turn.rules), experience, turn.rules);
    // Noted even if he is at his limit and gained nothing, so that TellWorkers still reports the
    // lesson.
    turn.taught.insert(worker->workerId);
  }
}

void TellWorkers(Turn& turn, const Player& before, const Player& after) {
  std::vector<WorkerInfo> old = WorkersOf(before, turn.rules);
  Response_Worker_MakeExp lesson;
  for (const WorkerInfo& worker : WorkersOf(after, turn.rules)) {
    // Both lists come from the same table, so each worker is found in the old one.
    const WorkerInfo& known = *FindIn(old, worker.workerId, &WorkerInfo::workerId);
    bool isSame = known.workerState == worker.workerState && known.workerLevel == worker.workerLevel &&
                  known.exp == worker.exp;
    bool isTaught = turn.taught.count(worker.workerId), isSaid = isTaught || worker.workerId == turn.hired;
    bool isTold = turn.Tell(worker.workerId, !isSame, isSaid, [&] {
      Response_Hero_WorkerChange change;
      change.worker = worker;
      change.reason = int(turn.reason);
      return change;
    });
    // Who was taught but got no message of his own goes into one common message about the lesson.
    if (isTaught && !isTold)
      lesson.workerMakeExpList.push_back({worker.exp, worker.workerLevel, 0, worker.workerId});
  }
  if (!lesson.workerMakeExpList.empty()) turn.TellBesides(std::move(lesson));
}

namespace {

Response_Hero_WorkerChange Recruit(Turn& turn, const Request_Hero_WorkerUnlock& request) {
  enum { kGold = 1, kGem };
  const WorkerConfig* row = turn.rules.workers.Find(request.workerId);
  Player& player = turn.Change();
  // This has to come first, because the checks after it read the row.
  Demand(row && !FindWorker(player, row->id), Refused::kNotYours);
  Demand(row->IsForMoney(), Refused::kNotNow);
  Demand(request.unlockItemType == kGold || request.unlockItemType == kGem, Refused::kNotUnderstood);
  Demand(player.data.level >= row->level, Refused::kLowLevel);
  turn.reason = EItemLogReason::UnlockWorker;
  // Gold is the first figure of Pay and gems the second. He is hired only after the payment has
  // returned.
  request.unlockItemType == kGold ? turn.Pay(row->cost_money, 0) : turn.Pay(0, row->cost_diamond);
  Hire(player, row->id);
  // TellWorkers counts him as already spoken of, since the reply below shows him.
  turn.hired = row->id;
  Response_Hero_WorkerChange reply;
  reply.worker = *FindWorker(player, row->id);
  reply.reason = int(turn.reason);
  return reply;
}

const Commands kCommands{Recruit};

}  // namespace

}  // namespace server
