/*
 * Answers questions about expeditions and area levels by scanning the loaded tables with a
 * condition, so where several rows fit, the order of the table decides. The two tables meet in the
 * search for an opening level, which takes an expedition id from a level row and looks it up among
 * the expeditions.
 */
#include "client/config/ExploreConfig.h"

namespace game {

const ExploreInstanceConfigData* ExploreInstanceConfigManager::GetConfigByGroupId(int groupId) const {
  return table_.First([&](auto& row) { return row.instance_group == groupId && row.isBoss(); });
}

const ExploreInstanceConfigData* ExploreInstanceConfigManager::GetConfigByDropid(int id) const {
  return table_.First([&](auto& row) {
    return row.drop1_id == id || row.drop2_id == id || row.drop3_id == id || row.boss_id == id;
  });
}

const ExploreInstanceConfigData* ExploreInstanceConfigManager::GetDataByTypeAndDifficultyGroup(
    int group, int type, int difficulty) const {
  return table_.First([&](auto& row) {
    return row.instance_group == group && row.instance_type == type && row.difficulty == difficulty;
  });
}

bool ExploreInstanceConfigManager::JudgeHasTargetGroupData(int group) const {
  return table_.First([&](auto& row) { return row.instance_group == group; });
}

using Level = ExploreInstanceLvConfigData;

std::vector<const Level*> ExploreInstanceLvConfigManager::GetConfigDataByGroup(int group) const {
  return table_.Where([&](auto& row) { return row.instance_id == group; });
}

std::vector<const Level*> ExploreInstanceLvConfigManager::GetSameGroupData(int group, int level) const {
  return table_.Where([&](auto& row) { return row.instance_id == group && row.instance_lv <= level; });
}

const Level* ExploreInstanceLvConfigManager::GetConfigDataByGroupAndLevel(int group, int level) const {
  return table_.First([&](auto& row) { return row.instance_id == group && row.instance_lv == level; });
}

// Counts rows, not `instance_lv`: with needs of 100, 150 and 200, level 2 gives 250. A level
// beyond the last row adds them all, and 0 or less gives 0.
int64_t ExploreInstanceLvConfigManager::GetExpByCurLevel(int level, int groupId) const {
  int64_t sum = 0;
  for (auto* row : GetConfigDataByGroup(groupId))
    if (level-- > 0) sum += row->need_instance_exp;
  return sum;
}

int ExploreInstanceLvConfigManager::GetConfigDataByTypeAndIndex(int type, int index, bool isNext,
                                                                int groupId) const {
  if (type != 4 && type != 5) {
    LogError("没有找到类型是", type, "下表为", index, "的数据");
    return -1;
  }
  for (auto* row : table_.All()) {
    if (row->effect_type != type) continue;
    if (type == 5) {
      if (row->instance_id < std::max(groupId - 1, 1) || row->effect_id.empty()) continue;
      auto* opened = ExploreInstanceConfigManager::inst()->GetConfig(row->effect_id[0]);
      // A row that names an expedition of its own area opens a difficulty; one that names an
      // expedition elsewhere opens the next area. Rows whose expedition is not in the table are
      // passed over.
      if (!opened || isNext != (opened->instance_group != row->instance_id)) continue;
      if (isNext) return row->instance_lv;
    }
    // Only rows that passed the checks above count down, so index 2 gives the third match.
    if (index-- == 0) return row->instance_lv;
  }
  return 0;
}

}  // namespace game
