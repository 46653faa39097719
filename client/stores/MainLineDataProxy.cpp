/*
 * Keeps the player's current main task in one shared MainlineData, filled from three kinds of
 * server answers and announced through signals. Init creates that object before it binds the
 * handlers; Clear drops it, and the handlers then store nothing.
 */
#include "client/stores/MainLineDataProxy.h"

#include "client/core/EventController.h"
#include "client/net/Ask.h"

namespace game {

using MainLineEvents = GameEventType::MainlineTaskEvent;

void MainlineData::setData(const OneMainTask& task, const std::vector<OneRewardItem>& list) {
  cfg = TaskMainConfigManager::inst()->GetConfig(task.taskId);
  limit = task.taskLimit;
  param = task.taskParam;
  state = EMainTaskState(task.taskState);
  rewards = list;
}

void MainLineDataProxy::Init() {
  data = std::make_shared<MainlineData>();
  OnReply(this, &MainLineDataProxy::GetMainlineTaskData, AskAgain<Request_User_MainTask>());
  OnReply(this, &MainLineDataProxy::GetMainlineTaskChange);
  OnReply(this, &MainLineDataProxy::GetMainlineTaskReward, [this] { onRefused.Fire(); });
}

void MainLineDataProxy::GetMainlineTaskData(const Reply<Response_User_MainTask>& msg) {
  if (msg->errorCode) return AskAgain<Request_User_MainTask>(kAfterRefusal)();
  if (!data) return;
  data->setData(msg->task, msg->rewardList);
  mainTaskFlag = msg->mainTaskFlag;
  onTask.Fire();
}

void MainLineDataProxy::GetMainlineTaskChange(const Reply<Response_User_MainTaskChange>& msg) {
  if (msg->errorCode || !data) return;
  data->setData(msg->task, msg->rewardList);
  if (data->state == EMainTaskState::CanReward) onDone.Fire();
  Trigger(MainLineEvents::REFRESHTASKDATA, true);
}

void MainLineDataProxy::GetMainlineTaskReward(const Reply<Response_User_MainTaskReward>& msg) {
  if (msg->errorCode || !data) return onRefused.Fire();
  // With neither a next task nor the end of the line, the old task stays and no signal fires. With
  // mainTaskFlag 1, task id 0 is accepted as the end.
  if (!msg->nowTask.taskId && msg->mainTaskFlag != 1) return;
  data->setData(msg->nowTask, msg->nowRewardList);
  mainTaskFlag = msg->mainTaskFlag;
  if (msg->rewardList.empty()) LogError("没有给到主线任务奖励数据");
  // The next task is already stored at this point. An empty reward list is logged but still sent.
  onPaid.Fire(msg->rewardList);
}

}  // namespace game
