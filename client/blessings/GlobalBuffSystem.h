#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/GlobalBuffDataProxy.h"

namespace game {

// Tells the news of what runs in town, and asks the server when something is over.
class GlobalBuffSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void refreshMainUIBuffItems();
  virtual void showGlobalBuffDetail(GlobalBuffType type);
  virtual void delOneBuff(int buffUId);
  virtual void reqest_globalBuffUpdate(int buffId);

 protected:
  void AddListeners() override;
};

}  // namespace game
