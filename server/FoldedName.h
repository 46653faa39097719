#pragma once
#include <string>

namespace server {

// Names that look alike fold to the same text: small letters for large ones, plain ones for wide ones, Latin ones for the
// Greek and Cyrillic ones that look like them, and no blanks.
std::string FoldedName(std::string_view name);

}  // namespace server
