#pragma once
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
