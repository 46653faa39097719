/*
 * Implements the client's platform interface by sending names and values to a PlatformLayer.
 * Simple requests are forwarded right here, while those that need state or a conversion are in the
 * source file. Reports come in through methods such as OnLoginSuccess and PayFinish, and the
 * private fields hold what has to last between calls. Methods with an empty body leave the layer
 * unasked.
 */
#pragma once
#include "client/platform/Platform.h"

namespace game {

// Asks the device's layer by name. What that layer does not have does nothing.
class NOT_REFLECTED Platform_Android : public PlatformSDKBase {
 public:
  // Ownership is shared with PlatformManager::layer. The layer must not be null, because no method
  // here checks it.
  explicit Platform_Android(std::shared_ptr<PlatformLayer> layer) : layer_(std::move(layer)) {}

  void InitSDK() override;
  void Login() override { Call("GameLogin"); }
  void ReLogin() override { Call("GameReLogin"); }
  void Logout() override { Call("GameExit"); }
  // The text is ignored; user, token and channel change only through OnLoginSuccess.
  void LoginCallBack(const std::string&) override {}
  void UpdateRoleInfo(const std::string& info) override;
  // These getters return what was stored last and do not ask the layer. Logout does not clear the
  // values.
  std::string GetUserToken() override { return userToken; }
  std::string GetUserID() override { return userId; }
  std::string GetChannelType() override { return channelType; }
  void OnLoginSuccess(const std::string& data) override;
  void OnPlatformSDKInited(int state) override;
  void ShowUserCenter() override {}
  bool IsGuest() override { throw std::logic_error("IsGuest is not implemented"); }
  bool IsSDKLogined() override { throw std::logic_error("IsSDKLogined is not implemented"); }

  void getProductInfo(const std::string&) override {}
  void pay(const std::string& product, const std::string& userid, const std::string& gameOrder, bool isInApp,
           const PayCallback& callback) override;
  void PayFinish(const std::string& msg) override;
  void ShowProductList(const std::string&) override {}
  // Asks layer_ directly because Call returns nothing. An answer that is missing or not a bool
  // counts as false.
  bool IsRewardedVideoAvailable() override { return layer_->Is("IsRewardedVideoAvailable"); }
  void LoadVideoAvailable() override;
  void PlayRewardedVideo(const std::string& adtype) override;
  void RewardedVideoAdRewarded() override;
  void RewardedVideoClose() override;

  void SdkCallBrenlow(const std::vector<std::string>&) override {}
  void GameLogEvent(const std::string& logevent, const std::string& value) override;
  void OnScreenOrientationChange(const std::string& orientation) override;
  void show5star() override {}
  void ToAppUpdateUrl() override;
  void setFloatBtnVisbale(bool visbale) override { Call("GameSetFloatBtnVisbale", {visbale}); }
  void acceptPrivacy() override { Call("GameAcceptPrivacy"); }

  // Notices are never added on this platform, so this answer and CheckHaveOneNotificationWithID
  // are false throughout.
  bool CheckUserNotificationEnable() override { return false; }
  void AddLocalNotice(const std::string&, const std::string&, const std::string&, int, double,
                      const std::string&) override {}
  void RemoveOneNotificationWithID(const std::string&) override {}
  void RemoveAllNotification() override {}
  bool CheckHaveOneNotificationWithID(const std::string&) override { return false; }
  void RemoveAppIconBadge() override {}

 private:
  void Call(const std::string& method, const std::vector<PlatformLayer::Value>& arguments = {});

  std::shared_ptr<PlatformLayer> layer_;
  // Filled by OnLoginSuccess from one text, in the order user, token, channel.
  std::string userId, userToken, channelType;
  std::string curradtype;  // the kind of advert that plays
  // What is being paid.
  PayCallback _asCallBack;
  // Set by pay() and emptied together with the callback once a purchase is reported. After a
  // cancel or an error both stay until the next pay() replaces them.
  std::string currgameOrderId;
};

}  // namespace game
