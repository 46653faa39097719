#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// What a step of the tutorial is.
enum class K_Guide_Type {
  None,  // none runs
  FullScreenDialog,
  Tip,
  RestrictClick,
  UnlockFurniture,
  UnlockWorker,
  Task,
  NPCCreat,
  NPCState,
  ClickUnlockFurn,
  WeakGuide,
  WeakGuideAndTask,
  ClickNpcPrompt,
  ResearchEquip,
  JudgeData,
  CreatNewFurniture,
  GiveEquip,
  RestrictShopper,
  End = 20,
  JudgeExploreTime,
  JudgeMakeEquipSlot,
  EmptyOperation,
  TipsAndRestrictClick,
  RestrictAndJudgeHeroTime,
  GetItemPanel
};

// One step of the tutorial.
struct GuideConfigData {
  int id = 0;
  int sort = 0, index = 0;  // its group and its place there
  int task_id = 0;          // row of "guide_task", 0: none
  std::string desc;
  int guide_type = 0;
  int mask_color = 0;  // opacity in hundredths, 0: as usual
  int trigger_type = 0;
  std::string trigger_param;
  int if_service_help = 0;
  std::vector<int> service_value;
  int end_type = 0, end_param = 0;
  std::string conditon_param_1, conditon_param_2, conditon_param_3, conditon_param_4, conditon_param_5;
  std::string guide_btn_dev;  // where the finger stands from the button
  std::string conditon_param_6;
  std::string btn_view, btn_name;
  int character_id = 0;  // row of "artisan_npc"
  int arrow_direction = 0;
  int wait_id = 0, next_id = 0, last_id = 0;

  bool Is(K_Guide_Type type) const { return guide_type == int(type); }
  // The player may touch one thing only.
  bool RestrictsClicks() const {
    return Is(K_Guide_Type::RestrictClick) || Is(K_Guide_Type::TipsAndRestrictClick);
  }
};

class GuideConfigManager : public TSingletonHotfix<GuideConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "guide";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &GuideConfigData::id, INT_MIN); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const GuideConfigData* GetConfig(int id) const { return table_.Find(id); }
  // The others log what is missing.
  virtual const GuideConfigData* GetConfigByGroupAndIndex(int group, int index) const;
  virtual const GuideConfigData* GetNextConfiData(int group, int index) const;
  virtual const GuideConfigData* GetLastConfigData(int group, int index) const;

 private:
  Table<GuideConfigData> table_;
  RowsByKey<GuideConfigData> guideDic{table_};
};

// A task that the tutorial sets.
struct GuideTaskConfigData {
  int id = 0, type = 0, unlock_num = 0;
  std::string desc;
  int guide_id = 0, reward_type = 0, reward_value = 0;
};

class GuideTaskConfigManager
    : public TableManager<GuideTaskConfigManager, GuideTaskConfigData, &GuideTaskConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "guide_task";
};

// When a guide opens by itself. On the client only scripts load this table and the next two.
struct GuideTriggerConditionConfigData {
  int id = 0, unlock_type = 0, unlock_value = 0, end_level = 0, type = 0, child_type = 0, index = 0;
  std::string type_des;
  int condition_type = 0, condition_value = 0;
  std::string condition_des;
  int result_id = 0, connect_id = 0;
};

class GuideTriggerConditionConfigManagaer
    : public TableManager<GuideTriggerConditionConfigManagaer, GuideTriggerConditionConfigData,
                          &GuideTriggerConditionConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "guide_trigger_conditions";
};

struct GuideTriggerResultConfigData {
  int id = 0, group = 0;
  std::string help_desc;
  int index = 0;
  std::string desc;
  int type = 0;
  std::string view_name, guide_btn_dev;
  int operation_id = 0, dialogue_id = 0, next_id = 0;
};

class GuideTriggerResultConfigManager
    : public TableManager<GuideTriggerResultConfigManager, GuideTriggerResultConfigData,
                          &GuideTriggerResultConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "guide_trigger_result";
};

struct GuideTriggerDialogConfigData {
  int id = 0, artisan_item_id = 0, pos = 0;
  std::string desc;
};

class GuideTriggerDialogConfigManager
    : public TableManager<GuideTriggerDialogConfigManager, GuideTriggerDialogConfigData,
                          &GuideTriggerDialogConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "guide_trigger_dialogue";
};

// One step of a guide that opened by itself.
struct GuideTriggerOperationConfigData {
  int id = 0, type = 0, if_strong = 0;
  std::string type_des;
  int group = 0;
  std::string group_des;
  int index = 0;
  std::string scene, main_interface, child_interface;
  int if_btn = 0;
  std::string btn;
};

class GuideTriggerOperationConfigManager
    : public TableManager<GuideTriggerOperationConfigManager, GuideTriggerOperationConfigData,
                          &GuideTriggerOperationConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "seven_day_operations";
};

// A situation in which the player lacks something, and the ways out of it.
struct helpConfig {
  static constexpr int kNoFragments = 26;  // the row about missing fragments of drawings
  enum Type { kNoBuilding = 1, kNoBin, kNoShelf, kNoRoom, kShelvesAreFull };
  int id = 0, help_type = 0;
  std::vector<int> triggered_val_1, triggered_val_2;
  std::string help_tips;
  int link_type = 0, link_group_id = 0;
  // The furniture or building that is needed, the first of several; 0 for none.
  int Needed() const { return triggered_val_2.empty() ? 0 : triggered_val_2.front(); }
};

// One way to get something: where its button leads.
struct helpLinkConfig {
  int id = 0, link_group = 0;
  std::string help_dec, atlas, icon, btn_txt, task_scenes;
  int jump_val = 0, jump_id_1 = 0, jump_id_2 = 0, jump_id_3 = 0, jump_id_4 = 0, jump_id_5 = 0;
  std::string unlock_txt;
  int unlock_lv = 0;
};

class GameHelpNavigationConfigManager : public TSingletonHotfix<GameHelpNavigationConfigManager>,
                                        public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME1 = "help";
  static constexpr const char* CONFIG_NAME2 = "help_link";
  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual const helpConfig* GetHelpConfigBytyp(int type, int val1) const;
  virtual const helpConfig* GetHelpConfig(int id) const { return helps_.Find(id); }
  virtual const helpLinkConfig* GetHelpLinkConfig(int id) const { return links_.Find(id); }
  virtual std::vector<const helpLinkConfig*> GetHelpLinkByGroup(int groupid) const;

 private:
  Table<helpConfig> helps_;
  RowsByKey<helpConfig> helpconfgMap{helps_};
  Table<helpLinkConfig> links_;
  RowsByKey<helpLinkConfig> helpLinkCfgMap{links_};
};

}  // namespace game
