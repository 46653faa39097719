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
    // It slips down as long as what it stands over is seen, and goes with it.
    float highest = space->GetBox()->Area().Top() - topEdge;
    auto foot = placeOf(target->WorldPosition());
    GetNode()->GetOrAdd<CanvasGroup>()->SetAlpha(foot && foot->y < highest ? 1 : 0);
    place->y = std::min(place->y, highest);
  }
  GetNode()->SetPosition(Vec3(*place));
}

}  // namespace game
