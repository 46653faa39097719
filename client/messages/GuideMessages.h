/*
 * Carries the calls that advance the tutorial, the main-line task and the guide tasks, with the
 * answers and pushes that come back. The structs hold data only: the base classes write and read
 * them, and give each field a short key by its place, from "c" on in a request and from "f" on in
 * a response. Fields must therefore keep their order, and a new one belongs at the end. A request
 * and its answer have neighbouring command numbers, request first, while a pushed message has a
 * number without a request.
 */
#pragma once
#include "client/messages/DesignRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/TaskRecords.h"

namespace game {

// The tutorial step that was reached.
struct Request_User_SetGuide : HttpMsgRqstBase {
  static constexpr int wCmd = 10117;
  int guideId = 0;
};

struct Response_User_SetGuide : HttpMsgRspdBase {
  static constexpr int wCmd = 10118;
  int guideId = 0;
};

struct Request_User_SkipGuide : HttpMsgRqstBase {
  static constexpr int wCmd = 10119;
  int guideId = 0;
};

struct Response_User_SkipGuide : HttpMsgRspdBase {
  static constexpr int wCmd = 10120;
  int guideId = 0;
};

struct Request_User_MainTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10121;
  // Fills a request that has nothing to say. At 0 it is not written, so only the sequence number
  // and the command 10121 travel.
  int none = 0;
};

struct Response_User_MainTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10122;
  int mainTaskFlag = 0;
  int taskIndex = 0;
  OneMainTask task;
  std::vector<OneRewardItem> rewardList;
};

// Pushed: progress of the main-line task.
struct Response_User_MainTaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10123;
  // Without mainTaskFlag the keys move up by one: taskIndex is "f" here but "g" in
  // Response_User_MainTask, so neither class can read the other's text.
  int taskIndex = 0;
  OneMainTask task;
  std::vector<OneRewardItem> rewardList;
};

struct Request_User_MainTaskReward : HttpMsgRqstBase {
  static constexpr int wCmd = 10124;
  int none = 0;
};

struct Response_User_MainTaskReward : HttpMsgRspdBase {
  static constexpr int wCmd = 10125;
  int mainTaskFlag = 0;
  int taskIndex = 0;
  OneMainTask task;
  std::vector<OneRewardItem> rewardList;
  OneMainTask nowTask;
  std::vector<OneRewardItem> nowRewardList;
};

struct Request_User_TriggerGuide : HttpMsgRqstBase {
  static constexpr int wCmd = 10126;
  int none = 0;
};

struct Response_User_TriggerGuide : HttpMsgRspdBase {
  static constexpr int wCmd = 10127;
  std::vector<OneTriggerGuide> triggerGuideList;
};

struct Request_User_CheckTriggerGuide : HttpMsgRqstBase {
  static constexpr int wCmd = 10128;
  int groupId = 0;
};

struct Response_User_CheckTriggerGuide : HttpMsgRspdBase {
  static constexpr int wCmd = 10129;
  // An answer without this record leaves the defaults in place; Has("triggerGuideData") tells that
  // from a record of zeros.
  OneTriggerGuide triggerGuideData;
};

struct Request_User_TriggerGuideFurnitureUpgrade : HttpMsgRqstBase {
  static constexpr int wCmd = 10147;
  int groupId = 0;
  int furnitureUid = 0;
  int designType = 0;
};

struct Response_User_TriggerGuideFurnitureUpgrade : HttpMsgRspdBase {
  static constexpr int wCmd = 10148;
  OneTriggerGuide triggerGuideData;
  OneFurniture furnitureInfo;
};

struct Request_User_GuideTask : HttpMsgRqstBase {
  static constexpr int wCmd = 12200;
  int none = 0;
};

struct Response_User_GuideTask : HttpMsgRspdBase {
  static constexpr int wCmd = 12201;
  int guideTaskFlag = 0;
  int taskIndex = 0;
  int guideTaskState = 0;
  std::vector<OneGuideTask> taskList;
  std::vector<OneRewardItem> rewardList;
};

// Pushed: progress of the guide tasks.
struct Response_User_GuideTaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12202;
  int taskIndex = 0;
  int guideTaskState = 0;
  std::vector<OneGuideTask> taskList;
  std::vector<OneRewardItem> rewardList;
};

struct Request_User_GuideTaskReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12203;
  int none = 0;
};

struct Response_User_GuideTaskReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12204;
  int guideTaskFlag = 0;
  int taskIndex = 0;
  int guideTaskState = 0;
  // Stands before nowTaskList, so "i" holds rewards here, while in Response_User_GuideTask it
  // holds taskList.
  std::vector<OneRewardItem> rewardList;
  std::vector<OneGuideTask> nowTaskList;
  std::vector<OneRewardItem> nowRewardList;
};

}  // namespace game
