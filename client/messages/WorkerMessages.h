#pragma once
#include "client/messages/Message.h"

namespace game {

enum class EWorkerState { Locked, CanUnlock, Unlock };

// One worker.
struct WorkerInfo {
  int workerUid = 0;
  int workerId = 0;
  int workerState = 0;  // EWorkerState
  int exp = 0;
  int workerLevel = 0;
};

// A worker's experience after a making.
struct WorkerMakeExp {
  int makeExpCount = 0;
  int makeLevelWorker = 0;
  int makeSpeed = 0;
  int makeWorkerId = 0;
};

// Recruits a worker; the answer is Response_Hero_WorkerChange.
struct Request_Hero_WorkerUnlock : HttpMsgRqstBase {
  static constexpr int wCmd = 10600;
  int workerId = 0;
  int unlockItemType = 0;
};

// Pushed. Shares its command with Request_Hero_WorkerUnlock.
struct Response_Worker_MakeExp : HttpMsgRspdBase {
  static constexpr int wCmd = 10600;
  std::vector<WorkerMakeExp> workerMakeExpList;
};

// Answers a recruiting, and is pushed.
struct Response_Hero_WorkerChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10601;
  WorkerInfo worker;
  int reason = 0;
};

// Never arrives: its command yields Response_Hero_WorkerChange.
struct Response_Hero_WorkerUnlock : HttpMsgRspdBase {
  static constexpr int wCmd = 10601;
  std::vector<WorkerInfo> workerList;
};

}  // namespace game
