#pragma once
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/game/GameStates.h"
#include "client/stores/UserDataProxy.h"

namespace game {

// The player is in the hall of his union.
struct GameStateUnion : SceneState {
  GameStateUnion() : SceneState(kGameState::Union, "UnionScene") {}

 protected:
  void AskForData() override {
    TriggerAll({GameEventType::UnionEvent::UNION_REQUEST_MEMBERHELPLIST,
                GameEventType::UnionEvent::UNION_REQUEST_SCIENCELIST});
  }
  void onLoaded() override {
    // He was thrown out on the way.
    if (!User().playerData->hasUnion()) return HotfixBridge::inst()->ChangeState({kGameState::Town, true});
    OpenShutters();
    TriggerAll({GameEventType::SHOWUI_SHOWTOPINFOUI, GameEventType::UnionEvent::SHOWUI_UNIONMAIN});
  }
  void onLeaving() override { TriggerAll({GameEventType::UnionEvent::HIDEUI_UNIONMAIN}); }
};

}  // namespace game
