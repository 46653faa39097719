#pragma once
#include "client/Client.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

namespace game {

// A street in a window, as high as its node: people in all kinds of clothes walk by, some from the left, some from
// the right. One or the other stops and looks at what there is to see. Each keeps to his lane, and to those before
// him there.
class StreetWalkers : public Component {
 public:
  float scale = 0.36f;
  float speed = 150;   // units in a second
  float pause = 2.4f;  // seconds between two people, at most twice as long
  float stop = 0;      // where some of them stop, from the node's middle

  void Start() override;

 private:
  static constexpr int kLanes = 4;

  Routine Watch();
  // `part` of the way lies behind them.
  Routine Walk(int lane, float part);
  // Any one where somebody can come in; -1 for none.
  int FreeLane();

  Ref<Node> last_[kLanes];
  float gone_[kLanes] = {};  // how far that one has come
};

}  // namespace game
