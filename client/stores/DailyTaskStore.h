#pragma once
#include "client/config/ItemConfig.h"
#include "client/config/TaskConfig.h"
#include "client/core/Moment.h"
#include "client/messages/DailyTaskMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/AccessoryData.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// A small task of the day.
struct TaskData {
  int taskId = 0, taskType = 0;
  int taskState = 0;
  int taskTargetId = 0;                  // a drawing, a class of equipment or an item, by its type
  int parameter_1 = 0, parameter_2 = 0;  // reached, and asked for
  int rewardId = 0, reward_number = 0;
  const TaskItemConfig* config = nullptr;
  bool isShowNotice = false;
  std::string name, icon, atlas;

  TaskData() = default;
  explicit TaskData(const OneDailyTask& task);
};

struct ActiveRewardData {
  int itemId = 0, num = 0;
  float probability = 0;
  const game::itemConfig* itemConfig = nullptr;

  ActiveRewardData() = default;
  ActiveRewardData(int item, int count, float chance);
};

// A box that opens with the day's points.
struct ActiveRewardBoxData {
  int active_task_id = 0;
  int state = OneActiveReward::kClosed;
  const ActiveTaskConfig* config = nullptr;
  ActiveRewardData fixedAward;
  std::vector<ActiveRewardData> randomAwards;

  ActiveRewardBoxData() = default;
  explicit ActiveRewardBoxData(const OneActiveReward& box);
};

// The day's tasks and its points: a part of UserDataProxy.
class DailyTaskStore {
  SCRIPTED
 public:
  virtual ~DailyTaskStore() = default;

  int task_refreshNumber = 0;  // replacements that are still free
  // When the next task and new replacements come. The server is asked then.
  Moment task_nextEnd, task_refreshEnd;
  int task_activePoint = 0, task_activePointEnd = 0;
  bool task_isUiAnimShow = false;  // a claimed task is leaving the panel
  int currMainTaskGroup = 0;       // written by scripts; above 9998 the main line counts as finished

  Signal<> onTasks;               // a reward may wait now, or no more
  Signal<AccessoryData> onAward;  // from a task, a box, a letter, the street ...
  Signal<int> onTaskRefused;      // what the player wanted, with the server's reason

  PROPERTY virtual std::vector<std::shared_ptr<TaskData>> taskList() const;
  PROPERTY virtual std::vector<std::shared_ptr<ActiveRewardBoxData>> activeBoxList() const {
    return _activeBoxDic;
  }
  // Whole seconds.
  PROPERTY virtual int task_nextTime() const { return task_nextEnd.Left(); }
  PROPERTY virtual int task_refreshTime() const { return task_refreshEnd.Left(); }
  // Null for an unknown one.
  virtual std::shared_ptr<TaskData> GetTaskDataByTaskId(int taskId) const;
  virtual std::shared_ptr<ActiveRewardBoxData> GetActiveRewardBoxData(int activeTaskId) const;
  // Its title in the player's language; on the top bar with a coloured number.
  virtual std::string GetTaskName(const TaskData& data, bool isTopShow) const;

  // ---- Red points
  PROPERTY virtual bool task_dailyNeedShowRedPoint() const;
  PROPERTY virtual bool task_needShowRedPoint() const { return task_dailyNeedShowRedPoint(); }
  // The panel has been seen on this day.
  virtual void MarkDailyTasksSeen() const;
  // One is for VIPs only.
  virtual bool MayOpen(const ActiveTaskConfig& box) const;

  // Something that the player has received shows itself.
  virtual void DealWithAward(const AccessoryData& accessory) { onAward.Fire(accessory); }

  // ---- Replies
  virtual void GetDailyTaskData(const Reply<Response_DailyTask_Data>& reply);
  virtual void GetDailyTaskRefresh(const Reply<Response_DailyTask_Refresh>& reply);
  virtual void GetDailyTaskAward(const Reply<Response_DailyTask_Reward>& reply);
  virtual void GetDailyActiveBoxAward(const Reply<Response_Active_Reward>& reply);
  virtual void OnDailyTaskChanged(const Reply<Response_DailyTask_Change>& reply);
  virtual void RefreshTaskData(const std::vector<OneDailyTask>& list);
  virtual void RefreshTaskLivenessData(const std::vector<OneActiveReward>& list);

 protected:
  virtual void ClearTaskData();
  // The panel offers what there is no more: it has to show how things stand.
  virtual void TaskRefused(int why);

 private:
  template <class Message>
  void TakeDay(const Message& reply);

  std::vector<std::shared_ptr<TaskData>> _taskDic;
  std::vector<std::shared_ptr<ActiveRewardBoxData>> _activeBoxDic;
  Moment dayEnd_;
};

}  // namespace game
