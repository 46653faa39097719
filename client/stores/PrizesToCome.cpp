/*
 * Moves prizes from one pile of those just come to a pile for each place, so that Of can tell what
 * is still kept back. Keep must run before LetGo, which empties the first pile and reports it as
 * seen.
 */
#include "client/stores/PrizesToCome.h"

#include <array>

namespace game {
namespace {

PrizesToCome::Prizes justCome;
std::array<PrizesToCome::Prizes, PrizesToCome::kPlaces> keptPrizes;

}  // namespace

void PrizesToCome::Come(int itemId, int64_t count) {
  if (count > 0) justCome[itemId] += count;
}

void PrizesToCome::Keep(Place place, int itemId, int64_t count) {
  auto found = justCome.find(itemId);
  if (found == justCome.end() || count < 1) return;
  // No more than has come: if 5 came and 8 are asked for, 5 are kept and the entry goes.
  count = std::min(count, found->second);
  keptPrizes[place][itemId] += count;
  if (!(found->second -= count)) justCome.erase(found);
}

void PrizesToCome::Release(Place place) {
  for (auto& [itemId, count] : std::exchange(keptPrizes[place], {})) Come(itemId, count);
}

void PrizesToCome::LetGo() {
  // The pile is emptied before the listeners run, so a prize that comes meanwhile starts a new
  // one.
  if (!justCome.empty()) onSeen.Fire(std::exchange(justCome, {}));
}

void PrizesToCome::Collect(Place place) {
  Release(place);
  LetGo();
}

int64_t PrizesToCome::Of(int itemId) {
  int64_t sum = 0;
  for (const Prizes& prizes : keptPrizes)
    if (auto found = prizes.find(itemId); found != prizes.end()) sum += found->second;
  return sum;
}

void PrizesToCome::Forget() {
  justCome.clear();
  keptPrizes = {};
}

}  // namespace game
