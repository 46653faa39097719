#include "engine/graphics/SpriteQuads.h"

namespace engine {

static constexpr int kMostTiles = 200;

// A part of the picture between two lines: where it lies in the area and in the texture.
struct Strip {
  float from, to;
  float uvFrom, uvTo;
};

static const Sprite& SpriteOf(const Picture& picture) {
  static const Sprite kPlain;
  return picture.sprite ? *picture.sprite : kPlain;
}

// One side of an area, cut at the edges of the sprite. `pixels` is the length of that side of the sprite,
// `edge` that of an edge's pixel in the area, `tile` that of what lies between the edges when it is repeated,
// else 0.
static std::vector<Strip> Cut(float from, float length, float uvFrom, float uvTo, float pixels, float low,
                              float high, float edge, float tile) {
  if (pixels <= 0 || length <= 0) return {{from, from + length, uvFrom, uvTo}};
  float uvLow = Lerp(uvFrom, uvTo, low / pixels), uvHigh = Lerp(uvTo, uvFrom, high / pixels);
  float start = from + low * edge, end = from + length - high * edge;
  std::vector<Strip> strips;
  if (low > 0) strips.push_back({from, start, uvFrom, uvLow});
  tile = tile > 0 ? std::max(tile, (end - start) / kMostTiles) : end - start;
  for (float at = start; at < end - 1e-3f * tile; at += tile) {
    float to = std::min(at + tile, end);
    strips.push_back({at, to, uvLow, Lerp(uvLow, uvHigh, (to - at) / tile)});
  }
  if (high > 0) strips.push_back({end, from + length, uvHigh, uvTo});
  return strips;
}

static void EndAt(std::vector<Strip>& strips, float limit) {
  std::erase_if(strips, [&](const Strip& strip) { return strip.from >= limit; });
  if (strips.empty() || strips.back().to <= limit) return;
  Strip& last = strips.back();
  last.uvTo = Lerp(last.uvFrom, last.uvTo, (limit - last.from) / (last.to - last.from));
  last.to = limit;
}

// Shows the picture up to these shares of its area.
static void AddCut(DrawList& list, const Brush& brush, const Picture& picture, bool tiled, float right = 1,
                   float up = 1) {
  const Sprite& sprite = SpriteOf(picture);
  const Rect& area = picture.area;
  // Corners stay round: both directions shrink alike.
  float edge = std::min({picture.pixel, area.w / std::max(sprite.left + sprite.right, 1e-6f),
                         area.h / std::max(sprite.bottom + sprite.top, 1e-6f)});
  Vec2 tile =
      tiled ? Vec2{sprite.size.x - sprite.left - sprite.right, sprite.size.y - sprite.bottom - sprite.top} *
                  picture.pixel
            : Vec2{};
  auto columns =
      Cut(area.x, area.w, sprite.u0, sprite.u1, sprite.size.x, sprite.left, sprite.right, edge, tile.x);
  auto rows =
      Cut(area.y, area.h, sprite.v1, sprite.v0, sprite.size.y, sprite.bottom, sprite.top, edge, tile.y);
  if (right < 1) EndAt(columns, area.x + area.w * right);
  if (up < 1) EndAt(rows, area.y + area.h * up);

  Vertex* vertex = list.Add(brush.place, sprite.texture, int(columns.size() * rows.size()), picture.material);
  auto add = [&](float x, float y, float u, float v) {
    Vec2 at = picture.toScreen.Point({x, y}).xy();
    *vertex++ = {at.x, at.y, u, v, brush.packed, brush.look};
  };
  for (const Strip& row : rows) {
    for (const Strip& column : columns) {
      add(column.from, row.from, column.uvFrom, row.uvFrom);
      add(column.to, row.from, column.uvTo, row.uvFrom);
      add(column.to, row.to, column.uvTo, row.uvTo);
      add(column.from, row.to, column.uvFrom, row.uvTo);
    }
  }
}

void AddStretched(DrawList& list, const Brush& brush, const Picture& picture) {
  const Sprite& sprite = SpriteOf(picture);
  Vec2 corner = picture.toScreen.Point({picture.area.x, picture.area.y}).xy();
  Vec2 right = picture.toScreen.ax.xy() * picture.area.w, up = picture.toScreen.ay.xy() * picture.area.h;
  Vertex* quad = list.Add(brush.place, sprite.texture, 1, picture.material);
  auto set = [&](int i, Vec2 at, float u, float v) {
    quad[i] = {at.x, at.y, u, v, brush.packed, brush.look};
  };
  set(0, corner, sprite.u0, sprite.v1);
  set(1, corner + right, sprite.u1, sprite.v1);
  set(2, corner + right + up, sprite.u1, sprite.v0);
  set(3, corner + up, sprite.u0, sprite.v0);
}

void AddSliced(DrawList& list, const Brush& brush, const Picture& picture) {
  AddCut(list, brush, picture, false);
}

void AddTiled(DrawList& list, const Brush& brush, const Picture& picture) {
  AddCut(list, brush, picture, true);
}

void AddFilledRight(DrawList& list, const Brush& brush, const Picture& picture, float share) {
  AddCut(list, brush, picture, false, share);
}

void AddFilledUp(DrawList& list, const Brush& brush, const Picture& picture, float share) {
  AddCut(list, brush, picture, false, 1, share);
}

void AddFilledRound(DrawList& list, const Brush& brush, const Picture& picture, float share) {
  if (share >= 1) return AddStretched(list, brush, picture);
  if (!(share > 0)) return;
  // Where the hand of a clock in a square from -1 to 1 points to: the start, the corners passed, the end.
  std::vector<Vec2> rim;
  auto reach = [&](float turn) {
    Vec2 way{std::sin(turn * 2 * kPi), std::cos(turn * 2 * kPi)};
    rim.push_back(way / std::max(std::abs(way.x), std::abs(way.y)));
  };
  reach(0);
  for (float corner = 0.125f; corner < share; corner += 0.25f) reach(corner);
  reach(share);
  // Quads are fans around the middle; the last may need its end twice.
  if (rim.size() % 2 == 0) rim.push_back(rim.back());

  const Sprite& sprite = SpriteOf(picture);
  Vertex* vertex = list.Add(brush.place, sprite.texture, int(rim.size() / 2), picture.material);
  auto add = [&](Vec2 point) {
    Vec2 part = (point + Vec2{1, 1}) / 2;
    Vec2 at = picture.toScreen.Point(Vec3(picture.area.Min() + picture.area.Size() * part)).xy();
    *vertex++ = {
        at.x,         at.y,      Lerp(sprite.u0, sprite.u1, part.x), Lerp(sprite.v1, sprite.v0, part.y),
        brush.packed, brush.look};
  };
  for (size_t i = 0; i + 2 < rim.size(); i += 2) {
    add({});
    for (size_t corner = i; corner < i + 3; ++corner) add(rim[corner]);
  }
}

void AddLine(DrawList& list, const Brush& brush, std::span<const Vec2> points, float width,
             const Color& end) {
  std::vector<Vec2> path;
  std::vector<float> lengths{0};
  for (Vec2 point : points) {
    float step = path.empty() ? 0 : (point - path.back()).Length();
    if (!path.empty() && step < 0.01f) continue;
    if (!path.empty()) lengths.push_back(lengths.back() + step);
    path.push_back(point);
  }
  if (path.size() < 2 || width <= 0) return;

  // The way across the line at each point, long enough to keep the width in a bend.
  auto across = [&](size_t i) {
    auto normal = [&](size_t from) {
      Vec2 way = (path[from + 1] - path[from]) / (lengths[from + 1] - lengths[from]);
      return Vec2{-way.y, way.x};
    };
    if (i == 0) return normal(0);
    if (i + 1 == path.size()) return normal(i - 1);
    Vec2 sum = normal(i - 1) + normal(i);
    return sum * (2 / std::max(sum.x * sum.x + sum.y * sum.y, 1.0f));
  };
  // Full colour inside, fading over the last pixel on both sides.
  float inner = std::max(width - 1, 0.0f) / 2, outer = inner + 1, strength = std::min(width, 1.0f);
  const float sides[]{-outer, -inner, inner, outer};
  const float alphas[]{0, strength, strength, 0};
  Vertex* vertex = list.Add(brush.place, nullptr, int(path.size() - 1) * 3);
  auto add = [&](size_t i, int side) {
    Vec2 at = path[i] + across(i) * sides[side];
    Color color = Lerp(brush.color, end, lengths[i] / lengths.back());
    *vertex++ = {at.x, at.y, 0, 0, PackColor(color.WithAlpha(color.a * alphas[side])), brush.look};
  };
  for (size_t i = 0; i + 1 < path.size(); ++i) {
    for (int side = 0; side < 3; ++side) {
      add(i, side);
      add(i + 1, side);
      add(i + 1, side + 1);
      add(i, side + 1);
    }
  }
}

}  // namespace engine
