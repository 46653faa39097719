/*
 * Declares the messages of two point activities and of the packs sold with them: plain records,
 * each message with its number in wCmd. An answer has its request's number plus one, as 12600 and
 * 12601, while a pushed message takes one number alone in the same run. So odd or even does not
 * tell the direction: after the push 12606 the next request is 12607. Every int field starts at 0,
 * so one that was never filled looks the same as a zero that was sent.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/PurchaseRecords.h"
#include "client/messages/unplayed/OperatingActivityRecords.h"

namespace game {

// One task of a point activity.
struct OnePointActivityTaskInfo {
  int id = 0;
  int type = 0;
  int param = 0;
  std::vector<OneRewardItem> rewardList;
  int process = 0;
  int state = 0;
};

// One offer of an exchange list.
struct OnePointActivityExchangeInfo {
  // A request for an exchange carries an id and an itemId too, so whoever shows an offer has to
  // keep both.
  int id = 0;
  int itemId = 0;
  int needPoint = 0;
  OneRewardItem reward;
  int count = 0;
  int process = 0;
};

struct Request_PointActivity_CheckData : HttpMsgRqstBase {
  // There is nothing to choose here: `none` is the only field that this request adds to its base.
  static constexpr int wCmd = 12600;
  int none = 0;
};

struct Response_PointActivity_CheckData : HttpMsgRspdBase {
  static constexpr int wCmd = 12601;
  int activityFlag = 0;
  std::vector<OneOperatingActivityStringData> stringList;
  std::vector<OnePointActivityTaskInfo> taskList;
  int remainTime = 0;
};

struct Request_PointActivity_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12602;
  int taskId = 0;
};

struct Response_PointActivity_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12603;
  // One task and not the whole list, so a list kept from the CheckData answer needs just the entry
  // with this id replaced.
  OnePointActivityTaskInfo task;
  // Separate from the rewardList inside `task`; do not take one for the other.
  std::vector<OneRewardItem> rewardList;
  // Both points come with the answers to a reward, an exchange and either exchange check, but not
  // with CheckData or the pushed tasks.
  int userPoint = 0;
  int userPoint2 = 0;
};

struct Request_PointActivity_Exchange : HttpMsgRqstBase {
  static constexpr int wCmd = 12604;
  int id = 0;
  int itemId = 0;
};

struct Response_PointActivity_Exchange : HttpMsgRspdBase {
  static constexpr int wCmd = 12605;
  OnePointActivityExchangeInfo exchange;
  OneRewardItem reward;
  int userPoint = 0;
  int userPoint2 = 0;
};

// Pushed.
struct Response_PointActivity_TaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12606;
  std::vector<OnePointActivityTaskInfo> taskList;
};

struct Request_PointActivity_CheckExchange : HttpMsgRqstBase {
  static constexpr int wCmd = 12607;
  int none = 0;
};

struct Response_PointActivity_CheckExchange : HttpMsgRspdBase {
  static constexpr int wCmd = 12608;
  int userPoint = 0;
  int userPoint2 = 0;
  std::vector<OnePointActivityExchangeInfo> exchangeList;
  int exchangeFlag = 0;
  int exchangeRemainTime = 0;
};

struct Request_PointActivity_CheckExchange2 : HttpMsgRqstBase {
  static constexpr int wCmd = 12609;
  int none = 0;
};

struct Response_PointActivity_CheckExchange2 : HttpMsgRspdBase {
  static constexpr int wCmd = 12610;
  int userPoint = 0;
  int userPoint2 = 0;
  // List, flag and time end in 2 here, but the two points keep the names they have in 12608, so
  // code for one answer does not fit the other unchanged.
  std::vector<OnePointActivityExchangeInfo> exchangeList2;
  int exchangeFlag2 = 0;
  int exchangeRemainTime2 = 0;
};

struct Request_PointActivity2_CheckData : HttpMsgRqstBase {
  // The second activity has a run of its own from 12650 on; its points are called activityPoint
  // and userActivityPoint instead of userPoint and userPoint2.
  static constexpr int wCmd = 12650;
  int none = 0;
};

struct Response_PointActivity2_CheckData : HttpMsgRspdBase {
  static constexpr int wCmd = 12651;
  int activityFlag = 0;
  int version = 0;
  std::vector<OneOperatingActivityStringData> stringList;
  std::vector<OnePointActivityTaskInfo> taskList;
  int remainTime = 0;
};

// Pushed.
struct Response_PointActivity2_TaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12652;
  std::vector<OnePointActivityTaskInfo> taskList;
};

struct Request_PointActivity2_TaskReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12653;
  int taskId = 0;
};

struct Response_PointActivity2_TaskReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12654;
  OnePointActivityTaskInfo task;
  std::vector<OneRewardItem> rewardList;
  int activityPoint = 0;
  int userActivityPoint = 0;
};

struct Request_PointActivity2_CheckReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12655;
  int none = 0;
};

struct Response_PointActivity2_CheckReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12656;
  int activityFlag = 0;
  std::vector<OneOperatingActivityRewardInfo> rewardList;
  int activityPoint = 0;
  int userActivityPoint = 0;
};

struct Request_PointActivity2_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12657;
  // A reward is named in two steps: groupId for the tier, then id for the entry in that tier's
  // rewardList.
  int groupId = 0;
  int id = 0;
};

struct Response_PointActivity2_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12658;
  // The whole tier comes back, in the same record as in the push 12659, so both can update a list
  // of tiers in the same way.
  OneOperatingActivityRewardInfo rewardItem;
  OneRewardItem reward;
};

// Pushed.
struct Response_PointActivity2_RewardChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12659;
  OneOperatingActivityRewardInfo rewardItem;
};

// Pushed.
struct Response_PointActivity2_ActivityPointChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12660;
  // No tiers come along: the points change here without any list.
  int activityPoint = 0;
  int userActivityPoint = 0;
};

struct Request_PointActivity2_UnionRankList : HttpMsgRqstBase {
  static constexpr int wCmd = 12661;
  int none = 0;
};

struct Response_PointActivity2_UnionRankList : HttpMsgRspdBase {
  static constexpr int wCmd = 12662;
  std::vector<OneOperatingActivityUnionRankInfo> rankList;
  // Stands apart from rankList; its rank is 0 until it is filled.
  OneOperatingActivityUnionRankInfo userRank;
};

// One pack of a point activity.
struct PointActivityPurchase {
  // A text, beside the number `id` in the same record; the two cannot replace each other.
  std::string uid;
  int id = 0;
  std::string name;
  int priority = 0;
  std::string pic1Atlas;
  std::string pic1;
  std::string pic2;
  int value = 0;
  std::vector<OneRewardItem> itemList;
  int buyCount = 0;
  int buyCountLimit = 0;
  PayProduct payProduct;
};

struct PointActivityPurchasePurchaseList {
  // The list lies one level deeper than in the other answers:
  // pointActivityPurchaseList.purchaseList.
  std::vector<PointActivityPurchase> purchaseList;
};

struct Request_Pay_PointActivityPurchase : HttpMsgRqstBase {
  // The packs are numbered among the 120xx, away from the two runs of the activities.
  static constexpr int wCmd = 12033;
  int none = 0;
};

struct Response_Pay_PointActivityPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12034;
  int activityFlag = 0;
  int purchaseRemainTime = 0;
  PointActivityPurchasePurchaseList pointActivityPurchaseList;
};

}  // namespace game
