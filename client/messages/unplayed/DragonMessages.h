/*
 * Exchanges the state of a dragon event in which union members put in heroes, equipment and items
 * for points. `Response_Dragon_CheckData` brings the whole state; the answers about stage, points,
 * heroes, equipment and items repeat parts of it, so a client can refresh those fields alone.
 * Rewards are fetched as a list, claimed by `groupId` and `id`, and come back as one updated
 * stage. Further requests fetch the union's lists and the offers for purchase. Each answer's
 * `wCmd` is its request's plus one, but `Response_Dragon_RewardChange` is pushed and has no
 * request.
 */
#pragma once
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/PurchaseRecords.h"
#include "client/messages/RoleDress.h"
#include "client/messages/unplayed/OperatingActivityRecords.h"

namespace game {

// One stage of rewards of the dragon event.
struct OneDragonRewardInfo {
  int groupId = 0;
  std::vector<OneOperatingActivityRewardData> rewardList;
  // Two thresholds are kept apart, just as `Response_Dragon_CheckReward` brings two totals. The
  // server has separate refusals too: `EEC_Dragon_RewardNotEnoughPoint` is 60003 and
  // `EEC_Dragon_UserRewardNotEnoughPoint` is 60006.
  int needPoint = 0;
  int userNeedPoint = 0;
  std::string bossName;
  std::string bossAtlas;
  std::string bossIcon;
  std::string bossModel;
};

// One hero of a union member.
struct OneDragonUnionRankHeroInfo {
  std::string heroUid;
  std::string nickName;
  int gender = 0;
  RoleDress roleDress;
  // Six separate fields instead of a list, so code that goes through the equipment has to name
  // each one.
  HeroEquip equip1;
  HeroEquip equip2;
  HeroEquip equip3;
  HeroEquip equip4;
  HeroEquip equip5;
  HeroEquip equip6;
};

// A union member with points and heroes.
struct OneDragonUnionRankInfo {
  std::string userId;
  std::string name;
  int gender = 0;
  RoleDress userDress;
  int fightPoint = 0;
  std::vector<OneDragonUnionRankHeroInfo> heroList;
};

// The equipment that a union member gave.
struct OneDragonUnionEquipInfo {
  std::string userId;
  std::string name;
  int gender = 0;
  RoleDress userDress;
  int fightPoint = 0;
  // Plain integers, unlike the `HeroEquip` records of a ranked hero above, though the field names
  // are alike.
  int equip1 = 0;
  int equip2 = 0;
  int equip3 = 0;
  int equip4 = 0;
};

// One offer of the dragon event.
struct DragonPurchase {
  int id = 0;
  std::string txt;
  std::string pic1;
  std::string pic2;
  OneRewardItem rewardItem;
  PayProduct payProduct;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

struct DragonPurchaseList {
  std::vector<DragonPurchase> purchaseList;
};

struct Request_Dragon_CheckData : HttpMsgRqstBase {
  static constexpr int wCmd = 12700;
  int none = 0;
};

struct Response_Dragon_CheckData : HttpMsgRspdBase {
  static constexpr int wCmd = 12701;
  int activityFlag = 0;
  // The answer carries a `version` next to its strings, as `Response_OperatingActivity_DataCheck`
  // does.
  int version = 0;
  std::vector<OneOperatingActivityStringData> stringList;
  int remainTime = 0;
  // These five fields, down to `stageTotalTime`, come again in `Response_Dragon_StageChange`, so
  // both messages can feed the same stage display.
  int currentIndex = 0;
  int totalCount = 0;
  int stageState = 0;
  int stageRemainTime = 0;
  int stageTotalTime = 0;
  int fightPoint = 0;
  int equipPoint = 0;
  int itemPoint = 0;
  int unionFightPoint = 0;
  std::vector<int> heroList;
  std::vector<int> itemList;
  // The four counts and `equipPoint` are refreshed by `Response_Dragon_SetEquip`.
  int equip1Count = 0;
  int equip2Count = 0;
  int equip3Count = 0;
  int equip4Count = 0;
  int userPoint = 0;
  int unionPoint = 0;
  // The two last points come only with this answer; `Response_Dragon_PointChange` updates
  // `userPoint` and `unionPoint` but not these.
  int userLastPoint = 0;
  int unionLastPoint = 0;
};

struct Request_Dragon_CheckReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12702;
  int none = 0;
};

struct Response_Dragon_CheckReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12703;
  int activityFlag = 0;
  std::vector<OneDragonRewardInfo> rewardList;
  int activityPoint = 0;
  int userActivityPoint = 0;
};

