#pragma once
#include <string_view>

namespace game {

// What those hear who play the tutorial.
struct GuideNews {
  static constexpr std::string_view kBegins = "GUIDE_BEGINS";  // the step that the server was told of
  static constexpr std::string_view kStored = "GUIDE_STORED";  // the server knows the step now
  static constexpr std::string_view kOver = "GUIDE_OVER";      // the end, or the player skips what was left
  // A window that its step has opened was answered.
  static constexpr std::string_view kAnswered = "GUIDE_ANSWERED";
};

}  // namespace game
