#pragma once
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A sprite that fills an area of its own space; without a sprite the area is plain.
struct Picture {
  const Sprite* sprite = nullptr;
  Affine toScreen;  // from the space of the area
  Rect area;
  // How long a pixel of the picture is there; for edges and tiles, which keep their size.
  float pixel = 1;
  std::shared_ptr<Material> material;
};

void AddStretched(DrawList& list, const Brush& brush, const Picture& picture);
// Keeps the size of the sprite's edges; they shrink where the area is too small for them.
void AddSliced(DrawList& list, const Brush& brush, const Picture& picture);
// Repeats what lies between the edges, at most 200 times each way.
void AddTiled(DrawList& list, const Brush& brush, const Picture& picture);

// Only a share of the sliced picture, from 0 to 1: from the left, or from below.
void AddFilledRight(DrawList& list, const Brush& brush, const Picture& picture, float share);
void AddFilledUp(DrawList& list, const Brush& brush, const Picture& picture, float share);
// A share of the stretched picture, clockwise from the middle of its upper side.
void AddFilledRound(DrawList& list, const Brush& brush, const Picture& picture, float share);

// A line through points of the screen, in colours from the brush's to `end`; width in pixels.
void AddLine(DrawList& list, const Brush& brush, std::span<const Vec2> points, float width, const Color& end);

}  // namespace engine
