#include "engine/graphics/Screen.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"

namespace engine {

static int gContext = 0;
static int gContextsMade = 0;
int GraphicsContext() { return gContext; }

// The size asked for, made smaller in its proportions where the desktop has no room for it.
static SDL_Point Fitting(int width, int height) {
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w <= 0 || room.h <= 0) return {width, height};
  float scale = std::min({1.0f, float(room.w) / width, float(room.h) / height});
  return {std::max(1, int(width * scale)), std::max(1, int(height * scale))};
}

static SDL_Window* MakeWindow(const char* title, int width, int height, bool headless) {
  SDL_Point size = headless ? SDL_Point{width, height} : Fitting(width, height);
  return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                          SDL_WINDOW_OPENGL | (headless ? 0 : SDL_WINDOW_RESIZABLE));
}

std::unique_ptr<Screen> Screen::Open(const std::string& title, int width, int height, bool headless) {
  if (gContext) {
    LogError("Screen: there is one already");
    return nullptr;
  }
  if (width < 1 || height < 1 || width > kMaxPicture || height > kMaxPicture) {
    LogError("Screen: cannot be ", width, " x ", height);
    return nullptr;
  }
  if (headless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  std::unique_ptr<Screen> screen(new Screen);
  screen->headless_ = headless;
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    LogError("Screen: no way to draw here (", SDL_GetError(), ")");
    return nullptr;
  }
  // Where there is no display, SDL takes a driver that shows nothing.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (!headless && (driver == "offscreen" || driver == "dummy")) {
    LogError("Screen: there is no display");
    return nullptr;
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // all is drawn in order
  screen->window_ = MakeWindow(title.c_str(), width, height, headless);
  if (screen->window_) screen->context_ = SDL_GL_CreateContext(screen->window_);
  if (!screen->context_) {
    LogError("Screen: no OpenGL ES 2 here (", SDL_GetError(), ")");
    return nullptr;
  }
  gContext = ++gContextsMade;
  SDL_GL_SetSwapInterval(headless ? 0 : 1);
  return screen;
}

Screen::~Screen() {
  if (context_) {
    SDL_GL_DeleteContext(context_);
    gContext = 0;
  }
  if (window_) SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Screen::Width() const {
  int width = 0;
  SDL_GL_GetDrawableSize(window_, &width, nullptr);
  return width;
}

int Screen::Height() const {
  int height = 0;
  SDL_GL_GetDrawableSize(window_, nullptr, &height);
  return height;
}

void Screen::Resize(int width, int height) {
  width = std::clamp(width, 1, kMaxPicture);
  height = std::clamp(height, 1, kMaxPicture);
  if (!headless_) {
    SDL_Point size = Fitting(width, height);
    SDL_SetWindowSize(window_, size.x, size.y);
    return;
  }
  if (width == Width() && height == Height()) return;
  // A surface in memory keeps its size: the same context goes on with a new one.
  SDL_Window* window = MakeWindow(SDL_GetWindowTitle(window_), width, height, true);
  if (!window || SDL_GL_MakeCurrent(window, context_) != 0) {
    LogError("Screen: cannot become ", width, " x ", height, " (", SDL_GetError(), ")");
    if (window) SDL_DestroyWindow(window);
    SDL_GL_MakeCurrent(window_, context_);
    return;
  }
  SDL_DestroyWindow(std::exchange(window_, window));
  // Only when it is made current anew does the context give back the old surface.
  SDL_GL_MakeCurrent(nullptr, nullptr);
  SDL_GL_MakeCurrent(window_, context_);
}

// Headless there is nobody to show it to; what waits there is the end of all drawing.
void Screen::Swap() {
  if (headless_) glFinish();
  SDL_GL_SwapWindow(window_);
}

Pixels Screen::Capture() const {
  Pixels pixels{Width(), Height(), {}};
  pixels.rgba.resize(size_t(pixels.width) * pixels.height * 4);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
  size_t row = size_t(pixels.width) * 4;
  for (int y = 0; y < pixels.height / 2; ++y)
    std::swap_ranges(pixels.At(0, y), pixels.At(0, y) + row, pixels.At(0, pixels.height - 1 - y));
  // A screen has nothing behind it.
  for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
  return pixels;
}

}  // namespace engine
