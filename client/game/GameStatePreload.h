#pragma once
#include "client/core/GameEventType.h"
#include "client/game/GameStates.h"

namespace game {

class IConfigManager;

// The loading screen, while the binder reads the tables. Scripts may have them read here instead.
struct GameStatePreload : PlainState {
  GameStatePreload()
      : PlainState(kGameState::Preload, GameEventType::SHOWUI_LOADINGUI, GameEventType::HIDEUI_LOADINGUI) {}
  void onExit() override;

  // ---- For scripts
  // Chooses the tables, reads none of them, and goes on to the login.
  void initConfigs();
  void onAllLoaded() { initConfigs(); }
  // Reads the forbidden words and what was chosen, a table in each frame, and goes on to the login.
  void InitGameConfigs();

  NOT_REFLECTED std::vector<IConfigManager*> managerList;

 private:
  void GoOn();

  RoutineId reading_ = 0;
  int timer_ = 0;
};

}  // namespace game
