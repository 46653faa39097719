/*
 * Queues what is reported about fingers and turns it into one list of touches a frame. Report and
 * CancelAll only add to the queue; Step applies it, so Now, Find and PressBegan answer alike from
 * one Step to the next.
 */
#include "engine/input/Touches.h"

#include <algorithm>
#include <deque>
#include <map>

namespace engine {
namespace {

struct Reported {
  int finger;
  TouchPhase phase;
  Vec2 position;
};
std::deque<Reported> gReports;
std::vector<Touch> gTouches;
Vec2 gPointer;

bool IsOver(const Touch& touch) {
  return touch.phase == TouchPhase::kEnded || touch.phase == TouchPhase::kCancelled;
}

}  // namespace

const std::vector<Touch>& Touches::Now() { return gTouches; }

// The pointer holds until the next Step, which erases and appends.
const Touch* Touches::Find(int finger) {
  auto found = std::ranges::find(gTouches, finger, &Touch::finger);
  return found == gTouches.end() ? nullptr : &*found;
}

Vec2 Touches::Pointer() { return gPointer; }

bool Touches::PressBegan() {
  return std::ranges::any_of(gTouches, [](const Touch& t) { return t.phase == TouchPhase::kBegan; });
}

void Touches::Report(int finger, TouchPhase phase, Vec2 position) {
  gReports.push_back({finger, phase, position});
}
void Touches::Hover(Vec2 position) { gPointer = position; }

void Touches::CancelAll() {
  // Also those that were reported since the last frame.
  std::map<int, Vec2> places;
  for (const Touch& touch : gTouches) places[touch.finger] = touch.position;
  for (const Reported& report : gReports) places[report.finger] = report.position;
  for (auto& [finger, place] : places) Report(finger, TouchPhase::kCancelled, place);
}

void Touches::Step() {
  // Touches that are over were seen for one frame. They go first, so that the same finger can
  // begin anew in this Step.
  std::erase_if(gTouches, IsOver);
  for (Touch& touch : gTouches) {
    touch.phase = TouchPhase::kStationary;
    touch.movement = {};
  }
  std::deque<Reported> later;
  for (const Reported& report : gReports) {
    // Began and ended take a frame each; what follows for that finger waits with them.
    bool waits = std::ranges::any_of(later, [&](auto& r) { return r.finger == report.finger; });
    auto touch = std::ranges::find(gTouches, report.finger, &Touch::finger);
    bool known = touch != gTouches.end();
    // Began, moved and ended in one frame: the first Step adds the touch as kBegan and keeps the
    // other two back; the next one applies both, and the touch shows the movement together with
    // kEnded.
    if (!waits && known) waits = touch->phase == TouchPhase::kBegan || IsOver(*touch);
    if (waits) {
      later.push_back(report);
      continue;
    }
    gPointer = report.position;
    if (!known) {
      // Without a touch to belong to, any other report moves just the pointer.
      if (report.phase == TouchPhase::kBegan)
        gTouches.push_back({report.finger, TouchPhase::kBegan, report.position, {}, report.position});
      continue;
    }
    touch->movement += report.position - touch->position;
    touch->position = report.position;
    touch->phase = report.phase == TouchPhase::kBegan ? TouchPhase::kMoved : report.phase;
  }
  gReports = std::move(later);
}

}  // namespace engine
