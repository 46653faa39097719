#include "client/core/HotfixBridge.h"

#include "client/core/LuaManager.h"

namespace game {

void HotfixBridge::_init() {
  auto text = LuaManager::GetLuaText("HotfixBridge");
  if (!text) throw ScriptError("the script HotfixBridge is missing");
  hotfixScriptEnv = LuaManager::getScriptEnv(this);
  Script::Run(*text, "HotfixBridge", hotfixScriptEnv);
}

ScriptValue HotfixBridge::GetDirectPurchaseDataById(int id) {
  return Ask("HasDirectPurchaseDataFunc", false, id) ? Call("GetDirectPurchaseDataFunc", id) : ScriptValue();
}

}  // namespace game
