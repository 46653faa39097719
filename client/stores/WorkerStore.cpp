/*
 * Keeps one object for each worker id, updates it from the server's replies and tells the
 * listeners. News of a single worker goes through SetWorkerInfo, while the reply to a making
 * changes experience and level only. Known workers are changed in place, so pointers handed out by
 * GetWorker go on showing the present values.
 */
#include "client/stores/WorkerStore.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/NextOf.h"

namespace game {
namespace {

using Workers = GameEventType::WorkerCompEvent;

constexpr int kQuietReason = 19;

}  // namespace

WorkerStore::Worker WorkerStore::GetWorker(int id) const {
  auto found = _workerDic.find(id);
  return found == _workerDic.end() ? nullptr : found->second;
}

bool WorkerStore::HasWorker(int id, int level) const {
  Worker worker = GetWorker(id);
  return worker && worker->state == EWorkerState::Unlock && worker->level >= level;
}

std::vector<WorkerStore::Worker> WorkerStore::WorkerList() const {
  std::vector<Worker> workers;
  for (auto& [id, worker] : _workerDic) workers.push_back(worker);
  return workers;
}

int WorkerStore::NextWorker(int id, int step) const {
  Worker from = GetWorker(id);
  std::vector<Worker> all = WorkerList();
  // Only workers in the state of `id` stay to step through; with an unknown id the list becomes
  // empty.
  std::erase_if(all, [&](const Worker& worker) { return !from || worker->state != from->state; });
  return NextOf(all, id, step, &WorkerData::id);
}

bool WorkerStore::workerRedPointShow() const {
  return std::ranges::any_of(_workerDic, [](auto& entry) {
    return entry.second->isNew && entry.second->state == EWorkerState::CanUnlock;
  });
}

void WorkerStore::SetWorkerInfo(const WorkerInfo& workerInfo, bool isRoleDataInit, int reson) {
  // Loading the player's data and reason 19 keep onWorkerHired silent; Worker_DataChg is sent in
  // either case.
  bool isTold = !isRoleDataInit && reson != kQuietReason;
  Worker worker = GetWorker(workerInfo.workerId);
  if (!worker) {
    worker = _workerDic[workerInfo.workerId] = std::make_shared<WorkerData>(workerInfo);
    if (isTold && worker->state == EWorkerState::Unlock) onWorkerHired.Fire(worker->id);
  } else {
    EWorkerState before = worker->state;
    worker->SetInfo(workerInfo);
    // The dot looks at isRoleDataInit alone, so a worker who turns from Locked to CanUnlock with
    // reason 19 still gets it.
    if (!isRoleDataInit && before == EWorkerState::Locked && worker->state == EWorkerState::CanUnlock) {
      worker->isNew = true;
      Trigger(GameEventType::REFRESHMAINUIREDPOINT);
    }
    if (isTold && before == EWorkerState::CanUnlock && worker->state == EWorkerState::Unlock)
      onWorkerHired.Fire(worker->id);
  }
  Trigger(Workers::Worker_DataChg);
}

void WorkerStore::GetWorkerMakeExpData(const Reply<Response_Worker_MakeExp>& reply) {
  if (reply->errorCode) return;
  std::vector<WorkerExpData> changes, full;
  for (const WorkerMakeExp& made : reply->workerMakeExpList) {
    Worker worker = GetWorker(made.makeWorkerId);
    if (!worker) continue;
    // The server sends the total, so the gain must be taken before SetExp: 100 held and 120 sent
    // give 20.
    int gain = made.makeExpCount - worker->exp;
    worker->SetExp(made.makeExpCount);
    if (worker->level != made.makeLevelWorker) {
      worker->SetLevel(made.makeLevelWorker);
      onWorkerLevel.Fire(worker->id);
    } else if (gain) {
      changes.push_back({worker->id, gain});
    } else if (worker->exp >= worker->maxExp) {
      // He gained nothing and stands at his limit. He enters both lists, so the check for empty
      // changes below covers `full` too.
      changes.push_back({worker->id, 0});
      full.push_back({worker->id, 0});
    }
  }
  if (changes.empty()) return;
  Trigger(Workers::Worker_ExpChange, changes);
  if (!full.empty()) Tell("TextTip_FullWorkerExpDataList", full);
}

void WorkerStore::GetWorkerChangeData(const Reply<Response_Hero_WorkerChange>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  SetWorkerInfo(reply->worker, false, reply->reason);
}

}  // namespace game
