/*
 * Holds the day's tasks, the boxes that open with activity points, and the countdowns to the next
 * changes. Replies about the day, a refresh, a task's reward or a box pass through TakeDay first,
 * which rebuilds the lists and sets the countdowns; then the handler raises its own events, and a
 * refusal goes to TaskRefused. The list is requested again, by an event, when a countdown set by
 * AskAfter runs out or a wish was refused. A change of one task replaces just that task.
 */
#include "client/stores/DailyTaskStore.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/OfferRules.h"
#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using TaskEvents = GameEventType::TaskEvent;
using Type = DailyTaskType;

// Takes every value from the first type to the last, so a new type has to lie inside that range or
// move its end.
bool IsKnown(int type) { return type >= int(Type::kMakeDrawing) && type <= int(Type::kStreetFinds); }

std::string SeenToday() {
  // The server's date is part of the key, so yesterday's mark no longer matches and the red point
  // returns.
  DateTime date = TimeUtils::getDateTimeBySecs(GameTimer::inst()->serverNow());
  return Concat(AccountDataProxy::inst()->account(), "_DailyTaskRedPoint_", date.year, date.month, date.day);
}

void AskAfter(Moment& end, int seconds) {
  end.Set(seconds);
  if (seconds > 0) end.Then([] { Trigger(TaskEvents::TASK_GET_DATALIST); });
}

}  // namespace

// ---- What the server tells

TaskData::TaskData(const OneDailyTask& task)
    : taskId(task.taskId),
      taskType(task.taskType),
      taskState(task.taskState),
      taskTargetId(task.taskTarget),
      parameter_1(task.taskProgress),
      parameter_2(task.taskCondition),
      rewardId(task.rewardId),
      reward_number(task.rewardNumber),
      config(TaskItemConfigManager::inst()->GetTaskConfig(task.taskId)) {
  // Takes the picture from any kind of row; the member pointer is needed because the tables spell
  // the atlas field differently. Without a row both atlas and icon stay empty.
  auto look = [this](const auto* row, auto picture) {
    if (!row) return;
    atlas = row->*picture;
    icon = row->icon;
  };
  if (config) name = config->name;
  // The target decides the picture where it is a drawing, a class or an item. Other known types
  // use the task's own row, and unknown ones get none.
  if (taskType == int(Type::kMakeDrawing) || taskType == int(Type::kSellDrawing))
    look(EquipConfigManager::inst()->GetEquipDrawingsCfg(taskTargetId), &EquipDrawingsConfig::atlas);
  else if (taskType == int(Type::kMakeOfClass))
    look(EquipConfigManager::inst()->GetEquipTypeByID(taskTargetId), &EquipClassification::Atlas);
  else if (taskType == int(Type::kGather))
    look(ItemconfigManager::inst()->GetConfig(taskTargetId), &game::itemConfig::atlas);
  else if (IsKnown(taskType))
    look(config, &TaskItemConfig::atlas);
}

ActiveRewardData::ActiveRewardData(int item, int count, float chance)
    : itemId(item), num(count), probability(chance), itemConfig(ItemconfigManager::inst()->GetConfig(item)) {}

ActiveRewardBoxData::ActiveRewardBoxData(const OneActiveReward& box)
    : active_task_id(box.activeRewardId),
      state(box.activeRewardState),
      config(ActiveTaskConfigManager::inst()->GetConfig(box.activeRewardId)),
      fixedAward(box.activeRewardItem.id, box.activeRewardItem.count, 0) {
  for (const OneActiveRewarditem& item : box.activeRewardItemList) {
    // Chances are parts of the box's limit: 25 of 100 gives 0.25. The lower bound of 1 avoids a
    // division by zero.
    float all = float(std::max(1, box.activeRewardItemLimit));
    randomAwards.emplace_back(item.id, item.count, float(item.chance) / all);
  }
}

// ---- Questions

std::vector<std::shared_ptr<TaskData>> DailyTaskStore::taskList() const { return _taskDic; }

