/*
 * Keeps, for each kind of advert, how many views are allowed and left, and whether one has been
 * watched. An event makes updateAdData ask the server, and onAdDataUpdate stores the answer before
 * it tells the screens. toConfirm bridges the time in which a view is over but the server has not
 * counted it yet.
 */
#include "client/stores/RewardedVideoDataProxy.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/UserDataProxy.h"

namespace game {

using AdvertEvents = GameEventType::GameAdEvent;

bool OneSysRewardedVideoAdData::isVip() const { return User().playerData && User().playerData->isVip(); }

void RewardedVideoAdData::setData(const std::string& adtype, int limit, int viplimit, int count,
                                  int vipcount) {
  // Kinds are added or changed in place; one that a reply leaves out keeps its last numbers.
  auto& data = adDataList[adtype];
  if (!data) data = std::make_shared<OneSysRewardedVideoAdData>();
  data->limitCount = limit;
  data->vipLimitCount = viplimit;
  data->useableCount = count;
  data->vipAwardCount = vipcount;
}

void RewardedVideoDataProxy::Init() {
  // Clear also takes off the listeners, so a second Init does not leave updateAdData listening
  // twice.
  Clear();
  EventController::inst()->AddListener(AdvertEvents::GAMEAD_GETDATA, this,
                                       &RewardedVideoDataProxy::updateAdData);
  OnReply(this, &RewardedVideoDataProxy::onAdDataUpdate);
}

void RewardedVideoDataProxy::Clear() {
  addata.adDataList.clear();
  toConfirm = {};
  EventController::inst()->RemoveListeners(this);
}

std::shared_ptr<OneSysRewardedVideoAdData> RewardedVideoDataProxy::GetAdData(const std::string& type) {
  auto found = addata.adDataList.find(type);
  return found == addata.adDataList.end() ? nullptr : found->second;
}

bool RewardedVideoDataProxy::IsWatched(int type) {
  auto left = GetAdData(ToText(type));
  // Either the view still to be confirmed or the server's own count is enough. Type 0 never counts
  // as watched, even if toConfirm holds 0.
  return type && (toConfirm.adType == type || (left && left->isWatched));
}

void RewardedVideoDataProxy::updateAdData() { Send(Request_AD_UserData()); }

void RewardedVideoDataProxy::onAdDataUpdate(const Reply<Response_AD_UserData>& reply) {
  if (reply->errorCode) return;
  for (const OneAdInfo& info : reply->adList) {
    std::string type = ToText(info.adType);
    addata.setData(type, info.adTotalCount, info.vipTotalCount, info.adDayRemain, info.vipDayRemain);
    // setData has just made the entry if it was new, so it is there.
    addata.adDataList[type]->isWatched = info.adCount > 0;
    // The server now counts the view itself, so isWatched takes over. With a count of 0 toConfirm
    // stays and IsWatched remains true.
    if (info.adCount > 0 && toConfirm.adType == info.adType) toConfirm = {};
  }
  Trigger(AdvertEvents::GAMEAD_UPDATEVIEW);
  Tell("RefreshUI_WelfareContent", EGiftPage::Wheel);
}

}  // namespace game
