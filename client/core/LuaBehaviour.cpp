/*
 * Gives a component one script environment, in which its life-cycle functions are looked up by
 * name.
 */
#include "client/core/LuaBehaviour.h"

#include "client/core/LuaManager.h"

namespace game {

void LuaBehaviour::setluaTxt(const std::string& name) {
  auto text = mScriptEnv ? std::nullopt : LuaManager::GetLuaText(name);
  if (!text) return;
  mScriptEnv = LuaManager::getScriptEnv(this);
  Script::Run(*text, name, mScriptEnv);
  Call("awake");
}

Node* LuaBehaviour::GetObjByName(const std::string& name) {
  for (auto& injection : injections)
    if (injection.name == name) return injection.gameObject;
  return nullptr;
}

void LuaBehaviour::OnDestroy() {
  // Has to come first, as Call finds the function in the environment dropped next.
  Call("ondestroy");
  mScriptEnv = {};
}

}  // namespace game
