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

// Parts of the world as layout files in data/scenes/. Their nodes have rectangles only where the file asks for one.
class Scenes {
 public:
  // From the next frame on, in place of all other scenes or beside them. `loaded` is called in any case.
  static std::shared_ptr<SceneLoad> Load(const std::string& name, bool beside = false,
                                         std::function<void()> loaded = {});
  // Harmless when it is gone already.
  static void Unload(const std::string& name);
  static Node* Find(const std::string& name);
};

}  // namespace engine
