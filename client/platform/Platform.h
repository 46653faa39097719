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
    const T* held = std::get_if<T>(&value);
    return held ? *held : T{};
  }
};

using PayCallback = std::function<void(bool success, const std::string& gameOrderId, const std::string& data,
                                       const std::string& sign, const std::string& code)>;

// What the client asks of any platform. What one does not have does nothing.
struct PlatformSDKBase {
  virtual ~PlatformSDKBase() = default;
  virtual void InitSDK() {}
  virtual void Login() {}
  virtual void ReLogin() {}
  virtual void Logout() {}
  virtual void LoginCallBack(const std::string&) {}
  virtual void UpdateRoleInfo(const std::string&) {}
  virtual void getProductInfo(const std::string&) {}
  virtual void pay(const std::string& /*product*/, const std::string& /*userid*/,
                   const std::string& /*gameOrder*/, bool /*isInApp*/, const PayCallback&) {}
  virtual void PayFinish(const std::string&) {}
  virtual void ShowProductList(const std::string&) {}
  virtual bool IsRewardedVideoAvailable() { return false; }
  virtual void LoadVideoAvailable() {}
  virtual void PlayRewardedVideo(const std::string& /*adtype*/) {}
  virtual void RewardedVideoAdRewarded() {}
  virtual void RewardedVideoClose() {}
  virtual void SdkCallBrenlow(const std::vector<std::string>&) {}
  virtual void GameLogEvent(const std::string& /*logevent*/, const std::string& /*value*/) {}
  virtual void OnScreenOrientationChange(const std::string&) {}
  virtual std::string GetUserToken() { return ""; }
  virtual std::string GetUserID() { return ""; }
  virtual std::string GetChannelType() { return ""; }
  virtual void OnLoginSuccess(const std::string&) {}
  virtual void OnPlatformSDKInited(int) {}
  virtual void show5star() {}
  virtual void ToAppUpdateUrl() {}
  virtual void ShowUserCenter() {}
  virtual void setFloatBtnVisbale(bool) {}
  virtual void acceptPrivacy() {}
  virtual bool CheckUserNotificationEnable() { return false; }
  virtual void AddLocalNotice(const std::string& /*title*/, const std::string& /*subTitle*/,
                              const std::string& /*body*/, int /*badge*/, double /*secs*/,
                              const std::string& /*identifier*/) {}
  virtual void RemoveOneNotificationWithID(const std::string&) {}
  virtual void RemoveAllNotification() {}
  virtual bool CheckHaveOneNotificationWithID(const std::string&) { return false; }
  virtual void RemoveAppIconBadge() {}
};

}  // namespace game
