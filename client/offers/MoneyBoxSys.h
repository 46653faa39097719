#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/PiggyBankMessages.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"

namespace game {

class MoneyBoxView;

// Asks the server for the money box, and for what is in it.
class MoneyBoxSys : public BaseSystem {
  SCRIPTED
 public:
  Ref<MoneyBoxView> moneyBoxView;  // for scripts: the one that was opened last

  // Nothing before the server has told.
  virtual void ShowMoneyBoxView();
  virtual void hideMoneyBoxView();
  virtual void RequestMoneyBoxData();
  virtual void GetRewards();
  virtual void OnGetRewards(const Reply<Response_PiggyBank_Props>& reply);

 protected:
  void AddListeners() override;

 private:
  virtual void updateView();
  virtual void Refuse(Refused why);
};

}  // namespace game
