#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// One cost of a class change.
struct HeroProfessionNeedMatData {
  int itemId = 0, needItemCount = 0;
};

// A profession of heroes: its looks, where it comes from, what it wears and can do.
struct HeroProfessionConfigData {
  int id = 0;
  std::string name;
  int position = 0, initSex = 0;
  std::vector<int> dress_b, dress_g;  // what men and women of it dress from at first
  std::string ocp_story, atlas, ocp_icon;
  int type = 0;  // 1 to 3
  int hero_grade = 0;
  int pre_profession = 0, aptitude_need = 0, level_need = 0;  // the class change that leads here
  int cost_item1_id = 0, cost_item1_num = 0, cost_item2_id = 0, cost_item2_num = 0, cost_item3_id = 0,
      cost_item3_num = 0, cost_item4_id = 0, cost_item4_num = 0, cost_item5_id = 0, cost_item5_num = 0;
  std::vector<int> equip1, equip2, equip3, equip4, equip5, equip6;  // the kinds of equipment of each slot
  int id_skill1 = 0, id_skill2 = 0, id_skill3 = 0;
  float grew_hp = 0, grew_atk = 0, grew_def = 0;
  int gene_num = 0;

  bool ContainsEquipSubType(int equipSubType) const;
  // In one of the slots 1 to 6.
  bool Wears(int slot, int equipSubType) const;
  // Whether a hero of that profession and aptitude can become this.
  bool Follows(int profession, int aptitude) const {
    return pre_profession == profession && aptitude_need <= aptitude;
  }
  // The dress that gives the cloth of his hats and helmets the colour of his badge.
  int HatColour() const { return 4000 + type; }
  std::vector<HeroProfessionNeedMatData> GetHeroProfessionNeedMatDatas() const;
};

// `heroId` is a profession. Unknown ones wear nothing.
class HeroProfessionConfigManager : public TableManager<HeroProfessionConfigManager, HeroProfessionConfigData,
                                                        &HeroProfessionConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_profession";

  // Null when there is none.
  virtual const HeroProfessionConfigData* GetRandomCfg() const;
  // What a hero with that aptitude can change to.
  virtual std::vector<const HeroProfessionConfigData*> GetTransferData(int profession,
                                                                       int intelligence) const;
  // By slot, from 0; without the sixth when the profession has none.
  virtual std::map<int, std::vector<int>> GetEquipDic(int heroId) const;
  // Of slot 1 to 6.
  virtual std::vector<int> GetTargetFieldEquipList(int heroId, int field) const;
  virtual std::vector<int> GetAllFieldEquipId(int heroId) const;
  virtual std::vector<const HeroProfessionConfigData*> GetCanWearHeroProfessionsByEquipSubType(
      int subType) const;
};

// The stats of one profession at one level, before talent and equipment.
struct HeroAttributeConfigeData {
  int id = 0, lv = 0, profession_id = 0;
  std::string name;
  int hp_basic = 0, atk_basic = 0, def_basic = 0, spd_basic = 0;
  int acc_basic = 0, dodge_basic = 0, cri_basic = 0, tough_basic = 0;
  int piercing_dmg = 0, burn_dmg = 0, ment_dmg = 0, electricity_dmg = 0, radiation_dmg = 0;
  int piercing_res = 0, burn_res = 0, ment_res = 0, electricity_res = 0, radiation_res = 0;
};

class HeroAttributeConfigManager : public TableManager<HeroAttributeConfigManager, HeroAttributeConfigeData,
                                                       &HeroAttributeConfigeData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_attributes";

  // Never null: an unknown pair has stats of 0.
  virtual const HeroAttributeConfigeData* GetDataByLevelAndProfession(int level, int profession) const;
};

// What one level of a hero takes and opens.
struct heroupgradeconfig {
  int level = 0;
  int exp = 0, exp_r = 0, exp_sr = 0, exp_ssr = 0;  // by rarity
  int equip_lv = 0;                                 // the highest equipment a hero of this level may wear
  int dismissal_cost = 0;

  int getExp(int rarity) const {
    return rarity == 2 ? exp_r : rarity == 3 ? exp_sr : rarity == 4 ? exp_ssr : exp;
  }
};

