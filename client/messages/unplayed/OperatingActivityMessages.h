/*
 * Carries two operating activities that work alike: the first has coins and an exchange shop, the
 * second a boss and explorations. For each, a data check brings the general state, a reward check
 * brings the stages, and a claim returns the one stage that changed. Pushed messages then keep
 * points, coins and stages current without a new check. An answer's `wCmd` is its request's plus
 * one, but requests are even in some stretches and odd in others, so parity does not tell the
 * direction. Offers for purchase come at the end, with numbers from the middle of the range.
 */
#pragma once
#include "client/messages/CombatReport.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/PurchaseRecords.h"
#include "client/messages/unplayed/OperatingActivityRecords.h"

namespace game {

struct Request_OperatingActivity_Check : HttpMsgRqstBase {
  static constexpr int wCmd = 12100;
  int none = 0;
};

struct Response_OperatingActivity_Check : HttpMsgRspdBase {
  static constexpr int wCmd = 12101;
  // The full list; `Response_OperatingActivity_UpdateInfo` later brings a single entry of the same
  // type.
  std::vector<OneOperatingActivityInfo> list;
};

struct Request_OperatingActivity_CheckReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12102;
  int none = 0;
};

struct Response_OperatingActivity_CheckReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12103;
  std::vector<OneOperatingActivityRewardInfo> rewardList;
  // Only one total comes with the stages. The player's own, `userActivityPoint`, comes with the
  // data check and the pushed point change.
  int activityPoint = 0;
};

struct Request_OperatingActivity_CheckExchange : HttpMsgRqstBase {
  static constexpr int wCmd = 12104;
  int none = 0;
};

struct Response_OperatingActivity_CheckExchange : HttpMsgRspdBase {
  static constexpr int wCmd = 12105;
  std::vector<OneOperatingActivityExchangeInfo> exchangeList;
  // The time left until the offers are renewed; it comes again with each exchange and each
  // refresh, so a countdown can be set anew from any of the three answers.
  int exRefreshRemainTime = 0;
  int operatingActivityCoin = 0;
  int coinCheckFlag = 0;
};

struct Request_OperatingActivity_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12106;
  // A stage and an entry within it, the same pair that the second activity and the dragon event
  // use for a claim.
  int groupId = 0;
  int id = 0;
};

struct Response_OperatingActivity_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12107;
  OneOperatingActivityRewardInfo rewardItem;
  OneRewardItem reward;
};

struct Request_OperatingActivity_Exchange : HttpMsgRqstBase {
  static constexpr int wCmd = 12108;
  // Names the offer by its index and not by an item, so it has to match the list the client holds
  // now; a refresh can put another offer there.
  int index = 0;
};

struct Response_OperatingActivity_Exchange : HttpMsgRspdBase {
  static constexpr int wCmd = 12109;
  // Only the offer concerned comes back, with the new balance, so the rest of the list stays as it
  // is.
  OneOperatingActivityExchangeInfo exchangeItem;
  int exRefreshRemainTime = 0;
  int operatingActivityCoin = 0;
};

struct Request_OperatingActivity_UpdateInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 12110;
  // Two numbers pick the entry to update, and the answer holds exactly one record.
  int rowId = 0;
  int index = 0;
};

struct Response_OperatingActivity_UpdateInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 12111;
  OneOperatingActivityInfo data;
};

struct Request_OperatingActivity_UpdateExchange : HttpMsgRqstBase {
  static constexpr int wCmd = 12112;
  // The two flags tell the server how the refresh came about. A refresh can be refused for lack of
  // coins, with `EEC_OperatingActivity_ExchangeRefreshNotEnoughCoin`, 20008.
  int coinFlag = 0;
  int autoFlag = 0;
};

struct Response_OperatingActivity_UpdateExchange : HttpMsgRspdBase {
  static constexpr int wCmd = 12113;
  // The whole list is replaced, so an `index` kept from the old one no longer holds. The coin
  // balance is not included and has to come from another message, such as
  // `Response_OperatingActivity_CoinChange`.
  std::vector<OneOperatingActivityExchangeInfo> exchangeList;
  int exRefreshRemainTime = 0;
  int coinCheckFlag = 0;
};

