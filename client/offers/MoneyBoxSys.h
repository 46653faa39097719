#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/PiggyBankMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Asks the server for the money box, and for what is in it.
class MoneyBoxSys : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowMoneyBoxView();
  virtual void GetRewards();
  virtual void OnGetRewards(const Reply<Response_PiggyBank_Props>& reply);

 protected:
  void AddListeners() override;

 private:
  virtual void updateView();
};

}  // namespace game
