/*
 * Draws a footprint of sx by sy cells with an arrow at the middle of each side. ShowGrid stores
 * the size, has Prepare lay out the cells and then places the arrows; HideGrid runs Prepare with a
 * count of 0. Cells are pooled in gridList and switched on or off rather than destroyed.
 */
#include "client/shop/FurnitureSelectedGrid.h"

#include "client/core/MapUtils.h"

namespace game {

// Cells are made when a piece is first selected: most never are.
void FurnitureSelectedGrid::Prepare(int count) {
  while (int(gridList.size()) < count) {
    Node* cell = grid->Copy(GetNode());
    gridList.push_back(cell->Get<SpriteRenderer>());
  }
  for (int i = 0; i < int(gridList.size()); ++i) {
    gridList[i]->GetNode()->SetActive(i < count);
    // Runs through y first: with sizeY 3, index 4 gives cell (1, 1).
    if (i < count)
      gridList[i]->GetNode()->SetPosition(MapUtils::CellPosToWorldPos({i / sizeY, i % sizeY, 0}));
  }
}

void FurnitureSelectedGrid::ShowGrid(int sx, int sy) {
  sizeX = sx;
  sizeY = sy;
  Prepare(sx * sy);
  auto corner = [](int x, int y) { return MapUtils::CellPosToWorldPos({x, y, 0}); };
  Vec3 left = corner(0, sy), back = corner(sx, sy), right = corner(sx, 0);
  auto point = [](Node* arrow, const Vec3& place) {
    // Half the sum of two corners is the middle of the side between them; left and right stand
    // alone because their other corner, (0, 0), is taken as the origin.
    arrow->SetPosition(place * 0.5f);
    arrow->SetActive(true);
  };
  point(jiantou_DL, left);
  point(jiantou_UL, left + back);
  point(jiantou_DR, right);
  point(jiantou_UR, right + back);
  isShow = true;
}

void FurnitureSelectedGrid::HideGrid() {
  Prepare(0);
  // The model cell is not in gridList, so Prepare(0) does not hide it.
  for (Node* part : {grid.Get(), jiantou_UR.Get(), jiantou_DR.Get(), jiantou_UL.Get(), jiantou_DL.Get()})
    part->SetActive(false);
  isShow = false;
}

void FurnitureSelectedGrid::ChangeSize(int x, int y) {
  if (isShow) ShowGrid(x, y);
}

void FurnitureSelectedGrid::GridIsRed(bool isRed) {
  for (auto& cell : gridList) cell->color = isRed ? Color{1, 0, 0} : Color{0, 1, 0};
}

void FurnitureSelectedGrid::Setorder(const std::string& layerName, int order) {
  for (Renderer* part : GetNode()->GetAll<Renderer>(true)) {
    part->SetSortingLayer(layerName);
    part->SetOrder(order);
  }
}

}  // namespace game
