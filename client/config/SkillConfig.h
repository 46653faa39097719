#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// A skill in a fight: when it works, how hard it hits and what it leaves on its own side and the enemy's. The
// lists of one side belong together, one entry for each effect.
struct HeroSkillConfig {
  int id = 0;
  int priority = 0;  // 1: the plain attack
  int if_miss = 0, if_crit = 0;
  int classification = 0;  // 2: an anger skill
  int equip = 0, quality = 0, trigger_percent = 0, skill_object = 0, attack_percent = 0;
  std::vector<int> my_buff_id, my_buff_trigger_type, my_buff_target, my_buff_value_type, my_buff_value,
      my_buff_max, my_buff_times;
  std::vector<int> enemy_buff_id, enemy_buff_trigger_type, enemy_buff_target, enemy_buff_value_type,
      enemy_buff_value, enemy_buff_max, enemy_buff_times;
  int cd = 0;
};

class heroSkillConfigManager
    : public TableManager<heroSkillConfigManager, HeroSkillConfig, &HeroSkillConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_skills";
};

// How a skill looks in the windows.
struct HeroSkillShowConfig {
  int id = 0;
  std::string skill_atlas, skill_icon, skill_name, skill_dec;
};

// How a skill looks in a fight with one type of equipment: effects ("vfx_mobile"), sounds and times in
// milliseconds, stage by stage.
struct CombatSkillsConfig {
  int index = 0;
  int id = 0;  // the skill
  int equip_type = 0;
  std::string skill_name;
  int display_type = 0;
  int anger_skill_prepare_effect_id = 0, anger_skill_prepare_life_time = 0, anger_skill_prepare_audio_id = 0,
      anger_skill_prepare_next_time = 0;
  int skill_attack_effect_id = 0, effect_trigger_time = 0, skill_attack_audio = 0;
  int skill_attack_bullet = 0, skill_attack_bullet_if_through = 0, skill_attack_bullet_next_time = 0;
  int skill_attack_trigger_effect_id = 0, skill_attack_trigger_audio = 0, skill_attack_trigger_next_time = 0;
  int skill_attack_hit_effect_id = 0, skill_attack_hit_audio = 0;
};

class HeroSkillShowConfigManager
    : public TableManager<HeroSkillShowConfigManager, HeroSkillShowConfig, &HeroSkillShowConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_skills_show";
  static constexpr const char* CONFIG_NAME2 = "hero_equip_skills_show";
  void InitCSVConfig() override;
  virtual const CombatSkillsConfig* GetCombatSkillsConfig(int equipType, int skillId) const;

 private:
  Table<CombatSkillsConfig> combatShowSkills;
};

// Something that lasts on a fighter.
struct BuffConfig {
  int id = 0;
  std::string name;
  int type = 0, num = 0, priority = 0;
  std::string icon_atlas, icon;
  int effect = 0;  // row of "vfx_mobile", below 1 for none
  std::string flow_atlas;
  int flow_text = 0;
  std::string flow_name;
};

class BuffConfigManager : public TableManager<BuffConfigManager, BuffConfig, &BuffConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "buff";
  RowsByKey<BuffConfig> buffDic = cfgList;
};

}  // namespace game
