/*
 * Turns rows of the building tables into effect texts, level lookups and prices. InvestCost walks
 * the price tiers and asks each row for its gold and gems by grade, so an unknown grade costs
 * nothing.
 */
#include "client/config/BuildingConfig.h"

#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"

namespace game {

std::string BuildingUpgradeConfig::GetEffectDec() const {
  switch (effect_type) {
    case 1:
      return LocalText("{0}/小时", {Grouped(effect_val)});
    case 2:
    case 5:
      return LocalText("{0}级", {Grouped(effect_val)});
    case 6:
      return LocalText("{0}人", {Grouped(effect_val)});
    default:
      return Percent(effect_val * 100);
  }
}

const BuildingUpgradeConfig* BuildingUpgradeConfigManager::GetConfig(int id, int buildingSelfLevel) const {
  return table_.First(
      [&](auto& row) { return row.architecture_id == id && row.architecture_lv == buildingSelfLevel; });
}

static uint64_t OfGrade(int grade, int a, int b, int c) {
  return grade == 1 ? a : grade == 2 ? b : grade == 3 ? c : 0;
}

uint64_t BuildingCostConfig::GetGrade_Gold(int costGrade) const {
  return OfGrade(costGrade, grade_A_gold, grade_B_gold, grade_C_gold);
}
uint64_t BuildingCostConfig::GetGrade_Diamond(int costGrade) const {
  return OfGrade(costGrade, grade_A_diamond, grade_B_diamond, grade_C_diamond);
}

uint64_t InvestCost(const std::vector<const BuildingCostConfig*>& tiers, int startCount, int investCount,
                    int grade, uint64_t& gemCost) {
  uint64_t gold = 0;
  gemCost = 0;
  // The starting tier is found by looking at the next row's minimum, so the rows must come in
  // rising order of `click_interval_min`.
  size_t tier = 0;
  while (tier + 1 < tiers.size() && tiers[tier + 1]->click_interval_min <= startCount) ++tier;
  // A tier takes investments until the running total reaches its `click_interval_max`. With 8
  // made, 5 wanted and a first maximum of 10, two are paid at the first price and three at the
  // next.
  for (; tier < tiers.size() && investCount > 0; ++tier) {
    bool isLast = tier + 1 == tiers.size();
    int count =
        isLast ? investCount : std::clamp(tiers[tier]->click_interval_max - startCount, 0, investCount);
    gold += tiers[tier]->GetGrade_Gold(grade) * count;
    gemCost += tiers[tier]->GetGrade_Diamond(grade) * count;
    startCount += count;
    investCount -= count;
  }
  return gold;
}

}  // namespace game