struct Request_Dragon_StageChange : HttpMsgRqstBase {
  static constexpr int wCmd = 12704;
  int none = 0;
};

struct Response_Dragon_StageChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12705;
  int currentIndex = 0;
  int totalCount = 0;
  int stageState = 0;
  int stageRemainTime = 0;
  int stageTotalTime = 0;
};

struct Request_Dragon_PointChange : HttpMsgRqstBase {
  static constexpr int wCmd = 12706;
  // Despite its name this is a request, so new points can be asked for and are not merely pushed.
  int none = 0;
};

struct Response_Dragon_PointChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12707;
  int userPoint = 0;
  int unionPoint = 0;
};

struct Request_Dragon_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12708;
  // Both numbers are needed: `groupId` is that of a `OneDragonRewardInfo`, and `id` chooses within
  // it.
  int groupId = 0;
  int id = 0;
};

struct Response_Dragon_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12709;
  // The stage after the claim, to replace the one in the list with the same `groupId`; `reward` is
  // the item received.
  OneDragonRewardInfo rewardItem;
  OneRewardItem reward;
};

// Pushed.
struct Response_Dragon_RewardChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12710;
  OneDragonRewardInfo rewardItem;
};

struct Request_Dragon_SetHero : HttpMsgRqstBase {
  static constexpr int wCmd = 12711;
  // An integer here, while `OneDragonUnionRankHeroInfo` holds `heroUid` as text, so comparing the
  // two needs a conversion.
  int heroUid = 0;
  int type = 0;
};

struct Response_Dragon_SetHero : HttpMsgRspdBase {
  static constexpr int wCmd = 12712;
  // Comes as a whole list with both fight points, so the client can replace its list and need not
  // apply the change itself.
  std::vector<int> heroList;
  int fightPoint = 0;
  int unionFightPoint = 0;
};

struct Request_Dragon_SetEquip : HttpMsgRqstBase {
  static constexpr int wCmd = 12713;
  std::string equipUid;
};

struct Response_Dragon_SetEquip : HttpMsgRspdBase {
  static constexpr int wCmd = 12714;
  int equipPoint = 0;
  int equip1Count = 0;
  int equip2Count = 0;
  int equip3Count = 0;
  int equip4Count = 0;
  // Tells which piece the answer is about; the rest of the answer holds totals.
  std::string equipUid;
};

struct Request_Dragon_SetItem : HttpMsgRqstBase {
  static constexpr int wCmd = 12715;
  int itemId = 0;
  int type = 0;
};

struct Response_Dragon_SetItem : HttpMsgRspdBase {
  static constexpr int wCmd = 12716;
  std::vector<int> itemList;
  // Items change the same two fight points as heroes do. `itemPoint` of
  // `Response_Dragon_CheckData` is not part of this answer.
  int fightPoint = 0;
  int unionFightPoint = 0;
};

struct Request_Dragon_UnionHeroList : HttpMsgRqstBase {
  static constexpr int wCmd = 12717;
  int none = 0;
};

struct Response_Dragon_UnionHeroList : HttpMsgRspdBase {
  static constexpr int wCmd = 12718;
  std::vector<OneDragonUnionRankInfo> unionHeroList;
};

struct Request_Dragon_UnionEquipList : HttpMsgRqstBase {
  static constexpr int wCmd = 12719;
  int none = 0;
};

struct Response_Dragon_UnionEquipList : HttpMsgRspdBase {
  static constexpr int wCmd = 12720;
  std::vector<OneDragonUnionEquipInfo> unionEquipList;
};

struct Request_Dragon_UnionRankList : HttpMsgRqstBase {
  static constexpr int wCmd = 12721;
  int none = 0;
};

struct Response_Dragon_UnionRankList : HttpMsgRspdBase {
  static constexpr int wCmd = 12722;
  std::vector<OneDragonUnionRankInfo> unionRankList;
  // The player's own entry, of the same type as the lines of the list and separate from them.
  OneDragonUnionRankInfo userRank;
};

struct Request_Pay_DragonPurchase : HttpMsgRqstBase {
  // Belongs to the payment commands, so its number lies outside the 12700 block of the event.
  static constexpr int wCmd = 12035;
  int none = 0;
};

struct Response_Pay_DragonPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12036;
  DragonPurchaseList dragonPurchaseList;
};

}  // namespace game