std::shared_ptr<TaskData> DailyTaskStore::GetTaskDataByTaskId(int taskId) const {
  auto found = std::ranges::find(_taskDic, taskId, &TaskData::taskId);
  if (found != _taskDic.end()) return *found;
  LogInfo("没有id是", taskId, "的任务");
  return nullptr;
}

std::shared_ptr<ActiveRewardBoxData> DailyTaskStore::GetActiveRewardBoxData(int activeTaskId) const {
  auto found = std::ranges::find(_activeBoxDic, activeTaskId, &ActiveRewardBoxData::active_task_id);
  if (found != _activeBoxDic.end()) return *found;
  LogError("没有id是", activeTaskId, "的活跃宝箱数据");
  return nullptr;
}

std::string DailyTaskStore::GetTaskName(const TaskData& data, bool isTopShow) const {
  if (!IsKnown(data.taskType)) return LocalText(data.name);
  std::string object = "{0}";
  auto named = [&](const auto* row) {
    if (row) object = CountedName(row->name, data.parameter_2);
  };
  // The comparison relies on the types that have a drawing as their target standing first in the
  // enum.
  if (data.taskType <= int(Type::kSellDrawing))
    named(EquipConfigManager::inst()->GetEquipDrawingsCfg(data.taskTargetId));
  else if (data.taskType == int(Type::kMakeOfClass))
    named(EquipConfigManager::inst()->GetEquipTypeByID(data.taskTargetId));
  else if (data.taskType == int(Type::kGather))
    named(ItemconfigManager::inst()->GetConfig(data.taskTargetId));
  // The opening tag goes in together with the number, so the colour begins there and lasts to the
  // end of the title.
  std::string count = Grouped(data.parameter_2), color = isTopShow ? "<Color=#F95E00>" : "";
  std::string text = LocalText(data.name, {object, color + count});
  // "Craft an item" has no number.
  return isTopShow && text.find(color) != text.npos ? text + "</Color>" : text;
}

// ---- Red points

bool DailyTaskStore::MayOpen(const ActiveTaskConfig& box) const {
  auto& player = User().playerData;
  return IsBoxFor(
      box, player && player->isVip() ? VipLevelConfigManager::inst()->GetConfig(player->vipLevel) : nullptr);
}

bool DailyTaskStore::task_dailyNeedShowRedPoint() const {
  if (DeviceSettings().GetInt(SeenToday(), -1) != 1) return true;
  if (std::ranges::count(_taskDic, int(OneDailyTask::kDone), &TaskData::taskState)) return true;
  // A claimable box lights the point only if this player may open it; otherwise the point would
  // stay lit for something he cannot take.
  return std::ranges::any_of(_activeBoxDic, [this](auto& box) {
    return box->state == OneActiveReward::kClaimable && box->config && MayOpen(*box->config);
  });
}

void DailyTaskStore::MarkDailyTasksSeen() const { DeviceSettings().SetInt(SeenToday(), 1); }

// ---- Replies

void DailyTaskStore::ClearTaskData() {
  _taskDic.clear();
  _activeBoxDic.clear();
  task_refreshNumber = task_activePoint = currMainTaskGroup = 0;
  task_isUiAnimShow = false;
  for (Moment* end : {&task_nextEnd, &task_refreshEnd, &dayEnd_}) end->Clear();
}

void DailyTaskStore::RefreshTaskData(const std::vector<OneDailyTask>& list) {
  _taskDic.clear();
  // Each reply makes new objects, so a pointer taken earlier keeps showing the old state.
  for (const OneDailyTask& task : list) _taskDic.push_back(std::make_shared<TaskData>(task));
  onTasks.Fire();
}

void DailyTaskStore::RefreshTaskLivenessData(const std::vector<OneActiveReward>& list) {
  _activeBoxDic.clear();
  for (const OneActiveReward& box : list) _activeBoxDic.push_back(std::make_shared<ActiveRewardBoxData>(box));
  onTasks.Fire();
}

