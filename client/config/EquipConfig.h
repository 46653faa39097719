#pragma once
#include <deque>

#include "client/config/ConfigManager.h"
#include "client/core/StaticConstants.h"
#include "engine/base/Math.h"
#include "engine/reflect/Property.h"

namespace game {

struct HeroTalentDataBase;

enum class EquipType { Weapon = 1, Armor, Other };
enum class EquipSubType {
  sharp = 1,
  blunt,
  bow,
  handgun,
  rifle,
  heavy,
  Biochemical,
  bomb,
  lightly_coat,
  heavy_coat,
  coat,
  helmet,
  cap,
  cuff,
  lightly_pants,
  heavy_pants,
  shoe,
  drug,
  tool,
  hiddenWeapon,
  throwing,
  acc,
  shield,
  max
};
enum class EGender { Male = 1, Female = 2 };

// One of the five milestones of a drawing.
struct progressItemInfo {
  int type = 0;  // 1 to 3 lower a cost, 4 the time, 5 raise the price, 7 unlock a drawing, 8 better qualities
  int reward_id = 0;
  float reward_value = 0;
  std::string dec;
  int exp = 0;  // pieces made from the first on
};

// One of the three star steps of a drawing, as it is shown.
struct starUpProgressItemInfo {
  int type = 0;  // ReceiveInfoUIType: what reaching the step may do
  std::string atlas, iconName;
  int needNum = 0;
  float value = 0;
  std::string title, des;

  starUpProgressItemInfo() = default;
  // `rewardType` is 1 (material back), 2 (double) or 3 (extraordinary); `text` holds title and description.
  starUpProgressItemInfo(int rewardType, float value, int needNum, const std::string& text);
};

// One cost of a making: `type` is 0 for a material, 1 for equipment of a quality, 2 for another item.
struct needMaterialsInfo {
  enum Type { kMaterial, kEquipment, kItem };
  int type = kMaterial;
  int needId = 0;
  int needCount = 0;
};

// A drawing: what a piece of equipment is, who can make it and what that costs.
struct EquipDrawingsConfig {
  int id = 0;
  std::string name, atlas, big_icon, icon, icon_shelf;
  int type = 0, sub_type = 0;
  std::string desc;
  int sort = 0, level = 0;
  int unlock_type = 0, unlock_val_01 = 0, unlock_val_02 = 0, unlock_show_type = 0, unlock_show_val = 0;
  std::string unlock_dec;
  int activate_drawing = 0;
  std::vector<int> artisan_id, artisan_lv;  // who can make it, and the level each of them needs
  int speed_up_energy = 0, speed_up_diamond = 0, production_time = 0;
  std::vector<int> material_id, material_num;
  int component1_type = 0, component1_id = 0, component1_num = 0;
  int component2_type = 0, component2_id = 0, component2_num = 0;
  std::vector<int> delete_material_id, delete_material_num;
  int progress1_reward_type = 0, progress1_reward_id = 0;
  float progress1_reward_val = 0;
  int progress1_exp = 0;
  std::string progress1_dec;
  int progress2_reward_type = 0, progress2_reward_id = 0;
  float progress2_reward_val = 0;
  int progress2_exp = 0;
  std::string progress2_dec;
  int progress3_reward_type = 0, progress3_reward_id = 0;
  float progress3_reward_val = 0;
  int progress3_exp = 0;
  std::string progress3_dec;
  int progress4_reward_type = 0, progress4_reward_id = 0;
  float progress4_reward_val = 0;
  int progress4_exp = 0;
  std::string progress4_dec;
  int progress5_reward_type = 0, progress5_reward_id = 0;
  float progress5_reward_val = 0;
  int progress5_exp = 0;
  std::string progress5_dec;
  int star1_reward_type = 0, star1_reward_id = 0;
  float star1_reward_val = 0;
  int star1_item_num = 0;
  std::string star1__dec;
  int star2_reward_type = 0, star2_reward_id = 0;
  float star2_reward_val = 0;
  int star2_item_num = 0;
  std::string star2__dec;
  int star3_reward_type = 0, star3_reward_id = 0;
  float star3_reward_val = 0;
  int star3_item_num = 0;
  std::string star3__dec;

  std::vector<needMaterialsInfo> GetNeedMaterialsInfos() const;
  std::vector<progressItemInfo> GetProgressItemInfos() const;
  std::vector<starUpProgressItemInfo> GetStarUpProgressItemInfos() const;
};

// One quality of a drawing. Its id is the equipment id of the bag, the market and the server.
struct EquipQualityConfig {
  int id = 0;
  std::string name;
  int quality = 0;   // 1 to 5, extraordinary pieces 101 to 105
  int equip_id = 0;  // the drawing
  int dressId = 0, extraordinary_equip_id = 0, exp = 0;
  int price_gold = 0, purchase_price = 0, auction_price = 0, price_diamond = 0;
  int atk_basic = 0, def_basic = 0, hp_basic = 0, spd_basic = 0;
  int acc_basic = 0, cri_basic = 0, dodge_basic = 0, tough_basic = 0;
  int piercing_dmg = 0, burn_dmg = 0, ment_dmg = 0, electricity_dmg = 0, radiation_dmg = 0;
  int piercing_res = 0, burn_res = 0, ment_res = 0, electricity_res = 0, radiation_res = 0;
  int artisan_exp = 0, discount_energy = 0, double_energy = 0, recommend_energy = 0, probability_make = 0;
  int improve_quality_diamond = 0, talk_success_energy = 0, talk_failure_energy = 0, fixGem = 0;

