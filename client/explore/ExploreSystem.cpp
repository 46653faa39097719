#include "client/explore/ExploreSystem.h"

#include "client/core/EventController.h"
#include "client/explore/AreaViews.h"
#include "client/net/Ask.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/WindowEvents.h"

namespace game {

using Events = GameEventType::ExploreEvent;

void ExploreSystem::AddListeners() {
  ListenForRequests();
  ListenForWindows();
  ExploreDataProxy& store = *ExploreDataProxy::inst();
  ReceiveAwardUIMediator::OpenExploreEndUI = [] { ExploreDataProxy::inst()->OpenExploreEndUI(); };
  store.onAreas.Add(this, Fills(&ExplorePanelView::setData));
  store.onLeft.Add(this, [] { GUIManager::BackMainView(); });
  store.onRefused.Add(this, [](Refused why) {
    TellRefusal(why);
    if (!WasOtherwise(why)) return;
    Trigger(Events::REQUEST_EXPLORESLOTDATA);
    Trigger(Events::REQUEST_EXPLOREGROUPDATA);
    Trigger(GameEventType::RoleEvent::REQUEST_ROLEDATA);
  });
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
