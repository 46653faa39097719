#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// Which tuning number; its names stand in WorldPar.h.
enum class Par : int;

struct WorldParConfig {
  int id = 0;
  float parameters = 0;
  std::string name;
};

class WorldParConfigManager
    : public TableManager<WorldParConfigManager, WorldParConfig, &WorldParConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "world_par";
  // Also gives the game what it does not ask for.
  void InitCSVConfig() override;
  // The value itself, or what to take when the table lacks it.
  virtual float Get(Par id, float missing = 0) const;
};

// Where the player of one distribution channel gets a newer version of the game.
struct UrlUpdateConfigData {
  int id = 0;
  std::string url_update, appsflyer_dev_key;
};

class UrlUpdateConfigManager
    : public TableManager<UrlUpdateConfigManager, UrlUpdateConfigData, &UrlUpdateConfigData::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "url_update_android";

  // From a text, as long as the table catalog is not ready.
  virtual void PreloadCsvConfig(const std::string& content);
};

}  // namespace game
