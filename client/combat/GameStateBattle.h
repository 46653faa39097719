/*
 * Brackets a fight with events: entering asks for the scene to be set up, the scene's loaded event
 * opens the shutters, and leaving announces the exit.
 */
#pragma once
#include "client/core/EventController.h"
#include "client/game/GameStates.h"

namespace game {

// The player watches a fight.
struct GameStateBattle : IStateBase {
  void onEnter(const StateTransition&) override {
    // Registered before the trigger, so a scene that loads at once is still heard.
    loaded_ =
        EventController::inst()->AddListener(Events::COMBAT_SCENE_LOADED, this, [this] { SceneLoadEnd(); });
    TriggerAll({Events::COMBAT_INITSCENE});
  }
  void onExit() override {
    EventController::inst()->RemoveListener(Events::COMBAT_SCENE_LOADED, loaded_);
    TriggerAll({Events::COMBAT_EXIT});
  }
  kGameState getState() const override { return kGameState::Battle; }
  void SceneLoadEnd() { OpenShutters(); }

 private:
  using Events = GameEventType::CombatEvent;
  ListenerId loaded_ = 0;
};

}  // namespace game
