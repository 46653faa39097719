#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// A place on the market where the player offers goods, and what it costs.
struct BoothDataConfig {
  int field_number = 0;
  int64_t coin_demand = 0;
  int diamond_demand = 0, level_demand = 0;
};

class MarketBoothConfigManger
    : public TableManager<MarketBoothConfigManger, BoothDataConfig, &BoothDataConfig::field_number> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "auction_fieldnum";
};

// The highest level of equipment that the market offers from a player level on.
struct MarketItemLevelConfig {
  int id = 0, shopper_level = 0, equipment_level = 0;
};

// The highest level of equipment for players of that level; 1 below the first row.
int TierAt(const std::vector<const MarketItemLevelConfig*>& rows, int playerLevel);

class MarketEquipLvManager : public TableManager<MarketEquipLvManager, MarketItemLevelConfig,
                                                 &MarketItemLevelConfig::equipment_level> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "auction_equiplevel";
  RowsByKey<MarketItemLevelConfig> marketlevelDic = cfgList;

  // For the player's level now.
  virtual int GetCurMarketLevel() const;
};

}  // namespace game
