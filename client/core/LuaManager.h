#pragma once
#include "client/Client.h"
#include "engine/script/Script.h"

namespace game {

// The game's scripts by key, which is also their module name: "hotfix/BagSystemHotfix".
struct LuaManager {
  // Where their texts come from. Classes that are in use already get their modules now.
  using Finder = std::function<std::optional<std::string>(const std::string& key)>;
  static void SetScripts(Finder find);
  static std::optional<std::string> GetLuaText(const std::string& key);

  // Runs the module "hotfix/<class>Hotfix", which replaces operations of the class: once, and if there is
  // one.
  static void HotfixRaw(const std::string& className);
  // A table in which a script can run: `self` is the target, and all globals can be seen.
  static ScriptValue getScriptEnv(Object* target);
  // Once a frame.
  static void Update() { Script::Update(); }
};

}  // namespace game
