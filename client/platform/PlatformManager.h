#pragma once
#include "client/core/Singleton.h"
#include "client/platform/Platform.h"
#include "engine/base/Signal.h"

namespace game {

enum class PlatformType { brenlowendtor, googleplay, IOS, tolvixandroid, tolvixios };

// What the adverts report, with the kind of advert. This platform fires the first two.
struct AdEvent {
  static constexpr std::string_view RewardedVideoAdRewarded = "RewardedVideoAdRewarded";
  static constexpr std::string_view RewardedVideoAdClosed = "RewardedVideoAdClosed";
  static constexpr std::string_view RewardedVideoAdOpened = "RewardedVideoAdOpened";
  static constexpr std::string_view RewardedVideoAvailabilityChanged = "RewardedVideoAvailabilityChanged";
  static constexpr std::string_view RewardedVideoAdStarted = "RewardedVideoAdStarted";
  static constexpr std::string_view RewardedVideoAdEnded = "RewardedVideoAdEnded";
  static constexpr std::string_view RewardedVideoAdShowFailed = "RewardedVideoAdShowFailed";
  static constexpr std::string_view RewardedVideoAdClicked = "RewardedVideoAdClicked";
};

// The client's one door to the platform layer. On an unknown platform every call does nothing and every question has an
// empty answer.
class PlatformManager : public SingletonMono<PlatformManager> {
  SCRIPTED
 public:
  static inline int platform = 0;
  // Whom it asks; the plain computer's unless set before it wakes.
  NOT_REFLECTED static inline std::shared_ptr<PlatformLayer> layer;

  // ---- What it has to tell; the start of the game and the windows listen
  NOT_REFLECTED static inline Signal<bool> onReady;          // whether the game can start on this device
  NOT_REFLECTED static inline Signal<std::string> onServer;  // the player has a host of his own
  NOT_REFLECTED static inline Signal<bool> onLogin;          // it begins (false), or is done
  NOT_REFLECTED static inline Signal<> onAskPrivacy;
  enum class Till { kPaying, kClosed, kToConfirm };
  NOT_REFLECTED static inline Signal<Till> onTill;

  virtual void InitPlatformSDK();
  virtual void GameHandleEventLog(const std::string& handlename, const std::string& value);
  virtual std::string GetDeviceUniqueIdentifier();

  // ---- The platform's account
  virtual void LoginSdk();
  virtual void ReLoginSdk();
  virtual void LogoutSdk();
  virtual void setRoleInfo(const std::string& info);
  virtual std::string GetUserToken();
  virtual std::string GetUserID();
  virtual std::string GetChannelType();
  // Back to the login, from any state behind it.
  virtual void ReLoginGame();

  // ---- Payment and adverts
  virtual void PayProduct(const std::string& product, const std::string& userid, const std::string& gameOrder,
                          bool isInApp, const PayCallback& callback);
  virtual void LoadVideoAvailable();
  virtual void PlayRewardedVideo(const std::string& adtype);
  virtual bool IsRewardedVideoAvailable();

  // ---- The device
  virtual void ToAppUpdateUrl();
  virtual void ScreenOrientationChange(int type);
  virtual void ExitApp();
  virtual void Restart() { ExitApp(); }
  virtual void setFloatBtnVisbale(bool visbale);
  virtual void PrivacyCallBack();
  // Asks for a rating in the device's store.
  virtual void show5star();

  // ---- Notifications
  virtual void AddLocalNotice(const std::string& title, const std::string& subTitle, const std::string& body,
                              int badge, double secs, const std::string& identifier);
  virtual void RemoveOneNotificationWithID(const std::string& noticeID);
  virtual void RemoveAppIconBadge();

  // ---- Called by the platform layer, by name and with one text
  virtual void Receive(const std::string& method, const std::string& text);
  virtual void OnPlatformSDKInited(const std::string& state);
  virtual void updateGameServerURl(const std::string& host);
  virtual void OnLoginSuccess(const std::string& data);
  virtual void SDKLoginCallBack(const std::string& text);
  virtual void OnSDKLoginout(const std::string& ignored);
  virtual void OnPayFinish(const std::string& data);
  virtual void OnRewardedVideoOpen(const std::string& ignored);
  virtual void OnRewardedVideoPlayError(const std::string& ignored);
  virtual void RewardedVideoAdRewarded(const std::string& ignored);
  virtual void RewardedVideoClose(const std::string& ignored);
  virtual void OnClickBackBtn(const std::string& ignored);
  virtual void ShowPrivacyPanel(const std::string& ignored);
  virtual void SetUserAgent(const std::string& agent);
  virtual void PlatformCallBrenlow(const std::string& texts);

  // ---- For scripts
  virtual void GetProductPriceList(const std::string& productids);
  virtual void ShowProductList(const std::string& infos);
  virtual bool CheckUserNotificationEnable();
  virtual void RemoveAllNotification();
  virtual bool CheckHaveOneNotificationWithID(const std::string& noticeID);

 protected:
  void init() override;

 private:
  NOT_REFLECTED std::unique_ptr<PlatformSDKBase> platformprxy;  // null on an unknown platform
};

// One event for the statistics; nothing without a platform.
inline void LogGameEvent(const std::string& name, const std::string& value = "") {
  if (PlatformManager* manager = PlatformManager::inst()) manager->GameHandleEventLog(name, value);
}

}  // namespace game
