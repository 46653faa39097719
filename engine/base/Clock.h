#pragma once
#include <cstdint>

namespace engine {

// The one source of time. Frame time stands still within a frame and follows the time scale; tests turn it by
// hand with Step and SetWall.
class Clock {
 public:
  // Begins a frame that lasts this many real seconds.
  static void Step(double seconds);

  // Seconds of game time that the current frame lasts; 0 while paused.
  static float Delta() { return delta_; }
  // The same without the time scale.
  static float RealDelta() { return realDelta_; }
  // Game seconds since the start.
  static double Now() { return now_; }
  // Real seconds since the start, as of this frame.
  static double RealNow() { return realNow_; }
  static int64_t Frame() { return frame_; }

  // 0 pauses the game, 1 is normal.
  static float Scale() { return scale_; }
  static void SetScale(float scale) { scale_ = scale; }

  // The device's date and time in milliseconds since 1970.
  static int64_t WallMillis();
  static int64_t WallSeconds() { return WallMillis() / 1000; }
  // Fixes the date at the given time; from then on only Step moves it. For tests.
  static void SetWall(int64_t millis);
  // Lets the date run n times as fast from now on.
  static void SetWallSpeed(double speed);
  // Back to the state at the start of the program.
  static void Reset();

 private:
  static inline float delta_ = 0, realDelta_ = 0, scale_ = 1;
  static inline double now_ = 0, realNow_ = 0;
  static inline int64_t frame_ = 0;
};

}  // namespace engine
