#include "client/config/WorldParConfig.h"

#include "client/core/StaticConstants.h"

namespace game {

void WorldParConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  if (const WorldParConfig* speed = GetConfig(116)) StaticConstants::moveSpeed = speed->parameters * 0.1f;
}

float WorldParConfigManager::Get(int id, float missing) const {
  const WorldParConfig* row = GetConfig(id);
  return row ? row->parameters : missing;
}

void UrlUpdateConfigManager::PreloadCsvConfig(const std::string& content) {
  table_.LoadText(CONFIG_NAME, content, &UrlUpdateConfigData::id);
}

}  // namespace game
