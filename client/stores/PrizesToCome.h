#pragma once
#include <map>

#include "engine/base/Signal.h"

namespace game {

// What the player has got but not seen yet: a box still opens, the wheel still turns. Until then whatever counts his money
// leaves it out.
struct PrizesToCome {
  using Prizes = std::map<int, int64_t>;  // how much of each item
  // Who makes him see them.
  enum Place { kWheel, kStages, kBoxes, kPlaces };

  // Prizes come before the answer that says where they will be seen.
  static void Come(int itemId, int64_t count);
  // As many of those that have just come.
  static void Keep(Place place, int itemId, int64_t count);
  // As if they had just come.
  static void Release(Place place);
  // The answer has been read: nobody else keeps anything back.
  static void LetGo();
  // He has seen them all there.
  static void Collect(Place place);

  static int64_t Of(int itemId);
  static inline engine::Signal<const Prizes&> onSeen;
  static void Forget();
};

}  // namespace game
