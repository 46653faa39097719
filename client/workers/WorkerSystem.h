#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/WorkerStore.h"

namespace game {

// Hires workers, and opens the windows about them.
class WorkerSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void clickWorkerRecruitHandler(int workerId, bool showNear, const std::function<void()>& callback);

 protected:
  void AddListeners() override;

 private:
  virtual void Recruit(int workerId, int costType);
  virtual void OnWorkerChange();
};

}  // namespace game
