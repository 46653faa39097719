#include "client/stores/GiftsDataProxy.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"

namespace game {

using GiftEvents = GameEventType::ActivityEvent;

static constexpr int kGiftsPage = 5;  // of the window of gifts

void GiftsDataProxy::Init() {
  Clear();
  OnReply(this, &GiftsDataProxy::TakeList);
  OnReply(this, &GiftsDataProxy::TakeGift);
  OnReply(this, &GiftsDataProxy::TakeBoxes);
  OnReply(this, &GiftsDataProxy::OpenBox);
}

void GiftsDataProxy::Clear() {
  gift = {};
  boxes = {};
  nextGift.Clear();
}

void GiftsDataProxy::Show(const DailyGift& told) {
  gift = told;
  nextGift.Set(told.nextTime);
  if (told.nextTime > 0) nextGift.Then([] { Trigger(GiftEvents::REQUEST_DAILYGIFTLIST); });
  Trigger(GiftEvents::REFRESH_DAILYGIFT);
  Tell("RefreshUI_WelfareContent", kGiftsPage);
}

void GiftsDataProxy::TakeList(const Reply<Response_Activity_List>& reply) {
  if (!reply->errorCode) Show(reply->dailyGift);
}

void GiftsDataProxy::TakeGift(const Reply<Response_Activity_DailyGiftReward>& reply) {
  if (reply->errorCode) return Trigger(GiftEvents::REQUEST_DAILYGIFTLIST);
  Show(reply->dailyGift);
  onReward.Fire(reply->itemList);
}

void GiftsDataProxy::TakeBoxes(const Reply<Response_User_DailyBoxInfo>& reply) {
  if (reply->errorCode) return;
  boxes = *reply;
  Tell("RefreshUI_WelfareContent", kGiftsPage);
}

void GiftsDataProxy::OpenBox(const Reply<Response_User_DailyBoxReward>& reply) {
  Trigger(GiftEvents::REQUEST_DAILYGIFTLIST);
  if (!reply->errorCode) onReward.Fire({reply->rewardItem});
}

}  // namespace game
