/*
 * Declares the system that turns worker events into windows and hire requests. It keeps no worker
 * data of its own: its handlers pass on what an event brings, or look the worker up in the store.
 */
#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/WorkerStore.h"

namespace game {

// Hires workers, and opens the windows about them.
class WorkerSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void showWorkerInfoUI(const WorkerStore::Worker& workerData);
  virtual void showWorkerUnlockUI(int workerId);
  virtual void showWorkerUpUI(int workerId);
  // The callback goes to the offer window, which runs it on closing.
  virtual void clickWorkerRecruitHandler(int workerId, bool showNear, const std::function<void()>& callback);
  virtual void request_workerRecruit(int workerId, int costType);

 protected:
  void AddListeners() override;

 private:
  virtual void OnWorkerChange();
};

}  // namespace game
