/*
 * Turns outside names into plain file names and gives scripts the game's two folders.
 */
#include "client/assets/ResPathUtility.h"

#include "client/config/CsvCatalog.h"
#include "engine/base/Bytes.h"

namespace game {

std::string FileNameOf(std::string_view name) {
  std::string file;
  for (char c : name) {
    bool isPlain =
        (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    // Works byte by byte: "a b" becomes "a%20b". "%" is itself written as "%25", so two different
    // names never give the same text.
    file += isPlain ? std::string(1, c) : "%" + ToHex({&c, 1});
  }
  return file;
}

std::string ResPathUtility::getpersistentDataPath(bool isLoad) {
  // A folder that cannot be made raises nothing here; the path is returned all the same.
  std::error_code ignored;
  Path folder = std::filesystem::absolute(GameDataFolder());
  std::filesystem::create_directories(folder, ignored);
  return (isLoad ? "file://" : "") + folder.string() + "/";
}

std::string ResPathUtility::getstreamingAssetsPath(bool isLoad) {
  return (isLoad ? "" : "file://") + std::filesystem::absolute(kPackedTables).string();
}

}  // namespace game
