#include "client/config/GemPrices.h"

#include "client/config/WorldParConfig.h"

namespace game {

// All in single precision.

static float Minutes(int secs) { return float(std::max(1, secs / 60)); }
static int AtLeast(float least, float cost) { return std::max(int(least), int(std::ceil(cost))); }

int GemPrices::ForFurniture(int seconds) const {
  return AtLeast(parameter(431), parameter(429) + parameter(430) * Minutes(seconds));
}

int GemPrices::ForWork(int seconds) const {
  float m = Minutes(seconds);
  float cost = parameter(420) <= m ? parameter(421) * m + parameter(422) + parameter(423)
                                   : parameter(424) + parameter(425) * m -
                                         parameter(426) * std::pow(m, std::trunc(parameter(427)));
  return AtLeast(parameter(428), cost);
}

int GemPrices::ForRest(int seconds) const {
  return AtLeast(parameter(435),
                 parameter(432) + parameter(433) * std::pow(Minutes(seconds), parameter(434)));
}

int GemPrices::ForMaterials(int missing) const {
  return int(std::ceil(parameter(440) * float(missing) + parameter(441)));
}

int GemPrices::ForTenTurns(bool isLess) const {
  constexpr float kLess = 0.9f;
  return int(isLess ? parameter(112) * kLess : parameter(112));
}

static const GemPrices& ByTheClientsTables() {
  static const GemPrices prices{[](int id) { return WorldPar(id); }};
  return prices;
}

int DiamondCountUtils::GetFurnitureUpgradeDiamonds(int secs) {
  return ByTheClientsTables().ForFurniture(secs);
}
int DiamondCountUtils::GetExploreOrMakeEquipUpgradeDiamonds(int secs) {
  return ByTheClientsTables().ForWork(secs);
}
int DiamondCountUtils::GetHeroRestingFastCost(int secs) { return ByTheClientsTables().ForRest(secs); }
int DiamondCountUtils::GetEquipMakeMaterialsReFullCost(int missing) {
  return ByTheClientsTables().ForMaterials(missing);
}
int DiamondCountUtils::GetLotteryTenthCost(bool isLess) { return ByTheClientsTables().ForTenTurns(isLess); }

}  // namespace game
