/*
 * Turns the client's typed calls into named calls to the layer, and the layer's reports into
 * signals and events. Two flows keep state between request and report: pay() stores the order and
 * its callback for PayFinish, and PlayRewardedVideo stores the kind of advert for the two events
 * that follow. There is one place for each, so a second request replaces what the first one
 * stored.
 */
#include "client/platform/Platform_Android.h"

#include "client/config/SaveManager.h"
#include "client/config/WorldParConfig.h"
#include "client/core/EventController.h"
#include "client/messages/PayMessages.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkEvent.h"
#include "client/platform/LocalPlatform.h"
#include "client/platform/PlatformManager.h"
#include "engine/app/App.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"

namespace game {

// A square screen counts as portrait.
static bool IsLandscape() { return ScreenSize().x > ScreenSize().y; }

void Platform_Android::Call(const std::string& method, const std::vector<PlatformLayer::Value>& arguments) {
  // The layer's answer is dropped here. Whoever needs one asks layer_ directly, as ToAppUpdateUrl
  // does, and then runs outside Guarded.
  Guarded("安卓调用异常", [&] { layer_->Call(method, arguments); });
}

// ---- Its account

void Platform_Android::InitSDK() {
  Call("GameInit", {IsLandscape(), DeviceSettings().GetText("url_update_android")});
}

void Platform_Android::UpdateRoleInfo(const std::string& info) {
  if (!info.empty()) Call("GameSetRoleInfo", {info});
}

// User, token and channel; what is missing stays as it was.
void Platform_Android::OnLoginSuccess(const std::string& data) {
  if (data.empty()) return;
  auto parts = Split(data, '|');
  // "u1|t1" replaces user and token and leaves the channel alone. The first part is always taken,
  // which is why an empty text has to return above.
  userId = parts[0];
  if (parts.size() > 1) userToken = parts[1];
  if (parts.size() > 2) channelType = parts[2];
}

void Platform_Android::OnPlatformSDKInited(int state) { PlatformManager::onReady.Fire(state != 0); }

// ---- Payment and adverts

void Platform_Android::pay(const std::string& product, const std::string& userid,
                           const std::string& gameOrder, bool isInApp, const PayCallback& callback) {
  // Order, callback and signal come before the call, so that PayFinish finds them and its own
  // signal comes last, even if the layer answers before Call returns.
  currgameOrderId = gameOrder;
  _asCallBack = callback;
  PlatformManager::onTill.Fire(PlatformManager::Till::kPaying);
  Call("GamePay", {product, userid, gameOrder, isInApp});
}

// "cancel", "error" or the purchase itself, which is never logged. Nothing at all counts as an error.
void Platform_Android::PayFinish(const std::string& msg) {
  using Till = PlatformManager::Till;
  LogInfo("充值回调！！！！！！");
  if (msg == "cancel") {
    LogInfo("充值取消！！！！！！");
    // Only a cancelled order is reported to the server from here; an error just closes the till.
    Send(Of(&Request_Pay_OrderCancel::gameOrderId, currgameOrderId));
    PlatformManager::onTill.Fire(Till::kClosed);
  } else if (msg.empty() || msg == "error") {
    PlatformManager::onTill.Fire(Till::kClosed);
    LogInfo("充值失败！！！！！！");
  } else {
    PlatformManager::onTill.Fire(Till::kToConfirm);
    // Both are emptied before the callback runs. A callback that starts another payment can then
    // store its own order, and a second report of the same purchase finds no callback to call.
    PayCallback callback = std::exchange(_asCallBack, {});
    std::string order = std::exchange(currgameOrderId, {});
    if (callback) callback(true, order, msg, "sss", "000");
  }
  // Reached on every outcome. If nothing is saved, the default true counts as 1 and gives 35
  // frames; a saved 0 gives 60.
  App::SetFrameRate(SaveManager::inst()->GetInt("EcoMode", true) == 1 ? 35 : 60);
}

// Landscape is 2 and portrait 1: a screen of 1920 by 1080 sends 2.
void Platform_Android::LoadVideoAvailable() { Call("GameLoadVideo", {IsLandscape() ? 2 : 1}); }

void Platform_Android::PlayRewardedVideo(const std::string& adtype) {
  // The reports of reward and closing reach this class without a kind, so it is remembered here.
  curradtype = adtype;
  Call("GamePlayRewardedVideo", {adtype});
}

void Platform_Android::RewardedVideoAdRewarded() { Trigger(AdEvent::RewardedVideoAdRewarded, curradtype); }
void Platform_Android::RewardedVideoClose() { Trigger(AdEvent::RewardedVideoAdClosed, curradtype); }

// ---- The device

void Platform_Android::GameLogEvent(const std::string& logevent, const std::string& value) {
  Call("AppsFlyerEvent", {logevent, value});
}

void Platform_Android::OnScreenOrientationChange(const std::string& orientation) {
  if (!orientation.empty()) Call("SaveSceneOrientation", {orientation == "L" ? 1 : 0});
}

// No channel, or a channel without a row, opens nothing. A page that begins with a slash loses it
// before Host is put in front: "/update" becomes Host followed by "update", so Host must end with
// a slash itself. Any other address is opened as it stands.
void Platform_Android::ToAppUpdateUrl() {
  int channel = layer_->Number("GameGetChannelId");
  const auto* row = channel ? UrlUpdateConfigManager::inst()->GetConfig(channel) : nullptr;
  if (!row) return;
  // "/update" is a page of the game's own server.
  std::string page =
      row->url_update.starts_with('/') ? NetworkConfig::Host + row->url_update.substr(1) : row->url_update;
  if (!OpenWebPage(page)) LogError("No web page: ", page);
}

}  // namespace game
