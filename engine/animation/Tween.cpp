#include "engine/animation/Tween.h"

#include <deque>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

// Something of an object as up to four numbers; one that is not a number leaves its part alone.
struct Property {
  void (*read)(Object*, float*);
  void (*write)(Object*, const float*);
};

void Put(const Vec3& from, float* to) { to[0] = from.x, to[1] = from.y, to[2] = from.z; }
float Or(float value, float now) { return std::isnan(value) ? now : value; }
Vec3 Or(const float* v, const Vec3& now) { return {Or(v[0], now.x), Or(v[1], now.y), Or(v[2], now.z)}; }
Node* AsNode(Object* object) { return static_cast<Node*>(object); }

constexpr Property kPosition{
    [](Object* o, float* v) { Put(AsNode(o)->Position(), v); },
    [](Object* o, const float* v) { AsNode(o)->SetPosition(Or(v, AsNode(o)->Position())); }};
constexpr Property kWorldPosition{
    [](Object* o, float* v) { Put(AsNode(o)->WorldPosition(), v); },
    [](Object* o, const float* v) { AsNode(o)->SetWorldPosition(Or(v, AsNode(o)->WorldPosition())); }};
constexpr Property kBoxPosition{[](Object* o, float* v) { Put(Vec3(AsNode(o)->MakeBox().Position()), v); },
                                [](Object* o, const float* v) {
                                  Box& box = AsNode(o)->MakeBox();
                                  box.SetPosition(Or(v, Vec3(box.Position())).xy());
                                }};
constexpr Property kScale{[](Object* o, float* v) { Put(AsNode(o)->Scale(), v); },
                          [](Object* o, const float* v) { AsNode(o)->SetScale(Or(v, AsNode(o)->Scale())); }};
constexpr Property kAngles{
    [](Object* o, float* v) { Put(AsNode(o)->Angles(), v); },
    [](Object* o, const float* v) { AsNode(o)->SetAngles(Or(v, AsNode(o)->Angles())); }};
constexpr Property kColor{[](Object* o, float* v) {
                            const Color& c = static_cast<Renderer*>(o)->color;
                            v[0] = c.r, v[1] = c.g, v[2] = c.b, v[3] = c.a;
                          },
                          [](Object* o, const float* v) {
                            static_cast<Renderer*>(o)->color = {v[0], v[1], v[2], v[3]};
                          }};
constexpr Property kAlpha{[](Object* o, float* v) { v[0] = static_cast<Renderer*>(o)->color.a; },
                          [](Object* o, const float* v) { static_cast<Renderer*>(o)->color.a = v[0]; }};
constexpr Property kGroupAlpha{
    [](Object* o, float* v) { v[0] = static_cast<CanvasGroup*>(o)->Alpha(); },
    [](Object* o, const float* v) { static_cast<CanvasGroup*>(o)->SetAlpha(v[0]); }};

// A way through points; `at` tells how far along it each one lies.
struct Way {
  std::vector<Vec3> points;
  std::vector<float> at;
  size_t next = 0;

  explicit Way(std::vector<Vec3> p) : points(std::move(p)) {
    for (size_t i = 0; i < points.size(); ++i)
      at.push_back(i ? at.back() + (points[i] - points[i - 1]).Length() : 0);
  }
  Vec3 Place(float share) const {
    if (points.size() == 1) return points[0];
    float distance = share * at.back();
    size_t i = std::clamp<size_t>(std::ranges::upper_bound(at, distance) - at.begin(), 1, points.size() - 1);
    float length = at[i] - at[i - 1];
    return Lerp(points[i - 1], points[i], length > 0 ? (distance - at[i - 1]) / length : 1);
  }
};

struct Slot {
  uint32_t number = 0;
  uint32_t turn = 1;  // counts the tweens that used this slot
  bool alive = false, paused = false, begun = false, ending = false;
  bool hasFrom = false, thereAndBack = false, shortestWay = false;
  Ease ease = Ease::kOutQuad;
  Ref<Object> target;
  const Property* property = nullptr;
  float from[4] = {}, to[4] = {};
  float duration = 0, delay = 0, time = 0;
  int loops = 1, loop = 0;
  int64_t born = 0, wholeFrom = 0, wholeTo = 0;
  std::function<void()> onStart, onStep, onLoop, onEnd;
  std::function<void(int)> onPoint;
  std::function<void(float)> set;
  std::function<void(int64_t)> setWhole;
  std::unique_ptr<Way> way;
  Curve curve;
  std::string id;

