#pragma once
#include "client/core/BaseSystem.h"

namespace game {

// Opens the windows in which the shopkeeper dresses.
class WardrobeSystem : public BaseSystem {
  SCRIPTED
 protected:
  void AddListeners() override;
};

}  // namespace game
