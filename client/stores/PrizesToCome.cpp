#include "client/stores/PrizesToCome.h"

#include "client/core/EventController.h"

namespace game {
namespace {

PrizesToCome::Prizes& Waiting() {
  static PrizesToCome::Prizes waiting;
  return waiting;
}

}  // namespace

void PrizesToCome::Add(int itemId, int64_t count) { Waiting()[itemId] += count; }

int64_t PrizesToCome::Of(int itemId) {
  auto found = Waiting().find(itemId);
  return found == Waiting().end() ? 0 : found->second;
}

void PrizesToCome::Collect() {
  onSeen.Fire(std::exchange(Waiting(), {}));
  Trigger(GameEventType::BagEvent::BAG_DATA_UPDATE);
}

void PrizesToCome::Forget() { Waiting().clear(); }

}  // namespace game
