#include "client/ui/Follow2DTarget.h"

#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {

void Follow2DTarget::LateUpdate() {
  if (!target) return GetNode()->Destroy();
  Camera* camera = Camera::Main();
  if (!camera) return;
  if (auto place = ScreenToLocal(GetNode()->Parent(), camera->ToScreen(target->WorldPosition() + offset)))
    GetNode()->SetPosition(Vec3(*place));
}

}  // namespace game
