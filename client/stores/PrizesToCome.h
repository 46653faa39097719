#pragma once
#include <cstdint>

namespace game {

// What the player has won but not seen yet: a box still opens, the wheel still turns. Until then whatever counts his
// money leaves it out.
struct PrizesToCome {
  static void Add(int itemId, int64_t count);
  static int64_t Of(int itemId);
  // He has seen them all: the money flies to where it is counted.
  static void Collect();
  static void Forget();
};

}  // namespace game
