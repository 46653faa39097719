#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Keeps a plate in the space of windows over something of the world, and ends with it.
class Follow2DTarget : public Component {
 public:
  Ref<Node> target;
  Vec3 offset;        // in the world
  float topEdge = 0;  // design units that it leaves free above: there lies the top bar
  void Start() override { LateUpdate(); }
  void LateUpdate() override;
};

}  // namespace game
