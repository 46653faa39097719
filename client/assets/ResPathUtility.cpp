#include "client/assets/ResPathUtility.h"

#include "client/config/CsvCatalog.h"

namespace game {

std::string ResPathUtility::getpersistentDataPath(bool isLoad) {
  std::error_code ignored;
  Path folder = std::filesystem::absolute(GameDataFolder());
  std::filesystem::create_directories(folder, ignored);
  return (isLoad ? "file://" : "") + folder.string() + "/";
}

std::string ResPathUtility::getstreamingAssetsPath(bool isLoad) {
  return (isLoad ? "" : "file://") + std::filesystem::absolute(kPackedTables).string();
}

}  // namespace game
