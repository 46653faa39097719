#pragma once
#include "engine/base/Clock.h"

namespace game {

// When a button began to ask whether the player means it. A press as soon after that as in a double tap is no answer yet.
class Asked {
 public:
  void Ask() { time_ = engine::Clock::Now(); }
  bool IsUnread() const { return engine::Clock::Now() < time_ + kDoubleTap; }

 private:
  static constexpr double kDoubleTap = 0.25;
  double time_ = -kDoubleTap;
};

}  // namespace game
