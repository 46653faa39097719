/*
 * Turns events from the windows into requests to the server, and news from ExploreDataProxy into
 * events that open, fill and close windows. The request methods do not wait for an answer: they
 * send and return, and the signals of the store lead on from there. AddListeners connects both
 * directions. Plain refreshes go out by Send, the others by SendOnce or AskOnce.
 */
#include "client/explore/ExploreSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/explore/AreaViews.h"
#include "client/net/Ask.h"
#include "client/stores/ESlotAnimType.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Events = GameEventType::ExploreEvent;

void ExploreSystem::AddListeners() {
  ListenForRequests();
  ListenForWindows();
  ListenForNews();
  // A hook instead of an event. It captures nothing, so it does not depend on this system staying
  // alive.
  ReceiveAwardUIMediator::OpenExploreEndUI = [] { ExploreDataProxy::inst()->OpenExploreEndUI(); };
  ExploreDataProxy::inst()->onRefused.Add(Stay(), [](Refused why) {
    TellRefusal(why);
    // Where WasOtherwise holds, slots, areas and heroes are all fetched again, so that the windows
    // stop offering what was just refused. Other refusals end with the message.
    if (!WasOtherwise(why)) return;
    Trigger(Events::REQUEST_EXPLORESLOTDATA);
    Trigger(Events::REQUEST_EXPLOREGROUPDATA);
    Trigger(GameEventType::RoleEvent::REQUEST_ROLEDATA);
  });
}

void ExploreSystem::ListenForNews() {
  using Role = GameEventType::RoleEvent;
  ExploreDataProxy& store = *ExploreDataProxy::inst();
  store.onLeft.Add(Stay(), [] { GUIManager::BackMainView(); });
  store.onBack.Add(Stay(), [](const std::string& news) {
    if (IsInShop()) ShowTip(news);  // in town they are seen
  });
  // Hurrying leads straight on: the adventure window closes and the end of the same slot is
  // requested, without another tap by the player.
  store.onHurried.Add(Stay(), [](int slotId) {
    Trigger(Role::ROLEADVENTURE_HIDEUI);
    Trigger(Role::RESPONSE_HEROSHIFTIN);
    Trigger(Events::REQUEST_EXPLOREEND, slotId);
  });
  // What is offered there has been bought, also when that answer was lost.
  store.onSlot.Add(Stay(), [](bool isBought) {
    Trigger(Events::EXPLOREBUYSLOT_HIDEUI);
    if (isBought) Trigger(Events::EXPLORE_HIDEUI);
  });
  // The offer closes in either case. Only a purchase goes on to show the areas, which fills the
  // panel with the new state.
  store.onUnlocked.Add(Stay(), [](bool isBought) {
    Trigger(Events::EXPLOREUNLOCK_HIDEUI);
    if (isBought) Trigger(Events::EXPLORE_SHOWUI);
  });
  // News that nobody awaits refills the area panel if it is showing, but does not open it in front
  // of the player.
  store.onAreas.Add(Stay(), [](bool isAwaited) {
    FillShown(&ExplorePanelView::setData);
    if (!isAwaited) return;
    Trigger(Events::EXPLORE_SHOWUI);
    Trigger(Events::RESPONSE_PREPAREREFRESHDATA);
  });
  // The hero windows close before the fight begins, so that they do not stay open over it. The
  // outcome is not shown here but by onResult.
  store.onHome.Add(Stay(), [](const Response_Explore_End& party) {
    constexpr int kExploreFight = 1;
    Trigger(Role::ROLEINFO_HIDEUI);
    Trigger(Role::ROLE_HIDEUI);
    Trigger(Events::EXPLORE_UPDATESLOTDATA, ESlotAnimType::MakeEnd);
    Trigger(GameEventType::CombatEvent::COMBAT_SETANDINTOCOMBAT, party.exploreId, kExploreFight, "",
            party.combatReport);
  });
  store.onResult.Add(Stay(), [](const Response_Explore_End& party) {
    // Any resultState other than 0 is a loss. With 0 the rewards go along, and the slot id too,
    // which the finish window needs to ask for the VIP reward.
    if (party.resultState) return Trigger(Events::EXPLOREFINISH_SHOWLOSEUI, party.exploreId);
    Trigger(Events::EXPLOREFINISH_SHOWSUCCESSUI, party.rewardList, party.exploreSlot.slotId, party.exploreId);
  });
  store.onNoResult.Add(Stay(), [] { HotfixBridge::inst()->ChangeState({kGameState::Town, true}); });
  store.onVipReward.Add(Stay(), [] { Trigger(Events::EXPLOREFINISH_HIDEUI); });
}

void ExploreSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  itemLists.clear();
  // Has to fall together with the queue. If it stayed true over an empty list, AddUpgradePanel
  // would go on waiting for a window to close that was never opened.
  upgradePanelIsShow = false;
}

// ---- Requests

void ExploreSystem::ListenForRequests() {
  // The operation is a member function, so whoever triggers an event must pass what that method
  // takes: REQUEST_EXPLOREEND, for one, comes with a slot id.
  auto on = [this](std::string_view event, auto operation) {
    EventController::inst()->AddListener(event, this, operation);
  };
  on(Events::REQUEST_EXPLOREGROUPDATA, &ExploreSystem::requestExploreGroupData);
  on(Events::REQUEST_EXPLORESLOTDATA, &ExploreSystem::requestExploreSlotData);
  on(Events::REQUEST_BUYEXPLORESLOT, &ExploreSystem::requestExploreBuySlotData);
  on(Events::REQUEST_EXPLOREUNLOCK, &ExploreSystem::requestExploreUnlockData);
  on(Events::REQUEST_EXPLORESTART, &ExploreSystem::requestExploreStartData);
  on(Events::REQUEST_EXPLORESLOTREFRESH, &ExploreSystem::requestExploreSlotRefreshData);
  on(Events::REQUEST_EXPLOREIMMEDIATELY, &ExploreSystem::requestExploreSlotImmediately);
  on(Events::REQUEST_EXPLOREEND, &ExploreSystem::requestExploreEndData);
  on(Events::REQUEST_EXPLOREREWARDVIP, &ExploreSystem::requestExploreVipReward);
}

void ExploreSystem::requestExploreGroupData() { Send(Request_Explore_Data()); }

void ExploreSystem::requestExploreSlotData() { Send(Request_ExploreSlot_Data()); }

void ExploreSystem::requestExploreBuySlotData(int useGem) {
  SendOnce(this, Of(&Request_Explore_BuySlot::useGem, useGem));
}

void ExploreSystem::requestExploreUnlockData(int group, int useGem) {
  AskOnce(this, &Request_Explore_Unlock::group, &Request_Explore_Unlock::useGem)(group, useGem);
}

void ExploreSystem::requestExploreStartData(const ExploreSlot& party, int useItemId) {
  // Only the slot, journey, type and heroes are taken from the party; the item is passed beside
  // it.
  Request_Explore_Start request;
  request.exploreSlotId = party.slotId;
  request.exploreId = party.exploreId;
  request.exploreType = party.exploreType;
  request.useItemId = useItemId;
  request.heroInfoUIds = party.heroInfoUIds;
  SendOnce(this, request);
}

void ExploreSystem::requestExploreSlotRefreshData(int slotId) {
  // Sent plainly, so it may go out again while an earlier one is still unanswered.
  Send(Of(&Request_Explore_Refresh::slotId, slotId));
}

void ExploreSystem::requestExploreSlotImmediately(int slotId) {
  SendOnce(this, Of(&Request_Explore_Immediately::slotId, slotId));
}

void ExploreSystem::requestExploreEndData(int slotId) {
  SendOnce(this, Of(&Request_Explore_End::exploreSlotId, slotId));
}

void ExploreSystem::requestExploreVipReward(int slotId) {
  SendOnce(this, Of(&Request_Explore_RewardVip::exploreSlotId, slotId));
}

}  // namespace game
