/*
 * Gives names to the integers that stand for states, kinds and refusals in activities, buffs and
 * the handbook. Enumerators without a number continue from the one before, so inserting, removing
 * or reordering one shifts those after it up to the next explicit number. The enums are scoped,
 * while message fields such as `rewardState` are plain `int`, so C++ code needs a cast to compare
 * them. Where an enum starts at zero, a field left at its default reads as the first state.
 */
#pragma once
#include "client/Client.h"

// What numbers in the messages about activities, buffs and the handbook stand for. Scripts read them.
namespace game {

// ---- Buffs that run for some time
enum class ETimelinessBuffType {
  // Counting starts at 4 and runs without a gap, so `EquipMoneyUp` is 7, `EnergyUp` is 11 and
  // `ShopperX` is 20.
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
// `VipRewarded` is 3 and `Rewarded` is 2, so a test for `Rewarded` alone misses the VIP case.
enum class EOperatingActivityRewardState { None, CanReward, Rewarded, VipRewarded };
enum class EOperatingActivityExchangeState { None, Exchanged };
// `Min` and `Max` are bounds, not further languages: they equal `Cn` (0) and `Lang6` (8). `Max` is
// inclusive, so a loop over all nine needs `<=`. A language added after `Lang6` needs `Max` raised
// by hand.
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
  // The twenty types are consecutive: type n has the value 7 + n, from 8 for the first to 27 for
  // the last.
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
  // These four follow in the same way, as 27 + n, which gives 28 to 31.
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

// ---- Kinds of items, as scripts name what a price or a reward is
enum class EItemType {
  Gold = 1,
  Gem,
  // The explicit numbers leave gaps, so an item's kind may be a value that has no name here.
  FixEquipItem = 25,
  OperatingActivityCoin = 48,
  PointActivity2Point = 55
};

// ---- Why the server refuses
enum class EErrorCode {
  EEC_Success,
  EEC_BanLogin = 104,
  EEC_PayNotOpen = 202,
  EEC_NetworkError = 10000,
  EEC_NeedReLogin,
  EEC_TriggerGuide_FurnitureUpgrade = 11001,
  EEC_Worker_UnlockFailed = 13001,
  // Each activity has its own block of codes. The same reason can have a different offset in each:
  // `Rewarded` is 20004 here, but 50003 for `PointActivity` and 51004 for `PointActivity2`.
  EEC_OperatingActivity_DataError = 20000,
  EEC_OperatingActivity_Over,
  EEC_OperatingActivity_RewardOver,
  EEC_OperatingActivity_RewardNotEnoughPoint,
  EEC_OperatingActivity_Rewarded,
  EEC_OperatingActivity_NotCanReward,
  EEC_OperatingActivity_ExchangeOver,
  EEC_OperatingActivity_ExchangeNotEnoughCoin,
  EEC_OperatingActivity_ExchangeRefreshNotEnoughCoin,
  EEC_OperatingActivity_UserRewardNotEnoughPoint,
  EEC_Activity_ExpeditionError = 30000,
  EEC_PointActivity_DataError = 50000,
  EEC_PointActivity_Over,
  EEC_PointActivity_RewardOver,
  EEC_PointActivity_Rewarded,
  EEC_PointActivity_NotCanReward,
  EEC_PointActivity_UserRewardNotEnoughPoint,
  EEC_PointActivity_ExchangeOver,
  EEC_PointActivity_ExchangeNotEnoughCoin,
  EEC_PointActivity2_DataError = 51000,
  EEC_PointActivity2_Over,
  EEC_PointActivity2_RewardOver,
  EEC_PointActivity2_RewardNotEnoughPoint,
  EEC_PointActivity2_Rewarded,
  EEC_PointActivity2_NotCanReward,
  EEC_PointActivity2_UserRewardNotEnoughPoint,
  // An alias: both names are 51006, so one `switch` cannot have a case for each, and the code
  // alone does not tell the two reasons apart. Counting goes on from it, which makes the next code
  // 51007.
  EEC_PointActivity2_ExchangeOver = EEC_PointActivity2_UserRewardNotEnoughPoint,
  EEC_PointActivity2_ExchangeNotEnoughCoin,
  EEC_Dragon_DataError = 60000,
  EEC_Dragon_Over,
  EEC_Dragon_RewardOver,
  EEC_Dragon_RewardNotEnoughPoint,
  EEC_Dragon_Rewarded,
  EEC_Dragon_NotCanReward,
  EEC_Dragon_UserRewardNotEnoughPoint
};

}  // namespace game
