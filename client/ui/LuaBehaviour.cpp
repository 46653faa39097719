/*
 * Connects nodes to scripts: each component gets hold of a script table and forwards its own
 * events to the functions in it. LuaBehaviour runs a text in an environment made for it,
 * UILuaBehaviour then picks one table out of such an environment, and LuaComponent is handed a
 * finished table. On destruction the last call goes out before the table is dropped.
 */
#include "client/ui/LuaBehaviour.h"

#include "client/core/Logger.h"
#include "client/core/LuaManager.h"
#include "engine/base/Log.h"

namespace game {

void LuaBehaviour::setluaTxt(const std::string& name) {
  // An environment that is already set leaves the text empty, so a later call cannot replace a
  // running script.
  auto text = *environment_ ? std::nullopt : LuaManager::GetLuaText(name);
  if (text) Run(*text, name);
}

void LuaBehaviour::Awake() {
  luaTextAsset.empty() ? setluaTxt(luaTextAssetName) : Run(luaTextAsset, GetNode()->Name());
}

void LuaBehaviour::Run(const std::string& text, const std::string& name) {
  *environment_ = LuaManager::getScriptEnv(this);
  Script::Run(text, name, *environment_);
  Call("awake");
}

Node* LuaBehaviour::GetObjByName(const std::string& name) {
  if (name.empty()) return nullptr;
  for (auto& injection : injections)
    if (injection.name == name) return injection.gameObject;
  return nullptr;
}

void LuaBehaviour::OnDestroy() {
  Call("ondestroy");
  *environment_ = {};
}

void UILuaBehaviour::Awake() {
  auto text = LuaManager::GetLuaText(mLuaPath);
  if (!text) return LogError("LuaBehaviour Lua not found : ", mLuaPath);
  Logger::Debug("LuaBehaviour Awake Lua:", mLuaPath);
  mScriptEnv = LuaManager::getScriptEnv(this);
  Script::Run(*text, mLuaName, mScriptEnv);
  // Functions are looked up in this table, not in the environment, and receive it as their
  // argument.
  mBehaviourHandler = mScriptEnv.Get(mLuaName);
  Call("Awake");
}

void UILuaBehaviour::OnDestroy() {
  Call("OnDestroy");
  mScriptEnv = mBehaviourHandler = {};
}

void LuaComponent::Add(Node* go, const ScriptValue& table) {
  go->Add<LuaComponent>();
  scriptEnv = table;
  Call("awake");
}

void LuaComponent::OnDestroy() {
  Call("ondestroy");
  scriptEnv = {};
}

}  // namespace game
