/*
 * Finds the upgrade rows of working furniture and the spots where equipment shows on a shelf.
 * Shelves and resource bins are reached by type and level, trunks and counters by level alone, and
 * shelf spots by drawing, shelf type and level together. FurnitureUpgradeConfigManager keeps no
 * rows itself but passes each question to the manager of that kind.
 */
#include "client/config/FurnitureUpgradeConfig.h"

namespace game {

std::vector<int> ShelfUpgradeConfig::getFieldByLevel(int level) const {
  // Pointers to members let a place number pick its column; the order here must follow the places.
  static constexpr std::vector<int> ShelfUpgradeConfig::*kFields[] = {
      &ShelfUpgradeConfig::field_1,  &ShelfUpgradeConfig::field_2,  &ShelfUpgradeConfig::field_3,
      &ShelfUpgradeConfig::field_4,  &ShelfUpgradeConfig::field_5,  &ShelfUpgradeConfig::field_6,
      &ShelfUpgradeConfig::field_7,  &ShelfUpgradeConfig::field_8,  &ShelfUpgradeConfig::field_9,
      &ShelfUpgradeConfig::field_10, &ShelfUpgradeConfig::field_11, &ShelfUpgradeConfig::field_12};
  // Places start at 1 and the array at 0, so place 12 reads entry 11. The range check has to come
  // before the access.
  return level < 1 || level > kPlaces ? std::vector<int>() : this->*kFields[level - 1];
}

std::vector<int> ShelfUpgradeConfigManager::GetShelfImgTypes(int shelfType, bool) const {
  // The kinds are read from the row of level 12; a type without that row shows nothing.
  const ShelfUpgradeConfig* row = getConfigByType(shelfType, 12);
  if (!row) return {};
  // All places of this type take the same kinds, so the first column is enough.
  if (shelfType == 2) return row->field_1;
  std::vector<int> kinds;
  // Reads places 1 to 4 and keeps each kind once, in order of first appearance: 3, 5 and then 5, 8
  // give 3, 5, 8.
  for (int place = 1; place <= 4; ++place)
    for (int kind : row->getFieldByLevel(place))
      if (std::find(kinds.begin(), kinds.end(), kind) == kinds.end()) kinds.push_back(kind);
  return kinds;
}

// The key is the level, not the id, because GetTrunkUpgradeConfig asks getConfig with a level.
void TrunkUpgradeConfigManager::processConfigs(const std::vector<const TrunkUpgradeConfig*>& list) {
  for (auto* row : list) Add(row->level, row);
}

void CounterUpgradeConfigManager::processConfigs(const std::vector<const CounterUpgradeConfig*>& list) {
  for (auto* row : list) Add(row->level, row);
}

const CounterUpgradeConfig* FurnitureUpgradeConfigManager::GetCounterUpgradeConfig(int counterlevel) const {
  return CounterUpgradeConfigManager::inst()->getConfig(counterlevel);
}
const ShelfUpgradeConfig* FurnitureUpgradeConfigManager::GetShelfUpgradeConfig(int type2,
                                                                               int shelflevel) const {
  return ShelfUpgradeConfigManager::inst()->getConfigByType(type2, shelflevel);
}
const TrunkUpgradeConfig* FurnitureUpgradeConfigManager::GetTrunkUpgradeConfig(int trunklevel) const {
  return TrunkUpgradeConfigManager::inst()->getConfig(trunklevel);
}
const ResourceBinUpgradeConfig* FurnitureUpgradeConfigManager::GetResourceBinUpgradeConfig(int type2,
                                                                                           int level) const {
  return ResourceBinUpgradeConfigManager::inst()->getConfigByType(type2, level);
}

std::vector<float> equipDisplayConfig::getSlotByIndex(int index) const {
  static constexpr std::vector<float> equipDisplayConfig::*kSlots[] = {
      &equipDisplayConfig::slot1_data,  &equipDisplayConfig::slot2_data,  &equipDisplayConfig::slot3_data,
      &equipDisplayConfig::slot4_data,  &equipDisplayConfig::slot5_data,  &equipDisplayConfig::slot6_data,
      &equipDisplayConfig::slot7_data,  &equipDisplayConfig::slot8_data,  &equipDisplayConfig::slot9_data,
      &equipDisplayConfig::slot10_data, &equipDisplayConfig::slot11_data, &equipDisplayConfig::slot12_data};
  return index < 1 || index > 12 ? std::vector<float>() : this->*kSlots[index - 1];
}

void ShelfDisplayConfigManager::InitCSVConfig() {
  table_.Load(CONFIG_NAME, &equipDisplayConfig::id);
  // Reloading runs through here too. emplace does not replace a key that exists, so without
  // clearing, the map would keep its pointers from the previous load. For the same reason the
  // first of two rows with equal keys wins.
  places_.clear();
  for (auto* row : table_.All()) places_.emplace(std::array{row->equipment_id, row->type, row->level}, row);
}

const equipDisplayConfig* ShelfDisplayConfigManager::GetConfig(int equipId, int shelfType,
                                                               int shelfLevel) const {
  auto found = places_.find({equipId, shelfType, shelfLevel});
  return found == places_.end() ? nullptr : found->second;
}

}  // namespace game
