#pragma once
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/PayMessages.h"
#include "client/messages/StoreRecords.h"
#include "client/net/NetworkEvent.h"

namespace game {

// What is offered for money. An offer without a product cannot be bought now.
class OffersDataProxy : public TSingletonHotfix<OffersDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;
  virtual void Ask();

  std::vector<GeneralPurchase> packs;
  VIPPayInfo card;
  Moment cardEnd;
  Signal<> onChange;

 private:
  virtual void TakePacks(const Reply<Response_Pay_GeneralPurchase>& reply);
  virtual void TakeStore(const Reply<Response_Pay_StoreList>& reply);
  virtual void TakeCard(const Reply<Response_Pay_VIPChange>& reply);
};

}  // namespace game
