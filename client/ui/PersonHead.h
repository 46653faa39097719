#pragma once
#include "client/figures/FigureStand.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Somebody's head, and his level where it is known. Its layout is theme/Head.
class PersonHead : public Holder {
 public:
  Ref<FigureStand> headStand;
  Ref<Node> levelObj;
  Ref<Text> levelTx;

  // Lists draw their rows anew for every small change: who stands there already stays as he is.
  void Show(int gender, const RoleDress& dress, int level = 0);

 private:
  std::pair<EGender, std::vector<int>> shown_;
};

}  // namespace game
