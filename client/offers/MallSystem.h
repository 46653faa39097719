#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/PurchaseRecords.h"

namespace game {

// Sees to it that nothing that was paid for is forgotten.
class MallSystem : public BaseSystem {
  SCRIPTED
 public:
  // Leads to the till; nothing for what cannot be bought now. `done` hears whether it was bought, unless the player calls
  // it off.
  static void Buy(const PayProduct& product, const std::function<void(bool)>& done = {});
  virtual void checkOrders();

 protected:
  void AddListeners() override;
};

}  // namespace game
