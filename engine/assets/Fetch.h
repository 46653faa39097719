#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Files.h"

namespace engine {

// Files over HTTP; for threads that may wait. `goesOn` is asked all the time: once it says no, the call ends.

// None, with the reason in the log, when there is no answer or it is longer than `limit`.
std::optional<std::string> FetchText(const std::string& url, size_t limit,
                                     const std::function<bool()>& goesOn);

// Fetches what the file still lacks of its `size`. It tells `goesOn` how much there is by now.
bool FetchRest(const std::string& url, const Path& file, int64_t size,
               const std::function<bool(int64_t bytes)>& goesOn);

}  // namespace engine
