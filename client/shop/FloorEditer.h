#pragma once
#include "client/Client.h"
#include "client/core/MapUtils.h"
#include "engine/reflect/Type.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace game {

// A rectangle of the shop's floor that the player paints: shows the new floor there, and paler everywhere; is moved as
// a whole and at its corners, two cells at a time. Stands in the scene "shop/FloorPlane".
class FloorEditer : public Component {
  SCRIPTED
 public:
  Ref<LineRenderer> outLine;
  Ref<Node> floorPanle;  // the touch area, below it the tiles
  Ref<Node> floorGo;     // a tile, the model for the others
  Ref<Node> vertex_L, vertex_T, vertex_R, vertex_D;
  Ref<Node> sp_skin;  // marks its middle

  int floorId = -1;
  bool isHeld = false;  // by a finger
  // Map cells; the last column and row do not belong to it.
  CellRect size;

  // Shows this floor on the first tile of the shop.
  virtual void Begin(int id);
  // False when that would leave the shop or be empty: then all stays as it was.
  virtual bool setSize(const CellRect& rect);

  // Lays the floor there, or everywhere; the player may have to buy it first.
  virtual void Apply(bool all);

  // ---- By fingers, in screen pixels
  virtual void floorMouseDown(Vec2 position);
  virtual void floorDrag(Vec2 position);
  // Moves the corner on the first or last column and row.
  virtual void vertexDrag(Node* vertex, bool last_x, bool last_y, Vec2 position);

 private:
  virtual void setFloorSprite(int id);
  virtual void ShowRoom();

  std::vector<Ref<SpriteRenderer>> room_;  // what it would look like everywhere
  std::vector<Ref<SpriteRenderer>> floorList;
  std::shared_ptr<const Sprite> sprite_;
  MapCell floorMouseOffset;
};

}  // namespace game
