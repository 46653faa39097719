/*
 * Carries the traffic of the shop: orders and their receipts, the store list, VIP cards, special
 * offers and rewards. The classes are plain data; the bases in Message.h encode and decode them by
 * the order of their fields, and MsgObjectFactory finds them by wCmd. Up to 12011 requests are
 * even and responses odd. The pushed 12012 shifts this, so from 12013 on requests are odd, but an
 * answer still follows its request by 1, as MsgType::ReplyTo expects.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/StoreRecords.h"

namespace game {

// Opens an order.
struct Request_Pay_Order : HttpMsgRqstBase {
  static constexpr int wCmd = 12000;
  int platform = 0;
  int priceId = 0;
  // EPayActivityType lists what a purchase pays for. It counts from 1, so DirectPurchase is 2 and
  // the default 0 is none of them.
  int payActivityType = 0;
  int payActivityId = 0;
};

struct Response_Pay_Order : HttpMsgRspdBase {
  static constexpr int wCmd = 12001;
  std::string gameOrderId;
  std::string payload;
  std::string productId;
  std::string productName;
  std::string productDesc;
  int amount = 0;
  std::string payType;
};

// Hands in the receipt of a purchase.
struct Request_Pay_Balance : HttpMsgRqstBase {
  static constexpr int wCmd = 12002;
  int platform = 0;
  std::string gameOrderId;
  std::string thirdOrderId;
  // The mark keeps the receipt out of the text of GetJsonParams, which gives its length instead.
  SECRET std::string purchase;
  std::string productId;
};

// The items of a confirmed purchase.
struct Response_Pay_Balance : HttpMsgRspdBase {
  static constexpr int wCmd = 12003;
  std::string gameOrderId;
  std::string thirdOrderId;
  std::string productId;
  // Stands after productId here but before it in the request. Keys follow places, so the two
  // layouts must not be mixed up.
  SECRET std::string purchase;
  std::vector<OneRewardItem> itemList;
  std::string pic1;
  std::string pic2;
  std::string tag;
};

struct Request_Pay_StoreList : HttpMsgRqstBase {
  static constexpr int wCmd = 12004;
  // Left at 0 it is not written, so the command alone says what is wanted. The other requests with
  // this field work alike.
  int none = 0;
};

struct Response_Pay_StoreList : HttpMsgRspdBase {
  static constexpr int wCmd = 12005;
  std::vector<OneStoreItem> storeItemList;
  VIPInfo vipInfo;
  VIPPayInfo vipPayInfoMonth;
  VIPPayInfo vipPayInfoYear;
  // A count of 0 does not travel and is read back as the default, so Has cannot tell it from a
  // field that was left out.
  int freeRefresh = 0;
  int refreshTime = 0;
  int refreshCost = 0;
};

struct Request_Pay_StoreRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 12006;
  int none = 0;
};

struct Response_Pay_StoreRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 12007;
  std::vector<OneStoreItem> storeItemList;
  int freeRefresh = 0;
  int refreshTime = 0;
  int refreshCost = 0;
};

struct Request_Pay_StoreBuy : HttpMsgRqstBase {
  static constexpr int wCmd = 12008;
  int uid = 0;
};

// Brings the list without freeRefresh, refreshTime and refreshCost; their last values come from
// the StoreList or StoreRefresh answer.
struct Response_Pay_StoreBuy : HttpMsgRspdBase {
  static constexpr int wCmd = 12009;
  std::vector<OneStoreItem> storeItemList;
  OneRewardItem reward;
};

struct Request_Pay_BuyVIP : HttpMsgRqstBase {
  static constexpr int wCmd = 12010;
  int index = 0;
};

struct Response_Pay_BuyVIP : HttpMsgRspdBase {
  static constexpr int wCmd = 12011;
  VIPPayInfo vipPayInfoMonth;
  VIPPayInfo vipPayInfoYear;
  // Last of the three VIP records here, but the first of them in Response_Pay_StoreList.
  VIPInfo vipInfo;
};

// Pushed.
struct Response_Pay_VIPChange : HttpMsgRspdBase {
  // Has the same fields in the same order as Response_Pay_BuyVIP, so only the command tells the
  // two apart.
  static constexpr int wCmd = 12012;
  VIPPayInfo vipPayInfoMonth;
  VIPPayInfo vipPayInfoYear;
  VIPInfo vipInfo;
};

struct Request_Pay_GeneralPurchase : HttpMsgRqstBase {
  static constexpr int wCmd = 12013;
  int none = 0;
};

struct Response_Pay_GeneralPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12014;
  GeneralPurchaseList generalPurchaseList;
};

struct Request_Pay_DailySale : HttpMsgRqstBase {
  static constexpr int wCmd = 12015;
  int none = 0;
};

struct Response_Pay_DailySale : HttpMsgRspdBase {
  static constexpr int wCmd = 12016;
  DailySaleList dailySaleList;
};

struct Request_Pay_DirectPurchase : HttpMsgRqstBase {
  static constexpr int wCmd = 12017;
  int none = 0;
};

struct Response_Pay_DirectPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12018;
  DirectPurchaseList directPurchaseList;
};

struct Request_Pay_ShopperLevelPurchase : HttpMsgRqstBase {
  static constexpr int wCmd = 12019;
  int none = 0;
};

struct Response_Pay_ShopperLevelPurchase : HttpMsgRspdBase {
  static constexpr int wCmd = 12020;
  std::string flag;
  std::string googleOrderInfo;
  std::string iosOrderInfo;
  int payActivityId = 0;
  std::vector<OneShopperLevelRewardInfo> rewardList;
};

struct Request_Pay_IOSBuy : HttpMsgRqstBase {
  static constexpr int wCmd = 12021;
  // With no platform before it, this is the first field here and the second in Request_Pay_Order.
  int priceId = 0;
  int payActivityType = 0;
  int payActivityId = 0;
};

// Without fields of its own, it tells the outcome by the result of its base, where 0 is success.
// Response_Pay_OrderCancel does the same.
struct Response_Pay_IOSBuy : HttpMsgRspdBase {
  static constexpr int wCmd = 12022;
};

struct Request_Pay_AmountCheck : HttpMsgRqstBase {
  static constexpr int wCmd = 12023;
  int none = 0;
};

struct Response_Pay_AmountCheck : HttpMsgRspdBase {
  static constexpr int wCmd = 12024;
  int amount = 0;
  int index = 0;
  int flag = 0;
};

// Does not say which reward is meant; the answer names it by item and index.
struct Request_Pay_AmountReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12025;
  int none = 0;
};

struct Response_Pay_AmountReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12026;
  OneRewardItem item;
  int index = 0;
  int flag = 0;
};

struct Request_Pay_OrderCancel : HttpMsgRqstBase {
  static constexpr int wCmd = 12027;
  std::string gameOrderId;
};

struct Response_Pay_OrderCancel : HttpMsgRspdBase {
  static constexpr int wCmd = 12028;
};

struct Request_Pay_GoldVip : HttpMsgRqstBase {
  static constexpr int wCmd = 12029;
  int none = 0;
};

struct Response_Pay_GoldVip : HttpMsgRspdBase {
  static constexpr int wCmd = 12030;
  OneRewardItem item;
  PayProduct payProduct;
  std::string name;
  std::string value;
  std::string roleImgIcon;
  int endTime = 0;
  int flag = 0;
  int remainCount = 0;
};

struct Request_Pay_GoldVipReward : HttpMsgRqstBase {
  static constexpr int wCmd = 12031;
  int none = 0;
};

struct Response_Pay_GoldVipReward : HttpMsgRspdBase {
  static constexpr int wCmd = 12032;
  OneRewardItem item;
  // The second field here and the sixth in Response_Pay_GoldVip, which also brings the product and
  // the texts that this answer lacks.
  int endTime = 0;
  int flag = 0;
  int remainCount = 0;
};

}  // namespace game
