#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// One size of the shop.
struct ExtensionConfig {
  int sequence = 0;  // the size level, from 0
  int shopkeeper_level = 0;
  std::string icon;
  int64_t money = 0;
  int diamond = 0, start_diamond = 0, rate = 0;
  int time = 0;  // seconds
  int size_x = 0, size_y = 0;
  int furniture = 0;  // how many shelves, boxes and bins may stand in it
  int cell_minx = 0, cell_maxx = 0, cell_miny = 0, cell_maxy = 0;
};

class ExtensionConfigManager : public TSingletonHotfix<ExtensionConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "shop_size";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &ExtensionConfig::sequence, 0); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const ExtensionConfig* GetExtensionConfig(int sequence_id) const {
    return table_.Find(sequence_id);
  }
  virtual int GetExtensionLvMax() const { return int(table_.All().size()); }

 private:
  Table<ExtensionConfig> table_;
  RowsByKey<ExtensionConfig> cfgDic{table_};
};

// What the next slot of one kind costs: type 1 heroes, 3 making, 4 expeditions.
struct FieldCostConfig {
  enum Kind { kHero = 1, kMaking = 3, kJourney };  // `type`
  int id = 0, type = 0, sequence = 0, level = 0;
  int64_t money = 0;
  int diamond = 0;
};

class FieldConfigManager : public TSingletonHotfix<FieldConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_FILENAME = "field_cost";
  void InitCSVConfig() override { data.Load(CONFIG_FILENAME); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual std::vector<const FieldCostConfig*> GetFieldCostCfgs(int type) const;
  // Null when no further slot of that kind can be bought.
  virtual const FieldCostConfig* GetFieldConfig(int type, int sequence) const;

 private:
  Table<FieldCostConfig> data;
};

// What the player gets with one level. Lists whose first entry is -1 are empty.
struct ShopkeeperUpconfig {
  uint32_t level = 0;
  int64_t experience = 0;
  int market_level = 0, hero_slot = 0, trade = 0, maker_slot = 0, shopSize_slot = 0, adventur_slot = 0;
  int warrior_id = 0, worker_id = 0;
  std::vector<int> hero_occupation, furniture, decoration;
};

class ShopkeeperUpconfigManager
    : public TableManager<ShopkeeperUpconfigManager, ShopkeeperUpconfig, &ShopkeeperUpconfig::level> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "shopkeeper_update";

  // The experience of the first `curLevel` levels together.
  virtual int64_t GetExpVal(int curLevel) const;
};

enum class kCameraMoveType { none, shopExtend, furnitureUp, shopperDeal, citySecene };

// How close the camera comes on one occasion.
struct CameraMoveConfig {
  int id = 0;
  int type = 0;  // kCameraMoveType
  int level = 0;
  float zoom1 = 0, zoom2 = 0;
  float x_revise = 0, x_revise_landscape = 0, y_revise = 0, y_revise_landscape = 0;

  // For the way the screen is held now.
  float X_revise() const;
  float Y_revise() const;
};

class CameraMoveConfigManager
    : public TableManager<CameraMoveConfigManager, CameraMoveConfig, &CameraMoveConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "camera_height_change";
  RowsByKey<CameraMoveConfig> dic = cfgList;
  void InitCSVConfig() override;

  // Only `shopExtend` looks at the level. Never null: a missing row gives the zooms of the global parameters.
  virtual const CameraMoveConfig* GetConfg(kCameraMoveType moveType, int level) const;

 private:
  // The last row of each of these types.
  const CameraMoveConfig *furnitureUpCfg = nullptr, *shopperDealCfg = nullptr, *citySceneCfg = nullptr;
};

}  // namespace game
