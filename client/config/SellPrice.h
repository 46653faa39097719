#pragma once
#include <cmath>
#include <functional>
#include <optional>

namespace game {

// What adds to the price of a piece.
struct SellBonuses {
  std::optional<float>
      drawing;  // the factor of its milestones; none for a drawing that the player does not have
  float subType = 0, allTypes = 0;  // of decorations, as fractions
  float buff = 0, luxury = 0;       // percents of all the others together
};

// What one piece sells for, here and on the server.
inline int SellPrice(int basePrice, const SellBonuses& bonuses) {
  float base = float(basePrice);
  int price = basePrice + int(std::ceil(bonuses.subType * base)) + int(std::ceil(bonuses.allTypes * base));
  // Halves go to the even number.
  if (bonuses.drawing) price += int(std::nearbyint((*bonuses.drawing - 1) * base));
  price += int(std::ceil(bonuses.buff / 100 * float(price)));
  if (bonuses.drawing) price += int(std::ceil(bonuses.luxury / 100 * float(price)));
  return price;
}

// The energy of a deal while a buff adds so many percent.
inline int DealEnergy(int energy, float buff) { return energy + int(std::ceil(buff / 100 * float(energy))); }

// What prices and expeditions have to know of stores that set it here, as in GameFacts.
struct PriceFacts {
  // What a running buff of the whole shop adds, in percent; by GlobalBuffType.
  std::function<float(int type)> globalBuff = [](int) { return 0.0f; };
  // The same for what the player's union has running; by kind of science.
  std::function<float(int type)> unionBuff = [](int) { return 0.0f; };
};
inline PriceFacts priceFacts;

}  // namespace game
