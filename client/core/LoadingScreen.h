#pragma once
#include <functional>
#include <string>

#include "client/Client.h"

namespace game {

// What the player sees while the game gets ready. The window that shows it sets these; without one nothing happens.
struct LoadingScreen {
  std::function<void(const std::string& text)> say = [](auto&) {};
  // With a bar, that takes so many seconds to its new place.
  std::function<void(const std::string& text, float share, float seconds)> advance = [](auto&, float, float) {
  };
  // The sign of a bad connection, blinking.
  std::function<void(bool shown, float seconds)> showBadNetwork = [](bool, float) {};
  // The title picture, with the looks that are there now.
  std::function<void()> showTitle = [] {};
};
inline LoadingScreen loadingScreen;

}  // namespace game
