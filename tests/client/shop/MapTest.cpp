/*
 * Checks the geometry of the shop map: how cells and world places turn into each other, which
 * cells a rectangle holds, which tiles and walls a level has, and which way leads round obstacles.
 * The grid case feeds small tables into shared singletons, so the tables have to exist before the
 * configs are loaded. The path cases turn a drawn map into a grid and the nodes found into text,
 * so that a whole way is compared at once.
 */
#include "client/core/MapUtils.h"

#include "client/shop/SimpleAStart.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

TEST(MapUtils, CellsAndPlaces) {
  // The values fit x = (cellX - cellY) / 2 and y = (cellX + cellY) / 4: cell 3, 5 gives -2 / 2 =
  // -1 and 8 / 4 = 2.
  EXPECT_EQ(MapUtils::CellPosToWorldPos({3, 5, 0}), Vec3(-1, 2));
  EXPECT_EQ(MapUtils::CellPosToCenterPos({}), Vec3(0, 0.25f));
  EXPECT_EQ(MapUtils::WorldPosToCellPos({-1, 2}), (MapCell{3, 5, 0}));
  // Going back, cellX is x + 2y rounded down, so -0.1 has to become -1; cutting off the fraction
  // would give 0.
  EXPECT_EQ(MapUtils::WorldPosToCellPos({-0.1f, 0}), (MapCell{-1, 0, 0}));
  EXPECT_EQ(MapUtils::WorldPosToCellPos({0.49f, 0.25f}), MapCell()) << "near its right corner";
  EXPECT_EQ(MapUtils::CellPosToWorldPos(MapUtils::IndoorCellposToMapCellPos({0, 20, 0})), Vec3(-7, 6.5f));
}

TEST(MapUtils, WhatLiesFurtherBackIsDrawnFirst) {
  EXPECT_EQ(MapUtils::GetTileMapOrder(0, 0, 1, 1), 9938);
  EXPECT_EQ(MapUtils::GetTileMapOrder(2, 1, 2, 1), 9377);
  EXPECT_EQ(MapUtils::GetTileMapOrder(2, 1, 0, 0), 9476);
  EXPECT_EQ(MapUtils::GetTileMapOrder(5, -3, 2, 2), 8697);
  EXPECT_EQ(MapUtils::GetTileMapOrder(5, -3, 4, 3), 8697) << "only the first cells count";
  EXPECT_EQ(MapUtils::GetTileMapOrder(-1, 0.5f, 1, 2), 10150);
}

TEST(CellRect, LastCellsInAndOut) {
  CellRect rect{2, 3, 5, 7};
  EXPECT_TRUE(rect.Contains(5, 7) && rect.Contains(2, 3));
  EXPECT_FALSE(rect.Contains(6, 7) || rect.Contains(2, 2));
  EXPECT_FALSE(rect.ContainsWithoutLast(5, 6) || rect.ContainsWithoutLast(4, 7));
  EXPECT_TRUE(rect.ContainsWithoutLast(4, 6));
  EXPECT_EQ(rect.Clamp({-4, 20, 1}), (MapCell{2, 7, 1}));
}

TEST(IndoorGridMapClr, TilesAndWallsOfALevel) {
  tablefixture::Tables tables{
      {"shop_size", "sequence,cell_minx,cell_maxx,cell_miny,cell_maxy\n1,0,9,0,13\n2,0,40,0,13\n"},
      {"indoormap", "id,0,1,2,3\n3,1,1,1,1\n103,0,1,,1\n,7\n250,1\nx,1\n"}};
  ExtensionConfigManager::inst()->InitCSVConfig();
  IndoorGridMapClr& map = *IndoorGridMapClr::inst();
  map.InitCSVConfig();
  EXPECT_EQ(map.outdoorGrid[2][1] * 10 + map.outdoorGrid[2][3], 11);
  EXPECT_EQ(map.outdoorGrid[2][0] + map.outdoorGrid[2][2] + map.outdoorGrid[3][0], 0);

  auto floors = map.GetfloorPosList(1);
  // A tile covers two cells each way: x 0 to 9 gives 5, y 0 to 13 gives 7, together 35.
  ASSERT_EQ(floors.size(), 35u);
  EXPECT_EQ(floors[0].index, 0);
  EXPECT_EQ(floors[1].index, 68);
  auto walls = map.GetWallPosList(1);
  ASSERT_EQ(walls.size(), 12u);
  // Pieces 0 to 4 have dir 0 and stand at y 14, one past the last cell; from piece 5 on, dir is 1
  // and x is 10.
  EXPECT_EQ(walls[4].y * 100 + walls[4].dir, 1400);
  EXPECT_EQ(walls[5].x * 100 + walls[5].dir, 1001);
  EXPECT_EQ(walls[11].index, 11);

  CellRect kept{1, 2, 3, 4};
  EXPECT_FALSE(map.GetCurrIndoorSize(7, kept));
  EXPECT_FALSE(map.GetCurrIndoorSize(2, kept)) << "larger than the map";
  EXPECT_EQ(kept, (CellRect{1, 2, 3, 4}));
}

// Ways over a map of signs: "#" cannot be entered.
std::string Way(const std::vector<std::string>& rows, MapCell from, MapCell to) {
  PathGrid grid(int(rows[0].size()), int(rows.size()));
  for (int x = 0; x < grid.Width(); ++x)
    for (int y = 0; y < grid.Height(); ++y) {
      grid(x, y).cellX = x;
      grid(x, y).cellY = y;
      grid(x, y).isObstacle = rows[y][x] == '#';
    }
  std::string way;
  // The way leaves out the start and ends with the goal. Coordinates are joined without a
  // separator, so maps have to stay below ten cells a side.
  for (auto* node : SimpleAStart::inst()->FindPath(grid, from.x, from.y, to.x, to.y))
    way += Concat(node->cellX, node->cellY, " ");
  return way;
}

TEST(SimpleAStart, Ways) {
  EXPECT_EQ(Way({"....", "....", "...."}, {0, 0}, {3, 0}), "10 20 30 ");
  EXPECT_EQ(Way({".#..", ".#..", "...."}, {0, 0}, {2, 0}), "01 12 21 20 ")
      << "round the wall, across its corners";
  EXPECT_EQ(Way({".#.", "##.", "..."}, {0, 0}, {2, 2}), "") << "shut in";
  EXPECT_EQ(Way({"..#"}, {0, 0}, {2, 0}), "") << "nobody walks into an obstacle";
  EXPECT_EQ(Way({"#.."}, {0, 0}, {2, 0}), "10 20 ") << "but out of one";
  EXPECT_EQ(Way({"..."}, {0, 0}, {7, 0}) + Way({"..."}, {1, 0}, {1, 0}), "");
}

}  // namespace
}  // namespace shopfixture
