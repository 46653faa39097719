/*
 * Holds the packs and the card on sale as the server last told them. Ask sends for both; each
 * reply replaces its own part and fires onChange, and one with an error changes nothing.
 */
#include "client/stores/OffersDataProxy.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/net/Ask.h"
#include "client/stores/UserDataProxy.h"

namespace game {

void OffersDataProxy::Init() {
  OnReply(this, &OffersDataProxy::TakePacks);
  OnReply(this, &OffersDataProxy::TakeStore, AskAgain<Request_Pay_StoreList>());
  OnReply(this, &OffersDataProxy::TakeCard);
}

void OffersDataProxy::Clear() {
  packs.clear();
  card = {};
  cardEnd.Clear();
}

void OffersDataProxy::Ask() {
  // Packs and card come in separate replies, so onChange may fire while the other half is still
  // old.
  Send(Request_Pay_GeneralPurchase());
  Send(Request_Pay_StoreList());
}

void OffersDataProxy::TakePacks(const Reply<Response_Pay_GeneralPurchase>& reply) {
  if (reply->errorCode) return;
  packs = reply->generalPurchaseList.purchaseList;
  onChange.Fire();
}

void OffersDataProxy::TakeStore(const Reply<Response_Pay_StoreList>& reply) {
  if (reply->errorCode) return;
  card = reply->vipPayInfoMonth;
  cardEnd.Set(reply->vipInfo.remainTime);
  onChange.Fire();
}

// He has bought a card, or it has ended.
void OffersDataProxy::TakeCard(const Reply<Response_Pay_VIPChange>& reply) {
  // The new state also goes into playerData, so without a player the whole reply is dropped, the
  // card included.
  if (reply->errorCode || !User().playerData) return;
  card = reply->vipPayInfoMonth;
  cardEnd.Set(reply->vipInfo.remainTime);
  // Stored before the signals, so that whoever redraws on them reads the new state.
  User().playerData->setVipData(reply->vipInfo);
  onChange.Fire();
  Trigger(GameEventType::BagEvent::BAG_DATA_UPDATE);  // the crown of the top bar
  Trigger(GameEventType::ExploreEvent::RESPONSE_BUYVIPCOMPLETE);
  Trigger(GameEventType::RoleEvent::REFRESHUI_EQUIPDAMAGEDINFO);
  Tell("VipCardChanged");
}

}  // namespace game
