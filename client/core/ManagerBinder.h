#pragma once
#include "client/core/GameState.h"
#include "client/core/Singleton.h"

namespace game {

// Holds what the whole client shares, from the first start to the end of the process.
class ManagerBinder : public TSingletonHotfix<ManagerBinder> {
  SCRIPTED
 public:
  // Written by scripts when they carry out a change of the state.
  kGameState mGameState = kGameState::Update;
  bool stateIsChanging = false;

  // ---- For scripts to fill
  virtual void StartGame() {}
  virtual void startGameSystem() {}
  virtual void ExitGameSystem() {}
  virtual void update() {}
  virtual void GC() {}
};

}  // namespace game
