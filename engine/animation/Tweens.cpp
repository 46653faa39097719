/*
 * Moves the running tweens on once a frame: StepAll walks them, Step spends delay and time, Apply
 * eases the share, and Change writes the value through a property, a setter or a path. Tweens live
 * in reused slots, and a handle is a slot's number with its turn; End raises the turn, so older
 * handles and list entries no longer match. A callback may end its own tween, hence the turn
 * comparisons after callbacks, and ended slots are emptied only once depth_ is back at 0.
 */
#include "engine/animation/Tweens.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace engine {

Tweens& Tweens::Get() {
  static Tweens* tweens = new Tweens;
  return *tweens;
}

Tweens::Way::Way(std::vector<Vec3> p) : points(std::move(p)) {
  for (size_t i = 0; i < points.size(); ++i)
    at.push_back(i ? at.back() + (points[i] - points[i - 1]).Length() : 0);
}

Vec3 Tweens::Way::Place(float share) const {
  if (points.size() == 1) return points[0];
  float distance = share * at.back();
  // With points at 0, 3 and 7, share 0.5 is distance 3.5: index 2, and 0.125 of that stretch. The
  // clamp keeps both neighbours in range at the ends.
  size_t i = std::clamp<size_t>(std::ranges::upper_bound(at, distance) - at.begin(), 1, points.size() - 1);
  float length = at[i] - at[i - 1];
  return Lerp(points[i - 1], points[i], length > 0 ? (distance - at[i - 1]) / length : 1);
}

Tween Tweens::Add(Object* target, float seconds, const Property* property, std::initializer_list<float> to) {
  Tween tween;
  // This handle has turn 0, while slots start at 1, so Find gives null for it.
  if (!target) return tween;
  if (free_.empty()) {
    free_.push_back(uint32_t(slots_.size()));
    slots_.push_back({free_.back()});
  }
  Slot& slot = slots_[free_.back()];
  free_.pop_back();
  slot.alive = true;
  slot.target = target;
  slot.property = property;
  slot.duration = std::max(seconds, 0.0f);
  slot.born = Clock::Frame();
  std::ranges::copy(to, slot.to);
  running_.push_back({target, slot.number, slot.turn});
  tween.slot_ = slot.number;
  tween.turn_ = slot.turn;
  return tween;
}

Tweens::Slot* Tweens::Find(const Tween& tween) {
  if (tween.slot_ >= slots_.size()) return nullptr;
  Slot& slot = slots_[tween.slot_];
  return slot.alive && slot.turn == tween.turn_ ? &slot : nullptr;
}

void Tweens::StepAll() {
  Inside inside(*this);
  // Those that begin meanwhile have their first step in the next frame.
  for (size_t i = 0, count = running_.size(); i < count; ++i) {
    // Callbacks may add tweens: slots_ is a deque, so this reference holds, while running_ may
    // move and is read by index.
    Slot& slot = slots_[running_[i].slot];
    if (slot.turn == running_[i].turn && !slot.paused)
      Step(slot, slot.born == Clock::Frame() ? 0 : Clock::Delta());
  }
  std::erase_if(running_, [&](const Running& entry) { return slots_[entry.slot].turn != entry.turn; });
}

void Tweens::Complete(Slot& slot) {
  if (slot.ending) return;
  if (slot.loops < 0) return End(slot);
  Inside inside(*this);
  uint32_t turn = slot.turn;
  slot.delay = 0;
  if (!slot.begun) Begin(slot);
  if (slot.turn != turn) return;
  // Goes straight to the last time through. With two loops there and back that is loop 1, where
  // Apply turns t into 0, so it ends at its start value.
  slot.loop = slot.loops - 1;
  slot.time = slot.duration;
  Step(slot, 0);
}

void Tweens::End(Slot& slot) {
  if (!slot.alive) return;
  slot.alive = false;
  ++slot.turn;
  ended_.push_back(slot.number);
  if (depth_ == 0) FreeEnded();
}

void Tweens::Clear() {
  for (const Running& entry : running_)
    if (slots_[entry.slot].turn == entry.turn) End(slots_[entry.slot]);
}

