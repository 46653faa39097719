/*
 * Draws sprites and lines by bringing their shape into screen pixels and handing it to the quad
 * helpers. A sprite's outline comes last, around what was added to the list since the mark.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/graphics/SpriteQuads.h"

namespace engine {

Rect SpriteRenderer::Area() const {
  if (!sprite) return {};
  Vec2 full = sprite->size / sprite->pixelsPerUnit;
  // Each axis counts by itself: a sprite of 100 by 50 pixels at 100 pixels per unit with size {2,
  // 0} covers 2 by 0.5.
  if (size.x > 0) full.x = size.x;
  if (size.y > 0) full.y = size.y;
  return {-full.x * sprite->pivot.x, -full.y * sprite->pivot.y, full.x, full.y};
}

void SpriteRenderer::Draw(const DrawContext& context, const Brush& brush) {
  if (!sprite) return;
  Picture picture{sprite.get(), context.toScreen * GetNode()->ToWorld(), Area(), 1 / sprite->pixelsPerUnit,
                  material};
  // Turning the axis round mirrors the picture about the pivot, not about its middle.
  if (flipX) picture.toScreen.ax = picture.toScreen.ax * -1.0f;
  if (flipY) picture.toScreen.ay = picture.toScreen.ay * -1.0f;
  size_t mark = context.list.Count();
  sprite->IsSliced() && size != Vec2{} ? AddSliced(context.list, brush, picture)
                                       : AddStretched(context.list, brush, picture);
  DrawOutline(context, mark);
}

void LineRenderer::Draw(const DrawContext& context, const Brush& brush) {
  Affine way = inWorld ? context.toScreen : context.toScreen * GetNode()->ToWorld();
  std::vector<Vec2> screen;
  for (const Vec3& point : points) screen.push_back(way.Point(point).xy());
  // The brush has the tint in its own colour only, so the end colour takes it here.
  AddLine(context.list, brush, screen, width * way.ax.Length(), endColor * Scope::Of(GetNode()).tint);
}

}  // namespace engine
