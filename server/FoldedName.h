#pragma once
#include <string>

namespace server {

// What a name is taken for.
struct FoldedName {
  explicit FoldedName(std::string_view name);
  bool IsLike(const FoldedName& other) const { return read == other.read || drawn == other.drawn; }

  // Small letters for large ones, plain ones for wide ones, Latin ones for those of other scripts that look like them, and
  // no blanks.
  std::string read;
  // Small and large letters as they are, but for the large I and digits: "I" and "1" look like a small l, "0" like a
  // large O.
  std::string drawn;
};

}  // namespace server
