#pragma once
#include "client/messages/Message.h"

namespace game {

// One guide task.
struct OneGuideTask {
  int taskId = 0;
  int taskGroupId = 0;
  int taskParam = 0;
  int taskLimit = 0;
  int taskState = 0;
};

// One group of triggered guides.
struct OneTriggerGuide {
  int groupId = 0;
  int groupFlag = 0;
  int groupParam = 0;
};

enum class EMainTaskState { Idle = 1, CanReward, Rewarded };

// The main-line task.
struct OneMainTask {
  int taskId = 0;
  int taskParam = 0;
  int taskLimit = 0;
  int taskState = 0;  // EMainTaskState
};

}  // namespace game
