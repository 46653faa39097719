#pragma once
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/RoleDress.h"

namespace game {

// What a customer came for; those from the third on are special ones.
enum class EShopperType { Buy, Sell, Warrior, Worker, HighPriceBuy, SellCopyItem, SellMultiple };
inline bool IsCommon(int shopperType) { return shopperType <= int(EShopperType::Sell); }
// He takes something with him; from the others the player buys.
inline bool IsTaking(int shopperType) {
  EShopperType type{shopperType};
  return type == EShopperType::Buy || type == EShopperType::Warrior || type == EShopperType::HighPriceBuy;
}

// What the server says of a customer; with any other state he is on his way in or looks around.
enum ShopperState { kShopperAtCounter = 99, kShopperFinished = 100 };

// One customer.
struct OneShopper {
  int shopperUid = 0;
  int shopperType = 0;
  int shopperState = 0;
  int isGuide = 0;
  int shopperId = 0;
  int shopperLevel = 0;
  int dressId = 0;
  int targetEquipId = 0;
  std::string targetEquipUid;
  int targetItemId = 0;
  int targetCount = 0;
  int price = 0;
  int energy = 0;
  int hasChat = 0;
  int hasDisCount = 0;
  int hasDouble = 0;
  int rewardItemId = 0;
  int rewardItemCount = 0;
  std::vector<HeroEquip> equips;
  int gender = 0;
  RoleDress roleDress;
  int energyTimes = 0;
  int leaveTime = 0;
  int param1 = 0;
  int param2 = 0;
  int param3 = 0;
  int param4 = 0;
  int param5 = 0;
  std::string param6;
  std::string param7;
  int shopperComeType = 0;
  int shopperAIType = 0;
  int shopperGuideTaskId = 0;
};

struct Request_Shopper_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10700;
  int none = 0;
};

struct Response_Shopper_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10701;
  std::vector<OneShopper> shopperList;
};

// Reports the customers in the shop; new ones arrive as Response_Shopper_Change.
struct Request_Shopper_Coming : HttpMsgRqstBase {
  static constexpr int wCmd = 10702;
  std::string shopperUidList;
};

struct Response_Shopper_Coming : HttpMsgRspdBase {
  static constexpr int wCmd = 10703;
};

// Pushed: a new or changed customer.
struct Response_Shopper_Change : HttpMsgRspdBase {
  static constexpr int wCmd = 10704;
  OneShopper shopper;
  int flag = 0;
};

struct Request_Shopper_Chat : HttpMsgRqstBase {
  static constexpr int wCmd = 10705;
  int shopperUid = 0;
};

struct Response_Shopper_Chat : HttpMsgRspdBase {
  static constexpr int wCmd = 10706;
  int chatSuccess = 0;
};

struct Request_Shopper_Discount : HttpMsgRqstBase {
  static constexpr int wCmd = 10707;
  int shopperUid = 0;
};

struct Response_Shopper_Discount : HttpMsgRspdBase {
  static constexpr int wCmd = 10708;
};

struct Request_Shopper_Double : HttpMsgRqstBase {
  static constexpr int wCmd = 10709;
  int shopperUid = 0;
};

struct Response_Shopper_Double : HttpMsgRspdBase {
  static constexpr int wCmd = 10710;
};

struct Request_Shopper_Refuse : HttpMsgRqstBase {
  static constexpr int wCmd = 10711;
  int shopperUid = 0;
};

struct Response_Shopper_Refuse : HttpMsgRspdBase {
  static constexpr int wCmd = 10712;
};

struct Request_Shopper_Checkout : HttpMsgRqstBase {
  static constexpr int wCmd = 10713;
  int shopperUid = 0;
};

struct Response_Shopper_Checkout : HttpMsgRspdBase {
  static constexpr int wCmd = 10714;
  int shopperUid = 0;
  int shopperEquipId = 0;
  std::vector<OneRewardItem> rewardList;
};

struct Request_Shopper_Recommend : HttpMsgRqstBase {
  static constexpr int wCmd = 10715;
  int shopperUid = 0;
  std::string equipUid;
};

struct Response_Shopper_Recommend : HttpMsgRspdBase {
  static constexpr int wCmd = 10716;
};

// The customer asks for the counter.
struct Request_Shopper_Queue : HttpMsgRqstBase {
  static constexpr int wCmd = 10717;
  int shopperUid = 0;
  std::string equipUid;
  int equipId = 0;
};

struct Response_Shopper_Queue : HttpMsgRspdBase {
  static constexpr int wCmd = 10718;
  int shopperUid = 0;
  std::string equipUid;
  int equipId = 0;
};

// The customer looked at a decoration or a pet.
struct Request_Shopper_Energy : HttpMsgRqstBase {
  static constexpr int wCmd = 10719;
  int shopperUid = 0;
  int furnitureUid = 0;
  int petUid = 0;
};

struct Response_Shopper_Energy : HttpMsgRspdBase {
  static constexpr int wCmd = 10720;
  int shopperUid = 0;
  int energy = 0;
};

}  // namespace game
