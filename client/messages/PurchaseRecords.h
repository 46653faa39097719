#pragma once
#include "client/messages/OneRewardItem.h"

namespace game {

// What the store platform needs to sell an offer.
struct PayProduct {
  int priceId = 0;
  std::string monetaryUnit;
  int money = 0;
  std::string productId;
  int payActivityType = 0;
  int payActivityId = 0;
};

// One general pack.
struct GeneralPurchase {
  int id = 0;
  std::string rebateRatio;
  std::string txt;
  std::string pic1;
  std::string pic2;
  OneRewardItem rewardItem;
  OneRewardItem rebateItem;
  int rebateState = 0;
  PayProduct payProduct;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

struct GeneralPurchaseList {
  std::vector<GeneralPurchase> purchaseList;
};

// One offer of the daily sale.
struct DailySale {
  int id = 0;
  std::string name;
  std::string tag;
  std::string title;
  std::string slogan;
  std::string atlasIcon;
  std::string icon1;
  std::string icon2;
  std::string icon3;
  std::string icon4;
  std::string pic1;
  std::string pic2;
  int originalPrice = 0;
  std::vector<OneRewardItem> itemList;
  int buyCount = 0;
  int buyCountLimit = 0;
  PayProduct payProduct;
  std::string roleImgAtlas;
  std::string roleImgIcon;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

struct DailySaleList {
  int remainTime = 0;
  std::vector<DailySale> saleList;
};

// One direct-purchase pack.
struct DirectPurchase {
  std::string uid;
  int id = 0;
  int quickOn = 0;
  int mallOn = 0;
  int remainTime = 0;
  std::string name;
  std::string tag;
  std::string title;
  std::string slogan;
  std::string atlasIcon;
  std::string icon1;
  std::string icon2;
  std::string icon3;
  std::string icon4;
  std::string icon4Atlas;
  std::string pic1;
  std::string pic2;
  int value = 0;
  int priority = 0;
  std::vector<int> pushType;
  std::vector<int> pushParam;
  std::vector<OneRewardItem> itemList;
  int buyCount = 0;
  int buyCountLimit = 0;
  PayProduct payProduct;
  std::string roleImgAtlas;
  std::string roleImgIcon;
  int packMallTab = 0;
  std::string pic3;
  std::string pic4;
  std::string pic5;
  std::string pic6;
};

struct DirectPurchaseList {
  std::vector<DirectPurchase> purchaseList;
};

// ---- What scripts may answer with, see HotfixBridge

// The sign of a direct-purchase pack on what it sells.
struct DirectPurchaseData {
  std::string uid;
  int id = 0;
  std::string bgIconAtlas;
  std::string bgIcon;
  std::string iconAtlas;
  std::string icon;
};

enum class ETriggerGuideEffectType { BuyFreeFurniture = 3 };

// How far a short guide is, or the fight in the ruins.
struct TriggerData {
  int triggerType = 0;       // ETriggerGuideEffectType; the leader's row
  int triggerCondition = 0;  // the piece of furniture; enemies in all
  int triggerVal = 0;        // enemies left
  std::string position;
};

}  // namespace game
