/*
 * Advances frame time and tells the date, which follows the device, runs at another speed or
 * stands fixed until Step moves it. The mutex guards the date's state only, not the frame values.
 */
#include "engine/base/Clock.h"

#include <chrono>
#include <mutex>

namespace engine {
namespace {

int64_t DeviceMillis() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// The network's threads ask for the date too.
std::mutex gWallMutex;
bool gFixed = false;
double gFixedMillis = 0;
double gSpeed = 1;
int64_t gSpeedFrom = 0, gSpeedFromWall = 0;

int64_t RunningMillis() {
  int64_t device = DeviceMillis();
  // At speed 2, set when both clocks showed 1000, a device time of 1500 gives 1000 + 500 * 2 =
  // 2000.
  return gSpeed == 1 && gSpeedFrom == gSpeedFromWall
             ? device
             : gSpeedFromWall + int64_t(double(device - gSpeedFrom) * gSpeed);
}

}  // namespace

void Clock::Step(double seconds) {
  realDelta_ = float(seconds);
  delta_ = realDelta_ * scale_;
  realNow_ += seconds;
  now_ += seconds * scale_;
  ++frame_;
  std::lock_guard lock(gWallMutex);
  if (gFixed) gFixedMillis += seconds * 1000;
}

int64_t Clock::WallMillis() {
  std::lock_guard lock(gWallMutex);
  return gFixed ? int64_t(gFixedMillis + 0.5) : RunningMillis();
}

void Clock::SetWall(int64_t millis) {
  std::lock_guard lock(gWallMutex);
  gFixed = true;
  gFixedMillis = double(millis);
}

void Clock::SetWallSpeed(double speed) {
  std::lock_guard lock(gWallMutex);
  // Must come first: it still uses the old speed and start, so the date goes on without a jump.
  gSpeedFromWall = RunningMillis();
  gSpeedFrom = DeviceMillis();
  gSpeed = speed;
}

void Clock::Reset() {
  delta_ = realDelta_ = 0;
  scale_ = 1;
  now_ = realNow_ = 0;
  frame_ = 0;
  std::lock_guard lock(gWallMutex);
  gFixed = false;
  gSpeed = 1;
  gSpeedFrom = gSpeedFromWall = 0;
}

}  // namespace engine
