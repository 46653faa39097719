#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/Refused.h"
#include "client/stores/RewardedVideoDataProxy.h"

namespace game {

// The way of an advert: the server takes the order, the platform plays it, and once it has been watched the server
// confirms it, which brings the reward.
class AdRewardedVideoSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void RequestAdOrder(int adtype);
  virtual void OnAdorderRspd(const Reply<Response_AD_Start>& reply);
  virtual void OnGameAdVideoClose(const std::string& adType);
  virtual void OnGameAdVideoRewarded(const std::string& adType);
  virtual void OnAdEndRspd(const Reply<Response_AD_End>& reply);
  virtual void VideoRewardedHandle(int adtype);
  virtual void showAdSeletView(const admsgboxInfo& uiinfo);

 protected:
  void AddListeners() override;

 private:
  virtual void RequestVideoRewarded();
  // Tells the server of the last one that was watched.
  virtual void HandIn();
  // The same for what the player waits for.
  virtual void Confirm();
  // Has what an advert was watched for.
  virtual void Reward(int adtype);
  // Nothing came of it: the next one can begin, and what has been counted down here is asked for.
  virtual void GiveUp();
  virtual void Fail(Refused why);

  bool RewardedVideoPlaying = false;  // others have to wait
  int currAdType = 0;
  std::string currAdid;
  bool isRewarded = false, isVideoClosed = false;  // what the platform has reported
};

}  // namespace game
