#pragma once
#include "engine/scene/Node.h"

namespace engine {

// On the topmost node of all windows: gives it the size of the screen in design units and scales it to fit.
class CanvasScaler : public Component {
 public:
  // The screen that windows are designed for; its sides change places where the screen lies on its side.
  Vec2 design{1080, 1920};
  // What always fits: 0 the width of the design, 1 its height, below 0 both; the other side shows more.
  float match = -1;

  void Awake() override { Fit(); }
  void Update() override { Fit(); }
  void Fit();
};

// The node of all windows, with its camera; made at the first call and kept when scenes change.
Node* UiRoot();

}  // namespace engine
