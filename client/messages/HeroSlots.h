#pragma once
#include <array>

#include "client/messages/HeroRecords.h"

namespace game {

// What a hero does.
enum class ERoleState { Idle, Resting, Fighting, CantFight };
// What heroes and their pieces are paid with; gold and gems by their item ids.
enum class EGoldOrGem { None, Item1, Gold = 10001, Gem };

// The slots of a hero or a recruit: slot 1 stands first.
template <class Hero>
auto SlotsOf(Hero& hero) {
  return std::array{&hero.equip1, &hero.equip2, &hero.equip3, &hero.equip4, &hero.equip5, &hero.equip6};
}
// What he wears, by equipment ids.
template <class Hero>
std::vector<int> WornBy(const Hero& hero) {
  std::vector<int> worn;
  for (const HeroEquip* slot : SlotsOf(hero))
    if (slot->equipId > 0) worn.push_back(slot->equipId);
  return worn;
}
// What of it his portrait shows: the second and the third slot.
template <class Hero>
std::vector<int> WornInPortrait(const Hero& hero) {
  std::vector<int> worn{hero.equip2.equipId, hero.equip3.equipId};
  std::erase(worn, 0);
  return worn;
}

}  // namespace game
