/*
 * Sorts widgets by their canvas and carries points and rectangles between nodes and the screen,
 * the latter through the first fitting camera that CameraOf finds; without one the answer is none
 * or zeros.
 */
#include "engine/ui/Widget.h"

#include "engine/render/Camera.h"

namespace engine {

DrawPlace Widget::Place() const {
  const ScopeState& scope = Scope::Of(GetNode());
  if (!scope.hasCanvas) return Renderer::Place();
  return {scope.layer, scope.order, GetNode()->WorldPosition().z, GetNode()->TreeOrder()};
}

Rect Widget::Area() const { return GetNode()->GetBox() ? GetNode()->GetBox()->Area() : Rect{}; }

// Cameras that draw into a target of their own are passed over, as their picture is not the
// screen. A node on layer 5 needs bit 5 of `layers`.
static Camera* CameraOf(const Node* node) {
  for (Camera* camera : Camera::Active())
    if (!camera->target && camera->layers >> node->Layer() & 1) return camera;
  return nullptr;
}

std::optional<Vec2> ScreenToLocal(const Node* node, Vec2 screen) {
  Camera* camera = CameraOf(node);
  if (!camera) return std::nullopt;
  // Of the whole way to the screen only the two flat axes matter.
  Affine way = camera->ToScreen() * node->ToWorld();
  float size = way.ax.x * way.ay.y - way.ay.x * way.ax.y;
  if (std::abs(size) < 1e-9f) return std::nullopt;
  Vec2 d = screen - way.origin.xy();
  // Cramer's rule: with both axes doubled `size` is 4, and a `d` of (10, 6) gives (20 / 4, 12 / 4)
  // = (5, 3).
  return Vec2{(d.x * way.ay.y - d.y * way.ay.x) / size, (d.y * way.ax.x - d.x * way.ax.y) / size};
}

Vec2 LocalToScreen(const Node* node, Vec2 point) {
  Camera* camera = CameraOf(node);
  return camera ? camera->ToScreen(node->ToWorld().Point(Vec3(point))) : Vec2{};
}

Rect ScreenArea(const Node* node) {
  Camera* camera = CameraOf(node);
  Rect area = node->GetBox() ? node->GetBox()->Area() : Rect{};
  return camera ? Bounds(camera->ToScreen() * node->ToWorld(), area) : Rect{};
}

Rect AreaIn(const Node* space, const Node* node) {
  Rect area = node->GetBox() ? node->GetBox()->Area() : Rect{};
  return Bounds(space->ToWorld().Inverse() * node->ToWorld(), area);
}

}  // namespace engine
