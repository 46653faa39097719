#pragma once
#include "client/config/BuildingConfig.h"
#include "client/messages/CityMessages.h"

namespace game {

// One building of the town as the server knows it. Windows get a copy, so that no later news changes what they show.
struct CityBuildingData {
  // From these levels on its picture has further parts.
  static constexpr int kMoreLevel = 2, kMostLevel = 7;

  int buildingId = 0;
  int level = 0;
  int oneSelfCostCount = 0;                              // the player's own investments
  int unionAllShareCostCount = 0;                        // those of everybody; 0 for a functional building
  int state = 0;                                         // 0 locked
  const BuildingConfig* config = nullptr;                // null without a row
  const BuildingUpgradeConfig* upgradeConfig = nullptr;  // of its level
  bool isNew = false;                                    // a school that has opened and was not looked at yet

  CityBuildingData() = default;
  explicit CityBuildingData(const BuildData& record);

  void SetInfo(int _id, int _level, int _state, int _oneSelfCostCount, int _unionCostCount);

  bool IsLocked() const { return state == 0; }
  bool Is(kCityBuildingType type) const { return config && config->architecture_type == int(type); }
  bool WaitsFor(kCityBuildingUnlockType type) const { return config && config->unlock_type == int(type); }
  // What its level gives.
  float effectVal() const { return upgradeConfig ? upgradeConfig->effect_val : 0; }
  // Investments within the level, and how many it takes.
  int costCount() const { return unionAllShareCostCount - clicksBefore(); }
  int needClickCount() const { return upgradeConfig ? upgradeConfig->click_num - clicksBefore() : 0; }
  // Null without such a level.
  const BuildingUpgradeConfig* LevelRow(int ofLevel) const;
  // Null at the highest level.
  const BuildingUpgradeConfig* NextLevel() const { return LevelRow(level + 1); }
  // That of the next level, or of this one when it is the last.
  const BuildingUpgradeConfig* NextOrLast() const;

  // The picture's name in `atlas`. That of the two guilds is what they will improve after `buildingLevel`.
  std::string GetIconAndAtlas(std::string& atlas, int buildingLevel) const;
  // What its level, or the next one, improves.
  std::string GetValueTipStr(bool nextLevel) const;

 private:
  int clicksBefore() const;
};

}  // namespace game
