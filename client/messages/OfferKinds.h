#pragma once
#include "client/Client.h"

// What numbers in the messages about offers stand for.
namespace game {

// What a purchase pays for.
enum class EPayActivityType {
  GeneralPurchase = 1,
  DirectPurchase,
  DailySale,
  VipPurchase,
  OperatingActivityPurchase,
  ShopperLevelPurchase,
  SevenDayPurchase,
  GoldVipPurchase,
  PointActivityPurchase,
  DragonPurchase
};

// The VIP card: never had, running or run out.
enum class EVIPState { None, Buy, Done };
enum class EVIPType { Month = 1, Year };

// What a watched advert is good for.
enum class EAdType { Prize = 1, PrizeChange, DailyBox };

// What pays for a turn of the prize wheel and for other prizes on it. Any: tickets, or gems without them.
enum class EWheelPay { Any, Tickets, Gems, Card, Advert };

// The cards in the window of gifts.
enum class EGiftPage { None, SevenDays, Wheel, MoneyBox = 4, DailyGift, DailyBox };

// The money box; full when it is pending.
enum class EPiggyBankState { hasNotStarted, Processing, Pending };

}  // namespace game
