/*
 * Stands between the money box's events, the server and MoneyBoxView. Events become requests, the
 * answer to a claim is written into MoneyBoxDataProxy, and a window that is open draws itself
 * again from there. New data that was merely asked for arrives elsewhere and is announced by
 * MONEYBOX_ONDATAUPDATE. However a claim ends, the window has to be redrawn, because it hid its
 * content for the opening.
 */
#include "client/offers/MoneyBoxSys.h"

#include "client/core/EventController.h"
#include "client/offers/MoneyBoxView.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"

namespace game {

using BoxEvents = GameEventType::MoneyBoxEvent;

void MoneyBoxSys::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(BoxEvents::MONEYBOX_SHOWUI, this, &MoneyBoxSys::ShowMoneyBoxView);
  events->AddListener(BoxEvents::MONEYBOX_HIDEUI, this, &MoneyBoxSys::hideMoneyBoxView);
  events->AddListener(BoxEvents::MONEYBOX_REQUEST_DATA, this, &MoneyBoxSys::RequestMoneyBoxData);
  events->AddListener(BoxEvents::MONEYBOX_ONDATAUPDATE, this, &MoneyBoxSys::updateView);
  events->AddListener(BoxEvents::MONEYBOX_REQUEST_REWARDS, this, &MoneyBoxSys::GetRewards);
  OnReply(this, &MoneyBoxSys::OnGetRewards, [this] { Refuse(Refused::kServerFault); });
}

void MoneyBoxSys::ShowMoneyBoxView() {
  if (MoneyBoxDataProxy::inst()->moneyBoxData) moneyBoxView = GUIManager::OpenView<MoneyBoxView>();
}

void MoneyBoxSys::hideMoneyBoxView() { GUIManager::HideView<MoneyBoxView>(); }

void MoneyBoxSys::RequestMoneyBoxData() { Send(Request_PiggyBank_ClickData()); }

// Does nothing while the window is not shown; it reads the proxy itself when it opens.
void MoneyBoxSys::updateView() {
  if (auto* view = GUIManager::Shown<MoneyBoxView>()) view->UpdateUI();
}

void MoneyBoxSys::GetRewards() {
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  // A claim is sent only for a box that is full by what is known here. Otherwise the data is asked
  // for again, as it may be behind.
  if (!box || !box->IsFull()) {
    updateView();  // it has made room for the pig
    return Trigger(BoxEvents::MONEYBOX_REQUEST_DATA);
  }
  SendOnce(this, Of(&Request_PiggyBank_Props::receive, 1));
}

// The box is as it was, and to be seen again.
void MoneyBoxSys::Refuse(Refused why) {
  TellRefusal(why);
  Trigger(BoxEvents::MONEYBOX_REQUEST_DATA);
  // Does not wait for the data just asked for: the old box is shown first, and the update redraws
  // it.
  updateView();
}

void MoneyBoxSys::OnGetRewards(const Reply<Response_PiggyBank_Props>& reply) {
  if (reply->errorCode) return Refuse(Refused(reply->errorCode));
  LogGameEvent("Piggy");
  LogGameEvent("Piggy", Concat(reply->rewardId, ":", reply->rewardNum));
  // Must come before the script and the window are told, as UpdateUI takes its numbers from the
  // proxy.
  MoneyBoxDataProxy::inst()->updateData(reply->piggyBankData);
  Tell("RefreshUI_WelfareContent", EGiftPage::MoneyBox);
  updateView();
  // Without a reward id there is nothing to announce, but the box has been brought up to date all
  // the same.
  if (reply->rewardId > 0)
    AnnouncePopUp(
        std::make_shared<queueItem>(ReceiveInfoUIType::GetItem, "", 0, reply->rewardId, reply->rewardNum));
}

}  // namespace game
