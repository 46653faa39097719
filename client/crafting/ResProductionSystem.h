#pragma once
#include "client/core/BaseSystem.h"
#include "engine/reflect/Type.h"

namespace game {

// Lets the materials grow before the player's eyes between two answers of the server.
class ResProductionSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void GetResourceProductionList();
  // Begins to look each second.
  virtual void UpdateProductionRefresh();
  // Adds what has grown by now.
  virtual void UpdateProductionTime();
  virtual void OnResourceProductionRefreshCom(int itemId);

  void OnExit() override;

 protected:
  void AddListeners() override;

 private:
  int productionTimerId = -1;
};

}  // namespace game
