/*
 * Computes how far a change has come, either by a named ease or along a curve with given slopes.
 * Both are plain functions of time and keep no state.
 */
#include "engine/animation/Ease.h"

#include "engine/base/Math.h"

namespace engine {
namespace {

enum Family { kSine, kQuad, kCubic, kQuart, kQuint, kExpo, kCirc, kBack };

// The slow beginning of each family; its other forms are this one turned round.
float In(int family, float t) {
  switch (family) {
    case kSine:
      return 1 - std::cos(t * kPi / 2);
    case kQuad:
      return t * t;
    case kCubic:
      return t * t * t;
    case kQuart:
      return t * t * t * t;
    case kQuint:
      return t * t * t * t * t;
    case kExpo:
      return std::pow(2.0f, 10 * (t - 1));
    case kCirc:
      return 1 - std::sqrt(1 - t * t);
    default:
      return t * t * (2.70158f * t - 1.70158f);
  }
}

}  // namespace

float Eased(Ease ease, float t) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::kLinear) return t;
  // After kLinear the eases stand in threes, in the order of Family: kOutQuad is 5, so number is
  // 4, family 1 and form 1. A new ease must keep this pattern.
  int number = int(ease) - 1, family = number / 3, form = number % 3;
  if (form == 0) return In(family, t);
  if (form == 1) return 1 - In(family, 1 - t);
  return t < 0.5f ? In(family, t * 2) / 2 : 1 - In(family, 2 - t * 2) / 2;
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->value;
  const Key& from = next[-1];
  if (next == keys.end()) return from.value;
  // The key search leaves next later than time, so span is above zero. Slopes are per unit of
  // time, hence their factor span below.
  float span = next->time - from.time, t = (time - from.time) / span, rest = 1 - t;
  return (1 + 2 * t) * rest * rest * from.value + t * rest * rest * span * from.slopeOut +
         t * t * (3 - 2 * t) * next->value - t * t * rest * span * next->slopeIn;
}

}  // namespace engine
