#pragma once
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Signal.h"

namespace engine {

enum class Key {
  kOther,
  kLeft,
  kRight,
  kUp,
  kDown,
  kHome,
  kEnd,
  kBackspace,
  kDelete,
  kEnter,
  kEscape,
  kBack,
  kF1,
  kPaste
};

// Typed text and keys, also from the keyboard on a phone's screen and from input methods.
class Keyboard {
 public:
  // Finished text; text that an input method still works on (empty when it ends); keys with their name.
  static Signal<const std::string&>& OnText();
  static Signal<const std::string&>& OnCompose();
  static Signal<Key, const std::string&>& OnKey();

  // Asks the system for text input; the keyboard keeps clear of this part of the screen.
  static void Open(const Rect& area);
  static void Close();
  static bool IsOpen();
  static std::string Clipboard();
};

}  // namespace engine
