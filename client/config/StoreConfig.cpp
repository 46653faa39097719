/*
 * Looks up what VIP levels, store products, treasure boxes and wheel rewards are worth to the
 * player. The product prices keep a dictionary beside their table, which `InitCSVConfig` rebuilds
 * and the price and id queries rely on. The other lookups go through the table rows on each call.
 */
#include "client/config/StoreConfig.h"

#include "client/core/TimeUtils.h"

namespace game {

int VipLevelConfigData::Of(K_Vip_Type kind) const {
  static constexpr int VipLevelConfigData::*kValues[] = {
      &VipLevelConfigData::type_1,  &VipLevelConfigData::type_2, &VipLevelConfigData::type_3,
      &VipLevelConfigData::type_4,  &VipLevelConfigData::type_5, &VipLevelConfigData::type_6,
      &VipLevelConfigData::type_7,  &VipLevelConfigData::type_8, &VipLevelConfigData::type_9,
      &VipLevelConfigData::type_10, &VipLevelConfigData::type_11};
  // Kind 1 becomes place 0. Kind 0 wraps round to a huge number, so it ends at -1 just like 12 and
  // 13, which have no column.
  size_t place = size_t(kind) - 1;
  return place < std::size(kValues) ? this->*kValues[place] : -1;
}

int VipLevelConfigManager::GetValByLevelAndType(int level, int type) const {
  // All its values are 0, so an unknown level gives 0 for kinds 1 to 11 but still -1 for the rest.
  static const VipLevelConfigData kNone;
  const VipLevelConfigData* row = GetConfig(level);
  return (row ? *row : kNone).Of(K_Vip_Type(type));
}

void GamePayPricecConfigManager::InitCSVConfig() {
  table_.Load(CONFIG_NAME);
  // The old entries point at rows from before the load, so they have to go first.
  guideDic.clear();
  for (auto* row : table_.All()) guideDic.Add(row->order_info, row);
}

std::string GamePayPricecConfigManager::GetMoneystr(const std::string& pid) const {
  auto found = guideDic.find(pid);
  return found == guideDic.end() ? "--" : Money(found->second->monetary_unit, found->second->money);
}

std::string GamePayPricecConfigManager::GetAllProductIds() const {
  std::string ids;
  for (const std::string& id : GetAllKey()) ids += id + "\t";
  return ids;
}

std::vector<std::string> GamePayPricecConfigManager::GetAllKey() const {
  std::vector<std::string> keys;
  // Only the row that the dictionary holds counts, so an id shared by several rows is listed once.
  // The lookup finds an entry because `InitCSVConfig` added each row's id.
  for (auto* row : table_.All())
    if (guideDic.find(row->order_info)->second == row) keys.push_back(row->order_info);
  return keys;
}

const TreasureBoxConfigData* TreasureBoxConfigManager::GetConfigByBoxItemId(int boxItemId) const {
  auto* row = table_.First([&](auto& row) { return row.box_item_id == boxItemId; });
  if (!row) LogError("没有boxItemId为", boxItemId, "的数据");
  return row;
}

const TreasureBoxConfigData* TreasureBoxConfigManager::GetConfigByGroup(int group) const {
  return table_.First([&](auto& row) { return row.box_group == group; });
}

int CumulativeRewardConfigManager::GetLastGroupData(int group) const {
  std::map<int, int> turns;  // the last row of each group counts
  // Later rows overwrite earlier ones of their group. With rows of 10 and 20 turns in group 1 and
  // 15 and 30 in group 2, group 3 gets 20 + 30 = 50; group 1 gets 0.
  for (auto* row : table_.All())
    if (row->reward_group >= 1 && row->reward_group < group) turns[row->reward_group] = row->cumulative_times;
  int sum = 0;
  for (auto [earlier, times] : turns) sum += times;
  return sum;
}

}  // namespace game
