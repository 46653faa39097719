#pragma once
#include "client/shop/Entity.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// A part of the shop's room that shows a picture of the table "furniture".
class RoomPart : public Entity {
  SCRIPTED
 public:
  void SetCellPosInt(const MapCell& cell) override;

 protected:
  // Only the latest picture counts.
  virtual void Load(const std::string& sprite, Ref<SpriteRenderer> renderer);

 private:
  std::string wanted_;
};

// A floor tile, two cells long and wide.
class Floor : public RoomPart {
  SCRIPTED
 public:
  int floorstate = 0;

  void create() override;
  // 0 as it is, 1 red, 2 green.
  virtual void SetUpState(int state);
  virtual void setpos(int x, int y) { SetCellPosInt({x, y, 0}); }  // for scripts
};

// Two cells of a wall: its base and the paper on it.
class WallBase : public RoomPart {
  SCRIPTED
 public:
  int index = 0;  // see CellPosition
  Ref<SpriteRenderer> baseRenderer, paperRenderer;
  std::shared_ptr<const Sprite> wallbase_1, wallbase_2, wallbase_3;

  void create() override;
};

// The pieces of the room's frame, as its children, by name: "地板" floor, "左墙" and "右墙" walls, "门口" door,
// "车库" garage, "建造" building site, "左柱子", "中间柱", "前柱" and "右柱子" pillars, "右墙基" and "左墙基" sills.
class RoomFrameProfabs : public Component {
  SCRIPTED
 public:
  // Null when there is none.
  virtual Node* GetGameProfab(const std::string& name) const;
  // A copy that can be seen.
  virtual Node* Make(const std::string& name, Node* parent) const;
};

}  // namespace game
