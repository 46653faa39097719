// Which event opens, fills or closes which window of the expeditions.
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/explore/AreaViews.h"
#include "client/explore/ChoiceViews.h"
#include "client/explore/ExploreSystem.h"
#include "client/explore/FinishViews.h"
#include "client/explore/PartyViews.h"
#include "client/explore/SlotViews.h"
#include "client/heroes/GrowthViews.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Events = GameEventType::ExploreEvent;

// Events that show a window mostly lead to OpenWith, those that hide one to HideView, and those
// that bring data for an open window to FillShown. EXPLOREFINISH_HIDEUI differs: it goes through
// ExitExplore, as leaving that window takes more than hiding it.
void ExploreSystem::ListenForWindows() {
  auto on = [this](std::string_view event, auto operation) {
    EventController::inst()->AddListener(event, this, operation);
  };
  on(Events::EXPLORE_SHOWUI, &ExploreSystem::showExploreUI);
  on(Events::EXPLORE_HIDEUI, &ExploreSystem::hideExploreUI);
  on(Events::Explore_JumpToTargetExplore, &ExploreSystem::jumpToTargetExplore);
  on(Events::EXPLOREINFO_SHOWUI, &ExploreSystem::showExploreInfoUI);
  on(Events::EXPLOREUNLOCK_SHOWUI, &ExploreSystem::showExploreUnlockUI);
  on(Events::EXPLOREUNLOCK_HIDEUI, &ExploreSystem::hideExploreUnlockUI);

  on(Events::EXPLOREPREPARE_SHOWUI, &ExploreSystem::showExplorePrepareUI);
  on(Events::EXPLOREPREPARE_HIDEUI, &ExploreSystem::hideExplorePrepareUI);
  on(Events::RESPONSE_PREPAREREFRESHDATA, &ExploreSystem::responsePrepareRefreshData);
  on(Events::REFRESH_SORTHEROLIST, &ExploreSystem::sortHeroList);
  on(Events::EXPLOREPREPAREADD_COM, &ExploreSystem::explorePrepareAddHeroCom);
  on(Events::EXPLOREPREPAREREMOVE_COM, &ExploreSystem::explorePrepareRemoveHeroCom);
  on(Events::EXPLOREUSEITEM_SHOWUI, &ExploreSystem::showExploreUseItemUI);
  on(Events::EXPLOREUSEITEM_COMPLETE, &ExploreSystem::useItemComplete);
  on(Events::EXPLOREHERO_SHOWUI, &ExploreSystem::showExploreSelectHeroUI);
  on(Events::EXPLORESELECTHERO_HIDEUI, &ExploreSystem::hideExploreSelectHeroUI);
  // A hero event, not one of the expeditions: a party still being prepared has to follow changes
  // among the heroes.
  on(GameEventType::RoleEvent::RESPONSE_EXPLORESHIFTIN, &ExploreSystem::HeroesChanged);

  on(Events::EXPLOREBUYSLOT_SHOWUI, &ExploreSystem::showExploreBuySlot);
  on(Events::EXPLOREBUYSLOT_HIDEUI, &ExploreSystem::hideExploreBuySlot);
  on(Events::EXPLORE_UPDATESLOTDATA, &ExploreSystem::updateCityUISlotData);
  on(Events::ROLEADVENTUREBYSLOT_SHOWUI, &ExploreSystem::showAdventureUIBySlot);
  on(Events::RESPONSE_SETADVENTUREDATA, &ExploreSystem::responseSetAdventureData);

  on(Events::EXPLOREFINISH_SHOWSUCCESSUI, &ExploreSystem::showFinishSuccessUI);
  on(Events::EXPLOREFINISH_SHOWLOSEUI, &ExploreSystem::showFinishLoseUI);
  on(Events::EXPLOREFINISH_HIDEUI, &ExploreSystem::hideExploreFinishUI);
  on(Events::RESPONSE_BUYVIPCOMPLETE, &ExploreSystem::buyVipComplete);
  on(Events::HEROUPGRADESTART, &ExploreSystem::exploreEndHeroUpgradeStart);
  on(Events::HEROUPGRADEEND, &ExploreSystem::exploreEndHeroUpgradeEnd);
  on(Events::EXPLOREUPGRADEEND, &ExploreSystem::exploreEndExploreUpgradeEnd);
  on(Events::UPGRADEADD, &ExploreSystem::AddUpgradePanel);
  on(Events::UPGRADENEXT, &ExploreSystem::nextPanel);
}

