#pragma once
#include <functional>

#include "client/config/WorldParConfig.h"

namespace game {

// What it costs in gems not to wait, and the like, by the tuning numbers of whoever asks: client and server agree on each
// gem.
struct GemPrices {
  std::function<float(Par id)> parameter;

  int ForFurniture(int seconds) const;
  int ForWork(int seconds) const;  // makings and expeditions
  int ForRest(int seconds) const;
  int ForMaterials(int missing) const;
  int ForTenTurns(bool isLess) const;  // of the prize wheel; some VIPs pay less
};

// The same by the client's tables.
struct DiamondCountUtils {
  static int GetFurnitureUpgradeDiamonds(int secs);
  static int GetExploreOrMakeEquipUpgradeDiamonds(int secs);
  static int GetHeroRestingFastCost(int secs);
  static int GetEquipMakeMaterialsReFullCost(int missing);
  static int GetLotteryTenthCost(bool isLess);
};

}  // namespace game
