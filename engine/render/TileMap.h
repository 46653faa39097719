#pragma once
#include <map>

#include "engine/render/Renderer.h"

namespace engine {

// Pictures on the diamond cells of a map, drawn as one: a step in x leads right and up, one in y left and up.
class TileMap : public Renderer {
 public:
  // One picture on every `step`th cell of a rectangle.
  struct Area {
    int x = 0, y = 0, width = 1, height = 1, step = 1;
    std::shared_ptr<const Sprite> sprite;
  };
  // Later ones lie on those before, single tiles on all of them.
  std::vector<Area> areas;
  Vec2 cell{1, 0.5f};

  // No sprite takes the tile away.
  void SetTile(int x, int y, std::shared_ptr<const Sprite> sprite);
  std::shared_ptr<const Sprite> GetTile(int x, int y) const;

  void Draw(const DrawContext& context, const Brush& brush) override;

 private:
  std::map<std::pair<int, int>, std::shared_ptr<const Sprite>> tiles_;
};

}  // namespace engine
