/*
 * Carries achievements and the road of stages beside them between client and server. A check
 * brings the whole state, a pushed change brings single achievements with their earlier progress,
 * and the two reward requests each name one id and get items back together with the new state.
 * Each answer's wCmd is one above its request's, and both sides must agree on these numbers.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// Travels as a plain int in OneAchievement::states, so the order is part of the protocol:
// NotDoable is 0 and Rewarded 3. Putting a value in between would shift the meaning of those after
// it.
enum class EAchievementState { NotDoable, Doing, Done, Rewarded };  // Done: its reward waits
// A stage of the road.
enum class EAchievementRoadRewardState { Disable, CanReward, Rewarded };
// The road as a whole.
enum class EAchievementRoadState { Disable, CheckReward, Finish };
// Done is 0, which is also what OneAchievementChange::type holds before it is filled.
enum class EAchievementChangeType { Done, Change };

// One achievement.
struct OneAchievement {
  int id = 0;
  int states = 0;  // EAchievementState
  int64_t process = 0;
};

// An achievement and its progress before the change.
struct OneAchievementChange {
  int type = 0;  // EAchievementChangeType
  OneAchievement achievement;
  int64_t paramBefore = 0;
};

// One stage of the achievement road.
struct OneAchievementRoad {
  int achievementRoadId = 0;
  // Do not compare it with EAchievementRoadState: 2 means Rewarded for a stage, but Finish for the
  // road.
  int achievementRoadState = 0;  // EAchievementRoadRewardState
};

struct Request_Achievement_Check : HttpMsgRqstBase {
  static constexpr int wCmd = 10409;
  int none = 0;
};

struct Response_Achievement_Check : HttpMsgRspdBase {
  static constexpr int wCmd = 10410;
  std::vector<OneAchievement> achievementList;
  std::vector<OneAchievementRoad> achievementRoadList;
  int achievementRoadId = 0;
  int achievementRoadState = 0;
  int achievementRoadPoint = 0;
  int achievementRoadPointLimit = 0;
};

// Pushed.
struct Response_Achievement_Change : HttpMsgRspdBase {
  static constexpr int wCmd = 10412;
  std::vector<OneAchievementChange> achievementChangeList;
};

struct Request_Achievement_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 10413;
  int achievementId = 0;
};

struct Response_Achievement_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 10414;
  // Achievements, in spite of the name; what the player receives is in rewardItemList.
  std::vector<OneAchievement> reward;
  std::vector<OneAchievementRoad> achievementRoadList;
  int achievementRoadId = 0;
  int achievementRoadState = 0;
  // No point limit comes with this answer, unlike the check and the road's reward, so the one
  // known before has to be kept.
  int achievementRoadPoint = 0;
  std::vector<OneRewardItem> rewardItemList;
  int achievementId = 0;
};

struct Request_AchievementRoad_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 10415;
  int achievementRoadId = 0;
};

struct Response_AchievementRoad_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 10416;
  std::vector<OneAchievementRoad> achievementRoadList;
  int achievementRoadId = 0;
  int achievementRoadState = 0;
  int achievementRoadPoint = 0;
  int achievementRoadPointLimit = 0;
  std::vector<OneRewardItem> rewardItemList;
};

}  // namespace game
