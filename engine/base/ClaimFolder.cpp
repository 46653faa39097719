#include "engine/base/ClaimFolder.h"

#include <fcntl.h>
#include <sys/file.h>

namespace engine {

bool ClaimFolder(const Path& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  // Stays open, and the lock with it. Where nothing can be locked, nothing is refused.
  int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace engine
