/*
 * Loads the tables for heroes, equipment, items, skills and world parameters into their shared
 * managers, for tests that need real rows.
 */
#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/SkillConfig.h"
#include "client/config/WorldParConfig.h"
#include "tests/client/config/GameTables.h"

namespace tablefixture {

// The game's own tables of what heroes are and wear.
inline void ReadHeroTables() {
  using namespace game;
  // Goes before the loop, since InitCSVConfig reads its rows at once and needs the tables in place
  // by then.
  UseGameTables();
  for (IConfigManager* table : std::initializer_list<IConfigManager*>{
           WorldParConfigManager::inst(), EquipConfigManager::inst(), ItemconfigManager::inst(),
           HeroProfessionConfigManager::inst(), HeroAttributeConfigManager::inst(),
           heroupgradeconfigManager::inst(), HeroTalentDBConfigManager::inst(),
           HeroSkillShowConfigManager::inst()})
    table->InitCSVConfig();
}

}  // namespace tablefixture
