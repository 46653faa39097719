/*
 * Reckons what it costs in gems to skip a wait, fill up materials or buy ten turns. GemPrices
 * holds the formulas and gets their numbers through a function from Par to value, so the same
 * formulas can run on another source. DiamondCountUtils is the client's entry and uses one shared
 * instance that reads WorldPar.
 */
#include "client/config/GemPrices.h"

#include "client/config/WorldPar.h"

namespace game {

// All in single precision.

static float Minutes(int secs) { return float(std::max(1, secs / 60)); }
// The cost is rounded up but the least price is cut to a whole number: 4.2 against a least of 3
// gives 5.
static int AtLeast(float least, float cost) { return std::max(int(least), int(std::ceil(cost))); }

int GemPrices::ForFurniture(int seconds) const {
  return AtLeast(parameter(Par::FurnitureLeast),
                 parameter(Par::FurnitureBase) + parameter(Par::FurniturePerMinute) * Minutes(seconds));
}

int GemPrices::ForWork(int seconds) const {
  // Whole minutes, but at least one: 30 and 119 seconds both count as 1.
  float m = Minutes(seconds);
  // Work that lasts exactly the threshold is already long. The short formula takes off a rebate
  // that grows with a power of the minutes, and that power is first cut to a whole number.
  float cost = parameter(Par::LongWorkFrom) <= m
                   ? parameter(Par::LongWorkPerMinute) * m + parameter(Par::LongWorkBase) +
                         parameter(Par::LongWorkMore)
                   : parameter(Par::ShortWorkBase) + parameter(Par::ShortWorkPerMinute) * m -
                         parameter(Par::ShortWorkRebate) *
                             std::pow(m, std::trunc(parameter(Par::ShortWorkRebatePower)));
  return AtLeast(parameter(Par::WorkLeast), cost);
}

int GemPrices::ForRest(int seconds) const {
  return AtLeast(parameter(Par::RestLeast),
                 parameter(Par::RestBase) +
                     parameter(Par::RestPerMinute) * std::pow(Minutes(seconds), parameter(Par::RestPower)));
}

int GemPrices::ForMaterials(int missing) const {
  // No least price applies here, so nothing missing still costs the base, rounded up.
  return int(std::ceil(parameter(Par::MaterialsPerPiece) * float(missing) + parameter(Par::MaterialsBase)));
}

int GemPrices::ForTenTurns(bool isLess) const {
  constexpr float kLess = 0.9f;
  // Fractions are dropped, in the buyer's favour: 105 gems become 94.5 and then 94.
  return int(isLess ? parameter(Par::TenWheelGems) * kLess : parameter(Par::TenWheelGems));
}

static const GemPrices& ByTheClientsTables() {
  static const GemPrices prices{[](Par id) { return WorldPar(id); }};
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
