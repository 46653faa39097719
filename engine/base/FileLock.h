#pragma once
#include "engine/base/Files.h"

namespace engine {

// Whoever makes a file that others may be making too holds its lock meanwhile: one beside it, that ends in ".lock".
// Waits for processes and threads that have it. Where nothing can be locked, nobody waits.
class FileLock {
 public:
  explicit FileLock(Path file);
  ~FileLock();
  FileLock(const FileLock&) = delete;

 private:
  int handle_;
};

}  // namespace engine
