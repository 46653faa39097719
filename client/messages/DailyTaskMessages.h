/*
 * Declares daily tasks, liveness boxes and the messages that load, reward and refresh them. The
 * four replies to requests share one snapshot of tasks, times, refresh count, points and boxes, so
 * the same routine can apply it from each. The pushed change has a single task instead. It takes
 * number 10406 without a request, which is why requests are even before it and odd after it.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// One daily task.
struct OneDailyTask {
  // A zeroed `taskState` reads as kUnderWay. There is no value here for a task whose reward was
  // already collected.
  enum State { kUnderWay, kDone };  // done: its reward waits

  int taskId = 0;
  int taskType = 0;
  int taskState = 0;
  int taskTarget = 0;
  int taskCondition = 0;
  int taskProgress = 0;
  int rewardId = 0;
  int rewardNumber = 0;
};

// An item of a liveness box and its chance.
struct OneActiveRewarditem {
  int id = 0;
  int count = 0;
  int chance = 0;
};

// One liveness box.
struct OneActiveReward {
  // A zeroed record reads as kClosed; 1 means that the box can be opened and 2 that it was.
  enum State { kClosed, kClaimable, kClaimed };

  int activeRewardId = 0;
  int activeRewardState = 0;
  int activeRewardItemLimit = 0;
  OneActiveRewarditem activeRewardItem;
  std::vector<OneActiveRewarditem> activeRewardItemList;
};

struct Request_DailyTask_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10400;
  int none = 0;
};

struct Response_DailyTask_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10401;
  std::vector<OneDailyTask> taskList;
  int nextTime = 0;
  int refreshTime = 0;
  int refreshNumber = 0;
  int activeRewardTime = 0;
  int activePoint = 0;
  std::vector<OneActiveReward> activeRewardList;
  // The later snapshots leave this time out, so a client that needs it must keep the value from
  // this reply.
  int activeRefreshTime = 0;
};

struct Request_DailyTask_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 10402;
  int taskId = 0;
};

struct Response_DailyTask_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 10403;
  std::vector<OneDailyTask> taskList;
  int nextTime = 0;
  int refreshTime = 0;
  int refreshNumber = 0;
  std::vector<OneRewardItem> itemList;
  int activeRewardTime = 0;
  int activePoint = 0;
  std::vector<OneActiveReward> activeRewardList;
  // Names the rewarded task, because nothing in `taskList` marks which entry the reward belonged
  // to.
  int taskId = 0;
};

struct Request_DailyTask_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10404;
  int taskId = 0;
};

struct Response_DailyTask_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10405;
  std::vector<OneDailyTask> taskList;
  int nextTime = 0;
  int refreshTime = 0;
  int refreshNumber = 0;
  int activeRewardTime = 0;
  int activePoint = 0;
  std::vector<OneActiveReward> activeRewardList;
};

// Pushed.
struct Response_DailyTask_Change : HttpMsgRspdBase {
  static constexpr int wCmd = 10406;
  OneDailyTask task;
};

// Opens a liveness box.
struct Request_Active_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 10407;
  int activeRewardId = 0;
};

struct Response_Active_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 10408;
  std::vector<OneDailyTask> taskList;
  int nextTime = 0;
  int refreshTime = 0;
  int refreshNumber = 0;
  std::vector<OneRewardItem> itemList;
  int activeRewardTime = 0;
  int activePoint = 0;
  std::vector<OneActiveReward> activeRewardList;
};

}  // namespace game
