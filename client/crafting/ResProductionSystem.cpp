/*
 * Lets material counts in the bag grow on the client between two server answers. A refresh event
 * starts one repeating timer, whose ticks walk the production slots; the sync event runs the same
 * pass at once. A slot that has run its duration adds whole units to the bag, then the script side
 * and the UI are told. When a bin reaches its limit, the server is asked to refresh that item.
 */
#include "client/crafting/ResProductionSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ProductionDataProxy.h"

namespace game {

using Events = GameEventType::ProductionEvent;

void ResProductionSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::GET_RES_PRODUCTIONLIST, this, &ResProductionSystem::GetResourceProductionList);
  events->AddListener(Events::UIREFRESH_UPDATEPRODUCTIONTIME, this,
                      &ResProductionSystem::UpdateProductionRefresh);
  events->AddListener(Events::SyncUpdateProductionData, this, &ResProductionSystem::UpdateProductionTime);
  events->AddListener(Events::UIREFRESH_PRODUCTIONREFRESHCOM, this,
                      &ResProductionSystem::OnResourceProductionRefreshCom);
}

void ResProductionSystem::OnExit() {
  BaseSystem::OnExit();
  if (productionTimerId > 0) GameTimer::inst()->RemoveTimer(productionTimerId);
  productionTimerId = -1;
}

void ResProductionSystem::GetResourceProductionList() { Send(Request_Resource_ProductionList()); }

void ResProductionSystem::UpdateProductionRefresh() {
  // An id above zero means the timer runs. A second one would overwrite the id, and OnExit could
  // then remove just one of them.
  if (productionTimerId > 0) return;
  productionTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { UpdateProductionTime(); });
  UpdateProductionTime();
}

void ResProductionSystem::UpdateProductionTime() {
  if (gameFacts.state() == kGameState::Login) return;
  ItemBagProxy* bag = ItemBagProxy::inst();
  for (auto& [id, production] : ProductionDataProxy::inst()->resSlotList) {
    auto item = bag->GetItem(id);
    // A duration of zero or less must be skipped here, since it is the divisor below.
    if (!item || !production->isActivate || production->duration <= 0 ||
        item->count >= production->countLimit)
      continue;
    if (production->lastCollectTime <= 0) production->Restart();
    if (production->time() < production->duration) continue;
    // Whole units are added: with a duration of 10 and time() at 25, floor(2.5) gives 2.
    double count = double(item->count) + std::floor(production->time() / production->duration);
    if (count >= production->countLimit) {
      // The server has the last word on a full bin.
      production->lastCollectTime = 0;
      // Cuts off the surplus: 98 plus 5 under a limit of 100 becomes 100. The zeroed
      // lastCollectTime makes the slot restart in the first pass that finds the count below the
      // limit again.
      count = production->countLimit;
      Send(Of(&Request_Resource_ProductionRefresh::itemId, id));
    } else {
      production->Restart();
    }
    bag->updateItemNum(id, int64_t(count));
    OnResourceProductionRefreshCom(id);
    Trigger(Events::RES_PRODUCTIONLIST_REFRESHUI, id);
  }
}

void ResProductionSystem::OnResourceProductionRefreshCom(int itemId) {
  Tell("ShopDesignUI_OnResourceProductionRefreshCom", itemId);
}

}  // namespace game
