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

// Keeps the folder for this process until it ends, so that two never write the same files. False when another
// process has it. Makes the folder where it is missing.
bool ClaimFolder(const Path& folder);

}  // namespace engine
