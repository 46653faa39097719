/*
 * Draws a whole map of diamond cells as one renderer. Draw first gathers the tiles of the areas
 * and then the single ones, so that later ones cover earlier ones, and then writes four corners
 * per tile in runs that share a texture.
 */
#include "engine/render/TileMap.h"

namespace engine {

void TileMap::SetTile(int x, int y, std::shared_ptr<const Sprite> sprite) {
  if (sprite)
    tiles_[{x, y}] = std::move(sprite);
  else
    tiles_.erase({x, y});
}

std::shared_ptr<const Sprite> TileMap::GetTile(int x, int y) const {
  auto found = tiles_.find({x, y});
  return found == tiles_.end() ? nullptr : found->second;
}

void TileMap::Draw(const DrawContext& context, const Brush& brush) {
  struct Tile {
    int x, y;
    const Sprite* sprite;
  };
  static std::vector<Tile> shown;
  shown.clear();
  // A step below 1 counts as 1, or the loops would not end.
  for (const Area& area : areas)
    for (int x = area.x; area.sprite && x < area.x + area.width; x += std::max(area.step, 1))
      for (int y = area.y; y < area.y + area.height; y += std::max(area.step, 1))
        shown.push_back({x, y, area.sprite.get()});
  for (auto& [place, sprite] : tiles_) shown.push_back({place.first, place.second, sprite.get()});

  Affine toScreen = context.toScreen * GetNode()->ToWorld();
  // Only neighbours are joined, which keeps the order: textures A A B A make three batches.
  for (size_t i = 0; i < shown.size();) {
    auto& texture = shown[i].sprite->texture;
    size_t end = i;
    while (end < shown.size() && shown[end].sprite->texture == texture) ++end;
    Vertex* vertex = context.list.Add(brush.place, texture, int(end - i));
    for (; i < end; ++i) {
      const auto& [x, y, sprite] = shown[i];
      Vec2 size = sprite->size / sprite->pixelsPerUnit;
      // Cell (2, 1) of size 1 by 0.5 lies at ((2 - 1) * 1, (2 + 1) * 0.5) / 2 = (0.5, 0.75), and
      // the sprite's pivot comes to stand there.
      Vec2 low = Vec2{cell.x * float(x - y), cell.y * float(x + y)} / 2 - size * sprite->pivot;
      auto add = [&](float right, float up, float u, float v) {
        Vec2 at = toScreen.Point({low.x + right, low.y + up}).xy();
        *vertex++ = {at.x, at.y, u, v, brush.packed, brush.look};
      };
      add(0, 0, sprite->u0, sprite->v1);
      add(size.x, 0, sprite->u1, sprite->v1);
      add(size.x, size.y, sprite->u1, sprite->v0);
      add(0, size.y, sprite->u0, sprite->v0);
    }
  }
}

}  // namespace engine
