/*
 * Finds the market's equipment tier for a player level by scanning a table of thresholds.
 */
#include "client/config/MarketConfig.h"

#include "client/config/GameFacts.h"

namespace game {

int TierAt(const std::vector<const MarketItemLevelConfig*>& rows, int playerLevel) {
  int tier = 1;
  // The rows need no order, since the highest tier reached wins.
  for (const MarketItemLevelConfig* row : rows)
    if (row->shopper_level <= playerLevel) tier = std::max(tier, row->equipment_level);
  return tier;
}

int MarketEquipLvManager::GetCurMarketLevel() const { return TierAt(table_.All(), gameFacts.playerLevel()); }

}  // namespace game