// Pushed.
struct Response_OperatingActivity_EquipMakeInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 12114;
  // Ties the news to one making slot, with the drawing and the state of the making.
  int slotId = 0;
  int equipDrawingId = 0;
  int makingState = 0;
  int activityFlag = 0;
};

struct Request_OperatingActivity_DataCheck : HttpMsgRqstBase {
  static constexpr int wCmd = 12115;
  int none = 0;
};

struct Response_OperatingActivity_DataCheck : HttpMsgRspdBase {
  static constexpr int wCmd = 12116;
  // The two totals are separate and are updated together by
  // `Response_OperatingActivity_ActivityPointChange`.
  int activityPoint = 0;
  int userActivityPoint = 0;
  int operatingActivityCoin = 0;
  int flag = 0;
  int endTime = 0;
  std::vector<OneOperatingActivityStringData> stringList;
  int version = 0;
};

// Pushed.
struct Response_OperatingActivity_ActivityPointChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12117;
  int activityPoint = 0;
  int userActivityPoint = 0;
};

// Pushed.
struct Response_OperatingActivity_CoinChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12118;
  // Holds the new balance and not a difference, so it is assigned and not added.
  int operatingActivityCoin = 0;
};

// Pushed.
struct Response_OperatingActivity_RewardChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12119;
  // Holds one stage, which replaces its counterpart in the list of
  // `Response_OperatingActivity_CheckReward`.
  OneOperatingActivityRewardInfo rewardItem;
};

struct Request_OperatingActivity_DailyCoin : HttpMsgRqstBase {
  static constexpr int wCmd = 12120;
  int none = 0;
};

struct Response_OperatingActivity_DailyCoin : HttpMsgRspdBase {
  static constexpr int wCmd = 12121;
  // Brings the balance after the daily coins along with the flag that also comes with the exchange
  // list, so both places can be updated from either answer.
  int operatingActivityCoin = 0;
  int coinCheckFlag = 0;
};

struct Request_OperatingActivity_UnionRankList : HttpMsgRqstBase {
  static constexpr int wCmd = 12124;
  int none = 0;
};

struct Response_OperatingActivity_UnionRankList : HttpMsgRspdBase {
  static constexpr int wCmd = 12125;
  std::vector<OneOperatingActivityUnionRankInfo> rankList;
  // The own line is separate, so it is available without a search through `rankList`.
  OneOperatingActivityUnionRankInfo userRank;
};

struct Request_OperatingActivity2_DataCheck : HttpMsgRqstBase {
  static constexpr int wCmd = 12126;
  int none = 0;
};

struct Response_OperatingActivity2_DataCheck : HttpMsgRspdBase {
  static constexpr int wCmd = 12127;
  int activityPoint = 0;
  int userActivityPoint = 0;
  int flag = 0;
  // This flag is renewed by `Response_OperatingActivity2_DailyReward`. Compared with the first
  // activity's data check, the coin balance is gone and `checkFlag`, `bossId` and `process` are
  // added.
  int checkFlag = 0;
  int endTime = 0;
  std::vector<OneOperatingActivityStringData> stringList;
  int version = 0;
  int bossId = 0;
  int process = 0;
};

struct Request_OperatingActivity2_CheckReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12128;
  int none = 0;
};

struct Response_OperatingActivity2_CheckReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12129;
  // Uses the first activity's record type, so code that shows stages can serve both; only the
  // command tells which activity they belong to.
  std::vector<OneOperatingActivityRewardInfo> rewardList;
  int activityPoint = 0;
};

struct Request_OperatingActivity2_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12130;
  int groupId = 0;
  int id = 0;
};

struct Response_OperatingActivity2_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12131;
  OneOperatingActivityRewardInfo rewardItem;
  OneRewardItem reward;
};

