#pragma once

namespace game {

enum class kExploreItemUpgradeType { HeroUpgrade, ExploreUpgrade };

// A new level that is to be celebrated.
struct upgradeItem {
  kExploreItemUpgradeType type = kExploreItemUpgradeType::HeroUpgrade;
  int heroUid = 0, intoType = 0;
  int exploreGroupId = 0;
};

}  // namespace game
