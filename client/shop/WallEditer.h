#pragma once
#include "client/Client.h"
#include "client/core/MapUtils.h"
#include "engine/reflect/Type.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace game {

// The pieces of one wall, two cells each, that the player papers.
struct WallRun {
  int dir = 0;  // 0 the left wall, 1 the right one
  int start = 0, count = 1;
  bool operator==(const WallRun&) const = default;
};

// Shows a new paper on a part of a wall, and paler on the rest; the part is moved along the walls and stretched at its
// ends. Stands in the scene "shop/WallPlane".
class WallEditer : public Component {
  SCRIPTED
 public:
  Ref<LineRenderer> outLine;
  Ref<Node> wallPanle;  // the touch area, below it the pieces
  Ref<Node> wallGo;     // a piece, the model for the others
  Ref<Node> vertex_L, vertex_R;

  int wallPaperId = -1;
  WallRun run;
  bool isHeld = false;  // by a finger

  virtual void Begin(int wallid);
  // False when that does not fit on the wall: then all stays as it was. One that changes the wall is cut to fit.
  virtual bool setEditorWallSize(WallRun wanted);
  // By one piece, round the corner and on.
  virtual void EditWallMove(bool next);
  virtual void wallEditerRotate();
  // Its first piece among those of both walls.
  virtual int FirstIndex() const { return run.dir ? PieceCount(0) + run.start : run.start; }
  virtual int PieceCount(int dir) const;

  // Papers that part, or all walls; the player may have to buy the paper first.
  virtual void Apply(bool all);

  // ---- By fingers, in screen pixels
  virtual void EditWallMouseDown(Vec2 position);
  virtual void EditWallDrag(Vec2 position);
  virtual void wallEditVertexDrag(Node* vertex, bool atEnd, Vec2 position);

 private:
  virtual void setWallSprite();
  virtual void LookAtWall(int dir);
  virtual int Along(const MapCell& way) const { return run.dir ? way.y : way.x; }

  std::vector<Ref<SpriteRenderer>> wallList;  // of both walls
  MapCell wallMouseOffset;
  bool isPaid_ = false;  // though the server may not have answered yet
};

}  // namespace game
