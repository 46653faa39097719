#pragma once
#include "client/Client.h"

namespace game {

// What it costs in gems not to wait.
struct DiamondCountUtils {
  static int GetFurnitureUpgradeDiamonds(int secs);
  static int GetExploreOrMakeEquipUpgradeDiamonds(int secs);
  static int GetHeroRestingFastCost(int secs);
  static int GetEquipMakeMaterialsReFullCost(int missing);
};

}  // namespace game
