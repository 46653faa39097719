/*
 * Scales a node by the smaller of two ratios: 500 x 400 in 1000 x 600 gets min(2, 1.5) = 1.5.
 */
#include "engine/ui/ScaleToFit.h"

namespace engine {

void ScaleToFit::LateUpdate() {
  const Node* parent = GetNode()->Parent();
  if (!parent || !parent->GetBox() || !GetNode()->GetBox()) return;
  Vec2 room = parent->GetBox()->Size(), size = GetNode()->GetBox()->Size();
  float scale = std::min(room.x / size.x, room.y / size.y);
  if (scale != GetNode()->Scale().x) GetNode()->SetScale(scale);
}

}  // namespace engine
