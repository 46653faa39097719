#include "client/core/LuaManager.h"

#include <set>

#include "client/core/ScriptList.h"
#include "engine/base/Log.h"

namespace game {

static LuaManager::Finder finder;
static std::set<std::string> usedClasses;

void LuaManager::SetScripts(Finder find) {
  finder = std::move(find);
  Script::SetList(IsOpenToScripts);
  Script::SetLoader(finder);
  for (const std::string& name : std::set(usedClasses)) HotfixRaw(name);
}

std::optional<std::string> LuaManager::GetLuaText(const std::string& key) {
  return finder ? finder(key) : std::nullopt;
}

void LuaManager::HotfixRaw(const std::string& className) {
  usedClasses.insert(className);
  std::string module = Concat("hotfix/", className, "Hotfix");
  if (GetLuaText(module)) Guarded(module, [&] { Script::Require(module); });
}

ScriptValue LuaManager::getScriptEnv(Object* target) {
  Script::Open();
  return Script::NewEnvironment(ScriptValue(target));
}

}  // namespace game
