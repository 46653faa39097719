#pragma once
#include "engine/render/Renderer.h"
#include "engine/ui/Pointer.h"

namespace engine {

// A part of a window that is drawn into its node's rectangle, in the layer and order of its canvas.
class Widget : public Renderer {
 public:
  // Fingers meet it; otherwise they go through.
  bool touchable = true;

  DrawPlace Place() const override;
  Rect Area() const;
  // Whether a point in the node's own space counts as on it.
  virtual bool Hit(Vec2 point) const { return Area().Contains(point); }
};

// From a screen point to the space of a node in a window; none when it is seen edge-on or by no camera.
std::optional<Vec2> ScreenToLocal(const Node* node, Vec2 screen);
Vec2 LocalToScreen(const Node* node, Vec2 point);
// The rectangle of a node on the screen.
Rect ScreenArea(const Node* node);
// One node's rectangle in another one's space.
Rect AreaIn(const Node* space, const Node* node);

}  // namespace engine
