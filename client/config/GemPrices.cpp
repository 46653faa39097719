#include "client/config/GemPrices.h"

#include "client/config/WorldParConfig.h"

namespace game {

// In single precision, as the server reckons them.

static float Minutes(int secs) { return float(std::max(1, secs / 60)); }
static int AtLeast(float least, float cost) { return std::max(int(least), int(std::ceil(cost))); }

int DiamondCountUtils::GetFurnitureUpgradeDiamonds(int secs) {
  return AtLeast(WorldPar(431), WorldPar(429) + WorldPar(430) * Minutes(secs));
}

int DiamondCountUtils::GetExploreOrMakeEquipUpgradeDiamonds(int secs) {
  float m = Minutes(secs);
  float cost = WorldPar(420) <= m ? WorldPar(421) * m + WorldPar(422) + WorldPar(423)
                                  : WorldPar(424) + WorldPar(425) * m -
                                        WorldPar(426) * std::pow(m, std::trunc(WorldPar(427)));
  return AtLeast(WorldPar(428), cost);
}

int DiamondCountUtils::GetHeroRestingFastCost(int secs) {
  return AtLeast(WorldPar(435), WorldPar(432) + WorldPar(433) * std::pow(Minutes(secs), WorldPar(434)));
}

int DiamondCountUtils::GetEquipMakeMaterialsReFullCost(int missing) {
  return int(std::ceil(WorldPar(440) * float(missing) + WorldPar(441)));
}

}  // namespace game
