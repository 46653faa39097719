#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Cobwebs on a piece of furniture, which the tutorial lets the player sweep away.
class SpiderWeb : public Component {
  SCRIPTED
 public:
  std::vector<Ref<Node>> spiders;
  int index = 0;

  // The first is 1; beyond the last one it is that.
  virtual void setSpiderClear(int which);
  virtual void setAllActiveTrue() { Show(true); }
  virtual void setAllActiveFalse() { Show(false); }

 private:
  virtual void Show(bool visible);
};

}  // namespace game
