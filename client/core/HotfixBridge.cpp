/*
 * Runs the bridge script in an environment of its own and forwards the client's requests to
 * functions looked up there by name, so _init has to come before any useful answer.
 */
#include "client/core/HotfixBridge.h"

#include "client/core/Logger.h"
#include "client/core/LuaManager.h"

namespace game {

void HotfixBridge::_init() {
  auto text = LuaManager::GetLuaText("HotfixBridge");
  // Thrown before the environment is replaced: if the text is missing on a second call, the
  // earlier functions stay.
  if (!text) throw ScriptError("the script HotfixBridge is missing");
  hotfixScriptEnv = LuaManager::getScriptEnv(this);
  Script::Run(*text, "HotfixBridge", hotfixScriptEnv);
  // Scripts of others may only know how to open a window, which fills it as well.
  if (!hotfixScriptEnv.Get("RefillView")) hotfixScriptEnv.Set("RefillView", hotfixScriptEnv.Get("OpenView"));
}

void HotfixBridge::ChangeState(const StateTransition& transition) {
  Logger::Debug("HotfixBridge ChangeState called");
  Call("OnChangeState", transition);
}

Object* HotfixBridge::OpenView(const TypeInfo& view, const std::function<void(Object*)>& opened) {
  if (!opened) Logger::Debug("GUI 打开没有回调  ", view.name);
  return View("OpenView", ClassOf(view), opened);
}

ScriptValue HotfixBridge::GetDirectPurchaseDataById(int id) {
  return Ask("HasDirectPurchaseDataFunc", false, id) ? Call("GetDirectPurchaseDataFunc", id) : ScriptValue();
}

}  // namespace game
