/*
 * Extends LuaBehaviour with another field for the script's key, an InitComp call after awake, and
 * a search by node name when no injection matches.
 */
#include "client/ui/LuaListItem.h"

namespace game {

void LuaListItem::Awake() {
  // Has to come before the base Awake, which picks the script by this key.
  if (!luaTextFileName.empty()) luaTextAssetName = luaTextFileName;
  LuaBehaviour::Awake();
  Call("InitComp");
}

void LuaListItem::OnDestroy() {
  Call("onDestroy");
  LuaBehaviour::OnDestroy();
}

Node* LuaListItem::GetObjByName(const std::string& name) {
  Node* injected = LuaBehaviour::GetObjByName(name);
  return injected || name.empty() ? injected : GetNode()->Find(name);
}

}  // namespace game
