#pragma once
#include <set>

#include "client/config/EquipConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GuideConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldParConfig.h"
#include "server/OfferedTables.h"

namespace server {

using namespace game;

// The tables that the server plays by, read once. The client's own managers belong to its main thread.
struct Rules {
  // Throws when a table is missing.
  explicit Rules(const OfferedTables& tables);

  Table<WorldParConfig> parameters;
  Table<cfgb> forbiddenWords;
  Table<dressconfig> dresses;
  Table<modelconfig> models;
  Table<ShopkeeperUpconfig> levels;
  Table<GuideConfigData> guide;
  Table<itemConfig> items;
  Table<EquipQualityConfig> pieces;
  Table<EquipDrawingsConfig> drawings;

  // ---- The shop
  Table<ExtensionConfig> shopSizes;
  Table<FurnitureConfig> furniture;
  Table<FurnitureBuyCostConfig> furniturePrices;
  Table<CounterUpgradeConfig> counters;
  Table<ShelfUpgradeConfig> shelves;
  Table<TrunkUpgradeConfig> trunks;
  Table<ResourceBinUpgradeConfig> bins;
  // Cells of the strip before the shop where nothing may stand.
  std::set<std::pair<int, int>> blockedOutside;

  float Parameter(int id, float missing = 0) const {
    const WorldParConfig* row = parameters.Find(id);
    return row ? row->parameters : missing;
  }
};

}  // namespace server
