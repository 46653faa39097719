#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

struct helpConfig;

// The row for which none of its furniture stands in the shop; null when some does.
const helpConfig* MissingFurniture(int helpType, int subject);

// What pieces of a kind need to be seen by customers, and the way there. Its layout is theme/ShelfWay.
struct ShelfWay : Holder {
  Ref<Text> whatTx;
  Ref<Button> goBtn;

  // False, and out of sight, when there is a free place for them.
  bool Show(int subType);
  // Only whether any furniture shows them.
  bool ShowMissing(int subType);
  void Awake() override;

 private:
  bool Show(const helpConfig* help, const char* text);
  int link_ = 0;
};

}  // namespace game
