/*
 * Ties the town's scene to its main screen: the hooks of SceneState ask for building and
 * expedition data, open the screen once the scene has loaded, and hide it on leaving.
 */
#pragma once
#include "client/city/CityMainView.h"
#include "client/core/GameEventType.h"
#include "client/game/GameStates.h"
#include "client/ui/GUIManager.h"

namespace game {

// The player is in the town.
struct GameStateTown : SceneState {
  GameStateTown() : SceneState(kGameState::Town, "CityScene_light") {}

 protected:
  void AskForData() override {
    TriggerAll({GameEventType::CityBuildingEvent::CITYBUILDING_GET_DATA,
                GameEventType::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
                GameEventType::ExploreEvent::REQUEST_EXPLORESLOTDATA});
  }
  void onLoaded() override {
    OpenShutters();
    GUIManager::OpenView<CityMainView>();
    TriggerAll({GameEventType::SHOWUI_SHOWTOPINFOUI});
  }
  void onLeaving() override {
    GUIManager::HideView<CityMainView>();
    // The counterpart of HUD_BUILDINGUPADD, with which the buildings announce their plates.
    TriggerAll({GameEventType::CityBuildingEvent::HUD_BUILDINGUPCLEAR});
  }
};

}  // namespace game
