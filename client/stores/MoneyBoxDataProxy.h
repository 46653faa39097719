#pragma once
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/PiggyBankMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// The money box as the server has told it.
struct MoneyBoxData {
  int currOrderIndex = 0;  // the stage of the day, from 1
  int currState = 0;       // EPiggyBankState
  int startMinLv = 0;
  int64_t targetGoldCount = 0, hasBeenStored = 0;

  bool IsFull() const { return currState == int(EPiggyBankState::Pending); }
  // How full it is; an empty one without a size is empty.
  float Share() const { return targetGoldCount > 0 ? float(hasBeenStored) / float(targetGoldCount) : 0; }
  int Percent() const { return targetGoldCount > 0 ? int(hasBeenStored * 100 / targetGoldCount) : 0; }
};

class MoneyBoxDataProxy : public TSingletonHotfix<MoneyBoxDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;

  PROPERTY virtual bool NeedShowRedPoint() const { return moneyBoxData && moneyBoxData->IsFull(); }
  virtual void updateData(const PiggyBankData& told);

  std::shared_ptr<MoneyBoxData> moneyBoxData;  // null before the server has told
  Moment stateEnd;                             // of the state that it is in

 private:
  virtual void dataUpdate(const Reply<Response_PiggyBank_BaseData>& reply);
};

}  // namespace game
