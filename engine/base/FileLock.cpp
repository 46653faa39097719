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

}  // namespace engine
