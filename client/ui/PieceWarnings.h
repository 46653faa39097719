#pragma once
#include "client/stores/ItemBagProxy.h"

namespace game {

// One thing that the player is asked about before a piece is used up or sold.
struct UseAdvancedOrLockEquipTipsData {
  int type = 0;     // 0 the stack is locked, 1 it is better than needed
  int equipId = 0;  // the quality row
  std::string title, content;
};
using PieceWarnings = std::vector<UseAdvancedOrLockEquipTipsData>;

void AddWarnings(PieceWarnings& warnings, const EquipItem& stack, bool isBetter);

}  // namespace game
