/*
 * Brings rewards to the player: from the shopkeeper-level track, the daily boxes, gift codes and
 * time spent online. Boxes and online rewards have a request that shows how they stand and another
 * that claims one. Claims on the track and on the online rewards also return entries with their
 * states, so the client can redraw without asking again.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/StoreRecords.h"

namespace game {

// Claims an entry of the shopkeeper-level track.
struct Request_User_ShopperLevelPurchaseReward : HttpMsgRqstBase {
  static constexpr int wCmd = 10162;
  int id = 0;
};

struct Response_User_ShopperLevelPurchaseReward : HttpMsgRspdBase {
  static constexpr int wCmd = 10163;
  // Entries of the track with their states; the items won are in rewardItemList.
  std::vector<OneShopperLevelRewardInfo> rewardList;
  std::vector<OneRewardItem> rewardItemList;
};

struct Request_User_DailyBoxInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 10164;
  int none = 0;
};

// Each state is 0 when that box is not there, else the item in it.
struct Response_User_DailyBoxInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 10165;
  // Test this against 0 only: a box that is there gives an item id, not a 1.
  int dailyBoxState = 0;
  int vipBoxState = 0;
};

struct Request_User_DailyBoxReward : HttpMsgRqstBase {
  static constexpr int wCmd = 10166;
  int type = 0;
};

struct Response_User_DailyBoxReward : HttpMsgRspdBase {
  static constexpr int wCmd = 10167;
  OneRewardItem rewardItem;
};

// Redeems a gift code.
struct Request_User_ExchangeCodeReward : HttpMsgRqstBase {
  static constexpr int wCmd = 10168;
  std::string exchangeCode;
};

struct Response_User_ExchangeCodeReward : HttpMsgRspdBase {
  static constexpr int wCmd = 10169;
  // Items here, unlike the rewardList of the shopkeeper-level reply.
  std::vector<OneRewardItem> rewardList;
};

struct Request_User_OnlineRewardList : HttpMsgRqstBase {
  static constexpr int wCmd = 12400;
  int none = 0;
};

struct Response_User_OnlineRewardList : HttpMsgRspdBase {
  static constexpr int wCmd = 12401;
  std::vector<OneOnlineRewardInfo> onlineRewardList;
};

struct Request_User_OnlineRewardListReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12402;
  int rewardIndex = 0;
};

struct Response_User_OnlineRewardListReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12403;
  std::vector<OneOnlineRewardInfo> onlineRewardList;
  OneRewardItem rewardItem;
};

}  // namespace game
