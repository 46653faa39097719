#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// The lines of a union's science. From 12 to 15 they are skills, which help for a while once they are used.
enum class EUnionScienceType {
  UnionTaskLimit = 1,
  ResItem1Limit = 3,
  ResItem2Limit,
  ResItem3Limit,
  Shelf1Limit,
  Shelf2Limit,
  Shelf3Limit,
  Shelf4Limit,
  StoreBoxLimit,
  PileLimit,
  AccelSkill,
  ExploreSkill,
  ExpSkill,
  ResSkill,
  MarketBuyLimit,
  MarketSoldLimit,
  ResItem1Rate,
  ResItem2Rate,
  ResItem3Rate,
  UnionLevelUp  // the union's own level
};

// One level of one line of the union's science.
struct UnionTechnologyConfig {
  int id = 0, type_group = 0;
  int big_type = 0;          // the line
  int technology_level = 0;  // the level within it
  int need_level = 0;        // of the union
  int need_point = 0, type = 0, skill_time = 0;
  std::string skill_desc;
  int behind_skill_time = 0, now_level = 0, behind_level = 0, add_num = 0, add2_num = 0;
  std::string name, desc;
  int next_id = 0;
  std::string next_desc, next_union_level_desc, atlas, icon, item_des, item_compare_des;
};

class UnionTechnologyConfigManager
    : public TableManager<UnionTechnologyConfigManager, UnionTechnologyConfig, &UnionTechnologyConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "union_technology";
  RowsByKey<UnionTechnologyConfig> unionTechnologyConfigDic = cfgList;

  using TableManager::GetConfig;
  virtual const UnionTechnologyConfig* GetConfig(int big_Type, int level) const;
  virtual const UnionTechnologyConfig* GetConfig(int big_Type, int type, int level) const;
};

// A task that the members of a union share.
struct UnoinTaskConfig {
  int id = 0;
  std::string name, desc;
  int if_special = 0, difficulty = 0, big_type = 0, Equip_type = 0, minus_level = 0, type = 0;
  std::string type_desc, desc_help;
  int parameter_2 = 0;
  int reward_type = 0, reward_number = 0;           // the member's, an item
  int union_reward_type = 0, union_reward_num = 0;  // the union's, an item
  int level = 0;
  std::string atlas, icon;
  int npc_id = 0;  // row of "artisan_npc"
};

class UnionTaskConfigManager
    : public TableManager<UnionTaskConfigManager, UnoinTaskConfig, &UnoinTaskConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "union_task";
  RowsByKey<UnoinTaskConfig> unionTaskPopularityDic = cfgList;
};

struct UnoinTaskPopularityConfig {
  int id = 0, need_point_num = 0, reward_point_num = 0;
};

class UnionTaskPopularityConfigManager
    : public TableManager<UnionTaskPopularityConfigManager, UnoinTaskPopularityConfig,
                          &UnoinTaskPopularityConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "union_task_popularity";
  RowsByKey<UnoinTaskPopularityConfig> unionTaskPopularityDic = cfgList;
};

// A resource that members buy with union coins each day.
struct UnionResourceConfig {
  int item_id = 0, item_type = 0;
  int item_num = 0;  // ten-thousandths of what the player's bin holds
  int next_time = 0, buy_times = 0, price = 0;

  // What one purchase adds to bins that hold so much together.
  int AmountFor(double binsHold) const { return int(std::ceil(float(binsHold * item_num / 10000))); }
};

class UnionResourceConfigManager
    : public TableManager<UnionResourceConfigManager, UnionResourceConfig, &UnionResourceConfig::item_id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "union_resource";
  RowsByKey<UnionResourceConfig> dic = cfgList;
};

// One level of a union: what it takes, and for each kind of bonus the science that it shows (0: none).
struct UnionLevelConfig {
  int level = 0, type = 0;
  std::string item_des, item_compare_des;
  int need_level = 0, need_point = 0, next_level_point = 0;
  int add_task_num = 0, common_material = 0, unreal_material = 0, precious_material = 0, hot_shelf = 0,
      define_shelf = 0, cold_shelf = 0, other_shelf = 0, ware_house_add = 0, stack_add = 0, make_add = 0,
      adv_add = 0, material_add = 0, exp_add = 0, buy_add = 0, sell_add = 0, common_material_recover = 0,
      unreal_material_recover = 0, precious_material_recover = 0;
  std::string name, desc, atlas, icon;

  std::vector<int> GetShowItemTechnologyIds() const;
};

class UnionLevelConfigManager
    : public TableManager<UnionLevelConfigManager, UnionLevelConfig, &UnionLevelConfig::level> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "union_level";
  RowsByKey<UnionLevelConfig> unionLevelConfigDic = cfgList;
};

}  // namespace game
