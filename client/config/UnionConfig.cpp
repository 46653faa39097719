/*
 * Finds science rows by line and level instead of by the id that keys the table, and lists the
 * sciences that one level of a union shows. Both lookups test the rows with a condition of their
 * own.
 */
#include "client/config/UnionConfig.h"

namespace game {

const UnionTechnologyConfig* UnionTechnologyConfigManager::GetConfig(int big_Type, int level) const {
  return table_.First([&](auto& row) { return row.big_type == big_Type && row.technology_level == level; });
}

const UnionTechnologyConfig* UnionTechnologyConfigManager::GetConfig(int big_Type, int type,
                                                                     int level) const {
  return table_.First([&](auto& row) {
    return row.big_type == big_Type && row.type == type && row.technology_level == level;
  });
}

// The ids keep the order of this list, and one that two fields share stays in twice.
std::vector<int> UnionLevelConfig::GetShowItemTechnologyIds() const {
  std::vector<int> ids{add_task_num,
                       common_material,
                       unreal_material,
                       precious_material,
                       hot_shelf,
                       define_shelf,
                       cold_shelf,
                       other_shelf,
                       ware_house_add,
                       stack_add,
                       make_add,
                       adv_add,
                       material_add,
                       exp_add,
                       buy_add,
                       sell_add,
                       common_material_recover,
                       unreal_material_recover,
                       precious_material_recover};
  // Zero stands for no science: fields of 101, 0 and 305 leave 101 and 305.
  std::erase(ids, 0);
  return ids;
}

}  // namespace game
