#pragma once
#include "client/core/Singleton.h"
#include "engine/assets/AssetHandle.h"

namespace game {

// The game's scripts: loaded as a whole when the start-up road reaches them, and kept by key.
class VersionManager : public TSingletonHotfix<VersionManager> {
  SCRIPTED
 public:
  // Calls back once all that could be loaded is there; not when `mono` is gone by then.
  virtual void CheckUpdate(Object* mono, const std::function<void()>& callback);
  virtual std::optional<std::string> GetLuaText(const std::string& key);
  virtual void ReleaseLuaFile(const std::string& key) { mLuaFilesDict.erase(key); }
  // Whether there is a module that replaces operations of the class.
  virtual bool CheckNeedHotfix(const std::string& key);
  // Loads again; scripts that are held already stay.
  virtual void onCatalogUpdated(const std::vector<std::string>& catalogItems);
  virtual void Clear();

  // ---- Texts among the assets, by address
  using TextCallback = std::function<void(const std::string& address, const std::string& text)>;
  // Answers only when there is one.
  virtual void loadTextAsset(const std::string& key,
                             const std::function<void(const std::string& text)>& callback);
  // All that are marked as scripts.
  virtual void loadTextAssetsAll(const TextCallback& itemCallback,
                                 const std::function<void()>& allLoadCallback);
  // For scripts: one after the other; one that cannot be read is left out.
  virtual void loadTextAssetList(const std::vector<std::string>& list, const TextCallback& callback,
                                 const std::function<void()>& allLoadCallback);

 private:
  virtual void loadLuaFileList();
  virtual void onLuaFileListLoaded(const std::string& list);
  virtual void onLuaFileLoaded(const std::string& address, const std::string& text);
  virtual void onAllLuaLoaded();

  std::map<std::string, std::string> mLuaFilesDict;
  std::map<std::string, bool> mHotfixMap;
  std::vector<std::string> mLuaFileList;
  Ref<Object> mMono;
  std::function<void()> mUpdateCallback;
};

// Versions of downloaded content as scripts keep them.
struct ChannelAsset {
  int channel = 0;
  std::string asset, server, patch, catalog;
  int catalogPath = 0;
  int version = 0;
  bool jump = false;
  std::string jumpUrl;
};

}  // namespace game
