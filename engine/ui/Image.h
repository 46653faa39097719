#pragma once
#include "engine/ui/Widget.h"

namespace engine {

enum class FillWay { kNone, kRight, kUp, kRing };

// A picture that fills its rectangle. One with edges (see Sprite) keeps them when it is stretched; without a
// sprite it is a plain area of its colour.
class Image : public Widget {
 public:
  std::shared_ptr<const Sprite> sprite;
  // Repeats the picture at its own size in place of stretching it.
  bool tiled = false;
  // Keeps the picture's proportions inside the rectangle.
  bool keepShape = false;
  // Shows only this share of the picture, growing to the right, upwards or clockwise from the top.
  FillWay fillWay = FillWay::kNone;
  float fill = 1;
  // Mirrors the picture.
  bool flipX = false, flipY = false;
  // A pass of its own (shine, glow ...).
  std::shared_ptr<Material> material;

  void Draw(const DrawContext& context, const Brush& brush) override;
  // By name; see FindSprite.
  void SetSprite(const std::string& name);
  // Gives the rectangle the picture's own size.
  void SetNativeSize();
};

// Takes touches without being seen: enlarges small buttons, blocks what lies behind a window.
class TouchArea : public Widget {
 public:
  void Draw(const DrawContext&, const Brush&) override {}
};

}  // namespace engine
