#pragma once
#include "client/core/BaseSystem.h"
#include "client/core/GameState.h"
#include "engine/reflect/Type.h"

namespace game {

// Leads into the shops of other players, to look at them.
class VisitShopSystem : public BaseSystem {
  SCRIPTED
 public:
  // Asks for that shop; once it is here, the game changes to the state VisitShop, whose scene calls ShowShop.
  virtual void EnterShop(const std::string& userId);
  virtual void RequestUserData(const std::string& userId);
  virtual void OnRequestUserDataEnd();
  static void ShowShop();
  // Where the player was before.
  static void GoBack();

 protected:
  void AddListeners() override;

 private:
  static inline kGameState cameFrom_ = kGameState::Shop;
};

}  // namespace game
