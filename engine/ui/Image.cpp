/*
 * Draws a sprite or a plain area as quads: Draw fits the rectangle, mirrors the transform, then
 * picks by fill way the function that adds the quads. Tiling and sliced edges count when no fill
 * way is set, and tiling goes before slicing.
 */
#include "engine/ui/Image.h"

#include "engine/assets/Sprites.h"
#include "engine/graphics/SpriteQuads.h"

namespace engine {

void Image::SetSprite(const std::string& name) { sprite = FindSprite(name); }

void Image::SetNativeSize() {
  if (sprite && GetNode()->GetBox()) GetNode()->GetBox()->SetSize(sprite->size);
}

void Image::Draw(const DrawContext& context, const Brush& brush) {
  Picture picture{sprite.get(), context.toScreen * GetNode()->ToWorld(), Area(), 1, material};
  Rect& area = picture.area;
  if (keepShape && sprite && sprite->size.x > 0 && sprite->size.y > 0) {
    // A sprite of 50 by 50 in an area of 200 by 100 gets scale 2 and stands 50 from the left.
    float scale = std::min(area.w / sprite->size.x, area.h / sprite->size.y);
    Vec2 fitting = sprite->size * scale;
    area = {area.x + (area.w - fitting.x) / 2, area.y + (area.h - fitting.y) / 2, fitting.x, fitting.y};
  }
  // Maps p to 2 * middle - p: with the middle at 50, 20 lands at 80.
  auto mirror = [&](Vec3& axis, float middle) {
    picture.toScreen.origin = picture.toScreen.origin + axis * (2 * middle);
    axis = axis * -1.0f;
  };
  if (flipX) mirror(picture.toScreen.ax, area.Center().x);
  if (flipY) mirror(picture.toScreen.ay, area.Center().y);

  // Taken before a quad is added, so that DrawOutline can tell this picture's quads from earlier
  // ones.
  size_t mark = context.list.Count();
  float share = std::clamp(fill, 0.0f, 1.0f);
  switch (fillWay) {
    case FillWay::kRight:
      AddFilledRight(context.list, brush, picture, share);
      break;
    case FillWay::kUp:
      AddFilledUp(context.list, brush, picture, share);
      break;
    case FillWay::kRing:
      AddFilledRound(context.list, brush, picture, share);
      break;
    case FillWay::kNone:
      tiled                          ? AddTiled(context.list, brush, picture)
      : sprite && sprite->IsSliced() ? AddSliced(context.list, brush, picture)
                                     : AddStretched(context.list, brush, picture);
  }
  DrawOutline(context, mark);
}

}  // namespace engine
