/*
 * Carries an advert from its order to its reward. RequestAdOrder asks the server, OnAdorderRspd
 * starts the video if the answer still fits currAdType, and both platform callbacks meet in
 * RequestVideoRewarded, which goes on once the video is closed as well as rewarded. The advert
 * then goes into toConfirm of RewardedVideoDataProxy and is handed in; OnAdEndRspd clears it there
 * and gives the reward. Because toConfirm outlasts a failed attempt, the same advert can be handed
 * in again.
 */
#include "client/offers/AdRewardedVideoSystem.h"

#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/offers/AdSeletUIView.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {

using AdvertEvents = GameEventType::GameAdEvent;
using WheelEvents = GameEventType::LotteryEvent;

static RewardedVideoDataProxy& Adverts() { return *RewardedVideoDataProxy::inst(); }
// Decided by exclusion: a type added to EAdType counts as the wheel's too, unless it is named
// here.
static bool IsForWheel(int adtype) { return EAdType(adtype) != EAdType::DailyBox; }

void AdRewardedVideoSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(AdvertEvents::GAMEAD_START, this, &AdRewardedVideoSystem::RequestAdOrder);
  events->AddListener(AdEvent::RewardedVideoAdClosed, this, &AdRewardedVideoSystem::OnGameAdVideoClose);
  events->AddListener(AdEvent::RewardedVideoAdRewarded, this, &AdRewardedVideoSystem::OnGameAdVideoRewarded);
  events->AddListener(AdvertEvents::GAMEAD_SHOWADVIEW, this, &AdRewardedVideoSystem::showAdSeletView);
  // Both requests share this way out. It resets the flags but leaves toConfirm alone, so a watched
  // advert can still be handed in.
  auto failed = [this] { Fail(Refused::kServerFault); };
  OnReply(this, &AdRewardedVideoSystem::OnAdorderRspd, failed);
  OnReply(this, &AdRewardedVideoSystem::OnAdEndRspd, failed);
}

// With currAdType back at 0, a late answer to the dropped order no longer fits and is ignored in
// OnAdorderRspd.
void AdRewardedVideoSystem::GiveUp() {
  RewardedVideoPlaying = isRewarded = isVideoClosed = false;
  currAdType = 0;
  Adverts().onRewardComing.Fire(false);
  Trigger(AdvertEvents::GAMEAD_GETDATA);
}

void AdRewardedVideoSystem::Fail(Refused why) {
  TellRefusal(why);
  GiveUp();
}

void AdRewardedVideoSystem::RequestAdOrder(int adtype) {
  if (RewardedVideoPlaying) return;
  // A watched advert needs no second video. If it still waits in toConfirm it is handed in again,
  // otherwise its reward is asked for directly.
  if (Adverts().IsWatched(adtype)) return Adverts().toConfirm.adType == adtype ? Confirm() : Reward(adtype);
  if (!PlatformManager::inst()->IsRewardedVideoAvailable()) return ShowRefusal("广告准备中......");
  if (Adverts().toConfirm.adType) HandIn();  // the server remembers one order
  // What the platform reported about an earlier video must not count for this one.
  isRewarded = isVideoClosed = false;
  currAdType = adtype;
  currAdid.clear();
  // Counted down before the server answers, and not below 0: 3 becomes 2, 0 stays 0. If the order
  // fails, GiveUp has the data asked for again. The daily box may have no entry, so only for other
  // types is a missing one logged.
  if (auto left = AdvertsLeft(EAdType(adtype)))
    left->useableCount = std::max(0, left->useableCount - 1);
  else if (EAdType(adtype) != EAdType::DailyBox)
    LogError("RequestAdOrder , msg:获取不到对应系统的广告数据! 广告类型: ", adtype);
  SendOnce(this, Of(&Request_AD_Start::adType, adtype), adtype);
}

void AdRewardedVideoSystem::OnAdorderRspd(const Reply<Response_AD_Start>& reply) {
  if (reply->errorCode) return Fail(Refused(reply->errorCode));
  if (reply->adType != currAdType) return;  // another one was wanted since
  // Asked a second time, because the video may have gone while the server was answering.
  if (!PlatformManager::inst()->IsRewardedVideoAvailable()) return GiveUp();
  // From here on RequestAdOrder turns away new orders, until the platform reports a close or a
  // reward.
  RewardedVideoPlaying = true;
  isRewarded = isVideoClosed = false;
  currAdid = reply->adId;
  FGUI::inst()->showGlobalMask(3);
  // The type goes out as text, and the callbacks turn the text they get back into a number to
  // compare it with currAdType.
  PlatformManager::inst()->PlayRewardedVideo(ToText(currAdType));
}

