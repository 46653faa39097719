#pragma once
#include "client/Client.h"
#include "engine/scene/World.h"
#include "engine/ui/Scenes.h"

namespace game {

// The scene of the current game state, with at most one more beside it.
class GameScenesManager {
 public:
  // Loads the scene unless it stands already; `extia` comes beside it, and goes with it.
  std::shared_ptr<SceneLoad> loadScene(const std::string& name, const std::string& extia = "");
  // Ignored while an earlier one was not unloaded.
  void loadSceneAsync(const std::string& name, const std::function<void()>& loaded = {});
  void UnLoadScene(const std::string& name);
  void ToStartScene();

  const std::string& CurrentScene() const { return currScene; }

 private:
  bool startLoadScene = false;
  std::string currScene;
  std::shared_ptr<SceneLoad> currHandle;
  std::map<std::string, std::string> extiaScene;  // by the scene that it stands beside
};

}  // namespace game
