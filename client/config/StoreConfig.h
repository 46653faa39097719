#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// The privileges of a VIP level; `type_1` to `type_11` hold one value each.
enum class K_Vip_Type {
  UnlockRepairEquipPower = 1,
  RepairEquipReduce,
  UnlockActivityReward,
  ExploreDropAdd,
  OpenTBoxAdd,
  PiggyRewardAdd,
  UnlockTaskFourthReward,
  CanReceiveTaskFourthReward,
  LotteryTenthPriceReduce,
  MallBuyGoodsPriceReduce,
  RecruitHeroPriceReduce,
  ReceiveTargetDecoration,
  FurnitureBuff
};

struct VipLevelConfigData {
  int id = 0, level = 0;
  int type_1 = 0, type_2 = 0, type_3 = 0, type_4 = 0, type_5 = 0, type_6 = 0, type_7 = 0, type_8 = 0,
      type_9 = 0, type_10 = 0, type_11 = 0;

  // What it gives of that kind; -1 for one without a value.
  int Of(K_Vip_Type kind) const;
  // The box of daily tasks that is only for VIPs.
  bool OpensLastTaskBox() const { return type_7 == 1 && type_8 == 1; }
};

class VipLevelConfigManager
    : public TableManager<VipLevelConfigManager, VipLevelConfigData, &VipLevelConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "vip_level";

  // -1 for a privilege without a value, 0 (not granted) for an unknown level.
  virtual int GetValByLevelAndType(int level, int type) const;
};

// The price of one product of the app store, as it is shown.
struct GamePayPricecConfig {
  int id = 0, type = 0;
  std::string monetary_unit, money, order_info, ios_order_info;
};

class GamePayPricecConfigManager : public TSingletonHotfix<GamePayPricecConfigManager>,
                                   public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "price_list";
  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  // "--" for an unknown product.
  virtual std::string GetMoneystr(const std::string& pid) const;
  // A tab behind each.
  virtual std::string GetAllProductIds() const;
  virtual std::vector<std::string> GetAllKey() const;

 private:
  Table<GamePayPricecConfig> table_;
  Dictionary<std::string, const GamePayPricecConfig*> guideDic;  // by `order_info`
};

// The icon of a buff that works for the whole shop; `id` is its type.
struct GlobalBuffConfig {
  int id = 0, type = 0;
  std::string type_atlas, type_icon;
};

class GlobalBuffConfigManager
    : public TableManager<GlobalBuffConfigManager, GlobalBuffConfig, &GlobalBuffConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "overall_buff";
};

// One thing that may lie in a treasure box.
struct TreasureBoxConfigData {
  int id = 0;
  int box_group = 0;  // the box
  std::string box_name;
  int box_item_id = 0, key_item_id = 0;
  int cost_num = 0;  // gems, without a key
  int rarity = 0, reward_type1 = 0;
  std::string reward_name1;
  int reward_item_id1 = 0, reward_item_num1 = 0, probability = 0;
};

class TreasureBoxConfigManager
    : public TableManager<TreasureBoxConfigManager, TreasureBoxConfigData, &TreasureBoxConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "box";

  // The first row of a box, which tells its key and price. Logs an item that is no box.
  virtual const TreasureBoxConfigData* GetConfigByBoxItemId(int boxItemId) const;
  virtual const TreasureBoxConfigData* GetConfigByGroup(int group) const;
};

// What a number of turns of the prize wheel gives on top.
struct CumulativeRewardConfig {
  int id = 0, reward_group = 0, reward_sequence = 0, cumulative_times = 0;
  int reward_type1 = 0;
  std::string reward_name1;
  int reward_item_id1 = 0, reward_item_num1 = 0;
  int reward_type2 = 0;
  std::string reward_name2;
  int reward_item_id2 = 0, reward_item_num2 = 0;
  int reward_type3 = 0;
  std::string reward_name3;
  int reward_item_id3 = 0, reward_item_num3 = 0;
};

class CumulativeRewardConfigManager
    : public TableManager<CumulativeRewardConfigManager, CumulativeRewardConfig,
                          &CumulativeRewardConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "lucky_cumulative_reward";

  // The turns that all groups before this one take.
  virtual int GetLastGroupData(int group) const;
};

}  // namespace game
