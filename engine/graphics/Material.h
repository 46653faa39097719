#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

// A special way to draw pictures, with parameters that can be changed at any time. Breaks the batch, so only
// for the few pictures that need it. By name:
//   "Shine"  a band of light runs over the picture: _Color, _Width (1: the whole picture), _Angle (degrees),
//            _Speed (rounds in a second)
//   "Pulse"  lights up and fades in turn: _Color, _Speed
//   "Hsv"    other colours: _Hue (0 to 1, round the circle), _Saturation and _Value (1: as they are)
class Material {
 public:
  explicit Material(std::string name) : name_(std::move(name)) {}

  const std::string& Name() const { return name_; }
  void Set(std::string_view parameter, const Color& value) { parameters_[std::string(parameter)] = value; }
  void Set(std::string_view parameter, float value) { Set(parameter, Color{value}); }
  // None when it was never set. A single number stands in `r`.
  std::optional<Color> Find(std::string_view parameter) const {
    auto found = parameters_.find(parameter);
    return found == parameters_.end() ? std::nullopt : std::optional(found->second);
  }

 private:
  std::string name_;
  std::map<std::string, Color, std::less<>> parameters_;
};

}  // namespace engine
