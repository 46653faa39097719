#pragma once
#include <cmath>

#include "client/config/HeroAttributes.h"

namespace game {

// What a hero has been given so far, and what it is worth in items.
struct HeroGrowth {
  int profession = 0, aptitude = 0, level = 0, exp = 0;
  int hpAdd = 0, atkAdd = 0, defAdd = 0;  // gene items
};
struct HeroFireReturnData {
  const itemConfig* item = nullptr;
  int64_t count = 0;
};

// So much experience in cards, the largest first; what is left below the smallest is lost.
std::vector<HeroFireReturnData> CardsFor(int64_t experience, const HeroTables& tables = ClientHeroTables());
// What comes back when he is dismissed: his experience as cards, the materials of his professions and his gene items.
std::vector<HeroFireReturnData> ReturnsOf(const HeroGrowth& hero,
                                          const HeroTables& tables = ClientHeroTables());

// What a broken piece costs to repair, with so many per cent less for a VIP.
inline int RepairGold(int price, int percentLess) {
  return percentLess > 0 ? int(std::ceil((1 - float(percentLess) / 100) * float(price))) : price;
}

}  // namespace game
