/*
 * Loads the game's scripts and hands LuaManager a way to look them up. CheckUpdate loads the list
 * of script addresses first, then all texts labelled "lua", and keeps those that the list names.
 * Each is stored under its ScriptKey, and one whose address has the hotfix mark is noted in
 * mHotfixMap as well. A failed list and a finished load both end in onAllLuaLoaded, which calls
 * back.
 */
#include "client/assets/VersionManager.h"

#include <nlohmann/json.hpp>

#include "client/assets/AddressablesManager.h"
#include "client/core/Logger.h"
#include "client/core/LuaManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace game {

void VersionManager::CheckUpdate(Object* mono, const std::function<void()>& callback) {
  // Stored before the load begins, because the later steps read the owner and the callback from
  // here.
  mMono = mono;
  mUpdateCallback = callback;
  loadLuaFileList();
}

// Without the list no script has a key, but the start goes on and says so.
void VersionManager::loadLuaFileList() {
  Assets::Load<std::string>(AddressableConfig::LuaFileListKey)
      .WhenDone(mMono, [this](const AssetHandle& list) {
        if (list.Succeeded()) return onLuaFileListLoaded(*list.Get<std::string>());
        LogError("[VersionManager] ", list.Error());
        onAllLuaLoaded();
      });
}

void VersionManager::onLuaFileListLoaded(const std::string& list) {
  Logger::Debug("[VersionManager] onLuaFileListLoaded");
  mLuaFileList.clear();
  FromJson(ParseJson(list, AddressableConfig::LuaFileListKey), mLuaFileList);
  auto keep = [this](const std::string& address, const std::string& text) {
    if (std::ranges::count(mLuaFileList, address)) onLuaFileLoaded(address, text);
  };
  // The end is bound to mMono: once the owner is gone, neither the lookup is set nor the callback
  // called.
  loadTextAssetsAll(keep, Bind(mMono, [this] { onAllLuaLoaded(); }));
}

void VersionManager::onLuaFileLoaded(const std::string& address, const std::string& text) {
  std::string key = AddressableConfig::ScriptKey(address);
  // A key that is taken keeps its first text. Loading again after a catalog update therefore adds
  // only new scripts, unless Clear or ReleaseLuaFile has freed the key before.
  if (!mLuaFilesDict.try_emplace(key, text).second)
    return LogError("onLuaFileLoaded duplicated key:", address);
  if (address.find(AddressableConfig::HotfixMark) != address.npos) mHotfixMap[key] = true;
}

void VersionManager::onAllLuaLoaded() {
  Logger::Debug("[VersionManager] all lua loaded");
  // Set before the callback, so the caller can run scripts at once. It searches on each call and
  // thus also finds scripts that are added later.
  LuaManager::SetScripts([](const std::string& key) { return inst()->GetLuaText(key); });
  // The callback stays stored, so a reload through onCatalogUpdated calls it again.
  if (mUpdateCallback) mUpdateCallback();
}

std::optional<std::string> VersionManager::GetLuaText(const std::string& key) {
  auto found = mLuaFilesDict.find(key);
  return found == mLuaFilesDict.end() ? std::nullopt : std::optional(found->second);
}

bool VersionManager::CheckNeedHotfix(const std::string& key) {
  // For the key "Hero" this is the mark followed by "HeroHotfix". It is found only if ScriptKey
  // made exactly that from a marked address.
  std::string module = Concat(AddressableConfig::HotfixMark, key, "Hotfix");
  Logger::Debug("[VersionManager] CheckNeedHotfix :", module);
  return mHotfixMap.count(module) != 0;
}

void VersionManager::loadTextAsset(const std::string& key,
                                   const std::function<void(const std::string& text)>& callback) {
  Assets::Load<std::string>(key).WhenDone(this, [key, callback](const AssetHandle& text) {
    Logger::Debug("[VersionManager] ", text.Succeeded() ? "loadTextAsset success:" + key : "");
    if (text.Succeeded() && callback) callback(*text.Get<std::string>());
  });
}

void VersionManager::loadTextAssetsAll(const TextCallback& itemCallback,
                                       const std::function<void()>& allLoadCallback) {
  Logger::Debug("[VersionManager] LoadTextAssetsAll Start");
  loadTextAssetList(Content::WithLabel("lua"), itemCallback, allLoadCallback);
}

void VersionManager::loadTextAssetList(const std::vector<std::string>& list, const TextCallback& callback,
                                       const std::function<void()>& allLoadCallback) {
  Logger::Debug("[VersionManager] start load assetList count:", list.size());
  auto take = [callback](const std::string& address, const std::shared_ptr<const std::string>& text) {
    if (callback) callback(address, *text);
  };
  // The handle is not looked at, so the end is reported even when texts could not be read.
  Assets::LoadAll<std::string>(list, Bind(this, take)).WhenDone(this, [allLoadCallback](const AssetHandle&) {
    if (allLoadCallback) allLoadCallback();
  });
}

void VersionManager::onCatalogUpdated(const std::vector<std::string>&) { loadLuaFileList(); }

void VersionManager::Clear() {
  mLuaFilesDict.clear();
  mHotfixMap.clear();
}

}  // namespace game
