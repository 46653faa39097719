/*
 * Two interfaces separate the client from the device. PlatformSDKBase gives the client typed
 * calls, and an implementation turns them into requests to PlatformLayer, which knows only a
 * method's name and a list of loosely typed values. What takes time does not come back as a return
 * value: the outcome of a login, a payment or an advert arrives later through report methods of
 * the same PlatformSDKBase, such as OnLoginSuccess or PayFinish. An implementation therefore has
 * to keep whatever a later report needs.
 */
#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "client/Client.h"

namespace game {

// The layer of the device's maker: accounts, payment, adverts, notifications, statistics. It is asked by the
// name of a method and answers later by calling a method of PlatformManager, by name and with one text.
class PlatformLayer {
 public:
  using Value = std::variant<std::monostate, bool, int, std::string>;

  virtual ~PlatformLayer() = default;
  virtual Value Call(const std::string& method, const std::vector<Value>& arguments = {}) = 0;

  std::string Text(const std::string& method) { return As<std::string>(Call(method)); }
  int Number(const std::string& method) { return As<int>(Call(method)); }
  bool Is(const std::string& method) { return As<bool>(Call(method)); }
  template <class T>
  static T As(const Value& value) {
    // The held type must match exactly, nothing is converted: an int 1 read by Is() gives false,
    // and the text "5" read by Number() gives 0. A caller cannot tell a missing answer from an
    // empty one.
    const T* held = std::get_if<T>(&value);
    return held ? *held : T{};
  }
};

using PayCallback = std::function<void(bool success, const std::string& gameOrderId, const std::string& data,
                                       const std::string& sign, const std::string& code)>;

// What the client asks of any platform.
class NOT_REFLECTED PlatformSDKBase {
 public:
  virtual ~PlatformSDKBase() = default;

  // ---- Its account
  virtual void InitSDK() = 0;
  virtual void Login() = 0;
  virtual void ReLogin() = 0;
  virtual void Logout() = 0;
  // Takes a login report as raw text, without the onLogin signal that PlatformManager fires after
  // OnLoginSuccess.
  virtual void LoginCallBack(const std::string& msg) = 0;
  virtual void UpdateRoleInfo(const std::string& info) = 0;
  virtual std::string GetUserToken() = 0;
  virtual std::string GetUserID() = 0;
  virtual std::string GetChannelType() = 0;
  virtual void OnLoginSuccess(const std::string& data) = 0;
  virtual void OnPlatformSDKInited(int state) = 0;
  virtual void ShowUserCenter() = 0;
  virtual bool IsGuest() = 0;
  virtual bool IsSDKLogined() = 0;

  // ---- Payment and adverts
  virtual void getProductInfo(const std::string& product) = 0;
  // The outcome comes later through PayFinish, so the callback has to be copied if it is to
  // outlive this call.
  virtual void pay(const std::string& product, const std::string& userid, const std::string& gameOrder,
                   bool isInApp, const PayCallback& callback) = 0;
  virtual void PayFinish(const std::string& msg) = 0;
  virtual void ShowProductList(const std::string& infos) = 0;
  virtual bool IsRewardedVideoAvailable() = 0;
  virtual void LoadVideoAvailable() = 0;
  virtual void PlayRewardedVideo(const std::string& adtype) = 0;
  virtual void RewardedVideoAdRewarded() = 0;
  // Also called when an advert could not be played, so it says nothing about a reward.
  virtual void RewardedVideoClose() = 0;

  // ---- The device
  virtual void SdkCallBrenlow(const std::vector<std::string>& texts) = 0;
  virtual void GameLogEvent(const std::string& logevent, const std::string& value) = 0;
  // "L" or "H".
  virtual void OnScreenOrientationChange(const std::string& orientation) = 0;
  virtual void show5star() = 0;
  virtual void ToAppUpdateUrl() = 0;
  virtual void setFloatBtnVisbale(bool visbale) = 0;
  virtual void acceptPrivacy() = 0;

  // ---- Notifications
  virtual bool CheckUserNotificationEnable() = 0;
  virtual void AddLocalNotice(const std::string& title, const std::string& subTitle, const std::string& body,
                              int badge, double secs, const std::string& identifier) = 0;
  virtual void RemoveOneNotificationWithID(const std::string& noticeID) = 0;
  virtual void RemoveAllNotification() = 0;
  virtual bool CheckHaveOneNotificationWithID(const std::string& noticeID) = 0;
  virtual void RemoveAppIconBadge() = 0;
};

}  // namespace game
