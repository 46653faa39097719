#pragma once
#include "client/game/GameStates.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/OwnShopSystem.h"

namespace game {

// The player is in his shop.
struct GameStateShop : SceneState {
  GameStateShop() : SceneState(kGameState::Shop, "IndoorScene", "IndoorEnvironment") {}

 protected:
  void AskForData() override;
  // It has the shop built, and the map opens the shutters once that stands.
  void onLoaded() override;
  void onLeaving() override;

 private:
  std::unique_ptr<IndoorMapEditSys> design;
  std::unique_ptr<OwnShopSystem> shop;
};

// The player looks at the shop of another one.
struct GameStateVisitShop : SceneState {
  GameStateVisitShop() : SceneState(kGameState::VisitShop, "IndoorScene", "IndoorEnvironment") {}

 protected:
  void onLoaded() override;
};

}  // namespace game
