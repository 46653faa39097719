#pragma once
#include <memory>

#include "engine/scene/Node.h"

namespace engine {

// A scene that is being loaded, or was.
struct SceneLoad {
  std::string name;
  bool isDone = false;
  // The top of its tree; null before it is done, when there is no such scene, and after it was unloaded.
  Ref<Node> root;
};

// Parts of the world, each a layout file in data/scenes/.
class Scenes {
 public:
  // Builds it at the start of the next frame, in place of all other scenes or beside them, and then calls
  // `loaded`, whether it was found or not.
  static std::shared_ptr<SceneLoad> Load(const std::string& name, bool beside = false,
                                         std::function<void()> loaded = {});
  // Also ends a load that has only been asked for; that one calls nothing.
  static void Unload(const std::string& name);
};

}  // namespace engine
