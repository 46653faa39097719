#pragma once

namespace game {

// What the client is doing. Part of the numbers have no state object in GameStateManager: scripts serve them.
enum class kGameState {
  Splash,
  Preload,
  Login,
  Loading,
  CreatRole,
  Shop,
  Town,
  Tavern,
  Battle,
  Union,
  VisitShop,
  TBox,
  Update,
  Ruins,
  Num
};

// A wish to change the state; with `loading` the loading screen comes in between.
struct StateTransition {
  kGameState state = kGameState::Splash;
  bool loading = false;
};

}  // namespace game