// ---- Areas

void ExploreSystem::showExploreUI() {
  GUIManager::RefillView<ExplorePanelView>([this](ExplorePanelView* panel) {
    panel->setData();
    // An area asked for while the panel was closed is used up here. The exchange leaves 0, meaning
    // none, so the next opening does not jump again. The panel is filled before it jumps.
    if (int area = std::exchange(areaToShow_, 0)) panel->jumpToTargetExplore(area);
    Trigger(GameEventType::MainlineTaskEvent::Reset_TargetExplore);
  });
  _exploreView = GUIManager::GetWindow<ExplorePanelView>();
}
void ExploreSystem::hideExploreUI() { GUIManager::HideView<ExplorePanelView>(); }
void ExploreSystem::jumpToTargetExplore(int groupId) {
  // With the panel closed, group 3 is kept in areaToShow_ and the next showExploreUI jumps to it.
  // With the panel showing, the jump happens on the next line and 0 is stored, which also drops an
  // older wish.
  areaToShow_ = GUIManager::Showing<ExplorePanelView>() ? 0 : groupId;
  FillShown(&ExplorePanelView::jumpToTargetExplore, groupId);
}

void ExploreSystem::showExploreInfoUI(int group) {
  _exploreInfoView = OpenWith(&ExploreInfoView::setData, group);
}

void ExploreSystem::showExploreUnlockUI(int group) {
  _exploreUnlockView = OpenWith(&ExploreUnlockView::setData, group);
}
void ExploreSystem::hideExploreUnlockUI() { GUIManager::HideView<ExploreUnlockView>(); }

// ---- A party

void ExploreSystem::showExplorePrepareUI(int group, int index) {
  _explorePrepareView = OpenWith(&ExplorePrepareView::setData, group, index);
}
void ExploreSystem::hideExplorePrepareUI() { GUIManager::HideView<ExplorePrepareView>(); }
void ExploreSystem::responsePrepareRefreshData() { FillShown(&ExplorePrepareView::refreshData); }
void ExploreSystem::sortHeroList() { FillShown(&ExplorePrepareView::SortAllHeroList); }
// Reached from ExploreSelectHeroView, which hides itself first and then triggers the event with
// the place it was opened for.
void ExploreSystem::explorePrepareAddHeroCom(int heroUid, int index) {
  FillShown(&ExplorePrepareView::AddHeroCom, heroUid, index);
}
void ExploreSystem::explorePrepareRemoveHeroCom(int heroUid, int index) {
  FillShown(&ExplorePrepareView::RemoveHeroCom, heroUid, index);
}

void ExploreSystem::showExploreUseItemUI(int itemType) {  // boxes have a window of their own
  // GetItemLists tests the same kind. The test here keeps a window from opening that would then
  // stay unfilled.
  if (itemType == ExploreUseItemView::kBoosts)
    _exploreUseItemView = OpenWith(&ExploreUseItemView::GetItemLists, itemType);
}
void ExploreSystem::useItemComplete(int itemId) {
  FillShown(&ExplorePrepareView::SelectItemComplete, itemId);
}

// The factor is multiplied into the experience that the cells preview, so 1 means no boost.
void ExploreSystem::showExploreSelectHeroUI(int index, int exploreId, float itemExpFactor) {
  _exploreSelectHeroView = OpenWith(&ExploreSelectHeroView::setData, index, exploreId, itemExpFactor);
}
void ExploreSystem::hideExploreSelectHeroUI() { GUIManager::HideView<ExploreSelectHeroView>(); }
// Opens the choice window only to run RemoveHeroComplete, which hides it and triggers
// EXPLOREPREPAREREMOVE_COM. That event comes back to explorePrepareRemoveHeroCom, where the
// prepare window takes the hero out.
void ExploreSystem::exploreRemoveHeroCom(int heroUid, int index) {
  _exploreSelectHeroView = OpenWith(&ExploreSelectHeroView::RemoveHeroComplete, heroUid, index);
}

