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
  // The first sorting layer of windows: these stay clear of bloom and always have all pixels of the screen.
  std::string windows;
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
  static bool IsClosing();  // then nobody waits for anything any more

  static void SetFrameRate(int frames);
  // The longer side of the picture that the world is drawn into, in pixels, at most that of the screen; 0: all of
  // that. Slow devices need fewer.
  static void SetResolution(int longSide);
  static int Resolution();
  // What the picture may cost, from 0 to 2, which is everything: 1 has no bloom, 0 only half of all particles.
  static void SetQuality(int level);
  static int Quality();
  // The game's clock runs n times as fast.
  static void SetSpeed(double speed);
  // Turns or resizes the screen.
  static void Resize(int width, int height);
  // The part of the screen, in pixels, that the device keeps free of notches and bars.
  static Rect SafeArea();
  static Pixels Shot();
  // What a camera sees, now and only once. Null when there is no screen.
  static std::shared_ptr<Texture> Picture(Camera& camera, int width, int height);
  // The list as a picture, drawn when it is first seen.
  static std::shared_ptr<Texture> Picture(DrawList list, int width, int height);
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
