#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// What a task of the main line asks for; `condition_id` says of which (0: of any).
enum class MainTaskType {
  kMake = 1,
  kSell,
  kOwnFurniture,
  kFurnitureLevel,
  kRecruitWorker,
  kRecruitHero,
  kExpeditions,
  kInvest,
  kShopSize,
  kOpenBoxes,
  kAreaLevel,  // experience of the area
  kWearEquipment,
  kLearnDrawing,
  kHeroLevel,
  kPlayerLevel,
  kStockShelves,
  kDiscount,
  kSurcharge,
  kSuggest,
  kTurnWheel,
  kBeatBoss,
  kChangeProfession,
  kMakingSlots,
  kParties,
  kMasterDrawing,  // how many
  kBuildingLevel,
  kBelongToUnion,
  kOffer  // on the market
};

// What a daily task asks for; the first two, kMakeOfClass and kGather are about the task's target.
enum class DailyTaskType {
  kMakeDrawing = 1,
  kSellDrawing,
  kMake,
  kSell,
  kChat,
  kEarnGold,
  kMakeOfClass,
  kGather,
  kExpeditions,
  kInvest,
  kSurcharge,
  kDiscount,
  kOpenBoxes,
  kPrizeWheel,
  kStreetFinds
};

// What a goal of the first seven days asks for. Its parameters are those of its text, in order.
enum class SevenDayTaskType {
  kEarnGold = 1,
  kMakeOfClass,
  kMake,
  kLearnDrawing,
  kMakeOfQuality,
  kMasterDrawing,
  kOwnFurniture,
  kFurnitureLevel,
  kShopSize,
  kJoinUnion,
  kScience,
  kChat,
  kBuildingLevel,
  kRecruitHeroes,
  kHeroLevels,
  kRecruitHero,
  kHeroesOfLevel,
  kExploreArea,
  kDefeatBoss,
  kMakingSlots,
  kSell,
  kStreetFinds,
  kPlayerLevel,
  kMarketOffers,
  kSurcharge,
  kExpeditions,
  kDiscount,
  kBuyFromCustomers
};

// A task of the main line. `task_guide_1` to `task_guide_5` lead the player to where it is done (rows of
// "operations_database", 0: none).
struct TaskMainConfigData {
  int id = 0, pre_id = 0, task_type = 0;
  std::string atlas, icon, des, des_2;
  int condition_id = 0, parameter_num = 0;
  int award_1_type = 0, award_1_id = 0, award_1_num = 0, award_2_type = 0, award_2_id = 0, award_2_num = 0;
  std::string task_scenes;
  int task_guide_1 = 0, task_guide_2 = 0, task_guide_3 = 0, task_guide_4 = 0, task_guide_5 = 0;
  std::string dialog;
};

class TaskMainConfigManager
    : public TableManager<TaskMainConfigManager, TaskMainConfigData, &TaskMainConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "task_main";
};

// A daily task.
struct TaskItemConfig {
  int id = 0;
  std::string name, icon, atlas;
  int type = 0, parameter_1 = 0, parameter_2 = 0, reward = 0, reward_number = 0;
  std::string task_scenes;
  int task_guide_1 = 0, task_guide_2 = 0, task_guide_3 = 0, task_guide_4 = 0, task_guide_5 = 0;
  std::string dialog;
};

class TaskItemConfigManager
    : public TableManager<TaskItemConfigManager, TaskItemConfig, &TaskItemConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "task_item";

  virtual const TaskItemConfig* GetTaskConfig(int key) const { return GetConfig(key); }
};

// A goal of the first seven days. A reward of -1 is none.
struct SevenDayTaskConfigData {
  int id = 0, day = 0;
  int type = 0;  // also the row of "seven_task_list" that leads there
  std::string type_des, type_atlas, type_icon;
  std::vector<int> parameter_1, parameter_2, parameter_3;
  int type_reward1 = 0, reward1 = 0, reward1_number = 0;
  int type_reward2 = 0, reward2 = 0, reward2_number = 0;
  int type_reward3 = 0, reward3 = 0, reward3_number = 0;
};

class SevenDayTaskConfigManger
    : public TableManager<SevenDayTaskConfigManger, SevenDayTaskConfigData, &SevenDayTaskConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "seven_day_task";
};

struct SevenDayTaskListConfigData {
  int id = 0;
  std::string task_scenes;
  int task_guide_1 = 0, task_guide_2 = 0, task_guide_3 = 0, task_guide_4 = 0, task_guide_5 = 0;
  std::string dialog;
};

