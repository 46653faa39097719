#pragma once
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// A shape by which an object of the world can be found at a point.
class Collider : public Component {
 public:
  // In the node's own space. Fewer than three points: the rectangle counts.
  std::vector<Vec2> polygon;
  Rect area{-0.5f, -0.5f, 1, 1};
  // Of several at one depth the greater one is nearer.
  int order = 0;

  void OnEnable() override;
  void OnDisable() override;
  bool Contains(Vec2 world) const;

  // All at a point of the world on these node layers, the nearest first: smaller depth, then greater order,
  // then later in the tree.
  static std::vector<Collider*> At(Vec2 world, int layers = -1);
};

}  // namespace engine
