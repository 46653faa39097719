/*
 * Holds what the kinds of states have in common. PlainState only triggers its events; SceneState
 * loads a scene in a routine, asks for data meanwhile, and calls onLoaded once the scene is there.
 */
#include "client/game/GameStates.h"

#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/game/ManagerBinder.h"
#include "client/ui/FGUI.h"
#include "engine/ui/LayoutFile.h"

namespace game {

void IStateBase::TriggerAll(std::initializer_list<std::string_view> events) {
  for (std::string_view event : events)
    if (!event.empty()) Guarded(event, [event] { Trigger(event); });
}

void IStateBase::OpenShutters() { FGUI::inst()->StartExcessAnimation(false, false, {}); }

void PlainState::onEnter(const StateTransition&) {
  // Still closed when the player leaves on the way to somewhere else.
  if (FGUI::inst()->sceneExcess->GetNode()->ActiveSelf()) OpenShutters();
  TriggerAll({enter_});
}

void SceneState::onEnter(const StateTransition&) {
  routine_ = StartRoutine(this, [](SceneState* self) -> Routine {
    auto load = ManagerBinder::inst()->mSceneMgr.loadScene(self->scene_, self->beside_);
    co_await Until([&load] { return load->isDone; });
    constexpr int kSceneMusic = 2;
    if (AudioManager* audio = AudioManager::inst()) audio->PlayMusic(kSceneMusic);
    self->onLoaded();
  }(this));
  // The routine is still waiting for the scene here, so answers may come before or after onLoaded;
  // derived states must cope with both.
  AskForData();
}

void SceneState::onExit() {
  // Stopped before the scene is unloaded, so that onLoaded cannot run for a state that was left.
  StopRoutine(routine_);
  onLeaving();
  ManagerBinder::inst()->mSceneMgr.UnLoadScene(scene_);
}

bool SceneState::canEnter() const { return HasLayout(scene_); }

}  // namespace game
