/*
 * Starts tweens and steers them through small handles. The factories have Tweens add a slot for a
 * target, mostly with a Property that reads and writes the moved value as an array of floats; the
 * setters find that slot by the handle and fill in the rest. If it is not found they do nothing
 * and still return the handle, so a chain of calls needs no checks. Calls by target or id go over
 * the slots that fit in place of one handle.
 */
#include "engine/animation/Tween.h"

#include "engine/animation/Tweens.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

using Property = Tweens::Property;
using Slot = Tweens::Slot;

void Put(const Vec3& from, float* to) { to[0] = from.x, to[1] = from.y, to[2] = from.z; }
// A NaN leaves its axis alone: the value of that moment is written back. As this is asked at each
// write, two tweens can move different axes of one node at the same time.
float Or(float value, float now) { return std::isnan(value) ? now : value; }
Vec3 Or(const float* v, const Vec3& now) { return {Or(v[0], now.x), Or(v[1], now.y), Or(v[2], now.z)}; }
// Nothing checks this cast, nor those to Renderer and CanvasGroup below, so each Property must go
// only with the kind of object it is written for.
Node* AsNode(Object* object) { return static_cast<Node*>(object); }

constexpr Property kPosition{
    [](Object* o, float* v) { Put(AsNode(o)->Position(), v); },
    [](Object* o, const float* v) { AsNode(o)->SetPosition(Or(v, AsNode(o)->Position())); }};
constexpr Property kWorldPosition{
    [](Object* o, float* v) { Put(AsNode(o)->WorldPosition(), v); },
    [](Object* o, const float* v) { AsNode(o)->SetWorldPosition(Or(v, AsNode(o)->WorldPosition())); }};
constexpr Property kBoxPosition{[](Object* o, float* v) { Put(Vec3(AsNode(o)->MakeBox().Position()), v); },
                                [](Object* o, const float* v) {
                                  // The third number is there only to fit Or; xy() drops it again.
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
                            Color& c = static_cast<Renderer*>(o)->color;
                            // Alpha is read but not written, so that a Recolor and a Fade can run
                            // on one renderer without undoing each other.
                            c = {v[0], v[1], v[2], c.a};
                          }};
constexpr Property kAlpha{[](Object* o, float* v) { v[0] = static_cast<Renderer*>(o)->color.a; },
                          [](Object* o, const float* v) { static_cast<Renderer*>(o)->color.a = v[0]; }};
constexpr Property kGroupAlpha{
    [](Object* o, float* v) { v[0] = static_cast<CanvasGroup*>(o)->Alpha(); },
    [](Object* o, const float* v) { static_cast<CanvasGroup*>(o)->SetAlpha(v[0]); }};

}  // namespace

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
  // Without points there is no way to follow, so no slot is added and an empty handle comes back.
  if (points.empty()) return {};
  Tween tween = All().Add(node, seconds);
  if (Slot* slot = All().Find(tween)) slot->way = std::make_unique<Tweens::Way>(std::move(points));
  return tween;
}
Tween Tween::Scale(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kScale, {to.x, to.y, to.z});
}
Tween Tween::Scale(Node* node, float to, float seconds) { return Scale(node, {to, to, to}, seconds); }
Tween Tween::Spin(Node* node, const Vec3& to, float seconds) {
  return All().Add(node, seconds, &kAngles, {to.x, to.y, to.z});
}
// Only the angle about z gets a target; kKeep is passed for the other two.
Tween Tween::Spin(Node* node, float to, float seconds) { return Spin(node, {kKeep, kKeep, to}, seconds); }
Tween Tween::Turn(Node* node, const Vec3& to, float seconds) {
  Tween tween = Spin(node, to, seconds);
  // This flag is all that sets Turn apart from Spin.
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
  // Without a Property there is nothing to read a start from, so `from` is stored here, along with
  // the function that takes the values.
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
    // Whole numbers are kept apart from the floats, which cannot hold each of them beyond
    // 16,777,216: the next one, 16,777,217, would be rounded.
    slot->wholeFrom = from;
    slot->wholeTo = to;
    slot->setWhole = std::move(set);
  }
  return tween;
}
// A slot with a target and a time but nothing to move; with OnEnd it serves as a delayed call.
Tween Tween::Wait(Object* target, float seconds) { return All().Add(target, seconds); }

Tween Tween::Ease(engine::Ease ease) const {
  // Clearing the keys removes a curve set earlier, so that it does not linger beside the new ease.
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
  // A negative time becomes 0, while Delay above takes its number as it is.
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

// Stores the start and hands it to the slot's Put at once, without waiting for a delay. The values
// fill `from` from the front, and places beyond them keep what they had. Without a target nothing
// is stored.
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
  // One number serves floats and counts alike: 2.6 goes into all four floats and is rounded to 3
  // for the whole start. That one is taken from the double, so large counts are not cut down to a
  // float first.
  float v = float(value);
  return StartAt({v, v, v, v}, value);
}
// The third number is kKeep, as a Vec2 says nothing of the depth.
Tween Tween::From(Vec2 value) const { return StartAt({value.x, value.y, kKeep}); }
Tween Tween::From(const Vec3& value) const { return StartAt({value.x, value.y, value.z}); }
Tween Tween::From(const Color& value) const { return StartAt({value.r, value.g, value.b, value.a}); }

// A slot has one function for each event, so a second call replaces the first; this holds for the
// four setters below too.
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
  // The delay is not asked for, so a tween that still waits for its start counts as playing.
  return slot && slot->target && !slot->paused;
}

// Callers give either a target or an id and leave the other null or empty. The flag sits on the
// slots found now, so tweens added later are not paused by it.
static void SetPaused(const Object* target, std::string_view id, bool paused) {
  All().Each(target, id, [&](Slot& slot) { slot.paused = paused; });
}
static bool AnyPlaying(const Object* target, std::string_view id) {
  // One slot that is not paused is enough; with no slots at all the answer is false.
  bool playing = false;
  All().Each(target, id, [&](Slot& slot) { playing |= !slot.paused; });
  return playing;
}
void Tween::Pause(const Object* target) { SetPaused(target, {}, true); }
void Tween::Resume(const Object* target) { SetPaused(target, {}, false); }
void Tween::Kill(const Object* target) {
  All().Each(target, {}, [](Slot& slot) { All().End(slot); });
}
// Unlike Kill, this passes kMostChained, so that a chain in which each tween starts the next
// cannot keep it busy for ever.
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
