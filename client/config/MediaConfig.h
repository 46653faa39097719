#pragma once
#include "client/config/ConfigManager.h"

namespace game {

enum class TipsType { min, ChangeScene, HeroBuySlot };

// A piece of advice, shown while something loads.
struct GameTipsConfig {
  int id = 0;
  std::string tips;
  int type = 0;  // TipsType
};

class GameTipsConfigManager : public TSingletonHotfix<GameTipsConfigManager>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "tips";
  void InitCSVConfig() override { cfgsList.Load(CONFIG_NAME); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  // Source texts; empty when there is none.
  virtual std::string GetRandemTipsStr() const;
  virtual std::string GetRandomTipsByType(TipsType tipsType) const;

 private:
  Table<GameTipsConfig> cfgsList;
};

// A piece of music or a sound.
struct MusicConfig {
  int ID = 0;
  std::string name, desc;
};

class MusicConfigManager : public TableManager<MusicConfigManager, MusicConfig, &MusicConfig::ID> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "music_req";

  virtual std::string GetMusicName(int id) const;
};

// A visual effect.
struct VFXConfig {
  int id = 0;
  std::string vfxname;
  bool isLoop = false;
  float speed = 0;
  int time = 0;  // milliseconds
};

class VFXConfigManager : public TableManager<VFXConfigManager, VFXConfig, &VFXConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "vfx_mobile";

  virtual RowsByKey<VFXConfig> VFXCfgs() const { return cfgList; }
  virtual bool CheckForExistingTemplate(int vfxid) const { return GetConfig(vfxid); }
};

}  // namespace game