void Tweens::FreeEnded() {
  while (!ended_.empty()) {
    uint32_t number = ended_.back();
    ended_.pop_back();
    // Keeps the turn, so that old handles stay dead. The number is off ended_ before the old
    // contents are destroyed, because destroying what callbacks hold may end further tweens.
    Slot old = std::exchange(slots_[number], Slot{number, slots_[number].turn});
    free_.push_back(number);
  }
}

template <class Call, class... Args>
static void Tell(const Call& call, Args... args) {
  if (call) Guarded("tween", [&] { call(args...); });
}

void Tweens::Begin(Slot& slot) {
  slot.begun = true;
  if (slot.property && !slot.hasFrom) slot.property->read(slot.target, slot.from);
  // Moves the start, not the target: 350 to 10 becomes -10 to 10.
  if (slot.shortestWay)
    for (int i = 0; i < 3; ++i) slot.from[i] = slot.to[i] + std::remainder(slot.from[i] - slot.to[i], 360.0f);
  Tell(slot.onStart);
}

void Tweens::Step(Slot& slot, float seconds) {
  if (!slot.target) return End(slot);
  constexpr int kMostLoops = 100;
  uint32_t turn = slot.turn;
  if (!slot.begun) {
    slot.delay -= seconds;
    if (slot.delay > 0) return;
    // The rest of the frame counts: a delay of 0.1 in a frame of 0.25 leaves 0.15.
    seconds = -slot.delay;
    Begin(slot);
    if (slot.turn != turn) return;
  }
  slot.time += seconds;
  for (int i = 0; slot.time >= slot.duration; ++i) {
    // Set before the callbacks, so that Complete called from one of them returns at once.
    slot.ending = slot.loops >= 0 && slot.loop + 1 >= slot.loops;
    Apply(slot, 1);
    if (slot.turn == turn) Tell(slot.onLoop);
    if (slot.turn != turn) return;
    if (slot.ending) {
      End(slot);
      return Tell(slot.onEnd);
    }
    ++slot.loop;
    if (slot.way) slot.way->next = 0;
    // One without length goes through once a frame; after a long pause the rest is left out.
    slot.time = slot.duration > 0 && i < kMostLoops ? slot.time - slot.duration : 0;
    if (slot.duration == 0) return;
  }
  // A duration of 0 has returned inside the loop, so this never divides by it.
  Apply(slot, slot.time / slot.duration);
}

void Tweens::Apply(Slot& slot, float t) {
  uint32_t turn = slot.turn;
  if (slot.thereAndBack && slot.loop % 2) t = 1 - t;
  float share = slot.curve.keys.empty() ? Eased(slot.ease, t) : slot.curve.At(t);
  Guarded("tween", [&] { Change(slot, share); });
  if (slot.turn == turn) Tell(slot.onStep);
}

void Tweens::Change(Slot& slot, float share) {
  if (!slot.target) return;
  float now[4];
  for (int i = 0; i < 4; ++i) now[i] = share == 1 ? slot.to[i] : Lerp(slot.from[i], slot.to[i], share);
  if (slot.property) slot.property->write(slot.target, now);
  if (slot.set) slot.set(now[0]);
  if (slot.setWhole)
    slot.setWhole(share == 1 ? slot.wholeTo
                             : slot.wholeFrom +
                                   int64_t(std::nearbyint(double(slot.wholeTo - slot.wholeFrom) * share)));
  if (slot.way) Travel(slot, share);
}

void Tweens::Travel(Slot& slot, float share) {
  Way& way = *slot.way;
  static_cast<Node*>(slot.target.Get())->SetWorldPosition(way.Place(share));
  uint32_t turn = slot.turn;
  // next goes up before the callback runs. With points at 0, 3 and 7, share 0.5 tells 0 and 1.
  while (slot.turn == turn && way.next < way.points.size() && way.at[way.next] <= share * way.at.back())
    Tell(slot.onPoint, int(way.next++));
}

void StepTweens() { Tweens::Get().StepAll(); }
void ClearTweens() { Tweens::Get().Clear(); }

}  // namespace engine
