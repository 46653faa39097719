#include "client/ui/MiddleIn.h"

#include "client/ui/FGUI.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {

bool IsInWindow(const Node* target) { return target->IsBelow(FGUI::inst()->GetNode()); }

Vec2 MiddleIn(const Node* space, const Node* target) {
  if (IsInWindow(target)) return AreaIn(space, target).Center();
  Camera* camera = Camera::Main();
  auto place = camera ? ScreenToLocal(space, camera->ToScreen(target->WorldPosition())) : std::nullopt;
  return place.value_or(Vec2());
}

}  // namespace game
