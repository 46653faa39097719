#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// Buildings with a part of their own.
struct CityBuildingId {
  enum {
    Heroes = 2000,
    Market = 2100,
    Union = 2200,
    ScienceLab = 2300,  // the schools and guilds stand inside
    Trade = 3400,
    Engineering = 3500,
    Energy = 3600,
    Guides = 3700,
    Gatherers = 3800,
  };
};

enum class kCityBuildingType { Resource = 1, Functional, Science, Special };

// What a locked building waits for.
enum class kCityBuildingUnlockType { Unlock, BuildingLv, ShopLv, NeedOneWorker };

// A building of the city.
struct BuildingConfig {
  int id = 0;
  std::string name;
  int architecture_type = 0;  // kCityBuildingType
  int cost_grade = 0;         // 1 to 3: which prices of "architecture_cost" hold
  std::string icon, big_icon, atlas;
  int unlock_type = 0, unlock_id = 0, unlock_val = 0;  // kCityBuildingUnlockType, and of what
  std::string introduction_dec, functional_dec, shared_dec;

  // A school that waits for its worker does so as soon as he can be hired.
  bool TakesInvestments(bool isOpen, bool canHireWorker) const {
    return architecture_type != int(kCityBuildingType::Functional) &&
           (isOpen || (unlock_type == int(kCityBuildingUnlockType::NeedOneWorker) && canHireWorker));
  }
};

class BuildingConfigManager
    : public TableManager<BuildingConfigManager, BuildingConfig, &BuildingConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "architecture";
  RowsByKey<BuildingConfig> buildingDic = cfgList;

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

// Each level of a guild is about one area or one item (`effect_id`). What the guild does for such a one at a level: that
// of the last level about it.
template <class RowOf>
float GuildEffect(int effectId, int level, const RowOf& rowOf) {
  for (; level > 0; --level) {
    const BuildingUpgradeConfig* row = rowOf(level);
    if (row && row->effect_id == effectId) return row->effect_val;
  }
  return 0;
}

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
  RowsByKey<BuildingUpgradeConfig> buildingUpgradeDic{table_};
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

// The gold, and in `gemCost` the gems, of the next `investCount` investments after `startCount` of them in a building of
// a grade. Whatever exceeds the last row costs what that row says.
uint64_t InvestCost(const std::vector<const BuildingCostConfig*>& tiers, int startCount, int investCount,
                    int grade, uint64_t& gemCost);

class BuildingCostConfigManager
    : public TableManager<BuildingCostConfigManager, BuildingCostConfig, &BuildingCostConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "architecture_cost";

  virtual uint64_t GetInvestCost(int startCount, int investCount, int type, uint64_t& gemCost) const {
    return InvestCost(table_.All(), startCount, investCount, type, gemCost);
  }
};

}  // namespace game
