#pragma once
#include "client/Client.h"
#include "engine/base/Clock.h"

namespace game {

// When somebody may look for a way: as soon as he wants one, and after a failure four times a second. Where many want one
// at the same time, each frame serves some of them.
class WayTurn {
 public:
  // He wants a new one.
  void Restart() { pause_ = 0; }
  // Asked once a frame; who hears yes looks for his way.
  bool HasCome() {
    pause_ -= Clock::Delta();
    if (pause_ > 0) return false;
    if (frame_ != Clock::Frame()) frame_ = Clock::Frame(), served_ = 0;
    if (served_ >= kInOneFrame) return false;
    ++served_;
    pause_ = kAgain;
    return true;
  }

 private:
  static constexpr int kInOneFrame = 4;
  static constexpr float kAgain = 0.25f;
  static inline int64_t frame_ = -1;
  static inline int served_ = 0;

  float pause_ = 0;
};

}  // namespace game
