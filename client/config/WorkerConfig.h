#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// Somebody who makes equipment for the shop.
struct WorkerConfig {
  int id = 0;
  std::string name, profession;
  int type = 0;
  std::string icon, profession_icon, desc;
  int show_level = 0, level = 0, cost_money = 0, cost_diamond = 0;
  int build_id = 0, build_level_id = 0;  // the city building that the worker asks for
  std::vector<int> equipment_id;         // drawings
  enum { kFromWheel = 1, kElsewhere, kForMoney, kFromSevenDays, kForBuilding, kFromPack };
  int locked = 0, get_type = 0;
  std::string lock_des;
  int connect_build_id = 0;
  std::string pic;  // a whole figure; empty: built from `model`
  int model = 0;
  int sale_id = 0;

  bool IsForMoney() const { return get_type == kForMoney || get_type == kForBuilding; }
};

class WorkerConfigManager : public TableManager<WorkerConfigManager, WorkerConfig, &WorkerConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "artisan_item";
  RowsByKey<WorkerConfig> workerDic = cfgList;
};

struct WorkerUpConfig {
  int artisan_lv = 0, artisan_exp = 0;
  float crafting_speed_bonus = 0;
};

class WorkerUpConfigManager
    : public TableManager<WorkerUpConfigManager, WorkerUpConfig, &WorkerUpConfig::artisan_lv> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "artisan_update";
  RowsByKey<WorkerUpConfig> workerUpDic = cfgList;
};

// Somebody who appears in the shop, the tutorial or the union's tasks.
struct ArtisanNPCConfigData {
  int id = 0;
  std::string name;
  int type = 0;
  std::string icon, desc, pic;
  int model = 0;
  std::string union_task_desc;
};

class ArtisanNPCConfigManager
    : public TableManager<ArtisanNPCConfigManager, ArtisanNPCConfigData, &ArtisanNPCConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "artisan_npc";
  RowsByKey<ArtisanNPCConfigData> cfgDic = cfgList;
};

}  // namespace game
