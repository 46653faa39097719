/*
 * Keeps for each material how it grows, how much its bins hold and when the union sells it again.
 * The amounts themselves go to ItemBagProxy. Each of the three replies stores the amount first,
 * then the production through Take, and only then tells the screens, so that they never draw a new
 * limit beside an old amount.
 */
#include "client/stores/ProductionDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/UnionConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/stores/ItemBagProxy.h"

namespace game {

using ProductionEvents = GameEventType::ProductionEvent;

static double Now() { return GameTimer::inst()->serverNow(); }

// ---- ResourceProduction

double ResourceProduction::time() const { return lastCollectTime > 0 ? Now() - lastCollectTime : 0; }
void ResourceProduction::Restart() { lastCollectTime = Now(); }

// The fraction is cut off: with 2.5 seconds left this gives 2, and during the first second after
// the end it is still 0.
int ResourceProduction::unionBuyCountdownTime() const { return int(_nextUnionBuyDateTime - Now()); }
// The server tells a span, but a moment is stored, so the countdown runs by itself without further
// replies.
void ResourceProduction::SetUnionBuyCountdownTime(int seconds) { _nextUnionBuyDateTime = Now() + seconds; }

// Refills when it is read, not by a timer, which is why it is not const. With none left and the
// waiting time over, the count becomes buy_times of the item's row; without a row it stays as it
// is.
int ResourceProduction::unionCanBuyTimes() {
  if (_unionCanBuyTimes < 1 && _nextUnionBuyDateTime < Now())
    if (auto* row = UnionResourceConfigManager::inst()->GetConfig(resItemId))
      _unionCanBuyTimes = row->buy_times;
  return _unionCanBuyTimes;
}

// ---- ProductionDataProxy

void ProductionDataProxy::Init() {
  Clear();
  // Gives the amount and the limit as a pair, or nothing for an item that does not grow here, so a
  // caller can tell that from a limit of 0. It looks the proxy up at each call and holds no
  // pointer to it.
  gameFacts.stock = [](int itemId) -> std::optional<std::pair<int64_t, int64_t>> {
    Production production = inst()->GetResProduction(itemId);
    if (!production) return std::nullopt;
    return std::pair(ItemBagProxy::inst()->resItemCount(itemId), int64_t(production->countLimit));
  };
  OnReply(this, &ProductionDataProxy::GetResourceProductionList);
  OnReply(this, &ProductionDataProxy::GetResourceProductionRefresh);
  OnReply(this, &ProductionDataProxy::GetResourceProductionChange);
}

void ProductionDataProxy::Clear() { resSlotList.clear(); }

ProductionDataProxy::Production ProductionDataProxy::GetResProduction(int itemId) const {
  auto found = resSlotList.find(itemId);
  return found == resSlotList.end() ? nullptr : found->second;
}

int ProductionDataProxy::GetResCountLimit(int resid) const {
  Production production = GetResProduction(resid);
  // 0 stands both for an unknown item and for bins that hold nothing.
  return production ? int(production->countLimit) : 0;
}

void ProductionDataProxy::updateProduction(int itemId, double lastCollectTime, double nextCollectTime,
                                           int collectTime, int limit, int unionBuyCountdownTime,
                                           int unionCanBuyTimes) {
  // A known material is changed in place: pointers handed out by GetResProduction stay current,
  // and isActivate, which no reply sets, keeps its value.
  Production& production = resSlotList[itemId];
  if (!production) production = std::make_shared<ResourceProduction>();
  production->resItemId = itemId;
  production->lastCollectTime = lastCollectTime;
  production->nextCollectTime = nextCollectTime;
  production->duration = collectTime;
  production->countLimit = limit;
  production->SetUnionBuyCountdownTime(unionBuyCountdownTime);
  production->SetUnionCanBuyTimes(unionCanBuyTimes);
}

void ProductionDataProxy::Take(const OneProduction& record) {
  // lastBuyTime is used as the seconds until the union sells again, and dailyBuyLimit as the
  // number of purchases left.
  updateProduction(record.itemId, record.lastCollectTime, record.nextCollectTime, record.collectSpeedTime,
                   record.countLimit, record.lastBuyTime, record.dailyBuyLimit);
  Trigger(GameEventType::FurnitureDisplayEvent::ResBoxDisPlay_ReShow);
}

void ProductionDataProxy::GetResourceProductionList(const Reply<Response_Resource_ProductionList>& reply) {
  if (reply->errorCode) return;
  for (const OneProduction& record : reply->productionList) {
    ItemBagProxy::inst()->SetServerCount(record.itemId, record.count);
    Take(record);
    Trigger(ProductionEvents::RES_PRODUCTIONLIST_REFRESHUI, record.itemId);
  }
  Trigger(ProductionEvents::UIREFRESH_UPDATEPRODUCTIONTIME);
}

void ProductionDataProxy::GetResourceProductionRefresh(
    const Reply<Response_Resource_ProductionRefresh>& reply) {
  if (reply->errorCode) return;
  // The amount comes from the resource part of this reply and the growth from the production part,
  // and each of the last two events carries the id of its own part.
  ItemBagProxy::inst()->SetServerCount(reply->resource.itemId, reply->resource.count);
  Take(reply->production);
  Trigger(ProductionEvents::RES_PRODUCTIONLIST_REFRESHUI, reply->resource.itemId);
  Trigger(ProductionEvents::UIREFRESH_PRODUCTIONREFRESHCOM, reply->production.itemId);
}

void ProductionDataProxy::GetResourceProductionChange(
    const Reply<Response_Resource_ProductionChange>& reply) {
  if (reply->errorCode) return;
  ItemBagProxy::inst()->SetServerCount(reply->production.itemId, reply->production.count);
  Take(reply->production);
  Trigger(ProductionEvents::RES_PRODUCTIONLIST_REFRESHUI, reply->production.itemId);
}

}  // namespace game
