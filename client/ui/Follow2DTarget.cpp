/*
 * Each late update projects the target's world position plus offset onto the screen and from there
 * into the parent's space, where the plate is set.
 */
#include "client/ui/Follow2DTarget.h"

#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {

void Follow2DTarget::LateUpdate() {
  if (!target) return GetNode()->Destroy();
  Camera* camera = Camera::Main();
  if (!camera) return;
  Node* space = GetNode()->Parent();
  auto placeOf = [&](const Vec3& point) { return ScreenToLocal(space, camera->ToScreen(point)); };
  auto place = placeOf(target->WorldPosition() + offset);
  if (!place) return;
  if (topEdge > 0) {
    // It slips down a little, but does not cover what it stands over.
    constexpr float kFarthest = 40, kFade = 20;
    // At a slip of 40 the plate is still opaque, at 50 half faded, at 60 gone.
    float slip = std::max(0.0f, place->y - (space->GetBox()->Area().Top() - topEdge));
    GetNode()->GetOrAdd<CanvasGroup>()->SetAlpha(std::clamp(1 - (slip - kFarthest) / kFade, 0.0f, 1.0f));
    place->y -= slip;
  }
  GetNode()->SetPosition(Vec3(*place));
}

}  // namespace game