// A refusal changes only what it tells of.
template <class Message>
void DailyTaskStore::TakeDay(const Message& reply) {
  // An error reply that carries just activePoint, for example, leaves the tasks, boxes and
  // countdowns alone; on success every field is taken.
  auto tells = [&](const char* field) { return !reply.errorCode || reply.Has(field); };
  if (tells("taskList")) RefreshTaskData(reply.taskList);
  if (tells("activeRewardList")) RefreshTaskLivenessData(reply.activeRewardList);
  if (tells("activePoint")) task_activePoint = reply.activePoint;
  if (tells("nextTime")) AskAfter(task_nextEnd, reply.nextTime);
  if (tells("refreshNumber")) task_refreshNumber = reply.refreshNumber;
  // Needs the refreshNumber taken just above. With 2 left and 600 seconds to go the countdown only
  // runs; with 0 left the list is also requested when it ends.
  if (tells("refreshTime"))  // while some are left nobody waits for it
    task_refreshNumber ? task_refreshEnd.Set(reply.refreshTime)
                       : AskAfter(task_refreshEnd, reply.refreshTime);
  Trigger(TaskEvents::TASK_COLLTIMEDOWN);
}

void DailyTaskStore::GetDailyTaskData(const Reply<Response_DailyTask_Data>& reply) {
  TakeDay(*reply);
  constexpr int kSecondsToAskAgain = 5;
  // One second past the day's end, so that even a remaining time of 0 leads to a request, since
  // AskAfter makes none for 0. After an error the next try comes in 5 seconds.
  AskAfter(dayEnd_, reply->errorCode ? kSecondsToAskAgain : reply->activeRefreshTime + 1);
  Trigger(TaskEvents::TASK_RESHOWTASKPANEL);
}

void DailyTaskStore::TaskRefused(int why) {
  onTaskRefused.Fire(why);
  Trigger(TaskEvents::TASK_GET_DATALIST);
}

void DailyTaskStore::GetDailyTaskRefresh(const Reply<Response_DailyTask_Refresh>& reply) {
  TakeDay(*reply);
  // There is no return here: the panel is redrawn after a refusal too.
  if (reply->errorCode) TaskRefused(reply->errorCode);
  Trigger(TaskEvents::TASK_RESHOWTASKPANEL);
}

void DailyTaskStore::GetDailyTaskAward(const Reply<Response_DailyTask_Reward>& reply) {
  TakeDay(*reply);
  // Leaves before the animation, as a refused claim takes no task off the panel.
  if (reply->errorCode) return TaskRefused(reply->errorCode);
  Trigger(TaskEvents::TASK_RESHOWTASKPANELANIM, reply->taskId);
  for (const OneRewardItem& reward : reply->itemList) DealWithAward(reward);
}

void DailyTaskStore::GetDailyActiveBoxAward(const Reply<Response_Active_Reward>& reply) {
  TakeDay(*reply);
  Trigger(TaskEvents::TASK_RESHOWTASKPANEL);
  if (reply->errorCode) return TaskRefused(reply->errorCode);
  for (const OneRewardItem& reward : reply->itemList) DealWithAward(reward);
}

void DailyTaskStore::OnDailyTaskChanged(const Reply<Response_DailyTask_Change>& reply) {
  if (reply->errorCode) return;
  auto known = std::ranges::find(_taskDic, reply->task.taskId, &TaskData::taskId);
  // The entry is replaced where it stands, so the order of the list stays. A task that is not
  // listed is logged and not added.
  if (known != _taskDic.end())
    *known = std::make_shared<TaskData>(reply->task);
  else
    LogError("未找到该id的任务  id = ", reply->task.taskId);
  onTasks.Fire();
  Trigger(TaskEvents::TASK_CONTENTCHANGE, GetTaskDataByTaskId(reply->task.taskId));
  Trigger(TaskEvents::TASK_RESHOWTASKPANEL);
}

}  // namespace game
