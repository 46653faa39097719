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
  ReceiveAwardUIMediator::OpenExploreEndUI = [] { ExploreDataProxy::inst()->OpenExploreEndUI(); };
  ExploreDataProxy::inst()->onRefused.Add(this, [](Refused why) {
    TellRefusal(why);
    if (!WasOtherwise(why)) return;
    Trigger(Events::REQUEST_EXPLORESLOTDATA);
    Trigger(Events::REQUEST_EXPLOREGROUPDATA);
    Trigger(GameEventType::RoleEvent::REQUEST_ROLEDATA);
  });
}

void ExploreSystem::ListenForNews() {
  using Role = GameEventType::RoleEvent;
  ExploreDataProxy& store = *ExploreDataProxy::inst();
  store.onLeft.Add(this, [] { GUIManager::BackMainView(); });
  store.onBack.Add(this, [](const std::string& news) {
    if (IsInShop()) ShowTip(news);  // in town they are seen
  });
  store.onHurried.Add(this, [](int slotId) {
    Trigger(Role::ROLEADVENTURE_HIDEUI);
    Trigger(Role::RESPONSE_HEROSHIFTIN);
    Trigger(Events::REQUEST_EXPLOREEND, slotId);
  });
  // What is offered there has been bought, also when that answer was lost.
  store.onSlot.Add(this, [](bool isBought) {
    Trigger(Events::EXPLOREBUYSLOT_HIDEUI);
    if (isBought) Trigger(Events::EXPLORE_HIDEUI);
  });
  store.onUnlocked.Add(this, [](bool isBought) {
    Trigger(Events::EXPLOREUNLOCK_HIDEUI);
    if (isBought) Trigger(Events::EXPLORE_SHOWUI);
  });
  store.onAreas.Add(this, [fill = Fills(&ExplorePanelView::setData)](bool isAwaited) {
    fill();
    if (!isAwaited) return;
    Trigger(Events::EXPLORE_SHOWUI);
    Trigger(Events::RESPONSE_PREPAREREFRESHDATA);
  });
  store.onHome.Add(this, [](const Response_Explore_End& party) {
    constexpr int kExploreFight = 1;
    Trigger(Role::ROLEINFO_HIDEUI);
    Trigger(Role::ROLE_HIDEUI);
    Trigger(Events::EXPLORE_UPDATESLOTDATA, ESlotAnimType::MakeEnd);
    Trigger(GameEventType::CombatEvent::COMBAT_SETANDINTOCOMBAT, party.exploreId, kExploreFight, "",
            party.combatReport);
  });
  store.onResult.Add(this, [](const Response_Explore_End& party) {
    if (party.resultState) return Trigger(Events::EXPLOREFINISH_SHOWLOSEUI, party.exploreId);
    Trigger(Events::EXPLOREFINISH_SHOWSUCCESSUI, party.rewardList, party.exploreSlot.slotId, party.exploreId);
  });
  store.onNoResult.Add(this, [] { HotfixBridge::inst()->ChangeState({kGameState::Town, true}); });
  store.onVipReward.Add(this, [] { Trigger(Events::EXPLOREFINISH_HIDEUI); });
}

void ExploreSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  levelUps_->Clear();
}

void ExploreSystem::ListenForRequests() {
  auto on = [this](std::string_view event, auto listener) {
    EventController::inst()->AddListener(event, this, listener);
  };
  on(Events::REQUEST_EXPLOREGROUPDATA, Ask<Request_Explore_Data>());
  on(Events::REQUEST_EXPLORESLOTDATA, Ask<Request_ExploreSlot_Data>());
  on(Events::REQUEST_EXPLORESLOTREFRESH, Ask(&Request_Explore_Refresh::slotId));

  on(Events::REQUEST_BUYEXPLORESLOT, AskOnce(this, &Request_Explore_BuySlot::useGem));
  on(Events::REQUEST_EXPLOREUNLOCK,
     AskOnce(this, &Request_Explore_Unlock::group, &Request_Explore_Unlock::useGem));
  on(Events::REQUEST_EXPLORESTART, [this](const ExploreSlot& party, int useItemId) {
    Request_Explore_Start request;
    request.exploreSlotId = party.slotId;
    request.exploreId = party.exploreId;
    request.exploreType = party.exploreType;
    request.useItemId = useItemId;
    request.heroInfoUIds = party.heroInfoUIds;
    SendOnce(this, request);
  });
  on(Events::REQUEST_EXPLOREIMMEDIATELY, AskOnce(this, &Request_Explore_Immediately::slotId));
  on(Events::REQUEST_EXPLOREEND, AskOnce(this, &Request_Explore_End::exploreSlotId));
  on(Events::REQUEST_EXPLOREREWARDVIP, AskOnce(this, &Request_Explore_RewardVip::exploreSlotId));
}

}  // namespace game
