#pragma once
#include <vector>

#include "client/Client.h"
#include "engine/base/Object.h"

namespace game {

enum class kExploreItemUpgradeType { HeroUpgrade, ExploreUpgrade };

// A new level that is to be celebrated.
struct upgradeItem {
  kExploreItemUpgradeType type = kExploreItemUpgradeType::HeroUpgrade;
  int heroUid = 0, intoType = 0;
  int exploreGroupId = 0;
};

// Shows new levels one after another, heroes first; each waits until the player has closed the one before.
class LevelUps : public Object {
 public:
  void AddUpgradePanel(const upgradeItem& item);
  void nextPanel();
  void Clear();

 private:
  void showUpgradePanel();

  std::vector<upgradeItem> itemLists;
  bool upgradePanelIsShow = false;
};

}  // namespace game
