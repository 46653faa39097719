// Which event opens, fills or closes which window of the expeditions.
#include "client/core/EventController.h"
#include "client/explore/ChoiceViews.h"
#include "client/explore/ExploreSystem.h"
#include "client/explore/FinishViews.h"
#include "client/explore/PartyViews.h"
#include "client/explore/SlotViews.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Events = GameEventType::ExploreEvent;

void ExploreSystem::ListenForWindows() {
  auto on = [this](std::string_view event, auto listener) {
    EventController::inst()->AddListener(event, this, listener);
  };
  // ---- Areas
  on(Events::EXPLORE_SHOWUI, [] {
    GUIManager::RefillView<ExplorePanelView>([](ExplorePanelView* panel) {
      panel->setData();
      Trigger(GameEventType::MainlineTaskEvent::Reset_TargetExplore);
    });
  });
  on(Events::EXPLORE_HIDEUI, Hides<ExplorePanelView>());
  on(Events::Explore_JumpToTargetExplore, Fills(&ExplorePanelView::jumpToTargetExplore));
  on(Events::EXPLOREINFO_SHOWUI, Opens(&ExploreInfoView::setData));
  on(Events::EXPLOREUNLOCK_SHOWUI, Opens(&ExploreUnlockView::setData));
  on(Events::EXPLOREUNLOCK_HIDEUI, Hides<ExploreUnlockView>());

  // ---- A party
  on(Events::EXPLOREPREPARE_SHOWUI, Opens(&ExplorePrepareView::setData));
  on(Events::EXPLOREPREPARE_HIDEUI, Hides<ExplorePrepareView>());
  on(Events::RESPONSE_PREPAREREFRESHDATA, Fills(&ExplorePrepareView::refreshData));
  on(GameEventType::RoleEvent::RESPONSE_EXPLORESHIFTIN, Fills(&ExplorePrepareView::DropAbsent));
  on(Events::EXPLOREPREPAREADD_COM, Fills(&ExplorePrepareView::AddHeroCom));
  on(Events::EXPLOREPREPAREREMOVE_COM, Fills(&ExplorePrepareView::RemoveHeroCom));
  on(Events::EXPLOREUSEITEM_SHOWUI, [](int kind) {  // boxes have a window of their own
    if (kind == ExploreUseItemView::kBoosts) Opens (&ExploreUseItemView::GetItemLists)(kind);
  });
  on(Events::EXPLOREUSEITEM_COMPLETE, Fills(&ExplorePrepareView::SelectItemComplete));
  on(Events::EXPLOREHERO_SHOWUI, Opens(&ExploreSelectHeroView::setData));
  on(Events::EXPLORESELECTHERO_HIDEUI, Hides<ExploreSelectHeroView>());
  on(GameEventType::RoleEvent::RESPONSE_EXPLORESHIFTIN, Fills(&ExploreSelectHeroView::Refresh));

  // ---- Parties that are out
  on(Events::EXPLOREBUYSLOT_SHOWUI, Opens(&ExploreBuySlotView::Init));
  on(Events::EXPLOREBUYSLOT_HIDEUI, Hides<ExploreBuySlotView>());
  on(Events::ROLEADVENTUREBYSLOT_SHOWUI, Opens(&RoleAdventureView::setAdventureDataBySlot));
  on(Events::RESPONSE_SETADVENTUREDATA, Fills(&RoleAdventureView::Refresh));
  on(GameEventType::RoleEvent::ROLEADVENTURE_HIDEUI, Hides<RoleAdventureView>());

  // ---- One that is home
  on(Events::EXPLOREFINISH_SHOWSUCCESSUI, Opens(&ExploreFinishView::setExploreSuccessFinishData));
  on(Events::EXPLOREFINISH_SHOWLOSEUI, Opens(&ExploreFinishView::setExploreLoseFinishData));
  on(Events::EXPLOREFINISH_HIDEUI, Fills(&ExploreFinishView::ExitExplore));
  on(Events::RESPONSE_BUYVIPCOMPLETE, Fills(&ExploreFinishView::vipBuyRefresh));
  on(Events::UPGRADEADD, [this](const upgradeItem& item) { levelUps_->AddUpgradePanel(item); });
  on(Events::UPGRADENEXT, [this] { levelUps_->nextPanel(); });
  on(Events::EXPLOREUPGRADEEND, [this] { levelUps_->nextPanel(); });
}

}  // namespace game
