// Where people stand beside a piece of furniture.
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"

namespace game {

// Gives map cells, though it searches in indoor cells, and uses the turned size. For a counter it
// walks the two sides towards smaller x and y: one of 2 by 3 has 6 cells in its first row. The
// second row is tried only if that one has none free.
std::vector<MapCell> Furniture::GetFreePos() const {
  std::vector<MapCell> cells;
  IndoorMap* map = IndoorMap::inst();
  if (!map) return cells;
  CellRect shop = ShopDataProxy::inst()->GetIndoorSize();
  int w = currSize.x, h = currSize.y;
  auto add = [&](int i, int j) {
    cells.push_back(MapUtils::IndoorCellposToMapCellPos({cellpos.x + i, cellpos.y + j, 0}));
  };
  auto addFree = [&](int i, int j) {
    if (!map->IsObstacleGrid(cellpos.x + i, cellpos.y + j)) add(i, j);
  };
  if (type == kTileGroupType::PetHouse) {
    // One spot on each side, a whole size away: for 2 by 2 at (4, 4) these are (4, 6), (6, 4), (4,
    // 2) and (2, 4). They must lie in the shop, but obstacles are not asked about.
    for (auto [i, j] : {std::pair{0, h}, {w, 0}, {0, -h}, {-w, 0}})
      if (shop.Contains(cellpos.x + i, cellpos.y + j)) add(i, j);
  } else if (type == kTileGroupType::Counter) {
    // Customers stand before it, else in the second row.
    for (int row = 1; row <= 2 && cells.empty(); ++row)
      for (int i = -row; i < w; ++i)
        for (int j = -row; j < h; ++j)
          if (i == -row || j == -row) addFree(i, j);
  } else {
    // The ring around the piece with its corners, 10 cells for one of 2 by 1.
    for (int i = -1; i <= w; ++i)
      for (int j = -1; j <= h; ++j)
        if (i < 0 || j < 0 || i == w || j == h) addFree(i, j);
  }
  return cells;
}

// Nearer rows come first. Before a counter of 2 by 2 the first has 5 cells and the second 9, less
// those with obstacles.
std::vector<MapCell> Furniture::GetWaitingPos() const {
  constexpr int kRows = 6;
  std::vector<MapCell> cells;
  IndoorMap* map = IndoorMap::inst();
  // Each row is longer than the one before it.
  for (int row = 1; row <= kRows && map; ++row)
    for (int i = -row; i < currSize.x + row - 1; ++i)
      for (int j = -row; j < currSize.y + row - 1; ++j)
        if ((i == -row || j == -row) && !map->IsObstacleGrid(cellpos.x + i, cellpos.y + j))
          cells.push_back(MapUtils::IndoorCellposToMapCellPos({cellpos.x + i, cellpos.y + j, 0}));
  return cells;
}

std::vector<MapCell> Furniture::GetShopKeeperPos() const {
  constexpr int kWideLevel = 5;
  std::vector<MapCell> cells;
  IndoorMap* map = IndoorMap::inst();
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  if (type != kTileGroupType::Counter || !map) return cells;
  std::vector<MapCell> offsets{
      {int(StaticConstants::shopKeeperPoint.x), int(StaticConstants::shopKeeperPoint.y), 0}};
  // Up to this level there is a second cell; without a record only the first is offered.
  if (data && data->level <= kWideLevel) offsets.push_back({0, 1, 0});
  for (MapCell offset : offsets) {
    // For a turned counter (0, 1) becomes (1, 0).
    if (dir) std::swap(offset.x, offset.y);
    MapCell cell = cellpos + offset;
    int value = map->GetIndoorGridFlags(cell.x, cell.y);
    // They stay the counter's, so that neither furniture nor customers take them.
    if (value == 0 || value == int(kTileGroupType::Counter) || value == kShopkeeperMark)
      cells.push_back(MapUtils::IndoorCellposToMapCellPos(cell));
  }
  return cells;
}

}  // namespace game
