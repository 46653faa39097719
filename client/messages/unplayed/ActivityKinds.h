#pragma once
#include "client/Client.h"

// What numbers in the messages about activities, buffs and the handbook stand for. Scripts read them.
namespace game {

// ---- Buffs that run for some time
enum class ETimelinessBuffType {
  ResourceSpeedUp = 4,
  EquipMoneyUpSubType,
  EquipMoneyUpType,
  EquipMoneyUp,
  ShopOwnerExpUpSubType,
  ShopOwnerExpUpType,
  ShopOwnerExpUp,
  EnergyUp,
  EquipPropUpSubType,
  EquipPropUpType,
  EquipPropUp,
  ExploreSpeedUp,
  ExploreDropUp,
  SSRUp,
  ChestBoxItemRateUp,
  NoEquipBroken,
  ShopperX
};
enum class ETimelinessBuffState { None, Doing, Done };
enum class ETimelinessBuffSource { None, PetBenediction };

// ---- Rewards for time online, and for levels of the shopkeeper
enum class EOnlineRewardState { WaitTime, CanReward, NextDay };
enum class EOnlineRewardType { Beginner = 1, Activity1 };
enum class EShopperLevelRewardState { None, Idle, CanReward, Rewarded };

// ---- The VIP card, as EVIPState
enum class K_Vip_State { NotBuy, Vip, Overdue };

// ---- Operating activities
enum class EOperatingActivityInfoType { EquipPropertyType = 1, EquipPropertySubType, EquipDrawingId };
enum class EOperatingActivityRewardState { None, CanReward, Rewarded, VipRewarded };
enum class EOperatingActivityExchangeState { None, Exchanged };
enum class ELangType { Cn, Tc, En, Lang1, Lang2, Lang3, Lang4, Lang5, Lang6, Min = 0, Max = 8 };

// ---- Point activities
enum class EPointActivityTaskState { Idle = 1, CanReward, Rewarded };
enum class EPointActivityTaskType {
  LoginReward = 1,
  PiggyBank,
  MakeEquip,
  SellEquip,
  SellChat,
  DoubleSellEquip,
  DisCountSellEquip,
  MakeEquipType1,
  MakeEquipType2,
  MakeEquipType3,
  MakeEquipType4,
  MakeEquipType5,
  MakeEquipType6,
  MakeEquipType7,
  MakeEquipType8,
  MakeEquipType9,
  MakeEquipType10,
  MakeEquipType11,
  MakeEquipType12,
  MakeEquipType13,
  MakeEquipType14,
  MakeEquipType15,
  MakeEquipType16,
  MakeEquipType17,
  MakeEquipType18,
  MakeEquipType19,
  MakeEquipType20,
  CostBagResource1,
  CostBagResource2,
  CostBagResource3,
  CostBagResource4,
  UnionTaskPoint,
  OpenBox,
  ExploreItem,
  ExploreInstance,
  ExploreBoss,
  DailyTaskPoint,
  HighQualityEquip,
  MakeSpecialEquip1,
  MakeSpecialEquip2,
  MakeSpecialEquip3,
  HeroListRefresh,
  Prize,
  PayOrder,
  PayBalance,
  GoldStore
};

// ---- Milestones of the handbook, and the reward for rating a drawing
enum class HandBookMasterRewardState { UnReached, Unclaimed, Claimed };
enum class HandBookActivateRewardState { UnReached, Unclaimed, Claimed };
enum class HandBookStarRewardState { UnReached, Unclaimed, Claimed };
enum class EHandBookRateRewardState { UnReached, Unclaimed, Claimed };

// ---- Why the server refuses
enum class EActivityErrorCode {
  OperatingActivity_DataError = 20000,
  OperatingActivity_Over,
  OperatingActivity_RewardOver,
  OperatingActivity_RewardNotEnoughPoint,
  OperatingActivity_Rewarded,
  OperatingActivity_NotCanReward,
  OperatingActivity_ExchangeOver,
  OperatingActivity_ExchangeNotEnoughCoin,
  OperatingActivity_ExchangeRefreshNotEnoughCoin,
  OperatingActivity_UserRewardNotEnoughPoint,
  PointActivity_DataError = 50000,
  PointActivity_Over,
  PointActivity_RewardOver,
  PointActivity_Rewarded,
  PointActivity_NotCanReward,
  PointActivity_UserRewardNotEnoughPoint,
  PointActivity_ExchangeOver,
  PointActivity_ExchangeNotEnoughCoin,
  PointActivity2_DataError = 51000,
  PointActivity2_Over,
  PointActivity2_RewardOver,
  PointActivity2_RewardNotEnoughPoint,
  PointActivity2_Rewarded,
  PointActivity2_NotCanReward,
  PointActivity2_UserRewardNotEnoughPoint,
  PointActivity2_ExchangeOver = PointActivity2_UserRewardNotEnoughPoint,
  PointActivity2_ExchangeNotEnoughCoin,
  Dragon_DataError = 60000,
  Dragon_Over,
  Dragon_RewardOver,
  Dragon_RewardNotEnoughPoint,
  Dragon_Rewarded,
  Dragon_NotCanReward,
  Dragon_UserRewardNotEnoughPoint
};

}  // namespace game
