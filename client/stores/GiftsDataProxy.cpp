/*
 * Keeps the daily gift and the advert box as the server last told them, and passes rewards and
 * refusals on as signals. Init ties each reply to its handler. The list and the gift's own reply
 * both end in Show, which stores the gift, starts the wait for the next one and has the windows
 * redrawn. A refusal or an opened box asks for the list again, so the gift shown comes from the
 * server.
 */
#include "client/stores/GiftsDataProxy.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/OfferKinds.h"

namespace game {

using GiftEvents = GameEventType::ActivityEvent;

void GiftsDataProxy::Init() {
  Clear();
  OnReply(this, &GiftsDataProxy::TakeList);
  // Both claims share this; it goes through Refuse, so it asks for the list again as well.
  auto lost = [this] { Refuse(int(Refused::kServerFault)); };
  OnReply(this, &GiftsDataProxy::TakeGift, lost);
  OnReply(this, &GiftsDataProxy::TakeBoxes);
  OnReply(this, &GiftsDataProxy::OpenBox, lost);
}

void GiftsDataProxy::Clear() {
  gift = {};
  boxes = {};
  nextGift.Clear();
}

void GiftsDataProxy::Refuse(int why) {
  Trigger(GiftEvents::REQUEST_DAILYGIFTLIST);
  onRefused.Fire(Refused(why));
}

void GiftsDataProxy::Show(const DailyGift& told) {
  gift = told;
  nextGift.Set(told.nextTime);
  // When the wait is over the list is asked for, and its reply comes back to Show, which sets the
  // next wait. A time of 0 or less starts no request.
  if (told.nextTime > 0) nextGift.Then([] { Trigger(GiftEvents::REQUEST_DAILYGIFTLIST); });
  Trigger(GiftEvents::REFRESH_DAILYGIFT);
  Tell("RefreshUI_WelfareContent", EGiftPage::DailyGift);
}

void GiftsDataProxy::TakeList(const Reply<Response_Activity_List>& reply) {
  if (!reply->errorCode) Show(reply->dailyGift);
}

void GiftsDataProxy::TakeGift(const Reply<Response_Activity_DailyGiftReward>& reply) {
  // Leaves before Show, so the stored gift stays as it was until the new list comes.
  if (reply->errorCode) return Refuse(reply->errorCode);
  Show(reply->dailyGift);
  onReward.Fire(reply->itemList);
}

void GiftsDataProxy::TakeBoxes(const Reply<Response_User_DailyBoxInfo>& reply) {
  if (reply->errorCode) return;
  boxes = *reply;
  Tell("RefreshUI_WelfareContent", EGiftPage::DailyGift);
}

void GiftsDataProxy::AskForBox() {
  SendOnce(this, Of(&Request_User_DailyBoxReward::type, int(EAdType::DailyBox)));
}

void GiftsDataProxy::OpenBox(const Reply<Response_User_DailyBoxReward>& reply) {
  if (reply->errorCode) return Refuse(reply->errorCode);
  Trigger(GiftEvents::REQUEST_DAILYGIFTLIST);
  // The single item is wrapped in a list, because onReward carries a list for gift and box alike.
  onReward.Fire({reply->rewardItem});
}

}  // namespace game
