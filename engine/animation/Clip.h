#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

namespace engine {

// Moments of a motion; in data files [time, value, ease]. The ease is that of the way from the moment before.
struct NumberKey {
  float time = 0, value = 0;
  Ease ease = Ease::kOutQuad;
};
struct ColorKey {
  float time = 0;
  Color value;
  Ease ease = Ease::kOutQuad;
};
struct SwitchKey {
  float time = 0;
  bool value = true;
};
struct SpriteKey {
  float time = 0;
  std::shared_ptr<const Sprite> value;
};
struct CallKey {
  float time = 0;
  std::string operation;
};

// Of two values the one between them or, where there is none, the first until the end.
template <class T>
T Mixed(const T& a, const T& b, float t) {
  if constexpr (requires { Lerp(a, b, t); })
    return Lerp(a, b, t);
  else
    return t < 1 ? a : b;
}

// What holds at a time; there must be keys.
template <class Key>
auto ValueAt(const std::vector<Key>& keys, float time) {
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->value;
  if (next == keys.end()) return next[-1].value;
  float t = (time - next[-1].time) / (next->time - next[-1].time);
  if constexpr (requires { next->ease; }) t = Eased(next->ease, t);
  return Mixed(next[-1].value, next->value, t);
}

// What a clip does to one node. Places and turns are added to those of the layout, scale and alpha multiply
// them.
struct NodeMotion {
  std::vector<NumberKey> x, y, turn, turnX, turnY, scale, scaleX, scaleY, alpha;
  std::vector<ColorKey> color;
  std::vector<SwitchKey> active;
  std::vector<SpriteKey> sprite;
  // Any other number by component and field: "Image.fill".
  std::map<std::string, std::vector<NumberKey>> fields;
};

// A short motion of some nodes, as data:
//   {"length": 0.3, "nodes": {"panel": {"scale": [[0, 0.7], [0.3, 1, "outBack"]], "alpha": [[0, 0], [0.1,
//   1]]}},
//    "calls": [[0, "OnAnimation_Start"], [0.3, "OnAnimation_Stop"]]}
struct Clip {
  float length = 0;
  bool loop = false;
  // By path below the node that plays it; "" is that node.
  std::map<std::string, NodeMotion> nodes;
  // Operations of the playing node's components, called by name.
  std::vector<CallKey> calls;
};

}  // namespace engine
