#pragma once
#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {

class CanvasGroup;
class Node;
class Renderer;

// In place of a coordinate: this axis is left alone.
inline constexpr float kKeep = std::numeric_limits<float>::quiet_NaN();

// A change of one value over game time:
//   Tween::Move(node, target, 0.3f).Ease(Ease::kOutBack).Delay(0.1f).OnEnd(this, [this] { Open(); });
//   Tween::MoveBox(node, {kKeep, 0}, 0.3f).From(Vec2{kKeep, -500});
// Starts from the value that it finds when its delay is over, slows down towards the end unless told
// otherwise, and ends with its target. This is only its handle: cheap to copy, harmless once the tween is
// over.
class Tween {
 public:
  static Tween Move(Node* node, const Vec3& to, float seconds);
  static Tween MoveWorld(Node* node, const Vec3& to, float seconds);
  static Tween MoveBox(Node* node, Vec2 to, float seconds);
  // Through points of the world at an even speed; see OnPoint.
  static Tween MoveAlong(Node* node, std::vector<Vec3> points, float seconds);
  static Tween Scale(Node* node, const Vec3& to, float seconds);
  static Tween Scale(Node* node, float to, float seconds);
  // To these angles the shortest way round; a single one is that in the picture's plane.
  static Tween Turn(Node* node, const Vec3& to, float seconds);
  static Tween Turn(Node* node, float to, float seconds);
  // Through every degree between, beyond 360 too.
  static Tween Spin(Node* node, const Vec3& to, float seconds);
  static Tween Spin(Node* node, float to, float seconds);
  // Its alpha stays: that is for Fade.
  static Tween Recolor(Renderer* renderer, const Color& to, float seconds);
  static Tween Fade(Renderer* renderer, float alpha, float seconds);
  static Tween Fade(CanvasGroup* group, float alpha, float seconds);
  // Hands each value to `set`, the last one exactly.
  static Tween Value(Object* target, float from, float to, float seconds, std::function<void(float)> set);
  static Tween Count(Object* target, int64_t from, int64_t to, float seconds,
                     std::function<void(int64_t)> set);
  // Changes nothing; for what is done at its end.
  static Tween Wait(Object* target, float seconds);

  // ---- How; also while it runs
  Tween Ease(engine::Ease ease) const;
  Tween Ease(Curve curve) const;
  Tween Delay(float seconds) const;
  Tween Duration(float seconds) const;
  // Sets the start value at once, even when a delay follows.
  Tween From(double value) const;
  Tween From(Vec2 value) const;
  Tween From(const Vec3& value) const;
  Tween From(const Color& value) const;
  // Runs n times, without end when below 0; each time from the start, or there and back in turn.
  Tween Loops(int count, bool thereAndBack = false) const;
  // A name under which several tweens can be reached.
  Tween Id(std::string id) const;

  // ---- When; with an owner the callback ends with that
  // The delay is over.
  Tween OnStart(std::function<void()> call) const;
  // After every change, at least once.
  Tween OnStep(std::function<void()> call) const;
  // After each time through, the last one included.
  Tween OnLoop(std::function<void()> call) const;
  Tween OnEnd(std::function<void()> call) const;
  // MoveAlong has reached the point of this number, the first one (0) included.
  Tween OnPoint(std::function<void(int)> call) const;
  template <class Code>
  Tween OnStart(Object* owner, Code code) const {
    return OnStart(Bind(owner, std::move(code)));
  }
  template <class Code>
  Tween OnStep(Object* owner, Code code) const {
    return OnStep(Bind(owner, std::move(code)));
  }
  template <class Code>
  Tween OnLoop(Object* owner, Code code) const {
    return OnLoop(Bind(owner, std::move(code)));
  }
  template <class Code>
  Tween OnEnd(Object* owner, Code code) const {
    return OnEnd(Bind(owner, std::move(code)));
  }
  template <class Code>
  Tween OnPoint(Object* owner, Code code) const {
    return OnPoint(Bind(owner, std::move(code)));
  }

  // ---- Afterwards: this one, all of a target, or all of a name
  void Pause() const;
  void Resume() const;
  // Ends it where it stands, without callbacks.
  void Kill() const;
  // Jumps to the end value, with all callbacks; one without end is killed. By target or name it also
  // completes what these callbacks begin there, so that a chain ends as a whole.
  void Complete() const;
  // Neither over nor paused.
  bool IsPlaying() const;
  static void Pause(const Object* target);
  static void Resume(const Object* target);
  static void Kill(const Object* target);
  static void Complete(const Object* target);
  static bool IsPlaying(const Object* target);
  static void Pause(std::string_view id);
  static void Resume(std::string_view id);
  static void Kill(std::string_view id);
  static void Complete(std::string_view id);
  static bool IsPlaying(std::string_view id);

 private:
  friend class Tweens;
  Tween StartAt(std::initializer_list<float> values, double whole = 0) const;

  uint32_t slot_ = 0, turn_ = 0;
};

}  // namespace engine
