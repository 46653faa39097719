#pragma once
#include "client/config/EquipConfig.h"

namespace game {

enum class kIndoorRoleActionType {
  none,
  normal_standby,
  special_standby,
  normal_walking,
  rejected,
  successful_transaction,
  ornamental_furniture,
  ornamental_shelves,
  ornamental_pets,
  haggle
};

// One set of animations for the characters of a gender in the shop; an empty name: this set lacks it.
struct IndoorRoleActionConfig {
  int id = 0, gender = 0;
  std::string normal_standby, special_standby, normal_walking, rejected, successful_transaction,
      ornamental_furniture, ornamental_shelves, ornamental_pets, haggle;

  bool HasThisAction(int actionType) const { return !GetAction(actionType).empty(); }
  std::string GetAction(int actionType) const;
};

class IndoorRoleActionConfigManager
    : public TableManager<IndoorRoleActionConfigManager, IndoorRoleActionConfig,
                          &IndoorRoleActionConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "action_shop";
  void InitCSVConfig() override;

  // "GetActionError..." when the gender has no such animation.
  virtual std::string GetRandomAction(int gender, int actionType) const;
  virtual std::string GetRandomAction(EGender gender, kIndoorRoleActionType actionType) const {
    return GetRandomAction(int(gender), int(actionType));
  }

 private:
  Dictionary<int, std::vector<const IndoorRoleActionConfig*>> actoinDic;  // by gender
};

enum class TalkConditionType {
  none,
  shelfIsNull,
  optGood,
  notOptGood,
  queuingNumIsFull,
  lookSomething,
  hitInToOther,
  beforeIndoor,
  touchTigger,
  shopkeeper_ramble,
  shopkeeper_customerCome,
  cantMoveToInDoor,
  lookPet,
  shopkeeper_shelfIsNull,
  shopkeeper_rambleOver,
  shopper_cantMoveToTargetShelf,
  shopper_cantMoveToCounter,
  chatPleased,
  chatAnnoyed
};

// A line that characters say in one situation.
struct AITalkConfig {
  int id = 0;
  int hero_type = 0;  // who: a profession type, 4 the shopkeeper, 5 other customers, 6 workers
  int level_min = 0, level_max = 0;
  int conditions = 0;  // TalkConditionType; 99, 100 and worker ids + 100 besides
  std::string talk;
  int wight = 0;
};

// Lines are source texts; empty when nothing fits, "..." for somebody without any lines.
class AITalkConfigManager : public TSingletonHotfix<AITalkConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "aiTalk";
  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  // For a customer: `hero_id` may be a profession.
  virtual std::string GetRandomTalk(int hero_id, int level, int eventtype) const;
  virtual std::string GetSpkeeperRandomTalk(int conditionType) const {
    return GetRanomTalkMsg(4, conditionType);
  }
  virtual std::string GetRanomTalkMsg(int roleType, int eventtype) const;
  // Any of these lines, by their weights.
  virtual std::string GetCfgByWight(const std::vector<const AITalkConfig*>& items) const;

 private:
  template <class Fits>
  std::string Pick(int roleType, Fits fits) const;

  Table<AITalkConfig> scArray;
  Dictionary<int, std::vector<const AITalkConfig*>> cfgList;  // by `hero_type`
};

// How often characters choose one way of strolling at two ranges of player levels, and talk on it.
struct AITalkProbConfig {
  int id = 0;
  std::vector<int> weight_1_lv;
  int weight_1 = 0;
  std::vector<int> weight_2_lv;
  int weight_2 = 0;
  int aitalk_times = 0, furniture1_probability = 0, furniture2_probability = 0, pets_probability = 0,
      end_probability = 0, talk_type = 0;
};

class AITalkProbConfigManager
    : public TableManager<AITalkProbConfigManager, AITalkProbConfig, &AITalkProbConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "aistroll";
  RowsByKey<AITalkProbConfig> dic = cfgList;

  // Of the rows from `id_min` up to, not including, `id_max` at the player's level.
  virtual std::vector<int> GetWeights(int id_min, int id_max) const;
};

// Where passers-by start and end, or where they drop something (`if_rubbish` 1).
struct StreetRoleOriPosConfig {
  int id = 0, direction = 0, pos_x = 0, pos_y = 0, probablity = 0, if_rubbish = 0;
};

class StreetRolePosConfigManager
    : public TableManager<StreetRolePosConfigManager, StreetRoleOriPosConfig, &StreetRoleOriPosConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "ai_pos";
  void InitCSVConfig() override;

  virtual std::vector<const StreetRoleOriPosConfig*> GetGetPassbyConfigs() const { return passbyCfgList; }
  // By weight; null when there is none.
  virtual const StreetRoleOriPosConfig* GetPassbyConfig() const;
  virtual const StreetRoleOriPosConfig* GetDropConfig() const;

 private:
  std::vector<const StreetRoleOriPosConfig*> passbyCfgList, dropCfgList;
};

struct StreetDropPosConfig {
  int id = 0, pos_x = 0, pos_y = 0, probability = 0;
};

class StreetDropPosConfigManager
    : public TableManager<StreetDropPosConfigManager, StreetDropPosConfig, &StreetDropPosConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "collect_rubbish_pos";

  virtual const StreetDropPosConfig* GetRandomConfig() const;
};

// A first name for each gender, as source texts.
struct NameConfig {
  int id = 0;
  std::string female_name, male_name;
};

class NameConfigManager : public TableManager<NameConfigManager, NameConfig, &NameConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "name";
  RowsByKey<NameConfig> worriorDic = cfgList;

  // Empty when the table has no name for the gender.
  virtual std::string GetRandomName(int gender) const;
};

}  // namespace game
