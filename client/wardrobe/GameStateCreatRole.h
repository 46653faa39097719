/*
 * Frames the making of a new shopkeeper: on entry it fills the proxy, starts the system and asks
 * for the window by event, and on exit it takes all three down again.
 */
#pragma once
#include "client/core/GameEventType.h"
#include "client/core/Logger.h"
#include "client/game/GameStates.h"
#include "client/wardrobe/CreatRole.h"

namespace game {

// A new player makes his shopkeeper.
struct GameStateCreatRole : IStateBase {
  void onEnter(const StateTransition&) override {
    Logger::Debug("GameStateCreatRole.onEnter");
    CreatRoleProxy::inst()->Init();
    createRoleSystem = Make<CreatRoleSystem>();
    createRoleSystem->OnEnter();
    // Sent after OnEnter, so that the system is already running when its window is asked for.
    TriggerAll({GameEventType::SHOWUI_CREATROLEPANEL});
    OpenShutters();
  }
  void onExit() override {
    TriggerAll({GameEventType::HIDEUI_CREATROLEPANEL});
    CreatRoleProxy::inst()->Clear();
    createRoleSystem->OnExit();
    createRoleSystem = nullptr;
  }
  kGameState getState() const override { return kGameState::CreatRole; }

 private:
  std::shared_ptr<CreatRoleSystem> createRoleSystem;
};

}  // namespace game
