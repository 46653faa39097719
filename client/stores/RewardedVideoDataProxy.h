#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/AdMessages.h"
#include "client/messages/OfferKinds.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// What can be had for an advert or for something else; the player chooses. Its texts are translated already.
struct admsgboxInfo {
  int adtype = 0;  // EAdType
  std::string title, msg;
  int resid = 0;  // the item that the other way costs, and how much of it
  int64_t rescount = 0;
  std::function<void()> lookAdCall, useResCall;
};

// How often something can still be had for an advert today, or with the card.
struct OneSysRewardedVideoAdData {
  std::string adtype = "0";  // for scripts
  int useableCount = 0, vipAwardCount = 0;
  int limitCount = 0, vipLimitCount = 0;  // the same for a whole day
  bool isWatched = false;  // one that has brought nothing yet: that was refused, or the game ended

  PROPERTY bool isVip() const;
  // How often it is there for nothing today: for players with a card at once, for the others after an advert.
  int Left() const { return isVip() ? vipAwardCount : useableCount; }
  bool IsLeft() const { return Left() > 0; }
};

// By EAdType as text.
struct RewardedVideoAdData {
  std::map<std::string, std::shared_ptr<OneSysRewardedVideoAdData>> adDataList;

  void setData(const std::string& adtype, int limit, int viplimit, int count, int vipcount);
};

class RewardedVideoDataProxy : public TSingletonHotfix<RewardedVideoDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;

  RewardedVideoAdData addata;

  // By EAdType as text; null before the server has told.
  virtual std::shared_ptr<OneSysRewardedVideoAdData> GetAdData(const std::string& type);
  virtual void updateAdData();
  // There is an advert of that kind that has been watched and has brought nothing yet.
  virtual bool IsWatched(int type);
  // The last one that has been watched, until the server has heard of it.
  struct Watched {
    int adType = 0;
    std::string adId;
  };
  Watched toConfirm;

  // Whether the wheel is to do what an advert brings, or nothing comes of one.
  Signal<bool> onRewardComing;

 private:
  virtual void onAdDataUpdate(const Reply<Response_AD_UserData>& reply);
};

// Null before the server has told.
inline std::shared_ptr<OneSysRewardedVideoAdData> AdvertsLeft(EAdType type) {
  return RewardedVideoDataProxy::inst()->GetAdData(ToText(int(type)));
}

}  // namespace game
