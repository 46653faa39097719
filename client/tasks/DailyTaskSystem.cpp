#include "client/tasks/DailyTaskSystem.h"

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/tasks/TaskPanelView.h"
#include "client/ui/Rewards.h"
#include "client/ui/WindowEvents.h"

namespace game {

using DayEvents = GameEventType::TaskEvent;

void DailyTaskSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_TASKPANEL, this, &DailyTaskSystem::ShowTaskPanel);
  events->AddListener(GameEventType::HIDEUI_TASKPANEL, this, Hides<TaskPanelView>());
  events->AddListener(DayEvents::TASK_SHOW_LIVENESSBOXDESPANEL, this,
                      Opens(&DailyTaskBoxAwardDesPanel::SetData));
  events->AddListener(DayEvents::TASK_GET_DATALIST, this, &DailyTaskSystem::GetAllDailyTaskDatas);
  events->AddListener(DayEvents::TASK_REPLACE_DATALIST, this, &DailyTaskSystem::ReplaceOneDailyTask);
  events->AddListener(DayEvents::TASK_REWARD_DATALIST, this, &DailyTaskSystem::GetDailyTaskListAfterReward);
  events->AddListener(GameEventType::SHOWUI_MSGBOXCOM_TASK, this, &DailyTaskSystem::ShowMsgBox);
  events->AddListener(DayEvents::TASK_RESHOWTASKPANEL, this, Fills(&TaskPanelView::ShowAllTaskItems));
  events->AddListener(DayEvents::TASK_RESHOWTASKPANELANIM, this,
                      Fills(&TaskPanelView::ShowAllTaskItemsByAnim));
  events->AddListener(DayEvents::TASK_REFRESHUNIONTASKMESS, this,
                      Fills(&TaskPanelView::RefreshUnionTaskMess));
  events->AddListener(DayEvents::TASK_REFRESHMSGBOX, this, &DailyTaskSystem::RefreshMsgBox);
  events->AddListener(DayEvents::TASK_COLLTIMEDOWN, this, &DailyTaskSystem::CoolTimeDown);
  events->AddListener(DayEvents::TASK_GETLIVENESSBOXAWARD, this, &DailyTaskSystem::GetDailyActiveBoxReward);
  User().onLogin.Add(this, [this] { GetAllDailyTaskDatas(); });
  User().onTaskRewards.Add(this, [](const std::vector<OneRewardItem>& rewards) {
    for (const OneRewardItem& reward : rewards) DealWithAward(reward);
  });
}

void DailyTaskSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  Stop(nextTaskCoolTimer);
  Stop(refreshCoolTimer);
}

// ---- Requests

void DailyTaskSystem::GetAllDailyTaskDatas() {
  if (AccountDataProxy::inst()->isLogined) Send(Request_DailyTask_Data());
}

void DailyTaskSystem::ReplaceOneDailyTask(int taskId) {
  Request_DailyTask_Refresh request;
  request.taskId = taskId;
  if (AccountDataProxy::inst()->isLogined) SendOnce(this, request, taskId);
}

void DailyTaskSystem::GetDailyTaskListAfterReward(int taskId) {
  Request_DailyTask_Reward request;
  request.taskId = taskId;
  if (AccountDataProxy::inst()->isLogined) SendOnce(this, request, taskId);
}

void DailyTaskSystem::GetDailyActiveBoxReward(int activeTaskId) {
  Request_Active_Reward request;
  request.activeRewardId = activeTaskId;
  if (AccountDataProxy::inst()->isLogined) SendOnce(this, request, activeTaskId);
}

// ---- Waits

void DailyTaskSystem::Stop(int& timer) {
  if (timer && GameTimer::inst()) GameTimer::inst()->RemoveTimer(timer);
  timer = 0;
}

void DailyTaskSystem::CoolTimeDown() {
  Stop(nextTaskCoolTimer);
  if (refreshCoolTimer) RefreshMsgBox();
  Stop(refreshCoolTimer);
  auto askIn = [this](int seconds) {
    return GameTimer::inst()->AddTimer(
        this, float(seconds), 1, [this] { GetAllDailyTaskDatas(); }, GameTimerType::byServerTime);
  };
  if (int wait = User().task_nextTime(); wait > 0) nextTaskCoolTimer = askIn(wait);
  if (int wait = User().task_refreshTime(); wait > 0 && !User().task_refreshNumber)
    refreshCoolTimer = askIn(wait);
}

// ---- Windows

void DailyTaskSystem::ShowTaskPanel() {
  GUIManager::OpenView<TaskPanelView>([](TaskPanelView* view) { view->ShowAllTaskItems(); });
}

void DailyTaskSystem::ShowMsgBox(int task_id) {
  curRefreshTaskId = task_id;
  GUIManager::OpenView<TaskMsgBoxView>([task_id](TaskMsgBoxView* view) { view->setComMsgText(task_id); });
}

void DailyTaskSystem::RefreshMsgBox() {
  if (auto* view = GUIManager::Shown<TaskMsgBoxView>()) view->setComMsgText(curRefreshTaskId);
}

}  // namespace game
