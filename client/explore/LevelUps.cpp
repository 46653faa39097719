/*
 * Celebrates new levels one window at a time. AddUpgradePanel queues an entry and starts the chain
 * if nothing is under way; nextPanel waits a moment and then takes one entry off the front. While
 * upgradePanelIsShow is set, further entries only queue up, and it takes another call to nextPanel
 * to reach them.
 */
#include "client/explore/LevelUps.h"

#include <algorithm>

#include "client/explore/FinishViews.h"
#include "client/heroes/GrowthViews.h"
#include "client/ui/GUIManager.h"
#include "engine/animation/Tween.h"

namespace game {

static constexpr float kPause = 0.2f;

void LevelUps::AddUpgradePanel(const upgradeItem& item) {
  itemLists.push_back(item);
  // Sorting by type puts heroes before areas, and a stable sort keeps those of one kind in the
  // order they came.
  std::ranges::stable_sort(itemLists, {}, &upgradeItem::type);
  if (!upgradePanelIsShow) nextPanel();
}

void LevelUps::nextPanel() {
  // Set before the pause, so what is added during it doesn't start a second wait.
  upgradePanelIsShow = !itemLists.empty();
  if (upgradePanelIsShow) Tween::Wait(this, kPause).OnEnd(this, [this] { showUpgradePanel(); });
}

void LevelUps::Clear() {
  Tween::Kill(this);
  itemLists.clear();
  upgradePanelIsShow = false;
}

void LevelUps::showUpgradePanel() {
  if (itemLists.empty()) return;
  upgradeItem item = itemLists.front();
  itemLists.erase(itemLists.begin());
  if (item.type == kExploreItemUpgradeType::HeroUpgrade)
    GUIManager::OpenView<RoleUpgradeView>(
        [item](RoleUpgradeView* view) { view->setData(item.heroUid, item.intoType); });
  else
    GUIManager::OpenView<ExploreUpgradeView>(
        [item](ExploreUpgradeView* view) { view->setExploreData(item.exploreGroupId); });
}

}  // namespace game