void ExploreSystem::HeroesChanged() { FillShown(&ExplorePrepareView::DropAbsent); }

// ---- Parties that are out

void ExploreSystem::showExploreBuySlot(int slotCount) {
  _exploreBuySlotView = OpenWith(&ExploreBuySlotView::Init, slotCount);
}
void ExploreSystem::hideExploreBuySlot() { GUIManager::HideView<ExploreBuySlotView>(); }

// The kind of animation makes no difference here: whatever it is, the slot window shows its
// parties anew if it is open.
void ExploreSystem::updateCityUISlotData(ESlotAnimType) { FillShown(&ExploreBuySlotView::ShowParties); }

void ExploreSystem::showAdventureUIBySlot(int slotId) {
  _roleAdventureView = OpenWith(&RoleAdventureView::setAdventureDataBySlot, slotId);
}
void ExploreSystem::responseSetAdventureData(int slotId) { FillShown(&RoleAdventureView::Refresh, slotId); }

// ---- One that is home

void ExploreSystem::showFinishSuccessUI(const std::vector<OneRewardItem>& rewards, int slotId,
                                        int exploreId) {
  // The view copies the rewards, because its routine reads them long after the arguments of this
  // event are gone.
  _exploreFinishView = OpenWith(&ExploreFinishView::setExploreSuccessFinishData, rewards, slotId, exploreId);
}
void ExploreSystem::showFinishLoseUI(int exploreId) {
  _exploreFinishView = OpenWith(&ExploreFinishView::setExploreLoseFinishData, exploreId);
}
// Not a plain HideView: ExitExplore also leaves the battle state when the game is in it.
void ExploreSystem::hideExploreFinishUI() { FillShown(&ExploreFinishView::ExitExplore); }
void ExploreSystem::buyVipComplete() { FillShown(&ExploreFinishView::vipBuyRefresh); }

// This and the next method move the counter that the finish window waits on. Each start needs its
// end, or the window keeps its panel hidden.
void ExploreSystem::exploreEndHeroUpgradeStart() { FillShown(&ExploreFinishView::AddHeroCount); }
void ExploreSystem::exploreEndHeroUpgradeEnd() { FillShown(&ExploreFinishView::RemoveHeroCount); }
// The flag falls first, so the finish window can go on, and then the queue moves to whatever still
// waits.
void ExploreSystem::exploreEndExploreUpgradeEnd() {
  FillShown(&ExploreFinishView::ExploreLevelUpComplete);
  nextPanel();
}

// ---- New levels

void ExploreSystem::AddUpgradePanel(const upgradeItem& item) {
  itemLists.push_back(item);
  // Stable, so levels of one type keep the order in which they came. Only waiting ones are sorted;
  // a window already open is not disturbed.
  std::ranges::stable_sort(itemLists, {}, &upgradeItem::type);
  // If three heroes are added at once, the first call starts the pause and the other two only join
  // the queue, since the flag is up by then.
  if (!upgradePanelIsShow) nextPanel();
}

void ExploreSystem::nextPanel() {
  constexpr float kPause = 0.2f;
  // The flag goes up before the pause, not when the window opens, so that an addition during the
  // pause starts no second timer. An empty queue lowers it, and the next addition starts afresh.
  upgradePanelIsShow = !itemLists.empty();
  if (upgradePanelIsShow) GameTimer::inst()->AddTimer(this, kPause, 1, [this] { showUpgradePanel(); });
}

void ExploreSystem::showUpgradePanel() {
  // ReInitSystem may have emptied the queue during the pause.
  if (itemLists.empty()) return;
  // Copied and taken out before the window opens. ExploreUpgradeView may hide at once when it
  // lacks data, and nextPanel must then find the following entry in front, not this one again.
  upgradeItem item = itemLists.front();
  itemLists.erase(itemLists.begin());
  if (item.type == kExploreItemUpgradeType::HeroUpgrade)
    _roleUpgradeView = OpenWith(&RoleUpgradeView::setData, item.heroUid, item.intoType);
  else
    OpenWith(&ExploreUpgradeView::setExploreData, item.exploreGroupId);
}

}  // namespace game
