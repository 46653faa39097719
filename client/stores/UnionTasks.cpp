/*
 * Keeps the board of union tasks: its order, its timers and the replies that change it. A reply
 * with a whole board goes through TakeBoard, which sets the timers and replaces the task objects;
 * a reply with a single task changes the known object in place. Three moments, for new tasks, for
 * the wait after giving up and for the first task to run out, ask for the list again, and its
 * reply sets them anew.
 */
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/NextOf.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using UnionEvents = GameEventType::UnionEvent;
using TaskEvents = GameEventType::TaskEvent;

// An empty userId matches nobody, even while the player's own id is empty.
bool IsMine(const UnionTaskData& task) {
  return User().playerData && task.data.userId == User().playerData->userUid && !task.data.userId.empty();
}

void AskForTasks() { Trigger(UnionEvents::UNION_REQUEST_TASKLIST); }

}  // namespace

// ---- Questions

const UnionStore::Tasks& UnionStore::UnionTaskList() {
  // Sorts the stored list itself, so the reference returned follows later changes of the board.
  // The player's own task gets -1 in place of its state and so comes first. Open tasks then go by
  // taskId, running ones by their end, and taskUid decides between equals, which keeps the order
  // the same from call to call.
  std::ranges::sort(unionTaskList, {}, [](const std::shared_ptr<UnionTaskData>& task) {
    int state = task->data.state;
    int within = state == OneUnionTaskData::kOpen      ? task->data.taskId
                 : state == OneUnionTaskData::kRunning ? task->end.Time()
                                                       : 0;
    return std::tuple(IsMine(*task) ? -1 : state, within, task->data.taskUid);
  });
  return unionTaskList;
}

std::shared_ptr<UnionTaskData> UnionStore::selfUnionTask() const {
  auto found = std::ranges::find_if(unionTaskList, [](auto& task) { return IsMine(*task); });
  return found == unionTaskList.end() ? nullptr : *found;
}

bool UnionStore::task_unionTaskNeedShowRedPoint() const {
  auto own = selfUnionTask();
  return own && own->data.state == OneUnionTaskData::kFinished;
}

std::shared_ptr<UnionTaskData> UnionStore::GetCheckTurnPageData(bool isLeft,
                                                                const std::shared_ptr<UnionTaskData>& data) {
  Tasks open;
  std::ranges::copy_if(UnionTaskList(), std::back_inserter(open),
                       [](auto& task) { return task->data.state == OneUnionTaskData::kOpen; });
  // Pointers are compared, not uids. A task held since before the last whole board is not found,
  // because refreshUnoinTaskList makes new objects; the caller then gets back what he passed in.
  if (std::ranges::count(open, data)) return NextOf(open, data, isLeft ? -1 : 1);
  LogError("未能从已有的idle状态的联盟悬赏中筛选到此条任务 任务uid：", data ? data->data.taskUid : 0);
  return data;
}

// ---- The board

// New tasks, the end of a wait and a task that runs out change it.
void UnionStore::refreshUnionTaskTimers(int refreshTime, int cancelCoolTime, int taskLevel, int taskPoint) {
  constexpr int kMostLevels = 1'000'000;  // room to reckon with it
  // A level of -3 becomes 0, and 2,000,000 becomes 1,000,000.
  unionTaskLevel = std::clamp(taskLevel, 0, kMostLevels);
  unionTaskPoint = taskPoint;
  // The moment is set in either case, but a callback is added just for a wait that is still to
  // come. With 3600 and 0 the board will ask in an hour and the wait after giving up will not ask.
  auto ask = [](Moment& end, int seconds) {
    end.Set(seconds);
    if (seconds > 0) end.Then(AskForTasks);
  };
  ask(boardEnd_, refreshTime);
  ask(cancelEnd_, cancelCoolTime);
}

void UnionStore::refreshUnoinTaskList(const std::vector<OneUnionTaskData>& list) {
  unionTaskList.clear();
  for (const OneUnionTaskData& task : list) unionTaskList.push_back(std::make_shared<UnionTaskData>(task));
  AskWhenTaskEnds();
}

void UnionStore::refreshUnionTaskData(int refreshTime, int cancelCoolTime, int taskLevel, int taskPoint,
                                      const std::vector<OneUnionTaskData>& list) {
  refreshUnionTaskTimers(refreshTime, cancelCoolTime, taskLevel, taskPoint);
  refreshUnoinTaskList(list);
}

template <class Message>
void UnionStore::TakeBoard(const Message& reply) {
  refreshUnionTaskData(reply.unionTaskRefreshTime, reply.unionTaskCancelCoolTime, reply.unionTaskLevel,
                       reply.unionTaskPoint, reply.taskList);
}

