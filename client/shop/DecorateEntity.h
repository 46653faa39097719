#pragma once
#include "client/shop/Entity.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// A piece of furniture that belongs to a scene and not to the player, such as a bench in the street.
class DecorateEntity : public Entity {
  SCRIPTED
 public:
  Ref<Node> decorateGo;  // its model
  std::vector<Ref<SpriteRenderer>> renderObjs;

  void Start() override { create(); }
  void create() override;
  virtual void setDir(int direction);
  virtual void updateSortingOrder();

 private:
  virtual void OnLoaded(Node* model);
};

}  // namespace game
