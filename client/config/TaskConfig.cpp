/*
 * Finds stages of the achievement road, by index or as the last row in table order, whatever its
 * index.
 */
#include "client/config/TaskConfig.h"

namespace game {

const AcheivementRoadConfigData* AcheivementRoadConfigManager::GetConfigByIndex(int index) const {
  return table_.First([&](auto& row) { return row.index == index; });
}

const AcheivementRoadConfigData* AcheivementRoadConfigManager::GetLastConfig() const {
  return table_.All().empty() ? nullptr : table_.All().back();
}

}  // namespace game
