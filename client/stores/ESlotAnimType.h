#pragma once

namespace game {

// What has happened to the slots of a strip.
enum class ESlotAnimType {
  Normal,   // others, or another order: the strip goes back to its start
  Refresh,  // they only look different
  MakeEnd,  // one has gone, and the others close the gap
  JustAnim,
  Draging,
  max
};

}  // namespace game
