#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/PiggyBankMessages.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Asks the server for the money box, and for what is in it.
class MoneyBoxSys : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowMoneyBoxView();
  virtual void GetRewards();
  virtual void OnGetRewards(const Reply<Response_PiggyBank_Props>& reply);
  void ReInitSystem() override { isWanted_ = false; }

 protected:
  void AddListeners() override;

 private:
  virtual void updateView();
  virtual void Refuse(Refused why);
  bool isWanted_ = false;  // the window opens once the server has told
};

}  // namespace game
