/*
 * Keeps one main scene and, if asked, starts an extra one once the main scene has loaded.
 * loadScene hands out the same handle while that scene stands or is coming; loadSceneAsync waits
 * on the handle in a routine and ignores further calls until UnLoadScene is called.
 */
#include "client/core/GameScenesManager.h"

namespace game {

std::shared_ptr<SceneLoad> GameScenesManager::loadScene(const std::string& name, const std::string& extia) {
  // Whoever had it loaded may have unloaded it without asking here.
  bool stands = currHandle && currScene == name && (!currHandle->isDone || currHandle->root);
  if (stands) return currHandle;
  extiaScene.clear();
  currScene = name;
  currHandle = Scenes::Load(name, false, Bind(this, [this, name, extia] {
                              if (extia.empty() || currScene != name) return;
                              Scenes::Load(extia, true);
                              extiaScene[name] = extia;
                            }));
  return currHandle;
}

void GameScenesManager::loadSceneAsync(const std::string& name, const std::function<void()>& loaded) {
  if (startLoadScene) return;
  startLoadScene = true;
  // Parameters are copied into the routine, so the handle and the callback live as long as it
  // waits.
  auto wait = [](std::shared_ptr<SceneLoad> load, std::function<void()> done) -> Routine {
    co_await Until([&load] { return load->isDone; });
    if (done) done();
  };
  waiting_ = StartRoutine(this, wait(loadScene(name), loaded));
}

void GameScenesManager::UnLoadScene(const std::string& name) {
  startLoadScene = false;
  if (name != currScene) return;
  // Stopped first, so that the callback is not called for a scene that is going.
  StopRoutine(waiting_);
  Scenes::Unload(name);
  if (auto extra = extiaScene.extract(name)) Scenes::Unload(extra.mapped());
  currHandle = nullptr;
}

void GameScenesManager::ToStartScene() {
  UnLoadScene(currScene);
  loadScene("ReLogin");
}

}  // namespace game
