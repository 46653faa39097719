#pragma once
#include <map>

#include "engine/base/Signal.h"

namespace game {

// What the player has won but not seen yet: a box still opens, the wheel still turns. Until then whatever counts his
// money leaves it out.
struct PrizesToCome {
  using Prizes = std::map<int, int64_t>;  // how much of each item

  static void Add(int itemId, int64_t count);
  static int64_t Of(int itemId);
  // He has seen them all.
  static void Collect();
  static inline engine::Signal<const Prizes&> onSeen;
  static void Forget();
};

}  // namespace game