class heroupgradeconfigManager : public TSingletonHotfix<heroupgradeconfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_upgrade";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &heroupgradeconfig::level); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const heroupgradeconfig* GetHeroUpgradeConfig(int level) const { return table_.Find(level); }
  virtual std::vector<const heroupgradeconfig*> GetAllHeroUpgradeConfig() const { return table_.All(); }
  // The experience of all levels up to this one.
  virtual int64_t GetSumExp(int level, int rarity) const;
  // The lowest hero level that may wear equipment of that level.
  virtual int GetCanWearFloorLvByEquipLv(int equipLv) const;

 private:
  Table<heroupgradeconfig> table_;
  RowsByKey<heroupgradeconfig> heroupgradeDic{table_};
};

// The older professions; only scripts load this table.
struct HeroOccupationDataConfig {
  int id = 0;
  std::string name;
  int order = 0, ocp_style = 0;
  std::string ocp_story, atlas, ocp_icon;
  int level_skill1 = 0, level_skill2 = 0, level_skill3 = 0, eqiup6_unlock = 0;
  std::vector<int> up_list;
  int level_need = 0;
  int hp_basic = 0;
  float hp_grow = 0;
  int atk_basic = 0;
  float atk_grow = 0;
  int arm_basic = 0;
  float arm_grow = 0;
  int spd_basic = 0;
  float spd_grow = 0;
  int evd_basic = 0;
  float evd_grow = 0;
  int cri_basic = 0;
  float cri_grow = 0;
  int res_basic = 0;
  float res_gorw = 0;
  int cost_item1_id = 0, cost_item1_num = 0, cost_item2_id = 0, cost_item2_num = 0;
  std::vector<int> equip1, equip2, equip3, equip4, equip5, equip6;
  int id_skill1 = 0, id_skill2 = 0, id_skill3 = 0;
};

class heroOccupationConfigManager : public TableManager<heroOccupationConfigManager, HeroOccupationDataConfig,
                                                        &HeroOccupationDataConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_occupation";
};

// One kind of talent effect; `name` has a place "{0}" for its value.
struct HeroBuffConfigData {
  int type = 0;
  std::string name, desc;
};

class HeroBuffConfigManager
    : public TableManager<HeroBuffConfigManager, HeroBuffConfigData, &HeroBuffConfigData::type> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_talent_buff";
  RowsByKey<HeroBuffConfigData> buffDic = cfgList;
};

// The effect of a talent that works for a whole party with enough heroes of one profession type.
struct OneTalentDataBase {
  int talentId = 0;  // row of "hero_skills_show"
  std::string talentDesc;
  int type = 0, value_type = 0;
  float value = 0;
  int index = 0;
  bool isOpen = false;  // the party being prepared has enough of them

  OneTalentDataBase() = default;
  OneTalentDataBase(const std::string& text, int type, int valueType, float value, int id)
      : talentId(id), talentDesc(text), type(type), value_type(valueType), value(value) {}

  // The profession type that it counts; -1 for an effect of another kind.
  int GetRingHeroType() const { return type >= 19 && type <= 21 ? type - 18 : -1; }
};

// A talent: up to four effects, each with a type (0: none), the scale of its value (0 as it is, 1 hundredths,
// 2 thousandths) and the value.
struct HeroTalentDataBase {
  int id = 0, sort = 0;
  std::string name;
  int skill_id = 0, type = 0, quality = 0;
  int entry1_type = 0, entry1_value_type = 0, entry1_value = 0;
  int entry2_type = 0, entry2_value_type = 0, entry2_value = 0;
  int entry3_type = 0, entry3_value_type = 0, entry3_value = 0;
  int entry4_type = 0, entry4_value_type = 0, entry4_value = 0;
  std::string talent_skill_atlas, talent_skill_icon;
  std::string easy_txt_1, easy_txt_2, easy_txt_3, easy_txt_4;

  // The first effect of type 19 to 21.
  std::optional<OneTalentDataBase> GetRingVal() const;
  // How much equipment of that type and class counts for a hero with this talent; 1 is usual.
  float GetValsByEquipType(int equip_type, int equip_sub_type) const;
  // All effects of that type together, as a part of 1.
  float GetValByType(int effect) const;
  static float GetValByValType(int val, int val_type);
};

class HeroTalentDBConfigManager
    : public TableManager<HeroTalentDBConfigManager, HeroTalentDataBase, &HeroTalentDataBase::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "hero_talent_database";

  // The talent's effects in the player's language, one a line.
  virtual std::string GetStrByTalentId(int talentId) const;
  // For scripts: what stands behind a number of that kind.
  virtual std::string GetSymbolStr(int symbolType) const {
    return symbolType == 1 ? "%" : symbolType == 0 ? "" : "‰";
  }
};

}  // namespace game
