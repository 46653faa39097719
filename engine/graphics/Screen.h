#pragma once
#include <memory>
#include <string>

#include "engine/graphics/Texture.h"

struct SDL_Window;

namespace engine {

// The window or, headless, a surface in memory that is drawn into just the same. One at a time; painters and
// what textures have on the graphics card belong to it.
class Screen {
 public:
  // Null, with the reason in the log, where nothing can be drawn.
  static std::unique_ptr<Screen> Open(const std::string& title, int width, int height, bool headless = false);
  ~Screen();
  Screen(const Screen&) = delete;

  // In pixels. A window can be changed by the player or be smaller than asked for.
  int Width() const;
  int Height() const;
  void Resize(int width, int height);
  // Shows what was drawn.
  void Swap();
  // What was drawn since the last Swap.
  Pixels Capture() const;

 private:
  Screen() = default;

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  bool headless_ = false;
};

}  // namespace engine
