/*
 * Looks up furniture, its buffs and its prices in their tables. Furniture is found by id or by the
 * pair of group and kind, and a piece that is not there yields an empty text or list instead of an
 * error.
 */
#include "client/config/FurnitureConfig.h"

namespace game {

std::string FurnitureConfigManager::getPrefab(int id) const {
  const FurnitureConfig* row = getConfig(id);
  return row ? row->prefab : std::string();
}

std::string FurnitureConfigManager::getPrefabByType(int type_1, int type_2) const {
  const FurnitureConfig* row =
      mList.First([&](auto& row) { return row.type_1 == type_1 && row.type_2 == type_2; });
  return row ? row->prefab : std::string();
}

std::vector<int> FurnitureConfigManager::getSameTypeFurnitureId(int furnId) const {
  const FurnitureConfig* wanted = getConfig(furnId);
  if (!wanted) return {};
  std::vector<int> ids;
  for (const FurnitureConfig* row : mList.All())
    if (row->id != furnId && row->type_1 == wanted->type_1 && row->type_2 == wanted->type_2)
      ids.push_back(row->id);
  // Cuts or pads with 0, so a list that is not empty has two entries to read: one match 7 gives 7,
  // 0, and three matches keep the first two.
  ids.resize(2);
  return ids;
}

void FurnitureConfigManager::processConfigs(const std::vector<const FurnitureConfig*>& list) {
  // Rows with an id of 0 or less get no key here.
  for (const FurnitureConfig* row : list)
    if (row->id > 0) Add(row->id, row);
}

int FurnitureBuffConfigData::getEffectVal() const {
  switch (type) {
    case 2:
    case 4:
    case 6:
    case 7:
    case 10:
      return parameter_1;
    case 1:
    case 3:
    case 5:
    case 8:
    case 9:
      return parameter_2;
    default:
      return -1;
  }
}

const FurnitureBuyCostConfig* FurnitureBuyCostConfigManager::GetConfig(int furniture_id,
                                                                       int purchase_times) const {
  return table_.First(
      [&](auto& row) { return row.furniture_id == furniture_id && row.purchase_times == purchase_times; });
}

}  // namespace game
