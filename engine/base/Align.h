#pragma once
#include <cstdint>

namespace engine {

// Where something stands in the room that it has: texts in their rectangle, children in a layout.
enum class Align : uint8_t {
  kUpperLeft,
  kUpper,
  kUpperRight,
  kLeft,
  kCenter,
  kRight,
  kLowerLeft,
  kLower,
  kLowerRight,
  // The names that texts had of their own.
  kMiddleLeft = kLeft,
  kMiddleRight = kRight,
};

}  // namespace engine
