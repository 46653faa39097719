/*
 * Reads tuning numbers by id, and hands the walking speed on to the static constants as soon as
 * the table is loaded.
 */
#include "client/config/WorldPar.h"

#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"

namespace game {

void WorldParConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  // A row of 35 gives 3.5; without the row the speed stays as it was.
  if (const WorldParConfig* speed = GetConfig(int(Par::WalkingSpeed)))
    StaticConstants::moveSpeed = speed->parameters * 0.1f;
}

float WorldParConfigManager::Get(Par id, float missing) const {
  const WorldParConfig* row = GetConfig(int(id));
  return row ? row->parameters : missing;
}

bool IsOpen(Par level) { return gameFacts.playerLevel() >= int(WorldPar(level)); }

void UrlUpdateConfigManager::PreloadCsvConfig(const std::string& content) {
  table_.LoadText(CONFIG_NAME, content, &UrlUpdateConfigData::id);
}

}  // namespace game
