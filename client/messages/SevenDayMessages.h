#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/PurchaseRecords.h"

namespace game {

// How far a goal is, or the great reward of a day.
enum class ESevenDayTaskState {
  NotUnlock,  // its day has not come yet
  Doing,
  CanReward,
  Rewarded,    // a goal still has something for who owns the pass
  VIPRewarded  // all is taken; of all days together: they are over
};

// One of the seven-day goals.
struct OneDayTask {
  int id = 0;
  int param = 0;
  int limit = 0;
  int state = 0;
  int reward1Id = 0;
  int reward2Id = 0;
  int reward3Id = 0;
};

// The goals of one day.
struct SevenDayTask {
  int taskListId = 0;
  int taskListState = 0;
  int taskListRewardId = 0;
  std::vector<OneDayTask> taskList;
};

struct Request_Activity_SevenDayCheck : HttpMsgRqstBase {
  static constexpr int wCmd = 11704;
  int none = 0;
};

struct Response_Activity_SevenDayCheck : HttpMsgRspdBase {
  static constexpr int wCmd = 11705;
  std::vector<SevenDayTask> sevenDayList;
  int refreshTime = 0;
  int nowDay = 0;
  int sevenDayFlag = 0;
  PayProduct payProduct;
};

struct Request_Activity_SevenDayReward : HttpMsgRqstBase {
  static constexpr int wCmd = 11706;
  int sevenDayTaskId = 0;
};

struct Response_Activity_SevenDayReward : HttpMsgRspdBase {
  static constexpr int wCmd = 11707;
  OneDayTask sevenDayTask;
  std::vector<OneRewardItem> rewardItemList;
};

struct Request_Activity_SevenDayListReward : HttpMsgRqstBase {
  static constexpr int wCmd = 11708;
  int sevenDayListId = 0;
};

struct Response_Activity_SevenDayListReward : HttpMsgRspdBase {
  static constexpr int wCmd = 11709;
  SevenDayTask sevenDayInfo;
  std::vector<OneRewardItem> rewardItemList;
};

// Pushed: progress of single goals.
struct Response_Activity_SevenDayChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11710;
  std::vector<OneDayTask> sevenDayTaskList;
  int sevenDayFlag = 0;
};

// Pushed. One day, whatever the name of the field says.
struct Response_Activity_SevenDayListChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11711;
  SevenDayTask sevenDayTaskList;
};

}  // namespace game
