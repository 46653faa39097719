#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// A building of the city.
struct BuildingConfig {
  int id = 0;
  std::string name;
  int architecture_type = 0;  // 1 resource, 2 functional, 3 science
  int cost_grade = 0;         // 1 to 3: which prices of "architecture_cost" hold
  std::string icon, big_icon, atlas;
  int unlock_type = 0, unlock_id = 0, unlock_val = 0;
  std::string introduction_dec, functional_dec, shared_dec;
};

class BuildingConfigManager
    : public TableManager<BuildingConfigManager, BuildingConfig, &BuildingConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "architecture";

  std::vector<int> NotNarmalScienceIds{3400, 3500, 3600};
};

// One level of a building: how many investments it takes and what it gives.
struct BuildingUpgradeConfig {
  int id = 0, architecture_id = 0;
  std::string name;
  int architecture_lv = 0, architecture_type = 0, click_num = 0, effect_type = 0, effect_id = 0;
  float effect_val = 0;
  std::string effect_dec;

  // The effect's value as text, by its type.
  std::string GetEffectDec() const;
};

class BuildingUpgradeConfigManager : public TSingletonHotfix<BuildingUpgradeConfigManager>,
                                     public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "architecture_update";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &BuildingUpgradeConfig::id); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const BuildingUpgradeConfig* GetConfig(int id, int buildingSelfLevel) const;
  virtual std::vector<const BuildingUpgradeConfig*> GetAllConfig() const { return table_.All(); }

 private:
  Table<BuildingUpgradeConfig> table_;
};

// The price of one investment, once the player has made `click_interval_min` of them, for each grade of
// building.
struct BuildingCostConfig {
  int id = 0, click_interval_min = 0, click_interval_max = 0;
  int grade_A_gold = 0, grade_B_gold = 0, grade_C_gold = 0;
  int grade_A_diamond = 0, grade_B_diamond = 0, grade_C_diamond = 0;

  // 0 for a grade other than 1 to 3.
  uint64_t GetGrade_Gold(int costGrade) const;
  uint64_t GetGrade_Diamond(int costGrade) const;
};

class BuildingCostConfigManager
    : public TableManager<BuildingCostConfigManager, BuildingCostConfig, &BuildingCostConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "architecture_cost";

  // The gold, and in `gemCost` the gems, of the next `investCount` investments after `startCount` of them in
  // a building of a grade. Whatever exceeds the last row costs what that row says.
  virtual uint64_t GetInvestCost(int startCount, int investCount, int type, uint64_t& gemCost) const;
};

}  // namespace game
