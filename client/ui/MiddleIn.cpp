/*
 * Converts places of widgets and of world objects into the space of one node, and aims a pointing
 * hand. Targets below the FGUI node are measured directly; others go from their own space to the
 * world, through the main camera to the screen, and from there into the node.
 */
#include "client/ui/MiddleIn.h"

#include "client/ui/FGUI.h"
#include "engine/render/Camera.h"
#include "engine/scene/Box.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Widget.h"

namespace game {

bool IsInWindow(const Node* target) { return target->IsBelow(FGUI::inst()->GetNode()); }

// Where a point of something in the world is seen.
static Vec2 SeenIn(const Node* space, const Node* target, Vec2 point) {
  Camera* camera = Camera::Main();
  auto place =
      camera ? ScreenToLocal(space, camera->ToScreen(target->ToWorld().Point(Vec3(point)))) : std::nullopt;
  // Without a main camera, or when the conversion yields nothing, the result is (0, 0).
  return place.value_or(Vec2());
}

Vec2 MiddleIn(const Node* space, const Node* target) {
  if (IsInWindow(target)) return AreaIn(space, target).Center();
  return SeenIn(space, target, target->GetBox() ? target->GetBox()->Area().Center() : Vec2());
}

Rect TouchedIn(const Node* space, const Node* target) {
  if (IsInWindow(target)) return AreaIn(space, target);
  const auto* shape = target->Get<Collider>();
  Rect area = shape ? shape->area : Rect{};
  // Without a Collider both corners are the same point, so the area has no size.
  Vec2 from = SeenIn(space, target, area.Min()), to = SeenIn(space, target, area.Max());
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void PointAt(Node* hand, const Node* target, Vec2 place, float angle) {
  constexpr float kHand = 500, kUpsideDown = 180, kAside = 40, kTouches = 10, kFarthest = 240;
  // A widget 100 high gives 100 / 2 - 10 = 40; no target, or one in the world, gives 0.
  float reach = target && IsInWindow(target) ? AreaIn(hand->Parent(), target).h / 2 - kTouches : 0;
  reach = std::clamp(reach, 0.0f, kFarthest);
  bool hasRoom = place.y - reach - hand->Parent()->GetBox()->Area().y > kHand;
  hand->SetPosition(Vec3(place));
  // From above it comes aslant, so that it does not lie on the button there. Its tip touches the middle of the edge.
  float turned = angle + (hasRoom ? 0 : kUpsideDown + (place.x > 0 ? kAside : -kAside));
  hand->SetAngles({0, 0, turned});
  Vec3 tip{reach * std::sin(Radians(turned)), reach * std::cos(Radians(turned)), 0};
  // The arm turns with the hand, so tip is the upward offset (0, reach) turned back by that angle:
  // reach 40 at 220 degrees gives about (-26, -31).
  hand->Find("arm")->SetPosition(hasRoom ? Vec3{0, -reach, 0} : tip);
}

}  // namespace game
