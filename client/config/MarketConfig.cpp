#include "client/config/MarketConfig.h"

#include "client/config/GameFacts.h"

namespace game {

int MarketEquipLvManager::GetCurMarketLevel() const {
  int level = 1;
  for (const MarketItemLevelConfig* row : table_.All()) {
    if (row->shopper_level > gameFacts.playerLevel()) break;
    level = row->equipment_level;
  }
  return level;
}

}  // namespace game
