/*
 * Asks the store for the ruins' data and, once the scene is loaded, opens the shutters, the top
 * panel and RuinsView, which is hidden again on leaving.
 */
#pragma once
#include "client/combat/RuinsViews.h"
#include "client/core/GameEventType.h"
#include "client/game/GameStates.h"
#include "client/stores/RuinsDataProxy.h"
#include "client/ui/GUIManager.h"

namespace game {

// The player is at the ruins.
struct GameStateRuins : SceneState {
  GameStateRuins() : SceneState(kGameState::Ruins, "RuinsScene") {}

 protected:
  void AskForData() override { Ruins().Ask(); }
  void onLoaded() override {
    OpenShutters();
    TriggerAll({GameEventType::SHOWUI_SHOWTOPINFOUI});
    GUIManager::OpenView<RuinsView>();
  }
  void onLeaving() override { GUIManager::HideView<RuinsView>(); }
};

}  // namespace game
