#pragma once
#include <functional>
#include <optional>
#include <string>

#include "client/Client.h"

namespace game {

// Packed data and zip archives. Scripts see what touches no file. No file of an archive leaves the folder that it is unpacked to; a
// damaged archive gives nothing, and a line in the log.
struct ZipHelper {
  // Of gzip data.
  static std::optional<std::string> UnGZip2(const std::string& byteArray, size_t largest = 256 << 20);
  // The first file of an archive.
  static std::optional<std::string> UnGZip(const std::string& dataBytes);

  // Hands on every file, and keeps it in a folder below that of the game's data if `saveLocal`.
  using Take =
      std::function<void(const std::string& bytes, const std::string& folder, const std::string& name)>;
  static bool Decompress(const std::string& dataBytes, const std::string& dir, const Take& entryCallback,
                         bool saveLocal);
  // Replaces what is there.
  static bool Unzip(const std::string& archive, const std::string& savePath);
  static bool UnzipWithoutSave(
      const std::string& archive,
      const std::function<void(const std::string& name, const std::string& bytes)>& entryCallback);

  // All files below the folder whose names match the pattern, such as "*.txt".
  static bool ZipFile(const std::string& folder, const std::string& savePath, const std::string& filters);
};

}  // namespace game
