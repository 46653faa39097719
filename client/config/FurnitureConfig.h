#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// A piece of furniture, a decoration, a wall or a floor that the shop can hold.
struct FurnitureConfig {
  int id = 0;
  std::string name, icon, atlas, icon_big, prefabnew, sprites, furniture_type_icon, prefab, des;
  std::vector<int> iconitem_id;  // rows of "funiture_itemicon"
  int type_1 = 0;                // its group, a kTileGroupType
  int type_2 = 0;                // its kind within the group
  int placement_num = 0, show_lv = 0, unlock_lv = 0, is_show = 0;
  enum { kGold = 1, kGems, kVip, kOffer };  // `cost_type`: VIPs get it at a level, offers stand in the store
  int cost_type = 0;
  int cost_num = 0, cost_times = 0;
  int length = 0, width = 0, height = 0;  // in cells
  int luxury = 0, energy = 0;
  std::vector<int> buff_ids;
};

class FurnitureConfigManager : public BaseConfigManager<int, FurnitureConfig, FurnitureConfigManager> {
 public:
  virtual std::string getPrefab(int id) const;
  virtual std::string getPrefabByType(int type_1, int type_2) const;
  // The first two other pieces of the same group and kind, 0 where there are fewer; none for an unknown
  // piece.
  virtual std::vector<int> getSameTypeFurnitureId(int furnId) const;

 protected:
  const char* Csv_name() const override { return "furniture"; }
  void processConfigs(const std::vector<const FurnitureConfig*>& list) override;
};

// A tab of the furniture catalogue.
struct FurnitureClassificationConfig {
  int id = 0;
  std::string name, atlas, icon;
};

class FurnitureClassificationConfigManager
    : public BaseConfigManager<int, FurnitureClassificationConfig, FurnitureClassificationConfigManager> {
 protected:
  const char* Csv_name() const override { return "funiture_classification"; }
};

// A small icon that says what a piece of furniture is good for.
struct FurnitureItemiconConfig {
  int id = 0;
  std::string name, atlas, icon;
};

class FurnitureItemiconConfigManager
    : public BaseConfigManager<int, FurnitureItemiconConfig, FurnitureItemiconConfigManager> {
 protected:
  const char* Csv_name() const override { return "funiture_itemicon"; }
};

// What a decoration gives to the shop.
struct FurnitureBuffConfigData {
  int id = 0;
  int type = 0;  // 1 to 10
  std::string type_title, buff_txt;
  int parameter_0 = 0, parameter_1 = 0, parameter_2 = 0;
  std::string type_atlas, type_icon;

  // The amount, which stands in another column for each type; -1 for an unknown one.
  int getEffectVal() const;
};

class FurnitureBuffConfigManager
    : public TableManager<FurnitureBuffConfigManager, FurnitureBuffConfigData, &FurnitureBuffConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "furniture_buff";
};

// The price of the nth piece of one kind of furniture.
struct FurnitureBuyCostConfig {
  int id = 0, furniture_id = 0;
  std::string furniture_name;
  int type_1 = 0, type_2 = 0, purchase_times = 0, cost_type = 0, cost_num = 0;
};

class FurnitureBuyCostConfigManager
    : public TableManager<FurnitureBuyCostConfigManager, FurnitureBuyCostConfig,
                          &FurnitureBuyCostConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "furniture_unlock_cost";
  RowsByKey<FurnitureBuyCostConfig> dic = cfgList;

  using TableManager::GetConfig;
  virtual const FurnitureBuyCostConfig* GetConfig(int furniture_id, int purchase_times) const;
};

}  // namespace game
