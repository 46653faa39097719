#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One file of a zip archive; its name may name folders too.
struct ZipEntry {
  std::string name, bytes;
};

// None when the archive is damaged or enciphered, or when its files together would grow beyond `limit`.
std::optional<std::vector<ZipEntry>> ReadZip(std::string_view archive, size_t limit = 256 << 20);
std::string WriteZip(const std::vector<ZipEntry>& files);

}  // namespace engine
