#pragma once
#include "client/core/Singleton.h"
#include "engine/scene/Routine.h"

namespace game {

// Where scripts stand among the assets, and the host that has newer ones.
struct AddressableConfig {
  static constexpr const char* LuaFileListKey = "Assets/GameAssets/settings/lua_filelist.json";
  static constexpr const char* LuaPath = "Assets/GameAssets/lua/";
  static constexpr const char* LuaExt = ".lua.txt";
  static constexpr const char* HotfixMark = "hotfix/";
  // From the gate's reply.
  static inline std::string addressableRuntimePath;

  // Module name and address of a script.
  static std::string ScriptKey(const std::string& address);
  static std::string ScriptAddress(const std::string& key) { return Concat(LuaPath, key, LuaExt); }
};

// Opens what the game came with and has downloaded since, its pictures included. False when there is nothing.
bool OpenGameContent(const std::string& hostKey = "");

// Brings pictures, sounds, layouts and scripts up to date before the login. An update that fails or is
// interrupted leaves the game as it was, and goes on at the next start.
class AddressablesManager : public TSingleton<AddressablesManager> {
 public:
  // `hasupdate`: nothing newer is left at the host. `hasDownload`: something was fetched or made sure of.
  using EndCallback = std::function<void(bool hasupdate, bool hasDownload)>;
  void startUpdate(const EndCallback& endcallback);
  // Whether an earlier update has not ended, or something was damaged since.
  bool IsUnfinished() const;

  // ---- For scripts
  // Only finds out whether there is something newer; see needUpdateAssets.
  void CheckUpdate();
  // Fetches the looks of the login screen and shows them.
  void DownLoginAsset();

  bool needUpdateAssets = false;

 private:
  void UpdateCatalog(bool withDownload);
  void CatalogDone(bool withDownload);
  void UpdateLoadEnd(bool hasupdate, bool hasDownload);
  void Failed();
  Routine DownAssetImpl();
  Routine DownLoginAssetImpl();

  EndCallback UpdateEndCallBack;
};

}  // namespace game
