#include "engine/base/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

FileLock::FileLock(Path file) {
  std::error_code error;
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path(), error);
  handle_ = open(file.replace_extension(".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  while (handle_ >= 0 && flock(handle_, LOCK_EX) != 0 && errno == EINTR) {
  }
}
FileLock::~FileLock() {
  if (handle_ >= 0) close(handle_);
}

bool ClaimFolder(const Path& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  // Stays open, and the lock with it. Where nothing can be locked, nothing is refused.
  int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace engine
