/*
 * Finds tutorial steps by group and index, walks from a step to its neighbours, and picks help
 * rows and their links. A neighbour takes two lookups: the step itself, then the row whose id
 * stands in its next_id or last_id. A step or neighbour that is missing gives null and a log
 * entry, while the help lookups log nothing here.
 */
#include "client/config/GuideConfig.h"

namespace game {

const GuideConfigData* GuideConfigManager::GetConfigByGroupAndIndex(int group, int index) const {
  auto* found = table_.First([&](auto& row) { return row.sort == group && row.index == index; });
  if (!found) LogError("没有找到组为 = ", group, "  索引为 = ", index, "的数据");
  return found;
}

const GuideConfigData* GuideConfigManager::GetNextConfiData(int group, int index) const {
  const GuideConfigData* step = GetConfigByGroupAndIndex(group, index);
  if (!step) return nullptr;
  const GuideConfigData* next = GetConfig(step->next_id);
  // A step whose next_id matches no row is logged too, even where the chain simply ends.
  if (!next) LogError("group为", group, " index为", index, "的引导项没有下一步引导");
  return next;
}

const GuideConfigData* GuideConfigManager::GetLastConfigData(int group, int index) const {
  const GuideConfigData* step = GetConfigByGroupAndIndex(group, index);
  if (!step) return nullptr;
  const GuideConfigData* last = GetConfig(step->last_id);
  if (!last) LogError("group为", group, " index为", index, "的引导项没有上一步引导");
  return last;
}

void GameHelpNavigationConfigManager::InitCSVConfig() {
  helps_.Load(CONFIG_NAME1, &helpConfig::id);
  links_.Load(CONFIG_NAME2, &helpLinkConfig::id);
}

const helpConfig* GameHelpNavigationConfigManager::GetHelpConfigBytyp(int type, int val1) const {
  return helps_.First([&](auto& row) {
    return row.help_type == type && std::count(row.triggered_val_1.begin(), row.triggered_val_1.end(), val1);
  });
}

std::vector<const helpLinkConfig*> GameHelpNavigationConfigManager::GetHelpLinkByGroup(int groupid) const {
  return links_.Where([&](auto& row) { return row.link_group == groupid; });
}

}  // namespace game
