/*
 * Finds script texts through one replaceable finder and runs them in two ways: modules named after
 * a class, loaded by HotfixRaw, and modules registered by path, which Hotfix runs for an object.
 * The names of used classes outlast a change of finder, so SetScripts can load their modules
 * later.
 */
#include "client/core/LuaManager.h"

#include <set>

#include "client/core/Logger.h"
#include "client/core/ScriptList.h"
#include "client/messages/Message.h"
#include "engine/base/Log.h"
#include "engine/script/ScriptRules.h"

namespace game {

static LuaManager::Finder finder;
static std::set<std::string> usedClasses;

void LuaManager::SetScripts(Finder find) {
  finder = std::move(find);
  m_hotfixMarkDict.clear();
  Script::SetList(IsOpenToScripts);
  ScriptRules::takesNone = TakesNone;
  ScriptRules::forRecords = InfoOf<RecordText>();
  Script::SetLoader([](const std::string& key) {
    Logger::Debug("try load lua:", key);
    auto text = GetLuaText(key);
    if (!text) Logger::error("try load lua failed:" + key);
    return text;
  });
  // Runs last, since HotfixRaw needs the new finder and loader. It inserts into usedClasses, hence
  // the copy.
  for (const std::string& name : std::set(usedClasses)) HotfixRaw(name);
}

std::optional<std::string> LuaManager::GetLuaText(const std::string& key) {
  return finder ? finder(key) : std::nullopt;
}

void LuaManager::HotfixRaw(const std::string& className) {
  // Noted before the lookup, so that a class used before its module can be found gets it at the
  // next SetScripts.
  usedClasses.insert(className);
  std::string module = Concat("hotfix/", className, "Hotfix");
  if (!GetLuaText(module)) return;
  Logger::Debug("Has Hotfix:", className);
  Guarded(module, [&] { Script::Require(module); });
}

// ---- Modules by path

static void Note(const char* what, const std::string& path) {
  Logger::info(Concat("[LuaManager]", what, path));
}

void LuaManager::InitLuaEnv() {
  Script::Open();
  m_hotfixMarkDict.clear();
}

void LuaManager::registerLua(const std::string& path, const std::string&) {
  // Registering a path again replaces its entry: it is enabled once more and its table is
  // forgotten.
  m_hotfixMarkDict[path] = {.file = path};
}

void LuaManager::SetHotfixList(const std::vector<std::string>& paths) {
  for (const std::string& path : paths) registerLua(path);
}

void LuaManager::Hotfix(const std::string& path, Object* target, bool ownTable) {
  auto found = m_hotfixMarkDict.find(path);
  if (found == m_hotfixMarkDict.end()) return Note("Hotfix not found :", path);
  HotfixItem& item = found->second;
  if (!item.enabled) return Note("Hotfix disabled :", path);
  Note("Hotfix applied :", path);
  item.use_script_env = ownTable;
  // Kept in the entry for DisposeHotfix; a later run for another target replaces it.
  item.script_table = ownTable ? getScriptEnv(target) : ScriptValue();
  Script::Run(Concat("require('", item.file, "')"), path, item.script_table);
}

void LuaManager::HotfixSystem(const std::string& className, Object* target, bool ownTable) {
  Hotfix("lua/system/" + className, target, ownTable);
}

void LuaManager::HotfixAuto(const std::string& className, Object* target, bool ownTable) {
  // DataProxy is tested first, so a name with both words goes to lua/data; one with neither runs
  // nothing.
  if (className.find("DataProxy") != className.npos)
    Hotfix("lua/data/" + className, target, ownTable);
  else if (className.find("Config") != className.npos)
    Hotfix("lua/config/" + className, target, ownTable);
}

void LuaManager::DisposeHotfix(const std::string& path) {
  auto found = m_hotfixMarkDict.find(path);
  if (found == m_hotfixMarkDict.end()) return Note("DisposeHotfix not found :", path);
  if (!found->second.use_script_env) return Note("DisposeHotfix didnot use script env :", path);
  Note("DisposeHotfix applied :", path);
  // Drops only this reference to the table. The path stays registered, and Hotfix can run it
  // again.
  found->second.script_table = {};
}

ScriptValue LuaManager::getScriptEnv(Object* target) {
  // Opened here as well, so callers need not call InitLuaEnv first.
  Script::Open();
  return Script::NewEnvironment(ScriptValue(target));
}

}  // namespace game
