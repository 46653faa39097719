/*
 * Keeps the money box as the last good reply told it and times the end of its current state.
 * dataUpdate has updateData store the numbers first and only then announces the change, so
 * listeners find the new record.
 */
#include "client/stores/MoneyBoxDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/net/Ask.h"

namespace game {

using BoxEvents = GameEventType::MoneyBoxEvent;

void MoneyBoxDataProxy::Init() {
  Clear();
  OnReply(this, &MoneyBoxDataProxy::dataUpdate, AskAgain<Request_PiggyBank_ClickData>());
}

void MoneyBoxDataProxy::Clear() {
  moneyBoxData = nullptr;
  stateEnd.Clear();
}

void MoneyBoxDataProxy::dataUpdate(const Reply<Response_PiggyBank_BaseData>& reply) {
  if (reply->errorCode) return;
  updateData(reply->piggyBankData);
  Trigger(BoxEvents::MONEYBOX_ONDATAUPDATE);
  Tell("RefreshUI_WelfareContent", EGiftPage::MoneyBox);
}

void MoneyBoxDataProxy::updateData(const PiggyBankData& told) {
  // A new record each time: whoever still holds the old pointer keeps the old numbers.
  moneyBoxData = std::make_shared<MoneyBoxData>(told.currOrderIndex, told.piggyBankState, told.startMinLevel,
                                                told.targetGoldCount, told.hasBeenStored);
  stateEnd.Set(told.stateCoolTime);
  // A full box, a time of 0 or less or a closed feature raises no request at the end.
  bool changes = !moneyBoxData->IsFull() && told.stateCoolTime > 0 && IsOpen(Par::MoneyBoxLevel);
  if (changes) stateEnd.Then([] { Trigger(BoxEvents::MONEYBOX_REQUEST_DATA); });
}

}  // namespace game
