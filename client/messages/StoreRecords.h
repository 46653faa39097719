/*
 * Plain records for the store, the VIP subscription and two kinds of reward, to be embedded in
 * messages. VIPPayInfo carries a PayProduct for the sale through the platform, while OneStoreItem
 * has none and keeps its price in its own fields. Numbers start at 0 and strings empty, so a field
 * that nobody filled looks the same as one filled with 0 or no text.
 */
#pragma once
#include "client/messages/OneRewardItem.h"
#include "client/messages/PurchaseRecords.h"

namespace game {

// One entry of the store.
struct OneStoreItem {
  int uid = 0;
  int index = 0;
  int number1 = 0;
  OneRewardItem item;
  int priceShow = 0;
  int price = 0;
  std::string textCn;
  std::string textTc;
  std::string textEn;
  std::string fileGroup;
  std::string fileName;
  int state = 0;
};

// A player's VIP subscription.
struct VIPInfo {
  int level = 0;
  int state = 0;
  int type = 0;
  int endTime = 0;
  int remainTime = 0;
};

// An offer of a VIP subscription.
struct VIPPayInfo {
  std::string name;
  std::string tag;
  std::string atlasIcon;
  std::string icon1;
  std::string icon2;
  std::string icon3;
  std::string icon4;
  std::string pic1;
  std::string pic2;
  std::string title;
  std::string slogan;
  // Text here, while DirectPurchase has an int under the same name.
  std::string value;
  PayProduct payProduct;
  std::string roleImgAtlas;
  std::string roleImgIcon;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

// One entry of the shopkeeper-level track.
struct OneShopperLevelRewardInfo {
  int id = 0;
  int state = 0;
};

// One reward for time online.
struct OneOnlineRewardInfo {
  int rewardIndex = 0;
  int rewardId = 0;
  int rewardType = 0;
  int rewardItemId = 0;
  int rewardCount = 0;
  int rewardState = 0;
  int remainTime = 0;
  std::string nameCn;
  std::string nameEn;
  std::string nameTw;
  // Separate from rewardType above; both are plain ints, so mixing them up still compiles.
  int type = 0;
  int startTime = 0;
  int endTime = 0;
  int endRemainTime = 0;
  std::string nameLang1;
  std::string nameLang2;
  std::string nameLang3;
  std::string nameLang4;
  std::string nameLang5;
  std::string nameLang6;
};

}  // namespace game
