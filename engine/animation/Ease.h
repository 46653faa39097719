#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// How a change runs from start to end. "In" begins slowly, "Out" ends slowly, "Back" goes a little beyond.
enum class Ease : uint8_t {
  kLinear,
  kInSine,
  kOutSine,
  kInOutSine,
  kInQuad,
  kOutQuad,
  kInOutQuad,
  kInCubic,
  kOutCubic,
  kInOutCubic,
  kInQuart,
  kOutQuart,
  kInOutQuart,
  kInQuint,
  kOutQuint,
  kInOutQuint,
  kInExpo,
  kOutExpo,
  kInOutExpo,
  kInCirc,
  kOutCirc,
  kInOutCirc,
  kInBack,
  kOutBack,
  kInOutBack,
};

// How much of the change is done when `t` (0 to 1) of its time is over.
float Eased(Ease ease, float t);

// A curve drawn by hand through points with a slope before and after each.
struct Curve {
  struct Key {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
  };
  std::vector<Key> keys;

  // Before the first and after the last key their values hold; 0 without keys.
  float At(float time) const;
};

}  // namespace engine
