/*
 * Writes a file with rights for its owner alone, under a name beside it that is renamed last.
 */
#include "engine/base/PrivateFile.h"

#include <fcntl.h>
#include <unistd.h>

namespace engine {

bool WritePrivateFile(const Path& file, std::string_view content) {
  std::error_code ignored;
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path(), ignored);
  Path beside = file;
  beside += ".new";
  // A leftover could have wider rights, and O_EXCL makes open fail while the name exists.
  unlink(beside.c_str());
  int handle = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0600);
  if (handle < 0) return false;
  bool good = write(handle, content.data(), content.size()) == ssize_t(content.size()) && fsync(handle) == 0;
  close(handle);
  return good && rename(beside.c_str(), file.c_str()) == 0;
}

}  // namespace engine
