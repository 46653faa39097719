/*
 * Runs the tasks that the members of a union do for points, with the ranking and the final result.
 * A task is started, then cancelled, sped up, checked or claimed, and its state tells which stage
 * it is in. Starting and checking return the one task, the other steps and the push a list. Seven
 * messages repeat the same four fields for refresh time, cancel cooldown, level and points; they
 * share no struct, so a change to these has to be made in each.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/RoleDress.h"

namespace game {

// One line of the union task ranking.
struct OneUnionRankData {
  std::string userId;
  std::string name;
  int gender = 0;
  // A RoleDress, not the UserDress of the same header.
  RoleDress userDress;
  int point = 0;
};

// One union task.
struct OneUnionTaskData {
  // The values are 1, 2 and 3, so a state left at 0 is none of them. The enum is unscoped, so the
  // int field compares with it without a cast.
  enum State { kOpen = 1, kRunning, kFinished };

  // Both this and taskId are plain ints, so the compiler does not notice when one is passed for
  // the other.
  int taskUid = 0;
  int taskId = 0;
  std::string userId;
  std::string name;
  int gender = 0;
  RoleDress userDress;
  int level = 0;
  int state = 0;
  int endTime = 0;
  int point = 0;
  int taskTargetId = 0;
  int process = 0;
  int limit = 0;
};

struct Request_Union_TaskResult : HttpMsgRqstBase {
  static constexpr int wCmd = 10930;
  int none = 0;
};

struct Response_Union_TaskResult : HttpMsgRspdBase {
  static constexpr int wCmd = 10931;
  int showFlag = 0;
  int unionTaskLevel = 0;
  // The result speaks of one player only, by his id, looks and userPoint; the other members'
  // points are in the rank list.
  std::string userId;
  std::string name;
  int gender = 0;
  int userPoint = 0;
  int unionPoint = 0;
  RoleDress userDress;
};

struct Request_Union_TaskList : HttpMsgRqstBase {
  static constexpr int wCmd = 10979;
  int none = 0;
};

struct Response_Union_TaskList : HttpMsgRspdBase {
  static constexpr int wCmd = 10980;
  std::vector<OneUnionTaskData> taskList;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_StartUnionTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10981;
  // Members share the tasks, and Refused::kUnionTaskTaken is the code for when another one was
  // faster.
  int taskId = 0;
};

struct Response_Union_StartUnionTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10982;
  // Only the task that was started, so the client has to put it into the list it already holds.
  OneUnionTaskData taskData;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_CancelUnionTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10983;
  int taskId = 0;
};

struct Response_Union_CancelUnionTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10984;
  std::vector<OneUnionTaskData> taskList;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

// Pushed.
struct Response_Union_UnionTaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10985;
  // Can arrive at any moment, also between a request and its reply, so a handler must not take it
  // for the answer to what was asked.
  std::vector<OneUnionTaskData> taskList;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_RewardUnionTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10986;
  int taskId = 0;
};

struct Response_Union_RewardUnionTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10987;
  std::vector<OneUnionTaskData> taskList;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  std::vector<OneRewardItem> rewardList;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_CheckUnionTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10988;
  // The one request here with a taskUid; starting, cancelling, claiming and speeding up have a
  // taskId.
  int taskUid = 0;
};

struct Response_Union_CheckUnionTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10989;
  OneUnionTaskData taskData;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_AccelUnionTask : HttpMsgRqstBase {
  static constexpr int wCmd = 10990;
  int taskId = 0;
};

struct Response_Union_AccelUnionTask : HttpMsgRspdBase {
  static constexpr int wCmd = 10991;
  std::vector<OneUnionTaskData> taskList;
  int unionTaskRefreshTime = 0;
  int unionTaskCancelCoolTime = 0;
  // Speeding up has the same reply fields as claiming, rewards included, so both can be shown in
  // the same way.
  std::vector<OneRewardItem> rewardList;
  int unionTaskLevel = 0;
  int unionTaskPoint = 0;
};

struct Request_Union_UnionTaskRankList : HttpMsgRqstBase {
  static constexpr int wCmd = 10992;
  int none = 0;
};

struct Response_Union_UnionTaskRankList : HttpMsgRspdBase {
  static constexpr int wCmd = 10993;
  // A row holds points but no rank number, so a player's place has to come from the order or the
  // points.
  std::vector<OneUnionRankData> rankList;
};

}  // namespace game
