#pragma once
#include <algorithm>

#include "engine/render/Camera.h"

namespace engine {

// In pixels: a finger that stays nearer to where it came down taps, one that goes farther drags.
inline float DragDistance() {
  constexpr float kShare = 0.012f;  // of the screen's shorter side
  return kShare * std::min(ScreenSize().x, ScreenSize().y);
}

}  // namespace engine
