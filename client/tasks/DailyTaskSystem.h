#pragma once
#include "client/core/BaseSystem.h"
#include "client/tasks/TaskPanelView.h"

namespace game {

// Asks the server for the day's tasks, and opens their windows.
class DailyTaskSystem : public BaseSystem {
  SCRIPTED
 public:
  // The windows that were opened last.
  Ref<TaskPanelView> taskPanelView;
  Ref<TaskMsgBoxView> taskMsgBox;
  Ref<DailyTaskBoxAwardDesPanel> boxAwardDesPanel;
  int curRefreshTaskId = 0;  // the one that the question is about

  virtual void ShowTaskPanel();
  virtual void HideTaskPanel();
  virtual void ReShowTaskPanel();
  // A claimed task gives its points and leaves.
  virtual void AnimShowTaskPanel(int taskId);
  virtual void RefreshUnionTaskMess();
  // What a box holds, beside it.
  virtual void showLivenessBoxDesPanel(Node* boxTf, int activeTaskId);
  // Who waits for new replacements can choose as soon as they are there.
  virtual void CoolTimeDown();
  virtual void GetAllDailyTaskDatas();
  virtual void ReplaceOneDailyTask(int taskId);
  virtual void GetDailyTaskListAfterReward(int taskId);
  virtual void GetDailyActiveBoxReward(int activeTaskId);
  virtual void ShowMsgBox(int task_id);
  // The question is over when its task is.
  virtual void RefreshMsgBox();

 protected:
  void AddListeners() override;
};

}  // namespace game
