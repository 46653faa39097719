#pragma once
#include "client/core/BaseSystem.h"
#include "engine/reflect/Type.h"

namespace game {

// Asks the server for the day's tasks, and opens their windows.
class DailyTaskSystem : public BaseSystem {
  SCRIPTED
 public:
  int curRefreshTaskId = 0;  // the one that the question is about

  virtual void ShowTaskPanel();
  virtual void GetAllDailyTaskDatas();
  virtual void ReplaceOneDailyTask(int taskId);
  virtual void GetDailyTaskListAfterReward(int taskId);
  virtual void GetDailyActiveBoxReward(int activeTaskId);
  virtual void ShowMsgBox(int task_id);
  virtual void RefreshMsgBox();

 protected:
  void AddListeners() override;
};

}  // namespace game
