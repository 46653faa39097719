#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase { kBegan, kMoved, kStationary, kEnded, kCancelled };

// One finger on the screen; the mouse counts as finger 0. Positions in pixels from the lower left.
struct Touch {
  int finger = 0;
  TouchPhase phase = TouchPhase::kBegan;
  Vec2 position;
  Vec2 movement;  // since the last frame
  Vec2 start;
};

// What touches the screen in this frame.
class Touches {
 public:
  static const std::vector<Touch>& Now();
  static const Touch* Find(int finger);
  // The last place of any finger or of the mouse, touching or not.
  static Vec2 Pointer();
  // A finger came down in this frame, wherever.
  static bool PressBegan();

  // Reports of the window or of a driving script, in order. A finger that comes and goes within one frame is
  // seen in two.
  static void Report(int finger, TouchPhase phase, Vec2 position);
  static void Hover(Vec2 position);
  // Ends all touches: the window lost the focus.
  static void CancelAll();
  // Takes the reports into the next frame.
  static void Step();
};

}  // namespace engine
