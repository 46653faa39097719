#pragma once
#include "client/core/BaseSystem.h"

namespace game {

// Asks for what the day brings.
class ActivitySystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void requestDailyGiftList();
  virtual void requestDailyGiftAward();

 protected:
  void AddListeners() override;
};

}  // namespace game
