/*
 * Turns the two daily-gift events into server requests and shows what GiftsDataProxy reports back:
 * rewards are announced, refusals are told. No reply is read here, since the outcome comes through
 * the proxy's two signals.
 */
#include "client/offers/ActivitySystem.h"

#include "client/core/EventController.h"
#include "client/stores/GiftsDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Rewards.h"

namespace game {

using GiftEvents = GameEventType::ActivityEvent;

void ActivitySystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GiftEvents::REQUEST_DAILYGIFTLIST, this, &ActivitySystem::requestDailyGiftList);
  events->AddListener(GiftEvents::REQUEST_DAILYGIFTREWARD, this, &ActivitySystem::requestDailyGiftAward);
  // Neither lambda captures anything, so what they show depends only on what the signal hands
  // them.
  GiftsDataProxy::inst()->onReward.Add(
      Stay(), [](const std::vector<OneRewardItem>& items) { AnnounceRewards(RewardsOf(items)); });
  GiftsDataProxy::inst()->onRefused.Add(Stay(), [](Refused why) { TellRefusal(why); });
}

void ActivitySystem::requestDailyGiftList() {
  Send(Request_Activity_List());
  Send(Request_User_DailyBoxInfo());
  Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);  // an advert may wait for its box
}

void ActivitySystem::requestDailyGiftAward() { SendOnce(this, Request_Activity_DailyGiftReward()); }

}  // namespace game
