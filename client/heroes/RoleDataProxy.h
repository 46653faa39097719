#pragma once
#include "client/core/IDataModelProx.h"
#include "client/crafting/WorkerStore.h"

namespace game {

// The people of the player.
class RoleDataProxy : public TSingletonHotfix<RoleDataProxy>, public IDataModelProx, public WorkerStore {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;
};

}  // namespace game
