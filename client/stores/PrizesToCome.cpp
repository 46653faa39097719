#include "client/stores/PrizesToCome.h"

#include <map>

#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/stores/ItemBagProxy.h"

namespace game {
namespace {

std::map<int, int64_t>& Waiting() {
  static std::map<int, int64_t> waiting;
  return waiting;
}

}  // namespace

void PrizesToCome::Add(int itemId, int64_t count) { Waiting()[itemId] += count; }

int64_t PrizesToCome::Of(int itemId) {
  auto found = Waiting().find(itemId);
  return found == Waiting().end() ? 0 : found->second;
}

void PrizesToCome::Collect() {
  auto seen = std::exchange(Waiting(), {});
  auto fly = [&](std::string_view event, int itemId) {
    int64_t now = ItemBagProxy::inst()->resItemCount(itemId), won = seen[itemId];
    if (won > 0) Trigger(event, won, now - won, now);
  };
  fly(GameEventType::GOLD_FLY, StaticConstants::glodID);
  fly(GameEventType::ENERGY_FLY, StaticConstants::energyID);
  if (int64_t gems = seen[StaticConstants::gemID]) {
    int64_t now = ItemBagProxy::inst()->resItemCount(StaticConstants::gemID);
    Trigger(GameEventType::ItemChangeEvent::GEMNUM_ADD, now - gems, now);
  }
  Trigger(GameEventType::BagEvent::BAG_DATA_UPDATE);
}

void PrizesToCome::Forget() { Waiting().clear(); }

}  // namespace game
