#pragma once
#include "client/config/ExploreConfig.h"

namespace game {

// The ruins are houses that heroes free one after another, in a party of five.
constexpr int kRuinsHouses = 7, kRuinsParty = 5;

// Who has settled in a house: the boss of the area after it, as strong as he ever is. Null for a house that there is not.
inline const ExploreInstanceConfigData* JourneyOfHouse(
    const std::vector<const ExploreInstanceConfigData*>& journeys, int house) {
  const ExploreInstanceConfigData* hardest = nullptr;
  for (const ExploreInstanceConfigData* one : journeys)
    if (house >= 1 && house <= kRuinsHouses && one->isBoss() && one->instance_group == house + 1 &&
        (!hardest || one->difficulty > hardest->difficulty))
      hardest = one;
  return hardest;
}

}  // namespace game