// Pushed.
struct Response_OperatingActivity2_ActivityPointChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12132;
  // Has the same fields as the first activity's point change but another command, so the two must
  // be handled apart or one activity overwrites the other's totals.
  int activityPoint = 0;
  int userActivityPoint = 0;
};

// Pushed.
struct Response_OperatingActivity2_RewardChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12133;
  OneOperatingActivityRewardInfo rewardItem;
};

struct Request_OperatingActivity2_DailyReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12134;
  int none = 0;
};

struct Response_OperatingActivity2_DailyReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12135;
  // The daily reward is an item here, where the first activity gives coins.
  OneRewardItem item;
  int checkFlag = 0;
};

struct Request_OperatingActivity2_UnionRankList : HttpMsgRqstBase {
  static constexpr int wCmd = 12136;
  int none = 0;
};

struct Response_OperatingActivity2_UnionRankList : HttpMsgRspdBase {
  static constexpr int wCmd = 12137;
  std::vector<OneOperatingActivityUnionRankInfo> rankList;
  OneOperatingActivityUnionRankInfo userRank;
};

struct Request_OperatingActivity2_ExploreStart : HttpMsgRqstBase {
  static constexpr int wCmd = 12138;
  int exploreSlotId = 0;
  int exploreId = 0;
  int exploreType = 0;
  int useItemId = 0;
  // Several heroes in one string and not in a list, so the ids have to be joined before sending.
  std::string heroInfoUIds;
};

struct Response_OperatingActivity2_ExploreStart : HttpMsgRspdBase {
  static constexpr int wCmd = 12139;
  // The slot as it stands after the start, with the heroes sent, so both can be updated from one
  // answer.
  ExploreSlot exploreSlot;
  std::vector<HeroInfo> heroInfo;
};

struct Request_OperatingActivity2_ExploreEnd : HttpMsgRqstBase {
  static constexpr int wCmd = 12140;
  // The slot is enough to end an exploration; the answer tells which `exploreId` it was.
  int exploreSlotId = 0;
};

struct Response_OperatingActivity2_ExploreEnd : HttpMsgRspdBase {
  static constexpr int wCmd = 12141;
  ExploreSlot exploreSlot;
  int exploreId = 0;
  int resultState = 0;
  // Items, broken equipment and money are reported separately, so the result is complete only when
  // all three are applied. The heroes come back in their new state next to them.
  std::vector<OneRewardItem> rewardList;
  std::vector<HeroBrokenEquip> brokeEquipList;
  int getMoney = 0;
  std::vector<HeroInfo> heroInfo;
  CombatReport combatReport;
};

struct Request_OperatingActivity2_ExploreImmediately : HttpMsgRqstBase {
  static constexpr int wCmd = 12142;
  // Called `slotId` here, but `exploreSlotId` in the start and end requests.
  int slotId = 0;
};

struct Response_OperatingActivity2_ExploreImmediately : HttpMsgRspdBase {
  static constexpr int wCmd = 12143;
  // Only the slot comes back, without rewards; those belong to the answer that ends the
  // exploration.
  ExploreSlot exploreSlot;
};

// One pack of an operating activity.
struct OperatingActivityPurchase {
  int id = 0;
  std::string txt;
  std::string pic1;
  std::string pic2;
  OneRewardItem rewardItem;
  // The payment side of the pack, apart from `rewardItem`, which is what the buyer gets. The
  // fields match those of `DragonPurchase`, yet the types are unrelated and do not convert to each
  // other.
  PayProduct payProduct;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

struct OperatingActivityPurchasePurchaseList {
  std::vector<OperatingActivityPurchase> purchaseList;
};

struct Request_Pay_OperatingActivityPurchase : HttpMsgRqstBase {
  // Lies between the daily coins, 12120 and 12121, and the union ranking, 12124 and 12125, so
  // these two numbers are already taken there.
  static constexpr int wCmd = 12122;
  int none = 0;
};

struct Response_Pay_OperatingActivityPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12123;
  OperatingActivityPurchasePurchaseList operatingActivityPurchasePurchaseList;
};

}  // namespace game
