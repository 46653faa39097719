#pragma once
#include "client/core/BaseSystem.h"
#include "engine/reflect/Type.h"

namespace game {

// Tells the news of what runs in town, and asks the server when something is over.
class GlobalBuffSystem : public BaseSystem {
  SCRIPTED
 protected:
  void AddListeners() override;

 private:
  virtual void reqest_globalBuffUpdate(int buffId);
};

}  // namespace game