  void Put(const float* values) {
    if (property) property->write(target, values);
    if (set) set(values[0]);
    if (setWhole) setWhole(wholeFrom);
  }
};

}  // namespace

class Tweens {
 public:
  static Tweens& Get() {
    static Tweens* tweens = new Tweens;
    return *tweens;
  }

  // No tween at all without a target.
  Tween Add(Object* target, float seconds, const Property* property = nullptr,
            std::initializer_list<float> to = {}) {
    Tween tween;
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

  Slot* Find(const Tween& tween) {
    if (tween.slot_ >= slots_.size()) return nullptr;
    Slot& slot = slots_[tween.slot_];
    return slot.alive && slot.turn == tween.turn_ ? &slot : nullptr;
  }

  void StepAll() {
    Inside inside(*this);
    // Those that begin meanwhile have their first step in the next frame.
    for (size_t i = 0, count = running_.size(); i < count; ++i) {
      Slot& slot = slots_[running_[i].slot];
      if (slot.turn == running_[i].turn && !slot.paused)
        Step(slot, slot.born == Clock::Frame() ? 0 : Clock::Delta());
    }
    std::erase_if(running_, [&](const Running& entry) { return slots_[entry.slot].turn != entry.turn; });
  }

  void Complete(Slot& slot) {
    if (slot.ending) return;
    if (slot.loops < 0) return End(slot);
    Inside inside(*this);
    uint32_t turn = slot.turn;
    slot.delay = 0;
    if (!slot.begun) Begin(slot);
    if (slot.turn != turn) return;
    slot.loop = slot.loops - 1;
    slot.time = slot.duration;
    Step(slot, 0);
  }

  void End(Slot& slot) {
    if (!slot.alive) return;
    slot.alive = false;
    ++slot.turn;
    ended_.push_back(slot.number);
    if (depth_ == 0) FreeEnded();
  }

  // Calls `use` for each living tween of a target or of a name, and for some of those that begin meanwhile.
  template <class Use>
  void Each(const Object* target, std::string_view id, Use use, size_t more = 0) {
    Inside inside(*this);
    for (size_t i = 0, most = running_.size() + more; i < std::min(running_.size(), most); ++i) {
      Running entry = running_[i];
      if (target && entry.target != target) continue;
      Slot& slot = slots_[entry.slot];
      if (slot.turn == entry.turn && slot.target && (target || (!id.empty() && slot.id == id))) use(slot);
    }
  }

  void Clear() {
    for (const Running& entry : running_)
      if (slots_[entry.slot].turn == entry.turn) End(slots_[entry.slot]);
  }

 private:
  struct Running {
    const Object* target;
    uint32_t slot, turn;
  };
  // What ended is freed when none of its callbacks can be running any more.
  struct Inside {
    explicit Inside(Tweens& t) : tweens(t) { ++tweens.depth_; }
    ~Inside() {
      if (--tweens.depth_ == 0) tweens.FreeEnded();
    }
    Tweens& tweens;
  };

  void FreeEnded() {
    while (!ended_.empty()) {
      uint32_t number = ended_.back();
      ended_.pop_back();
      Slot old = std::exchange(slots_[number], Slot{number, slots_[number].turn});
      free_.push_back(number);
    }
  }

  template <class Call, class... Args>
  static void Tell(const Call& call, Args... args) {
    if (call) Guarded("tween", [&] { call(args...); });
  }

  void Begin(Slot& slot) {
    slot.begun = true;
    if (slot.property && !slot.hasFrom) slot.property->read(slot.target, slot.from);
    if (slot.shortestWay)
      for (int i = 0; i < 3; ++i)
        slot.from[i] = slot.to[i] + std::remainder(slot.from[i] - slot.to[i], 360.0f);
    Tell(slot.onStart);
  }

  void Step(Slot& slot, float seconds) {
    if (!slot.target) return End(slot);
    uint32_t turn = slot.turn;
    if (!slot.begun) {
      slot.delay -= seconds;
      if (slot.delay > 0) return;
      seconds = -slot.delay;
      Begin(slot);
      if (slot.turn != turn) return;
    }
    slot.time += seconds;
    for (int i = 0; slot.time >= slot.duration; ++i) {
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
    Apply(slot, slot.time / slot.duration);
  }

  void Apply(Slot& slot, float t) {
    uint32_t turn = slot.turn;
    if (slot.thereAndBack && slot.loop % 2) t = 1 - t;
    float share = slot.curve.keys.empty() ? Eased(slot.ease, t) : slot.curve.At(t);
    Guarded("tween", [&] { Change(slot, share); });
    if (slot.turn == turn) Tell(slot.onStep);
  }

  void Change(Slot& slot, float share) {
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

  void Travel(Slot& slot, float share) {
    Way& way = *slot.way;
    AsNode(slot.target)->SetWorldPosition(way.Place(share));
    uint32_t turn = slot.turn;
    while (slot.turn == turn && way.next < way.points.size() && way.at[way.next] <= share * way.at.back())
      Tell(slot.onPoint, int(way.next++));
  }

  static constexpr int kMostLoops = 100;
  std::deque<Slot> slots_;
  std::vector<uint32_t> free_, ended_;
  std::vector<Running> running_;
  int depth_ = 0;
};

void StepTweens() { Tweens::Get().StepAll(); }
void ClearTweens() { Tweens::Get().Clear(); }

// A chain of tweens is completed as a whole, unless it goes on for ever.
static constexpr size_t kMostChained = 16;

static Tweens& All() { return Tweens::Get(); }

Tween Tween::Move(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kPosition, {to.x, to.y, to.z});
}
Tween Tween::MoveWorld(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kWorldPosition, {to.x, to.y, to.z});
}
Tween Tween::MoveBox(Node* node, Vec2 to, float seconds) {
  return All().Add(node, seconds, &kBoxPosition, {to.x, to.y});
}
Tween Tween::MoveAlong(Node* node, std::vector<Vec3> points, float seconds) {
  if (points.empty()) return {};
  Tween tween = All().Add(node, seconds);
  if (Slot* slot = All().Find(tween)) slot->way = std::make_unique<Way>(std::move(points));
  return tween;
}
Tween Tween::Scale(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kScale, {to.x, to.y, to.z});
}
Tween Tween::Scale(Node* node, float to, float seconds) { return Scale(node, {to, to, to}, seconds); }
Tween Tween::Spin(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kAngles, {to.x, to.y, to.z});
}
Tween Tween::Spin(Node* node, float to, float seconds) { return Spin(node, {kKeep, kKeep, to}, seconds); }
Tween Tween::Turn(Node* node, const Vec3& to, float seconds) {
  Tween tween = Spin(node, to, seconds);
  if (Slot* slot = All().Find(tween)) slot->shortestWay = true;
  return tween;
}
Tween Tween::Turn(Node* node, float to, float seconds) { return Turn(node, {kKeep, kKeep, to}, seconds); }
Tween Tween::Recolor(Renderer* renderer, const Color& to, float seconds) {
  return All().Add(renderer, seconds, &kColor, {to.r, to.g, to.b, to.a});
}
Tween Tween::Fade(Renderer* renderer, float alpha, float seconds) {
  return All().Add(renderer, seconds, &kAlpha, {alpha});
}
Tween Tween::Fade(CanvasGroup* group, float alpha, float seconds) {
  return All().Add(group, seconds, &kGroupAlpha, {alpha});
}
Tween Tween::Value(Object* target, float from, float to, float seconds, std::function<void(float)> set) {
  Tween tween = All().Add(target, seconds, nullptr, {to});
  if (Slot* slot = All().Find(tween)) {
    slot->from[0] = from;
    slot->set = std::move(set);
  }
  return tween;
}
Tween Tween::Count(Object* target, int64_t from, int64_t to, float seconds,
                   std::function<void(int64_t)> set) {
  Tween tween = All().Add(target, seconds);
  if (Slot* slot = All().Find(tween)) {
    slot->wholeFrom = from;
    slot->wholeTo = to;
    slot->setWhole = std::move(set);
  }
  return tween;
}
Tween Tween::Wait(Object* target, float seconds) { return All().Add(target, seconds); }

