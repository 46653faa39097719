/*
 * Fills a second table beside the manager's own and searches it for how a skill looks with one
 * type of equipment.
 */
#include "client/config/SkillConfig.h"

namespace game {

void HeroSkillShowConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  combatShowSkills.Load(CONFIG_NAME2);
}

// Null when no row has both values.
const CombatSkillsConfig* HeroSkillShowConfigManager::GetCombatSkillsConfig(int equipType,
                                                                            int skillId) const {
  return combatShowSkills.First([&](auto& row) { return row.id == skillId && row.equip_type == equipType; });
}

}  // namespace game