// Broken off, it brings nothing; unless the platform says otherwise later.
void AdRewardedVideoSystem::OnGameAdVideoClose(const std::string& adType) {
  FGUI::inst()->setGlobalMaskActice(false);  // it only covered the way there
  // Text that is no number counts as 0. A close that belongs to another type only lets the next
  // order begin.
  bool isMine = ToNumber<int>(adType).value_or(0) == currAdType;
  isVideoClosed = isMine;
  if (isMine) return RequestVideoRewarded();
  RewardedVideoPlaying = false;
}

// May come before or after the close; whichever is second finds the other's flag set and completes
// the advert.
void AdRewardedVideoSystem::OnGameAdVideoRewarded(const std::string& adType) {
  currAdType = ToNumber<int>(adType).value_or(0);
  isRewarded = true;
  RequestVideoRewarded();
}

// Runs after either callback. Rewarded first: it returns and waits for the close. Closed first:
// the data is asked for, but isVideoClosed stays set, so a reward that comes later still goes
// through.
void AdRewardedVideoSystem::RequestVideoRewarded() {
  RewardedVideoPlaying = false;
  if (!isVideoClosed) return;
  if (!isRewarded) return Trigger(AdvertEvents::GAMEAD_GETDATA);
  // Cleared before confirming, so that a repeated callback does not hand in the same advert twice.
  isRewarded = isVideoClosed = false;
  SaveManager::inst()->SaveInt("lastADPlayTime", TimeUtils::GetNowSeconds(), true);  // then there is a pause
  // Stored before anything is sent: Confirm and HandIn read the advert from there, and it has to
  // outlast this attempt.
  Adverts().toConfirm = {currAdType, currAdid};
  Confirm();
}

// Reads toConfirm and not currAdType, so RequestAdOrder can hand in an older advert just before it
// orders a new one.
void AdRewardedVideoSystem::HandIn() {
  Request_AD_End request;
  request.adType = Adverts().toConfirm.adType;
  request.adId = Adverts().toConfirm.adId;
  SendOnce(this, request, request.adId);
}

void AdRewardedVideoSystem::Confirm() {
  // Makes OnAdEndRspd take the answer for the one the player waits for. After HandIn alone the
  // types may differ, and then the advert is only marked as watched.
  currAdType = Adverts().toConfirm.adType;
  HandIn();
  if (IsForWheel(currAdType)) Adverts().onRewardComing.Fire(true);
}

// Refused for once, it can be tried again; one that the server does not know is worth nothing. The player may want
// another one by now: then this one is good for later.
void AdRewardedVideoSystem::OnAdEndRspd(const Reply<Response_AD_End>& reply) {
  Refused why{reply->errorCode};
  // On success the entry goes only if it is of the type answered for, as a newer advert may have
  // taken its place.
  if (reply->errorCode ? WasOtherwise(why) : Adverts().toConfirm.adType == reply->adType)
    Adverts().toConfirm = {};
  if (reply->errorCode) return Fail(why);
  // Marked before the type is compared, so an advert that was handed in on the side is remembered
  // too.
  if (auto left = AdvertsLeft(EAdType(reply->adType))) left->isWatched = true;
  if (reply->adType != currAdType) return;
  // Zeroed before the reward, so that the same answer coming twice does not reward twice.
  currAdType = 0;
  Reward(reply->adType);
}

// Should it be refused, or no answer come, the advert is still good for it: the server knows, and the store asks.
void AdRewardedVideoSystem::Reward(int adtype) {
  // Confirm has fired this already on the usual way; the direct way from RequestAdOrder has not.
  if (IsForWheel(adtype)) Adverts().onRewardComing.Fire(true);
  VideoRewardedHandle(adtype);
}

// The wheel's two types start a spin or a refresh with the advert as payment, the daily box goes
// out through Tell, and a type that is none of these three does nothing.
void AdRewardedVideoSystem::VideoRewardedHandle(int adtype) {
  if (EAdType(adtype) == EAdType::Prize) Trigger(WheelEvents::SINGLE_LOTTERY, int(EWheelPay::Advert));
  if (EAdType(adtype) == EAdType::PrizeChange) Trigger(WheelEvents::LOTTERY_REFRESH, int(EWheelPay::Advert));
  if (EAdType(adtype) == EAdType::DailyBox) Tell("RequestDailyBoxReward", adtype);
}

void AdRewardedVideoSystem::showAdSeletView(const admsgboxInfo& uiinfo) {
  GUIManager::OpenView<AdSeletUIView>([uiinfo](AdSeletUIView* view) { view->updateUI(uiinfo); });
}

}  // namespace game
