/*
 * Turns the world into pixels for each enabled camera. RecordFrame goes through the cameras in the
 * order in which they were enabled, and each one hands a single matrix to the active renderers on
 * its layers. The same matrix, inverted, leads a screen point back into the world.
 */
#include "engine/render/Camera.h"

namespace engine {

static Vec2 gScreen{1080, 1920};
Vec2 ScreenSize() { return gScreen; }
void SetScreenSize(Vec2 pixels) { gScreen = pixels; }

static std::vector<Camera*> gCameras;
const std::vector<Camera*>& Camera::Active() { return gCameras; }
void Camera::OnEnable() { gCameras.push_back(this); }
void Camera::OnDisable() { std::erase(gCameras, this); }

Camera* Camera::Main() {
  for (Camera* camera : gCameras)
    if (!camera->target && camera->layers & 1 << kWorldLayer) return camera;
  return nullptr;
}

Vec2 Camera::PixelSize() const {
  return target ? Vec2{float(target->Width()), float(target->Height())} : ScreenSize() * part.Size();
}

Affine Camera::ToScreen() const {
  Vec2 pixels = PixelSize();
  // Half the picture's height holds `size` units: 1920 pixels and size 5 give 1920 / 2 / 5 = 192
  // pixels a unit. The lower bound keeps size 0 from dividing by zero.
  float scale = pixelUnits ? 1 : pixels.y / 2 / std::max(size, 1e-6f);
  Vec2 middle = pixels / 2;
  if (!target) middle += ScreenSize() * part.Min();
  return Affine::From(Vec3(middle), {}, {scale, scale, 1}) * GetNode()->ToWorld().Inverse();
}

Vec3 Camera::ToWorld(Vec2 screen, float z) const {
  Affine back = ToScreen().Inverse();
  Vec3 point = back.Point(Vec3(screen));
  // Along the line of sight to the wanted depth.
  return back.az.z != 0 ? point + back.az * ((z - point.z) / back.az.z) : point;
}

void Camera::Record(DrawList& list) const {
  DrawContext context{list, ToScreen(), layers};
  for (Renderer* renderer : ActiveRenderers())
    if (layers >> renderer->GetNode()->Layer() & 1) renderer->Record(context);
}

void RecordFrame(DrawList& screen, const std::function<void(Camera&, DrawList&)>& drawTarget) {
  // One list serves all texture cameras in turn, so drawTarget must be done with it before it
  // returns.
  static DrawList own;
  for (Camera* camera : gCameras) {
    if (!camera->target) {
      camera->Record(screen);
      continue;
    }
    own.Clear();
    camera->Record(own);
    drawTarget(*camera, own);
  }
}

}  // namespace engine
