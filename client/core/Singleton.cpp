/*
 * Passes a class's name to LuaManager::HotfixRaw; a null type is skipped.
 */
#include "client/core/Singleton.h"

#include "client/core/LuaManager.h"

namespace game {

void ApplyHotfix(const TypeInfo* type) {
  if (type) LuaManager::HotfixRaw(type->name);
}

}  // namespace game