Tween Tween::Ease(engine::Ease ease) const {
  if (Slot* slot = All().Find(*this)) slot->ease = ease, slot->curve.keys.clear();
  return *this;
}
Tween Tween::Ease(Curve curve) const {
  if (Slot* slot = All().Find(*this)) slot->curve = std::move(curve);
  return *this;
}
Tween Tween::Delay(float seconds) const {
  if (Slot* slot = All().Find(*this)) slot->delay = seconds;
  return *this;
}
Tween Tween::Duration(float seconds) const {
  if (Slot* slot = All().Find(*this)) slot->duration = std::max(seconds, 0.0f);
  return *this;
}
Tween Tween::Loops(int count, bool thereAndBack) const {
  if (Slot* slot = All().Find(*this)) slot->loops = count, slot->thereAndBack = thereAndBack;
  return *this;
}
Tween Tween::Id(std::string id) const {
  if (Slot* slot = All().Find(*this)) slot->id = std::move(id);
  return *this;
}

Tween Tween::StartAt(std::initializer_list<float> values, double whole) const {
  Slot* slot = All().Find(*this);
  if (!slot || !slot->target) return *this;
  std::ranges::copy(values, slot->from);
  slot->wholeFrom = std::llround(whole);
  slot->hasFrom = true;
  slot->Put(slot->from);
  return *this;
}
Tween Tween::From(double value) const {
  float v = float(value);
  return StartAt({v, v, v, v}, value);
}
Tween Tween::From(Vec2 value) const { return StartAt({value.x, value.y, kKeep}); }
Tween Tween::From(const Vec3& value) const { return StartAt({value.x, value.y, value.z}); }
Tween Tween::From(const Color& value) const { return StartAt({value.r, value.g, value.b, value.a}); }

