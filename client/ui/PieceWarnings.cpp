/*
 * Adds a question for a locked stack and one for a better piece, the lock first; a plain stack
 * adds nothing.
 */
#include "client/ui/PieceWarnings.h"

#include "client/config/GameFacts.h"

namespace game {

void AddWarnings(PieceWarnings& warnings, const EquipItem& stack, bool isBetter) {
  if (stack.isLock)
    warnings.push_back(
        {0, stack.equipid, LocalText("物品已锁定"), LocalText("此物品当前已锁定。任要使用？")});
  if (isBetter)
    warnings.push_back(
        {1, stack.equipid, LocalText("正在使用高稀物品"), LocalText("会被交出。仍要继续吗？")});
}

}  // namespace game
