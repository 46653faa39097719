/*
 * Finds the enabled colliders under a point of the world. Contains brings the point into the
 * node's own space, so the shape needs no update when the node moves or turns, and At sorts the
 * hits for picking.
 */
#include "engine/scene/Collider.h"

#include <algorithm>

namespace engine {

static std::vector<Collider*> gColliders;

void Collider::OnEnable() { gColliders.push_back(this); }
void Collider::OnDisable() { std::erase(gColliders, this); }

bool Collider::Contains(Vec2 world) const {
  Vec2 point = GetNode()->FromWorld({world.x, world.y, GetNode()->WorldPosition().z}).xy();
  if (polygon.size() < 3) return area.Contains(point);
  bool inside = false;
  for (size_t i = 0, last = polygon.size() - 1; i < polygon.size(); last = i++) {
    Vec2 a = polygon[i], b = polygon[last];
    // Counts the edges crossed to the right of the point; an odd number means inside. The first
    // test leaves out level edges, so the division never meets zero.
    if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
      inside = !inside;
  }
  return inside;
}

std::vector<Collider*> Collider::At(Vec2 world, int layers) {
  std::vector<Collider*> found;
  for (Collider* collider : gColliders)
    if (layers >> collider->GetNode()->Layer() & 1 && collider->Contains(world)) found.push_back(collider);
  std::ranges::sort(found, [](Collider* a, Collider* b) {
    float za = a->GetNode()->WorldPosition().z, zb = b->GetNode()->WorldPosition().z;
    if (za != zb) return za < zb;
    return a->order != b->order ? a->order > b->order : a->GetNode()->TreeOrder() > b->GetNode()->TreeOrder();
  });
  return found;
}

}  // namespace engine
