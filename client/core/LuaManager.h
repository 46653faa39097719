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

  // ---- For scripts
  static LuaManager* inst() {
    static LuaManager one;
    return &one;
  }
  static LuaManager* Instance() { return inst(); }

  // Modules of the script set that they register by path, and run for an object.
  struct HotfixItem {
    bool enabled = true;
    bool use_script_env = false;  // it ran in a table of its own, ...
    ScriptValue script_table;     // ... which is this one
    std::string file;             // the module's name
  };
  static inline std::map<std::string, HotfixItem> m_hotfixMarkDict;
  static ScriptValue getScriptEnv(const std::string&, Object* target) { return getScriptEnv(target); }

  // Already runs: only forgets the modules below.
  static void InitLuaEnv();
  static void HotfixDisposeRaw(const std::string&, const ScriptValue&) {}  // a table goes by itself

  static void registerLua(const std::string& path, const std::string& hash = "");
  static void SetHotfixList(const std::vector<std::string>& paths);
  static void Hotfix(const std::string& path, Object* target, bool ownTable);
  static void HotfixSystem(const std::string& className, Object* target, bool ownTable);
  // The module of a store or of a table's manager.
  static void HotfixAuto(const std::string& className, Object* target, bool ownTable);
  static void DisposeHotfix(const std::string& path);
  static void DisposeHotfixUI(const std::string& className) { DisposeHotfix("lua/ui/" + className); }
  static void DisposeHotfixSystem(const std::string& className) { DisposeHotfix("lua/system/" + className); }
};

}  // namespace game
