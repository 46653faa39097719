/*
 * Describes the messages for a daily gift and for an activity with battles. The gift's state comes
 * with the list and again with the reward, in the same DailyGift, so one handler can take it over
 * from both. For the battles, Response_Activity_Data gives the standing and
 * Response_Activity_Battle the report, the items and the new stage and wave.
 */
#pragma once
#include "client/messages/CombatReport.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// The daily gift.
struct DailyGift {
  int opening = 0;
  int nextTime = 0;
  int id = 0;
  int itemType = 0;
  int itemId = 0;
  int count = 0;
  int nextId = 0;
  int totalGiftCount = 0;
  std::vector<OneRewardItem> rewardList;
};

struct Request_Activity_List : HttpMsgRqstBase {
  static constexpr int wCmd = 11700;
  int none = 0;
};

struct Response_Activity_List : HttpMsgRspdBase {
  static constexpr int wCmd = 11701;
  DailyGift dailyGift;
};

struct Request_Activity_DailyGiftReward : HttpMsgRqstBase {
  static constexpr int wCmd = 11702;
  int none = 0;
};

struct Response_Activity_DailyGiftReward : HttpMsgRspdBase {
  // Brings the items received and the gift's state in one message, so no second list request is
  // needed.
  static constexpr int wCmd = 11703;
  std::vector<OneRewardItem> itemList;
  DailyGift dailyGift;
};

struct Request_Activity_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11717;
  int none = 0;
};

struct Response_Activity_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11718;
  std::vector<HeroInfo> heroList;
  int currentStageId = 0;
  int enemyWaveId = 0;
  int remainTime = 0;
  int enemyRemainCount = 0;
  int enemyRemainHp = 0;
  std::vector<HeroTalentInfo> heroTalentList;
};

struct Request_Activity_Battle : HttpMsgRqstBase {
  static constexpr int wCmd = 11719;
  // One string for the heroes sent, whereas the answer lists them as a vector of HeroInfo.
  std::string heroInfoUIds;
};

struct Response_Activity_Battle : HttpMsgRspdBase {
  static constexpr int wCmd = 11720;
  std::vector<HeroInfo> heroInfo;
  CombatReport combatReport;
  std::vector<OneRewardItem> rewardItemList;
  int currentStageId = 0;
  int enemyWaveId = 0;
  int startWaveId = 0;
  // Named differently from enemyRemainCount in the data message. Time and hit points left are not
  // repeated here, so this answer cannot replace that one.
  int remainCount = 0;
  int totalCount = 0;
  std::vector<HeroTalentInfo> heroTalentList;
};

}  // namespace game
