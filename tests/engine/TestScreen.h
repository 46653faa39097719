#pragma once
#include "engine/graphics/Painter.h"

namespace engine {

// One surface in memory for all tests that draw, since textures do not outlive theirs.
inline Screen& TestScreen(int width, int height) {
  static std::unique_ptr<Screen> screen = Screen::Open("tests", width, height, true);
  if (!screen) throw std::runtime_error("nothing can be drawn here");
  screen->Resize(width, height);
  return *screen;
}

// What a list looks like on black.
inline Pixels Drawn(DrawList& list, int width, int height) {
  Screen& screen = TestScreen(width, height);
  static Painter painter;
  painter.Draw(list, screen);
  return screen.Capture();
}

}  // namespace engine
