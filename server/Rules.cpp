#include "server/Rules.h"

namespace server {

Rules::Rules(const OfferedTables& tables) {
  auto read = [&](const char* name, auto& table, auto key) {
    if (auto text = tables.Read(name))
      table.LoadText(name, *text, key);
    else
      LogError("The server has no table ", name);
  };
  read("world_par", parameters, &WorldParConfig::id);
  read("forbidenWords", forbiddenWords, &cfgb::id);
  read("dress", dresses, &dressconfig::id);
  read("outward_database", models, &modelconfig::id);
  read("shopkeeper_update", levels, &ShopkeeperUpconfig::level);
  read("guide", guide, &GuideConfigData::id);
}

}  // namespace server