class SevenDayTaskListConfigManager
    : public TableManager<SevenDayTaskListConfigManager, SevenDayTaskListConfigData,
                          &SevenDayTaskListConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "seven_task_list";
};

// What all goals of one day together give.
struct SevenDayAwardConfigData {
  int id = 0, day = 0;
  std::string title, slogan, pic;
  int type = 0, reward = 0, reward_number = 0;
};

class SevenDayAwardConfigManager
    : public TableManager<SevenDayAwardConfigManager, SevenDayAwardConfigData, &SevenDayAwardConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "seven_day_award";
};

// A box that opens with enough liveness points of a day.
struct ActiveTaskConfig {
  int id = 0, need_point = 0;
  std::string atlas_point, icon_point;
  int vip_on = 0;
  int reward1_type = 0, reward1_id = 0, reward1_num = 0, reward2_type = 0, reward2_id = 0, reward2_num = 0;
};

class ActiveTaskConfigManager
    : public TableManager<ActiveTaskConfigManager, ActiveTaskConfig, &ActiveTaskConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "active_task";
  RowsByKey<ActiveTaskConfig> activeTaskDic = cfgList;
};

// What the achievements of a group ask for.
enum class EAchievementType {
  BaseLevel = 1,
  SellItem,
  MakeItem,
  DungeonClear,
  HelpNum,  // of members of the union
  SellAmountNumOnce,
  GachaRankHero,  // an SSR hero
  GachaNum,       // turns of the wheel
  HeroLevel,
  HeroChangeJob,
  UnlockWorker,  // `condition_type` says whom
  UseNormalRes = 13,
  UseRareRes,
  UseSRareRes,
  DungeonDropRes,
  DefeatDungeonBoss,
  ItemStarRaise,
  MasterNum,
  ShopLevel,
  HighEnchant,
  UnlockItem,
  FinishGuide,
  TreasureChestOpened,
  AttackDamageOnce,
  EarnGoldNum,
  MakeItemFirstSuccess,
  DungeonFirstClear,
  BuildCost,  // clicks in the town
  GemCost = 31,
  Furniture1Level = 121,
  Furniture2Level,
  Furniture3Level
};
enum class EAchievementFurnitureType { Counter = 1, ShelfHot, ShelfCold, ShelfArmor, Other };

// An achievement. Those of a group follow each other.
struct AcheivementConfigData {
  int id = 0, if_special = 0, type = 0;
  int unlock_num = 0;                     // the player's level from which on it can be reached
  int group = 0, index = 0, next_id = 0;  // its place in a chain
  std::string name, desc, condition_des;
  int if_explore = 0, condition_type = 0;
  int64_t condition_num = 0;
  int item_type = 0;
  int reward_type = 0;  // the item
  int reward_num = 0, reward_points = 0;
  std::string atlas, icon, frame;

  // How much of it; of a group in which one is enough the number says something else.
  int64_t Limit() const { return group == int(EAchievementType::GachaRankHero) ? 1 : condition_num; }
};

class AcheivementConfigManager
    : public TableManager<AcheivementConfigManager, AcheivementConfigData, &AcheivementConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "achievement";
};

// A stage that achievement points lead to.
struct AcheivementRoadConfigData {
  int id = 0, need_point = 0, index = 0;
  int item1_type = 0, reward1_type = 0, reward1_num = 0, item2_type = 0, reward2_type = 0, reward2_num = 0;
  int next_id = 0;
  std::string name, altas, frame;
  int level_color = 0;
};

class AcheivementRoadConfigManager
    : public TableManager<AcheivementRoadConfigManager, AcheivementRoadConfigData,
                          &AcheivementRoadConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "achievement_road";

  virtual const AcheivementRoadConfigData* GetConfigByIndex(int index) const;
  // Null when the road is empty.
  virtual const AcheivementRoadConfigData* GetLastConfig() const;
};

// One step of leading the player somewhere: which view, and what to point at there.
struct OperationConfigData {
  int id = 0, group_type = 0, type = 0;
  std::string type_des, group_des, main_interface;
  int if_special = 0;
  std::string if_special_des, btn, guide_btn_dev;
};

class OperationConfigManager
    : public TableManager<OperationConfigManager, OperationConfigData, &OperationConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "operations_database";
};

}  // namespace game
