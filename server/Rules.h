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

namespace server {

using namespace game;

struct Places;

// A piece of furniture that stands in every new shop.
struct FirstPiece {
  int uid = 0, id = 0, x = 0, y = 0, rotate = 0;
};

// The tables that the server plays by, read once. The client's own managers belong to its main thread.
struct Rules {
  // Throws when a table is missing.
  explicit Rules(const Places& places);

  Table<WorldParConfig> parameters;
  Table<cfgb> forbiddenWords;
  Table<dressconfig> dresses;
  Table<modelconfig> models;
  Table<PetConfig> pets;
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

  // ---- Known to nobody else: those of data/server/
  Table<FirstPiece> firstFurniture;

  float Parameter(int id, float missing = 0) const {
    const WorldParConfig* row = parameters.Find(id);
    return row ? row->parameters : missing;
  }
};

}  // namespace server