  bool IsExtraordinary() const { return extraordinary_equip_id < 1; }
  // What extraordinary ones are called: a name of theirs, with the mark.
  std::string WithMark(const std::string& name) const;
  // 1 to 5, of extraordinary pieces too.
  int PlainQuality() const { return game::PlainQuality(quality); }
  // The 18 stats in the order of global parameters 200 to 217, which weigh them.
  std::array<int, 18> GetStats() const;
  // What the piece adds to the fighting power of a hero with that talent (null: none).
  float GetEquipFightingSum(const HeroTalentDataBase* talentCfg) const;
};

// One class of equipment, with the place of such a piece on a character.
struct EquipClassification {
  int id = 0;  // EquipSubType
  std::string name, Atlas, icon;
  int type = 0;
  float m_rotation_angle = 0;
  std::vector<float> m_coordinate, m_size;
  float m_rotation_angle_back = 0;
  std::vector<float> m_coordinate_back, m_size_back;
  float g_rotation_angle = 0;
  std::vector<float> g_coordinate, g_size;
  float g_rotation_angle_back = 0;
  std::vector<float> g_coordinate_back, g_size_back;

  // (0, 0) for other genders and for a row without numbers.
  float GetSlotRotation(EGender gender, bool isFront) const;
  Vec2 GetSlotPos(EGender gender, bool isFront) const;
  Vec2 GetSlotScale(EGender gender, bool isFront) const;
};

// A piece of equipment: its quality row with its drawing.
struct EquipConfig {
  int equipDrawingId = 0;
  const EquipQualityConfig* equipQualityConfig = nullptr;
  const EquipDrawingsConfig* equipDrawingsConfig = nullptr;

  // In the player's language, extraordinary pieces with their mark in front.
  PROPERTY std::string name() const;
  PROPERTY std::string quality_name() const;
  float GetFightingSum(const HeroTalentDataBase* talentCfg) const;
};

class EquipConfigManager : public TSingletonHotfix<EquipConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  using Drawings = std::vector<const EquipDrawingsConfig*>;
  using Qualities = std::vector<const EquipQualityConfig*>;

  static constexpr const char* CONFIG_FILENAME1 = "equip";
  static constexpr const char* CONFIG_FILENAME2 = "equip_property";
  static constexpr const char* CONFIG_FILENAME3 = "equipment_classification";

  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }

  virtual const EquipDrawingsConfig* GetEquipDrawingsCfg(int equipDrawingId) const;
  virtual const EquipDrawingsConfig* GetEquipDrawingsCfgByEquipId(int equipId) const;
  virtual const EquipQualityConfig* GetEquipQualityConfig(int equipId) const;
  virtual const EquipQualityConfig* GetEquipQualityConfig(int _equipdrawingid, int quality) const;
  virtual Qualities GetEquipSubCfgsListByDrawingId(int drawingid) const;
  virtual const EquipConfig* GetEquipInfoConfig(int equipid) const;
  virtual const EquipConfig* GetEquipInfoConfig(int equipdrawingid, int quality) const;
  // The 18 stats; all 0 for an unknown piece.
  virtual std::vector<int> GetEquipAllPropertyList(int equipId) const;
  virtual const EquipClassification* GetEquipTypeByID(int targetID) const;
  virtual Drawings GetEquipDrawingsConfigs(int lv, int subtype) const;
  // What the worker can make now, highest level first.
  virtual Drawings GetEquipsByWorkerId(int workerId) const;
  virtual Drawings GetAllEquipConfigs() const { return equipDrawingsList.All(); }
  // Those that the market offers at the player's level.
  virtual Drawings GetEquipConfigsByType(int type) const;
  virtual Drawings GetEquipConfigsByTypes(const std::vector<int>& subtypes) const;
  // The highest price in gems that a piece may have on the market; 0 for an unknown one.
  virtual int GetEquipSubmitGemMax(int equipId, int quality) const;

 private:
  Table<EquipDrawingsConfig> equipDrawingsList;
  RowsByKey<EquipDrawingsConfig> equipDrawingsCfgMap{equipDrawingsList};
  Table<EquipQualityConfig> equipQualityConfigs;
  Table<EquipClassification> equipClassifications;
  RowsByKey<EquipClassification> equipTypeDic{equipClassifications};
  Dictionary<int, Qualities> equipQualityCfgMap;
  Dictionary<int, const EquipConfig*> equipInfoConfigList;
  std::deque<EquipConfig> joined_;  // like rows never freed
};

// The animations of one weapon (by its drawing) or monster in a fight; row 999999 is for bare hands.
struct EquipAction {
  int id = 0;
  std::string name;
  int sub_type = 0;
  std::string act_combat_standby, act_combat_standby_show, act_run;
  int if_close_combat = 0;
  std::string act_attack;
  int common_attack_time = 0;
  std::string act_hit, act_victory, act_failed, act_failed_standby, act_resurrection, act_skill;
  int skill_attack_time = 0;
};

class EquipActionConfigManager : public TSingletonHotfix<EquipActionConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "equip_action";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &EquipAction::id, 0); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const EquipAction* GetCfg(int key) const { return table_.Find(key); }

 private:
  Table<EquipAction> table_;
  RowsByKey<EquipAction> cfgDic{table_};
};

}  // namespace game
