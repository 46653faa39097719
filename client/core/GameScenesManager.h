#pragma once
#include "client/Client.h"
#include "engine/ui/Scenes.h"

namespace game {

// The scene of the game's state, with at most one more beside it.
class GameScenesManager : public Object {
 public:
  // Loads the scene unless it stands or is coming already; `extia` comes beside it, and goes with it.
  std::shared_ptr<SceneLoad> loadScene(const std::string& name, const std::string& extia = "");
  // The same with a callback. Ignored until the one before was unloaded.
  void loadSceneAsync(const std::string& name, const std::function<void()>& loaded = {});
  // For scripts: a mode makes no difference, the scene comes alone.
  void loadSceneAsync(const std::string& name, int, const std::function<void()>& loaded) {
    loadSceneAsync(name, loaded);
  }
  void UnLoadScene(const std::string& name);
  // An empty scene.
  void ToStartScene();

 private:
  bool startLoadScene = false;
  std::string currScene;
  std::shared_ptr<SceneLoad> currHandle;
  std::map<std::string, std::string> extiaScene;  // by the scene that it stands beside
  RoutineId waiting_ = 0;
};

}  // namespace game
