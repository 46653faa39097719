#pragma once
#include "engine/render/Renderer.h"

namespace engine {

// A picture in the world.
class SpriteRenderer : public Renderer {
 public:
  std::shared_ptr<const Sprite> sprite;
  bool flipX = false, flipY = false;
  // In world units; 0 keeps the sprite's own size. Sliced sprites keep their edges.
  Vec2 size;
  // A pass of its own (shine, glow ...).
  std::shared_ptr<Material> material;

  void Draw(const DrawContext& context, const Brush& brush) override;
  // What it covers, in the node's own coordinates.
  Rect Area() const;
};

// A line through points of the world, or of the node's own space.
class LineRenderer : public Renderer {
 public:
  std::vector<Vec3> points;
  float width = 0.05f;
  Color endColor;
  bool inWorld = true;

  void Draw(const DrawContext& context, const Brush& brush) override;
};

}  // namespace engine
