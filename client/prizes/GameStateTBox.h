/*
 * Runs the treasure box scene by sending events: one asks for the data, two set the camera and
 * open the window after loading, and four hide the windows and put the camera back on leaving.
 */
#pragma once
#include "client/core/GameEventType.h"
#include "client/game/GameStates.h"

namespace game {

// The player opens treasure boxes.
struct GameStateTBox : SceneState {
  GameStateTBox() : SceneState(kGameState::TBox, "TBoxScene") {}

 protected:
  void AskForData() override { TriggerAll({GameEventType::TreasureBoxEvent::REQUEST_TREASUREBOXDATA}); }
  void onLoaded() override {
    TriggerAll(
        {GameEventType::TreasureBoxEvent::SETTBOXCAMERA, GameEventType::TreasureBoxEvent::OPENTBOXUINOTPARA});
    // Comes last, after the camera and window events.
    OpenShutters();
  }
  void onLeaving() override {
    TriggerAll({GameEventType::TreasureBoxEvent::BOXCOMPLETE_HIDEUI,
                GameEventType::TreasureBoxEvent::BOXINFO_HIDEUI,
                GameEventType::TreasureBoxEvent::OPENBOX_HIDEUI,
                GameEventType::TreasureBoxEvent::SETTBOXCAMERAREVERT});
  }
};

}  // namespace game
