#pragma once
#include "client/messages/Message.h"

namespace game {

// One of the player's own listings.
struct BoothItemData {
  int boothFileId = 0;
  int itemType = 0;
  int itemId = 0;
  int itemQuality = 0;
  int remainNum = 0;
  int marketType = 0;
  int moneyType = 0;
  int exchangeNum = 0;
  int timeIndex = 0;
  int remainTime = 0;
  int unitPrice = 0;
};

// One item at one quality on the market.
struct SellOneItem {
  int putAwayTime = 0;
  int itemType = 0;
  int itemId = 0;
  int itemQuality = 0;
  int marketNum = 0;
  int goldPrice = 0;
  int gemPrice = 0;
};

// A new listing.
struct ListedItems {
  int itemType = 0;
  int itemId = 0;
  int itemQuality = 0;
  int itemNum = 0;
  int buyOrSell = 0;
  int moneyType = 0;
  int unitPrice = 0;
  int timeIndex = 0;
};

struct Request_Market_BoothCount : HttpMsgRqstBase {
  enum Money { kGold = 1, kGems };

  static constexpr int wCmd = 11000;
  int money = 0;
  int slot = 0;
};

struct Response_Market_BoothCount : HttpMsgRspdBase {
  static constexpr int wCmd = 11001;
  int Count = 0;
};

struct Request_Market_BoothData : HttpMsgRqstBase {
  static constexpr int wCmd = 11002;
};

// An answer, and pushed.
struct Response_Market_BoothData : HttpMsgRspdBase {
  static constexpr int wCmd = 11003;
  int Count = 0;
  std::vector<BoothItemData> saleList;
  int paidLater = 0;  // sales that it leaves out: he gets their money on another day
};

// Has no answer of its own: Response_Market_BoothData shows the result.
struct Request_Market_ListedItems : HttpMsgRqstBase {
  static constexpr int wCmd = 11004;
  ListedItems listedItems;
};

// Collects what a booth has traded. Has no answer of its own.
struct Request_Market_DealWith : HttpMsgRqstBase {
  static constexpr int wCmd = 11006;
  int dealLocation = 0;
};

// Has no answer of its own.
struct Request_Market_OffShelf : HttpMsgRqstBase {
  static constexpr int wCmd = 11008;
  int offShelf = 0;
};

struct Request_Market_OneItemList : HttpMsgRqstBase {
  static constexpr int wCmd = 11010;
  int buyOrSell = 0;
  int itemType = 0;
  std::vector<int> subTypesList;
  std::vector<int> levelsList;
  std::vector<int> qualityList;
  int findAllItem = 0;
};

struct Response_Market_OneItemList : HttpMsgRspdBase {
  static constexpr int wCmd = 11011;
  int buyOrSell = 0;
  int itemType = 0;
  std::vector<int> itemSort;
  std::vector<SellOneItem> sellOneItemList;
  int findAllItem = 0;
};

struct Request_Market_OneItemRef : HttpMsgRqstBase {
  static constexpr int wCmd = 11012;
  int buyOrSell = 0;
  int itemType = 0;
  int itemId = 0;
  int itemQuality = 0;
};

struct Response_Market_OneItemRef : HttpMsgRspdBase {
  static constexpr int wCmd = 11013;
  int buyOrSell = 0;
  SellOneItem sellOneItem;
};

struct Request_Market_BuyOrSellOne : HttpMsgRqstBase {
  static constexpr int wCmd = 11014;
  int buyOrSell = 0;
  int itemType = 0;
  int itemId = 0;
  int itemQuality = 0;
  int moneyType = 0;
  int costMoney = 0;
  std::string payload;
};

struct Response_Market_BuyOrSellOne : HttpMsgRspdBase {
  static constexpr int wCmd = 11015;
  int yesOrNo = 0;
  int comeWhere = 0;
  int reason = 0;  // MarketOutcome
  SellOneItem sellOneItem;
  std::string payload;
};

// Puts a listing up again that ran out. Has no answer of its own.
struct Request_Market_UpdatePut : HttpMsgRqstBase {
  static constexpr int wCmd = 11016;
  int boothFileId = 0;
};

}  // namespace game
