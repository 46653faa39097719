/*
 * Turns game events into requests to the server about daily tasks, and into opening, refilling or
 * hiding the task windows. The listeners registered in AddListeners are the way in: widgets
 * trigger an event, and the method bound to it sends a request or reaches a window through
 * GUIManager. Requests go out while the account is logged in, and their results are not handled
 * here. The question box and its refresh share curRefreshTaskId, which ShowMsgBox has to set
 * before RefreshMsgBox can judge whether the question still makes sense.
 */
#include "client/tasks/DailyTaskSystem.h"

#include "client/core/EventController.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/tasks/TaskPanelView.h"
#include "client/ui/Limits.h"
#include "client/ui/Rewards.h"
#include "client/ui/WindowEvents.h"

namespace game {

using DayEvents = GameEventType::TaskEvent;

void DailyTaskSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_TASKPANEL, this, &DailyTaskSystem::ShowTaskPanel);
  events->AddListener(GameEventType::HIDEUI_TASKPANEL, this, &DailyTaskSystem::HideTaskPanel);
  events->AddListener(DayEvents::TASK_SHOW_LIVENESSBOXDESPANEL, this,
                      &DailyTaskSystem::showLivenessBoxDesPanel);
  events->AddListener(DayEvents::TASK_GET_DATALIST, this, &DailyTaskSystem::GetAllDailyTaskDatas);
  events->AddListener(DayEvents::TASK_REPLACE_DATALIST, this, &DailyTaskSystem::ReplaceOneDailyTask);
  events->AddListener(DayEvents::TASK_REWARD_DATALIST, this, &DailyTaskSystem::GetDailyTaskListAfterReward);
  events->AddListener(GameEventType::SHOWUI_MSGBOXCOM_TASK, this, &DailyTaskSystem::ShowMsgBox);
  events->AddListener(DayEvents::TASK_RESHOWTASKPANEL, this, &DailyTaskSystem::ReShowTaskPanel);
  events->AddListener(DayEvents::TASK_RESHOWTASKPANELANIM, this, &DailyTaskSystem::AnimShowTaskPanel);
  events->AddListener(DayEvents::TASK_REFRESHUNIONTASKMESS, this, &DailyTaskSystem::RefreshUnionTaskMess);
  events->AddListener(DayEvents::TASK_REFRESHMSGBOX, this, &DailyTaskSystem::RefreshMsgBox);
  events->AddListener(DayEvents::TASK_COLLTIMEDOWN, this, &DailyTaskSystem::CoolTimeDown);
  events->AddListener(DayEvents::TASK_GETLIVENESSBOXAWARD, this, &DailyTaskSystem::GetDailyActiveBoxReward);
  // GetAllDailyTaskDatas drops its request before login instead of queueing it, so the list is
  // asked for here once login has happened.
  User().onLogin.Add(Stay(), [this] { GetAllDailyTaskDatas(); });
  // Daily and union tasks share one red point, so news of either ends in the same event.
  for (Signal<>* news : {&User().onTasks, &User().onUnionTasks})
    news->Add(Stay(), [] { Trigger(GameEventType::EmailEvent::SHOWUI_RefreshTaskRedPoint); });
  User().onTaskRefused.Add(Stay(), [](int why) { TellRefusal(Refused(why)); });
}

// ---- Requests

void DailyTaskSystem::GetAllDailyTaskDatas() {
  if (AccountDataProxy::inst()->isLogined) Send(Request_DailyTask_Data());
}

void DailyTaskSystem::ReplaceOneDailyTask(int taskId) {
  // Before login the request is dropped and not repeated later; the two reward requests below
  // behave alike.
  if (AccountDataProxy::inst()->isLogined)
    SendOnce(this, Of(&Request_DailyTask_Refresh::taskId, taskId), taskId);
}

void DailyTaskSystem::GetDailyTaskListAfterReward(int taskId) {
  if (AccountDataProxy::inst()->isLogined)
    SendOnce(this, Of(&Request_DailyTask_Reward::taskId, taskId), taskId);
}

void DailyTaskSystem::GetDailyActiveBoxReward(int activeTaskId) {
  if (AccountDataProxy::inst()->isLogined)
    SendOnce(this, Of(&Request_Active_Reward::activeRewardId, activeTaskId), activeTaskId);
}

// ---- Windows

void DailyTaskSystem::ShowTaskPanel() {
  taskPanelView = GUIManager::OpenView<TaskPanelView>([](TaskPanelView* view) { view->ShowAllTaskItems(); });
}

void DailyTaskSystem::HideTaskPanel() { GUIManager::HideView<TaskPanelView>(); }

void DailyTaskSystem::ReShowTaskPanel() {
  FillShown(&TaskPanelView::ShowAllTaskItems);
  // The list may have changed under an open question, so the box is checked against it as well.
  RefreshMsgBox();
}

void DailyTaskSystem::AnimShowTaskPanel(int taskId) {
  FillShown(&TaskPanelView::ShowAllTaskItemsByAnim, taskId);
}

void DailyTaskSystem::RefreshUnionTaskMess() {
  if (auto* panel = GUIManager::Shown<TaskPanelView>()) panel->RefreshUnionTaskMess();
}

void DailyTaskSystem::showLivenessBoxDesPanel(Node* boxTf, int activeTaskId) {
  boxAwardDesPanel = GUIManager::OpenView<DailyTaskBoxAwardDesPanel>(
      FillWith(&DailyTaskBoxAwardDesPanel::SetData, boxTf, activeTaskId));
}

void DailyTaskSystem::CoolTimeDown() {
  auto* box = GUIManager::Shown<TaskMsgBoxView>();
  // A box that is asking its question stays untouched. One that shows the countdown is filled
  // again, and setComMsgText then picks the question if the number of refreshes has risen above 0.
  if (box && box->IsWaiting()) RefreshMsgBox();
}

void DailyTaskSystem::ShowMsgBox(int task_id) {
  // Kept outside the window, because RefreshMsgBox later looks the task up by this id to fill or
  // close the box.
  curRefreshTaskId = task_id;
  taskMsgBox =
      GUIManager::OpenView<TaskMsgBoxView>([task_id](TaskMsgBoxView* view) { view->setComMsgText(task_id); });
}

void DailyTaskSystem::RefreshMsgBox() {
  auto* box = GUIManager::Shown<TaskMsgBoxView>();
  if (!box) return;
  auto task = User().GetTaskDataByTaskId(curRefreshTaskId);
  // A task that is no longer found counts like a done one: either way the box hides. Otherwise the
  // same id is filled in again, which also brings the number of refreshes up to date.
  task && task->taskState != OneDailyTask::kDone ? box->setComMsgText(curRefreshTaskId) : box->hide();
}

}  // namespace game
