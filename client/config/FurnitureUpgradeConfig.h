#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// What every level of upgradable furniture has.
struct BaseUpgradeConfig {
  int id = 0;
  int furniture_id = 0;  // what the piece turns into
  int time = 0;          // seconds
  int level = 0;
  int shopkeeper_level = 0;
  int money = 0, diamond = 0, start_diamond = 0, rate = 0;
};

struct ShelfUpgradeConfig : BaseUpgradeConfig {
  int type = 0;  // 0 to 4
  int energy = 0;
  int store = 0;  // pieces of equipment
  static constexpr int kPlaces = 12;
  // The kinds of equipment that each place takes; -1 first: there is no such place, 0: not open yet.
  std::vector<int> field_1, field_2, field_3, field_4, field_5, field_6, field_7, field_8, field_9, field_10,
      field_11, field_12;

  // Of place 1 to 12; empty for any other.
  std::vector<int> getFieldByLevel(int level) const;
};

// Base of the managers whose furniture has several types, from 0.
template <class TItem, class TManager, int kTypes>
class TypedUpgradeManager : public BaseConfigManager<int, TItem, TManager> {
 public:
  virtual const TItem* getConfigByType(int type2, int level) const {
    if (type2 < 0 || size_t(type2) >= mTypedDict.size()) return nullptr;
    auto found = mTypedDict[type2].find(level);
    return found == mTypedDict[type2].end() ? nullptr : found->second;
  }

  // The rows of each type by their levels.
  std::vector<Dictionary<int, const TItem*>> mTypedDict;

 protected:
  void processConfigs(const std::vector<const TItem*>& list) override {
    BaseConfigManager<int, TItem, TManager>::processConfigs(list);
    mTypedDict.assign(kTypes, {});
    for (const TItem* row : list)
      if (row->type >= 0 && row->type < kTypes) mTypedDict[row->type].Add(row->level, row);
  }
};

class ShelfUpgradeConfigManager
    : public TypedUpgradeManager<ShelfUpgradeConfig, ShelfUpgradeConfigManager, 5> {
 public:
  // The kinds of equipment that a full-grown shelf can show.
  virtual std::vector<int> GetShelfImgTypes(int shelfType, bool isDecollator) const;

 protected:
  const char* Csv_name() const override { return "furniture_shelf_update"; }
};

struct TrunkUpgradeConfig : BaseUpgradeConfig {
  int space = 0;       // places in the bag
  int pile_space = 0;  // pieces in one place
};

class TrunkUpgradeConfigManager
    : public BaseConfigManager<int, TrunkUpgradeConfig, TrunkUpgradeConfigManager> {
 protected:
  const char* Csv_name() const override { return "furniture_trunk_upgrade"; }
  void processConfigs(const std::vector<const TrunkUpgradeConfig*>& list) override;
};

struct CounterUpgradeConfig : BaseUpgradeConfig {
  int energy = 0;  // of a deal
};

class CounterUpgradeConfigManager
    : public BaseConfigManager<int, CounterUpgradeConfig, CounterUpgradeConfigManager> {
 protected:
  const char* Csv_name() const override { return "furniture_counter_upgrade"; }
  void processConfigs(const std::vector<const CounterUpgradeConfig*>& list) override;
};

struct ResourceBinUpgradeConfig : BaseUpgradeConfig {
  int type = 0;                       // 0 to 10
  int store = 0;                      // how much it holds
  int build_id = 0, build_level = 0;  // the city building that the level needs
  int item_id = 0;                    // what it holds

  bool IsAllowedBy(bool isBuildingOpen, int level) const { return isBuildingOpen && level >= build_level; }
};

class ResourceBinUpgradeConfigManager
    : public TypedUpgradeManager<ResourceBinUpgradeConfig, ResourceBinUpgradeConfigManager, 11> {
 protected:
  const char* Csv_name() const override { return "furniture_res_upgrade"; }
};

// Finds the upgrade row of any furniture.
class FurnitureUpgradeConfigManager : public TSingletonHotfix<FurnitureUpgradeConfigManager> {
  SCRIPTED
 public:
  virtual const CounterUpgradeConfig* GetCounterUpgradeConfig(int counterlevel) const;
  virtual const ShelfUpgradeConfig* GetShelfUpgradeConfig(int type2, int shelflevel) const;
  virtual const TrunkUpgradeConfig* GetTrunkUpgradeConfig(int trunklevel) const;
  virtual const ResourceBinUpgradeConfig* GetResourceBinUpgradeConfig(int type2, int level) const;
};

// Where a piece of equipment shows on one kind and level of shelf.
struct equipDisplayConfig {
  uint32_t id = 0;
  int equipment_id = 0;  // the drawing
  std::string equipment_name;
  int type = 0, level = 0;
  // For each place: scale, x, y and turn in degrees.
  std::vector<float> slot1_data, slot2_data, slot3_data, slot4_data, slot5_data, slot6_data, slot7_data,
      slot8_data, slot9_data, slot10_data, slot11_data, slot12_data;

  // Of place 1 to 12; empty for any other.
  std::vector<float> getSlotByIndex(int index) const;
};

class ShelfDisplayConfigManager : public TSingletonHotfix<ShelfDisplayConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "shelf_dress";
  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const equipDisplayConfig* GetConfig(int equipId, int shelfType, int shelfLevel) const;
  virtual std::vector<const equipDisplayConfig*> GetAllConfig() const { return table_.All(); }

 private:
  Table<equipDisplayConfig> table_;
  RowsByKey<equipDisplayConfig> cfgList{table_};
  std::map<std::array<int, 3>, const equipDisplayConfig*> places_;  // by equipment, shelf type and level
};

}  // namespace game
