#include "server/Now.h"

#include <mutex>

#include "engine/base/Clock.h"

namespace server {
namespace {

std::mutex gMutex;
int64_t gNow = 0, gMachine = 0;  // the latest that was counted, and what the machine's clock said then
int64_t gSkipped = 0;            // how far developers are ahead of it

}  // namespace

int64_t MachineNow() { return engine::Clock::WallSeconds() + gSkipped; }

int64_t Now() {
  // Nobody asks for so long, or somebody has set the clock.
  constexpr int64_t kLongest = 24 * 3600;
  std::lock_guard lock(gMutex);
  int64_t machine = MachineNow(), passed = machine - gMachine;
  gMachine = machine;
  if (machine >= gNow)
    gNow = machine;
  else if (passed > 0 && passed < kLongest)
    gNow += passed;
  return gNow;
}

void GoOnFrom(int64_t latest, int64_t machine) {
  std::lock_guard lock(gMutex);
  gNow = latest;
  gMachine = machine ? machine : MachineNow();
}

void SkipAhead(int seconds) {
  std::lock_guard lock(gMutex);
  gSkipped += seconds;
}

}  // namespace server
