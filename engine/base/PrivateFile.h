#pragma once
#include "engine/base/Files.h"

namespace engine {

// As WriteFile, but only this user can read the file; others could not even while it was written.
bool WritePrivateFile(const Path& file, std::string_view content);

}  // namespace engine
