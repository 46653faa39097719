#include "client/config/WorldParConfig.h"

namespace game {

float WorldParConfigManager::Get(int id, float missing) const {
  const WorldParConfig* row = GetConfig(id);
  return row ? row->parameters : missing;
}

void UrlUpdateConfigManager::PreloadCsvConfig(const std::string& content) {
  table_.LoadText(CONFIG_NAME, content, &UrlUpdateConfigData::id);
}

}  // namespace game
