#pragma once
#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/reflect/Type.h"

namespace game {

// Where the game keeps what it downloads, and its orders.
inline Path GameDataFolder() { return PersistentFolder() / "gamedata"; }

// A name from outside as part of a file's: letters, digits, "_" and "-" stay, the rest is written as digits.
std::string FileNameOf(std::string_view name);

// The two folders of the game, as scripts ask for them. `isLoad` asks for an address that a loader takes.
struct ResPathUtility {
  // Where downloads are kept; made when it is missing. Ends in "/gamedata/".
  static std::string getpersistentDataPath(bool isLoad);
  // What the game is shipped with; add a path that begins with "/".
  static std::string getstreamingAssetsPath(bool isLoad);
};

// Where assets stand.
struct PathUtils {
  static constexpr const char* HOTFIX = "Assets/Hotfix/";
  static constexpr const char* HOTFIX_ASSET = "Assets/Hotfix/Asset/";
  static constexpr const char* HOTFIX_PATCH = "Assets/Hotfix/Patch/";
  static constexpr const char* HOTFIX_REMOTE = "Assets/Hotfix/Remote/";
  static constexpr const char* HOTFIX_SAVE = "Assets/Hotfix/Save/";
  static constexpr const char* LUA_PATH = "Assets/Hotfix/Asset/lua/";
  static constexpr const char* LUA_SCRIPTS = "Assets/Hotfix/Asset/lua/scripts/";
  static constexpr const char* LUA_ENCRYPTED = "Assets/Hotfix/Asset/lua/encrypted/";
  static constexpr const char* CFG_PATH = "Assets/Hotfix/configs/";
  static constexpr const char* EDITOR_UPLOAD = "Assets/Upload/";
  static constexpr const char* EDITOR_STREAMING = "Assets/StreamingAssets/";
  static constexpr const char* RESOURCES = "Assets/Resources/";
  static constexpr const char* WWW_REMOTE = "Hotfix/Remote/";
  static constexpr const char* WWW_SAVE = "Hotfix/Save/";
  static constexpr const char* AASettingsPath = "Assets/GameAssets/settings/";
  static constexpr const char* AALuaPath = "Assets/GameAssets/lua/";
  static constexpr const char* ABAFFIX = "Android";
  static constexpr const char* ABALL_NAME = "aball_Android.json";
  static constexpr const char* ABSTREAM_NAME = "abs_streaming_Android.json";
};

}  // namespace game
