#pragma once
#include "client/Client.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// Shows on which cells a selected piece of furniture stands, green where it may and red where not, with an
// arrow on each side.
class FurnitureSelectedGrid : public Component {
  SCRIPTED
 public:
  Ref<Node> grid;  // one cell, the model for the others
  Ref<Node> jiantou_UR, jiantou_DR, jiantou_UL, jiantou_DL;

  virtual void ShowGrid(int sx, int sy);
  virtual void HideGrid();
  // While it is hidden, the next ShowGrid says the size.
  virtual void ChangeSize(int x, int y);
  virtual void GridIsRed(bool isRed);
  virtual void Setorder(const std::string& layerName, int order);

  void Awake() override { HideGrid(); }

 private:
  virtual void Prepare(int count);

  int sizeX = 0, sizeY = 0;
  std::vector<Ref<SpriteRenderer>> gridList;
  bool isShow = false;
};

}  // namespace game
