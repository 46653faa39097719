#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Stands beside the shop as long as that can grow. A tap on it offers the next size.
class BuildingSite : public Component {
  SCRIPTED
 public:
  Ref<Node> sand_2, sand_3, accessories;  // a piece of its length, its end, and what lies on it
  Ref<Node> tipTF;                        // invites to a tap

  // As long as the shop, whose last column is this.
  virtual void setSize(int Maxx);
  // Whether it can be seen, and its tip.
  virtual void onShopLevelUp();
  virtual void onClick();
  // A deal hides the tip, which would lie among its buttons, and so does a pet's house.
  virtual void onViewShow(const std::string& viewId);

  void Start() override;

  // ---- For scripts that deliver touches themselves; a press that moves far is no tap
  virtual void MouseDown(Vec2 position);
  virtual void Drag(Vec2 position);
  virtual void MouseUp(Vec2 position);

 private:
  virtual bool canClick() const;

  std::vector<int> diList;  // where copies of sand_2 lie
  bool onmouseDown = false, Draging = false;
  bool isInDeal_ = false;
  Vec2 lastMousePos;
};

}  // namespace game
