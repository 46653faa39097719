#pragma once
#include <functional>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Signal.h"
#include "engine/graphics/Painter.h"

namespace engine {

class Camera;

struct AppOptions {
  std::string title;
  // In pixels; a window is made smaller where the desktop is.
  int width = 1080, height = 1920;
  bool headless = false;
  // Headless frames are drawn only for pictures, unless they are to be measured.
  bool measured = false;
  // Frames a second at most; headless frames follow each other as fast as they can, each lasting 1 /
  // frameRate.
  int frameRate = 60;
};

// The window and the loop that brings everything together: input, a frame of the world, its picture.
class App {
 public:
  // Opens the screen; false, with the reason in the log, when there is none.
  static bool Open(const AppOptions& options);
  // Runs frames until Quit; returns its status.
  static int Run();
  static void Quit(int status = 0);
  // One frame: what Run repeats.
  static void Frame();
  static void Close();

  static void SetFrameRate(int frames);
  static int FrameRate();
  // The game's clock runs n times as fast.
  static void SetSpeed(double speed);
  // Turns or resizes the screen.
  static void Resize(int width, int height);
  static Pixels Shot();
  // What a camera sees, now and only once. Null when there is no screen.
  static std::shared_ptr<Texture> Picture(Camera& camera, int width, int height);
  // How the bright parts of the picture shine.
  static Bloom& Glow();
  // False while the window has no focus or is hidden; told by the signal.
  static Signal<bool>& FocusChanged();
  static bool IsHeadless();
  // The language that the device prefers, such as "de" or "zh_TW"; "" when it does not say.
  static std::string Language();

  // What the last frames took, in milliseconds on the processor.
  struct Stats {
    int frames = 0;
    double average = 0, longest = 0, worldAverage = 0, worldLongest = 0, drawAverage = 0;
    int drawCalls = 0, quads = 0;
  };
  static Stats TakeStats();

  // The colour behind everything.
  static inline Color background{0.13f, 0.1f, 0.09f, 1};
};

}  // namespace engine
