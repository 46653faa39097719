#pragma once
#include <memory>

#include "engine/render/Renderer.h"

namespace engine {

// The size of the whole picture in pixels; set by the app when the screen turns.
Vec2 ScreenSize();
void SetScreenSize(Vec2 pixels);

// Looks at the world along z without perspective. Its node's place is the middle of what it sees.
class Camera : public Component {
 public:
  // World units from the middle to the upper edge.
  float size = 5;
  // One world unit is one pixel, whatever the size of the screen.
  bool pixelUnits = false;
  // The node layers it sees, a bit for each.
  int layers = ~(1 << kUiLayer);
  // The part of the screen that it fills, 0 to 1.
  Rect part{0, 0, 1, 1};
  // Draws into this texture in place of the screen.
  std::shared_ptr<Texture> target;
  Color background{0, 0, 0, 0};

  void OnEnable() override;
  void OnDisable() override;

  // From world to pixels, the lower left of the screen (or texture) being (0, 0).
  Affine ToScreen() const;
  Vec2 ToScreen(const Vec3& world) const { return ToScreen().Point(world).xy(); }
  // The point of the world below a screen point, at this depth.
  Vec3 ToWorld(Vec2 screen, float z = 0) const;
  Vec2 PixelSize() const;
  // Adds all that it sees.
  void Record(DrawList& list) const;

  // The first active one that draws the world to the screen, or null.
  static Camera* Main();
  static const std::vector<Camera*>& Active();
};

// Records everything that the cameras see: into `screen` what goes to the screen; each camera with a texture
// of its own is handed to `drawTarget` with a list of its own.
void RecordFrame(DrawList& screen, const std::function<void(Camera&, DrawList&)>& drawTarget);

}  // namespace engine