Tween Tween::OnStart(std::function<void()> call) const {
  if (Slot* slot = All().Find(*this)) slot->onStart = std::move(call);
  return *this;
}
Tween Tween::OnStep(std::function<void()> call) const {
  if (Slot* slot = All().Find(*this)) slot->onStep = std::move(call);
  return *this;
}
Tween Tween::OnLoop(std::function<void()> call) const {
  if (Slot* slot = All().Find(*this)) slot->onLoop = std::move(call);
  return *this;
}
Tween Tween::OnEnd(std::function<void()> call) const {
  if (Slot* slot = All().Find(*this)) slot->onEnd = std::move(call);
  return *this;
}
Tween Tween::OnPoint(std::function<void(int)> call) const {
  if (Slot* slot = All().Find(*this)) slot->onPoint = std::move(call);
  return *this;
}

void Tween::Pause() const {
  if (Slot* slot = All().Find(*this)) slot->paused = true;
}
void Tween::Resume() const {
  if (Slot* slot = All().Find(*this)) slot->paused = false;
}
void Tween::Kill() const {
  if (Slot* slot = All().Find(*this)) All().End(*slot);
}
void Tween::Complete() const {
  if (Slot* slot = All().Find(*this)) All().Complete(*slot);
}
bool Tween::IsPlaying() const {
  Slot* slot = All().Find(*this);
  return slot && slot->target && !slot->paused;
}

static void SetPaused(const Object* target, std::string_view id, bool paused) {
  All().Each(target, id, [&](Slot& slot) { slot.paused = paused; });
}
static bool AnyPlaying(const Object* target, std::string_view id) {
  bool playing = false;
  All().Each(target, id, [&](Slot& slot) { playing |= !slot.paused; });
  return playing;
}
void Tween::Pause(const Object* target) { SetPaused(target, {}, true); }
void Tween::Resume(const Object* target) { SetPaused(target, {}, false); }
void Tween::Kill(const Object* target) {
  All().Each(target, {}, [](Slot& slot) { All().End(slot); });
}
void Tween::Complete(const Object* target) {
  All().Each(
      target, {}, [](Slot& slot) { All().Complete(slot); }, kMostChained);
}
bool Tween::IsPlaying(const Object* target) { return AnyPlaying(target, {}); }
void Tween::Pause(std::string_view id) { SetPaused(nullptr, id, true); }
void Tween::Resume(std::string_view id) { SetPaused(nullptr, id, false); }
void Tween::Kill(std::string_view id) {
  All().Each(nullptr, id, [](Slot& slot) { All().End(slot); });
}
void Tween::Complete(std::string_view id) {
  All().Each(
      nullptr, id, [](Slot& slot) { All().Complete(slot); }, kMostChained);
}
bool Tween::IsPlaying(std::string_view id) { return AnyPlaying(nullptr, id); }

}  // namespace engine