void UnionStore::AskWhenTaskEnds() {
  // Open tasks have no end to wait for, and ends already past are left out, or the question would
  // be repeated at once. An open task and two running ones with 90 and 40 seconds left give 40.
  int soonest = INT_MAX;
  for (auto& task : unionTaskList)
    if (task->data.state != OneUnionTaskData::kOpen && task->remainTime() > 0)
      soonest = std::min(soonest, task->remainTime());
  taskEnd_.Set(soonest);
  if (soonest != INT_MAX) taskEnd_.Then(AskForTasks);
}

void UnionStore::refreshOneUnionTask(const OneUnionTaskData& record) {
  auto known =
      std::ranges::find_if(unionTaskList, [&](auto& task) { return task->data.taskUid == record.taskUid; });
  // An unknown task is logged and not added, so the board grows by whole lists alone.
  if (known == unionTaskList.end()) return LogError("给定公会任务中不包含此任务 任务uid：", record.taskUid);
  (*known)->SetInfo(record);
  // The changed task may have been the first to end, or may have just begun to run.
  AskWhenTaskEnds();
}

// ---- Replies

void UnionStore::getUnionTaskListData(const Reply<Response_Union_TaskList>& reply) {
  if (!Counts(reply->errorCode)) return;
  TakeBoard(*reply);
  Trigger(TaskEvents::TASK_REFRESHUNIONTASKMESS);
  Tell("onUnionTaskDataChanged");
}

void UnionStore::getUnionTaskChangedData(const Reply<Response_Union_UnionTaskChange>& reply) {
  if (!Counts(reply->errorCode)) return;
  TakeBoard(*reply);
  onUnionTasks.Fire();
  Trigger(TaskEvents::TASK_REFRESHUNIONTASKMESS);
  Tell("onUnionTaskDataChanged");
}

void UnionStore::getUnionCheckTaskData(const Reply<Response_Union_CheckUnionTask>& reply) {
  // It is not on the board any more.
  if (reply->errorCode) return Tell("RefreshUnionTaskCheckView", std::shared_ptr<UnionTaskData>());
  if (!Counts(reply->errorCode)) return;
  refreshOneUnionTask(reply->taskData);
  // Looked up again because refreshOneUnionTask adds nothing: for a task that is not on the board
  // the view gets null.
  auto known = std::ranges::find_if(
      unionTaskList, [&](auto& task) { return task->data.taskUid == reply->taskData.taskUid; });
  Tell("RefreshUnionTaskCheckView", known == unionTaskList.end() ? nullptr : *known);
}

void UnionStore::getUnionStartUnionTaskData(const Reply<Response_Union_StartUnionTask>& reply) {
  if (!Took(reply->errorCode, UnionEvents::UNION_REQUEST_TASKLIST)) return;
  refreshOneUnionTask(reply->taskData);
  Trigger(TaskEvents::TASK_REFRESHUNIONTASKMESS);
  Tell("getUnionStartUnionTaskData");
}

// The player has given his task up, or has its reward.
template <class Message>
void UnionStore::TakeOwnTask(const Message& reply, bool isPaid) {
  if (!Took(reply.errorCode, UnionEvents::UNION_REQUEST_TASKLIST)) return;
  TakeBoard(reply);
  Trigger(TaskEvents::TASK_REFRESHUNIONTASKMESS);
  onOwnTaskOver.Fire();
  Tell("onUnionTaskDataChanged");
  // The reply to this question also carries the union's funds, which GetUnionScienceListData
  // stores.
  if (isPaid) Trigger(UnionEvents::UNION_REQUEST_SCIENCELIST);  // the union has its share too
}

void UnionStore::getUnionCancelTaskData(const Reply<Response_Union_CancelUnionTask>& reply) {
  TakeOwnTask(*reply, false);
}
void UnionStore::getUnionRewardTaskData(const Reply<Response_Union_RewardUnionTask>& reply) {
  TakeOwnTask(*reply, true);
}
void UnionStore::getUnionGemRewardTaskData(const Reply<Response_Union_AccelUnionTask>& reply) {
  TakeOwnTask(*reply, true);
}

void UnionStore::getUnionTaskRankListData(const Reply<Response_Union_UnionTaskRankList>& reply) {
  if (!Counts(reply->errorCode)) return;
  auto ranks = reply->rankList;
  // The copy is sorted by points, highest first, and equal ones keep the server's order.
  std::ranges::stable_sort(ranks, std::greater(), &OneUnionRankData::point);
  Tell("getUnionRenownRankList", ranks);
}

}  // namespace game
