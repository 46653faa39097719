#pragma once
#include "engine/base/Math.h"

namespace engine {

class Node;

// The rectangle of a node in a window. Its place and size follow the parent's rectangle: the anchors are two
// points in that (0 to 1), `position` leads from the anchors to the pivot, and `sizeDelta` is added to the
// distance of the anchors.
class Box {
 public:
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot);
  Vec2 Position() const { return position_; }
  void SetPosition(Vec2 position);
  Vec2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vec2 delta);

  // As measured, with the parent's size taken in.
  Vec2 Size() const;
  // Keeps the anchors and changes the delta.
  void SetSize(Vec2 size);
  // In the node's own coordinates: the pivot lies at (0, 0).
  Rect Area() const;
  // Fills the parent's rectangle but for these distances from its edges.
  void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);

 private:
  friend class Node;
  explicit Box(Node* node) : node_(node) {}
  // From the parent's origin to the point that `position` starts at.
  Vec2 AnchorPoint() const;
  void Changed(bool size);

  Node* node_;
  Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, position_, sizeDelta_{100, 100};
};

}  // namespace engine
