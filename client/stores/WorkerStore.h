#pragma once
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/WorkerData.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// The workers: a part of RoleDataProxy, which keeps all people of the player.
class WorkerStore {
  SCRIPTED
 public:
  using Worker = std::shared_ptr<WorkerData>;

  virtual ~WorkerStore() = default;

  Signal<int> onWorkerHired, onWorkerLevel;  // who
  Signal<Refused> onRefused;                 // something that the player asked for

  // Null for one that the server has never spoken of.
  virtual Worker GetWorker(int id) const;
  // He works here, and has that level.
  virtual bool HasWorker(int id, int level = 0) const;
  PROPERTY virtual std::vector<Worker> WorkerList() const;
  // The next one in the same state, round and round.
  virtual int NextWorker(int id, int step) const;
  // Somebody can be hired and has not been looked at.
  PROPERTY virtual bool workerRedPointShow() const;

  // `reson` 19 makes no ado of a new worker.
  virtual void SetWorkerInfo(const WorkerInfo& workerInfo, bool isRoleDataInit, int reson);
  virtual void GetWorkerMakeExpData(const Reply<Response_Worker_MakeExp>& reply);
  virtual void GetWorkerChangeData(const Reply<Response_Hero_WorkerChange>& reply);

 protected:
  std::map<int, Worker> _workerDic;
};

}  // namespace game
