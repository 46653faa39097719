#pragma once
#include "engine/base/Files.h"

namespace engine {

// Keeps the folder for this process until it ends, so that two never write the same files. False when another
// process has it. Makes the folder where it is missing.
bool ClaimFolder(const Path& folder);

}  // namespace engine
