#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// One expedition: an area (group), a kind (1 materials, 2 boss) and a difficulty (1 to 3).
struct ExploreInstanceConfigData {
  int id = 0;
  std::string instance_name;
  int instance_group = 0, instance_type = 0, difficulty = 0;
  std::string scenes, instance_icon;
  int explore_time = 0, rest_time = 0, treatment_time = 0, refresh_interval = 0;  // seconds
  std::vector<int> monster1_id, monster2_id, monster3_id;                         // the three waves
  int boss_id = 0;
  int drop1_id = 0, drop1_num_min = 0, drop1_num_max = 0;
  int drop2_id = 0, drop2_num_min = 0, drop2_num_max = 0;
  int drop3_id = 0, drop3_num_min = 0, drop3_num_max = 0;
  int random_drop_id = 0, random_drop_times = 0, subscription_drop_id = 0, subscription_drop_times = 0;
  int team_strength = 0, recommend_power = 0;
  int hero_exp = 0, instance_exp = 0;
  int people_number = 0;
  std::vector<int> position_open;
  int decreas_formula = 0;

  bool isBoss() const { return instance_type == 2; }
};

class ExploreInstanceConfigManager
    : public TableManager<ExploreInstanceConfigManager, ExploreInstanceConfigData,
                          &ExploreInstanceConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "instance";

  // The boss expedition, which stands for its area.
  virtual const ExploreInstanceConfigData* GetConfigByGroupId(int groupId) const;
  // One that yields the item or has that boss.
  virtual const ExploreInstanceConfigData* GetConfigByDropid(int id) const;
  virtual const ExploreInstanceConfigData* GetDataByTypeAndDifficultyGroup(int group, int type,
                                                                           int difficulty) const;
  virtual bool JudgeHasTargetGroupData(int group) const;
};

// One level of experience in an area and what it opens.
struct ExploreInstanceLvConfigData {
  int id = 0;
  int instance_id = 0;  // the area
  std::string instance_name;
  int unlock_gold = 0, unlock_diamond = 0;
  int instance_lv = 0, need_instance_exp = 0;
  int effect_type = 0;  // 4 a drop of the area, 5 another expedition (the first id) ...
  std::vector<int> effect_id;
  int effect_num = 0;
  std::string effect_atlas, effect_icon, effect_dec1, effect_dec2;
};

class ExploreInstanceLvConfigManager
    : public TableManager<ExploreInstanceLvConfigManager, ExploreInstanceLvConfigData,
                          &ExploreInstanceLvConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "instance_lv";

  virtual std::vector<const ExploreInstanceLvConfigData*> GetConfigDataByGroup(int group) const;
  virtual std::vector<const ExploreInstanceLvConfigData*> GetSameGroupData(int group, int level) const;
  virtual const ExploreInstanceLvConfigData* GetConfigDataByGroupAndLevel(int group, int level) const;
  // The experience of an area's first `level` levels together.
  virtual int64_t GetExpByCurLevel(int level, int groupId) const;
  // The level that opens the drop (type 4) or the difficulty (type 5) numbered `index` from 0, or with
  // `isNext` the next area. 0 when none does, -1 for another type.
  virtual int GetConfigDataByTypeAndIndex(int type, int index, bool isNext, int groupId) const;
};

struct MonsterConfigData {
  int id = 0;
  std::string monster_name;
  int action_id = 0;  // row of "equip_action"
  int equip_type = 0, monster_lv = 0, monster_type = 0, monster_ethnicity = 0;
  std::string monster_story, monster_atlas, monster_icon;
  int monster_model = 0;
};

class MonsterConfigManager
    : public TableManager<MonsterConfigManager, MonsterConfigData, &MonsterConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "monster";
};

inline ExploreInstanceLvConfigManager& AreaLevels() { return *ExploreInstanceLvConfigManager::inst(); }

}  // namespace game
