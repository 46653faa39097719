#include "client/config/SkillConfig.h"

namespace game {

void HeroSkillShowConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  combatShowSkills_.Load(CONFIG_NAME2);
}

const CombatSkillsConfig* HeroSkillShowConfigManager::GetCombatSkillsConfig(int equipType,
                                                                            int skillId) const {
  return combatShowSkills_.First([&](auto& row) { return row.id == skillId && row.equip_type == equipType; });
}

}  // namespace game
