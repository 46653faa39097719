#include "client/stores/PrizesToCome.h"

#include <array>

namespace game {
namespace {

PrizesToCome::Prizes justCome, foreseen;
std::array<PrizesToCome::Prizes, PrizesToCome::kPlaces> keptPrizes;

void MovePrizes(PrizesToCome::Prizes& from, PrizesToCome::Prizes& to, int itemId, int64_t count) {
  auto found = from.find(itemId);
  if (found == from.end() || count < 1) return;
  count = std::min(count, found->second);
  to[itemId] += count;
  if (!(found->second -= count)) from.erase(found);
}

}  // namespace

void PrizesToCome::Come(int itemId, int64_t count) {
  if (count > 0) justCome[itemId] += count;
}

void PrizesToCome::Keep(Place place, int itemId, int64_t count) {
  MovePrizes(justCome, keptPrizes[place], itemId, count);
}

void PrizesToCome::Release(Place place) {
  for (auto& [itemId, count] : std::exchange(keptPrizes[place], {})) Come(itemId, count);
}

void PrizesToCome::Release(Place place, int itemId, int64_t count) {
  MovePrizes(keptPrizes[place], justCome, itemId, count);
}

void PrizesToCome::LetGo() {
  if (!justCome.empty()) onSeen.Fire(std::exchange(justCome, {}));
}

void PrizesToCome::Collect(Place place) {
  Release(place);
  LetGo();
}

void PrizesToCome::Foresee(int itemId, int64_t count) {
  int64_t before = std::exchange(foreseen[itemId], count);
  Prizes seen;
  MovePrizes(justCome, seen, itemId, before - count);
}

int64_t PrizesToCome::Foreseen(int itemId) {
  auto found = foreseen.find(itemId);
  return found == foreseen.end() ? 0 : found->second;
}

int64_t PrizesToCome::Of(int itemId) {
  int64_t sum = -Foreseen(itemId);
  for (const Prizes& prizes : keptPrizes)
    if (auto found = prizes.find(itemId); found != prizes.end()) sum += found->second;
  return sum;
}

void PrizesToCome::Forget() {
  justCome.clear();
  foreseen.clear();
  keptPrizes = {};
}

}  // namespace game
