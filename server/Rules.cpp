#include "server/Rules.h"

namespace server {

Rules::Rules(const OfferedTables& tables) {
  auto read = [&]<class Row, class Owner, class Key>(const char* name, Table<Row>& table, Key Owner::*key) {
    auto text = tables.Read(name);
    if (!text) throw std::runtime_error(Concat("there is no table ", name));
    table.LoadText(name, *text, static_cast<Key Row::*>(key));
  };
  read("world_par", parameters, &WorldParConfig::id);
  read("forbidenWords", forbiddenWords, &cfgb::id);
  read("dress", dresses, &dressconfig::id);
  read("outward_database", models, &modelconfig::id);
  read("shopkeeper_update", levels, &ShopkeeperUpconfig::level);
  read("guide", guide, &GuideConfigData::id);
  read("item", items, &itemConfig::id);
  read("equip", pieces, &EquipQualityConfig::id);
  read("equip_property", drawings, &EquipDrawingsConfig::id);
  read("shop_size", shopSizes, &ExtensionConfig::sequence);
  read("furniture", furniture, &FurnitureConfig::id);
  read("furniture_unlock_cost", furniturePrices, &FurnitureBuyCostConfig::id);
  read("furniture_counter_upgrade", counters, &CounterUpgradeConfig::id);
  read("furniture_shelf_update", shelves, &ShelfUpgradeConfig::id);
  read("furniture_trunk_upgrade", trunks, &TrunkUpgradeConfig::id);
  read("furniture_res_upgrade", bins, &ResourceBinUpgradeConfig::id);

  // A line for each column of cells: its number, then a value for each row.
  constexpr int kFirstOutside = 101;
  for (auto& line : CSVParser::Deserialize(tables.Read("indoormap").value_or(""), CSVParser::kSkipLine)) {
    int column = ToNumber<int>(line[0]).value_or(0) - kFirstOutside;
    for (size_t row = 1; column >= 0 && row < line.size(); ++row)
      if (ToNumber<int>(line[row]).value_or(0)) blockedOutside.emplace(column, int(row) - 1);
  }
}

}  // namespace server
