#include "client/platform/PlatformManager.h"

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/config/WorldParConfig.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/GameManager.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/PayMessages.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkEvent.h"
#include "client/platform/LocalPlatform.h"
#include "engine/app/App.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

bool IsLandscape() { return ScreenSize().x > ScreenSize().y; }

}  // namespace

void PlatformManager::init() {
  if (!layer) layer = std::make_shared<LocalPlatform>();
  platform = layer->Number("PlatformType");
  isKnown_ = platform == int(PlatformType::tolvixandroid);
  if (!isKnown_) LogError("平台代理初始化失败！请定义平台类型！");
}

void PlatformManager::Call(const std::string& method, const std::vector<PlatformLayer::Value>& arguments) {
  if (isKnown_) Guarded("安卓调用异常", [&] { layer->Call(method, arguments); });
}

void PlatformManager::InitPlatformSDK() {
  GameHandleEventLog("Before_InitSDK", "");
  Call("GameInit", {IsLandscape(), DeviceSettings().GetText("url_update_android")});
}

void PlatformManager::GameHandleEventLog(const std::string& handlename, const std::string& value) {
  Call("AppsFlyerEvent", {handlename, value});
}

std::string PlatformManager::GetDeviceUniqueIdentifier() {
  return ToBase64(layer->Text("getAndroid_ID") + Replace(layer->Text("getMacAddress"), ":", "0"));
}

// ---- The platform's account

void PlatformManager::LoginSdk() {
  onLogin.Fire(false);
  Call("GameLogin");
}

void PlatformManager::ReLoginSdk() {
  onLogin.Fire(false);
  Call("GameReLogin");
}

void PlatformManager::LogoutSdk() { Call("GameExit"); }

void PlatformManager::setRoleInfo(const std::string& info) {
  if (!info.empty()) Call("GameSetRoleInfo", {info});
}

void PlatformManager::ReLoginGame() {
  Clock::SetScale(1);
  if (gameFacts.state() > kGameState::Login) HotfixBridge::inst()->ChangeState({kGameState::Login, true});
}

// ---- Payment and adverts

void PlatformManager::PayProduct(const std::string& product, const std::string& userid,
                                 const std::string& gameOrder, bool isInApp, const PayCallback& callback) {
  if (!isKnown_) return;
  order_ = gameOrder;
  paid_ = callback;
  onTill.Fire(Till::kPaying);
  Call("GamePay", {product, userid, gameOrder, isInApp});
}

void PlatformManager::LoadVideoAvailable() { Call("GameLoadVideo", {IsLandscape() ? 2 : 1}); }

void PlatformManager::PlayRewardedVideo(const std::string& adtype) {
  advert_ = adtype;
  Call("GamePlayRewardedVideo", {adtype});
}

// ---- The device

void PlatformManager::ToAppUpdateUrl() {
  int channel = isKnown_ ? layer->Number("GameGetChannelId") : 0;
  const auto* row = channel ? UrlUpdateConfigManager::inst()->GetConfig(channel) : nullptr;
  if (!row) return;
  // "/update" is a page of the game's own server.
  std::string page =
      row->url_update.starts_with('/') ? NetworkConfig::Host + row->url_update.substr(1) : row->url_update;
  if (!OpenWebPage(page)) LogError("No web page: ", page);
}

void PlatformManager::ScreenOrientationChange(int type) { Call("SaveSceneOrientation", {type == 1 ? 1 : 0}); }
void PlatformManager::ExitApp() { App::Quit(); }
void PlatformManager::setFloatBtnVisbale(bool visbale) { Call("GameSetFloatBtnVisbale", {visbale}); }
void PlatformManager::PrivacyCallBack() { Call("GameAcceptPrivacy"); }

// ---- Called by the platform layer

void PlatformManager::Receive(const std::string& method, const std::string& text) {
  void* self = this;
  const MethodInfo* found = InfoOf<PlatformManager>()->FindMethod(method, &self);
  if (!found || found->arguments.size() != 1 || found->arguments[0]->kind != Kind::kText)
    return LogError("The platform calls ", method, ", which does not exist");
  std::string argument = text;
  void* arguments[] = {&argument};
  found->call(self, arguments, nullptr, false);
}

void PlatformManager::OnPlatformSDKInited(const std::string& state) {
  GameHandleEventLog("InitSDK_Success", "");
  onReady.Fire(ToNumber<int>(state).value_or(0));
}

void PlatformManager::updateGameServerURl(const std::string& host) { onServer.Fire(host); }

// User, token and channel; what is missing stays as it was.
void PlatformManager::OnLoginSuccess(const std::string& data) {
  LogInfo("登陆返回！！");
  GameHandleEventLog("Login_Success", "");
  auto parts = Split(data, '|');
  if (!data.empty()) userId_ = parts[0];
  if (parts.size() > 1) userToken_ = parts[1];
  if (parts.size() > 2) channel_ = parts[2];
  GameHandleEventLog("Open", "");
  onLogin.Fire(true);
}

void PlatformManager::OnSDKLoginout(const std::string&) {
  if (gameFacts.state() == kGameState::Login) {
    LogoutSdk();
    return Call("GameLogin");
  }
  Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText("您的账号已经在用户中心退出，请重新进入并登陆游戏！"),
          Bind(this, [this] {
            ReLoginGame();
            LogoutSdk();
          }));
}

// "cancel", "error" or the purchase itself, which is never logged. Nothing at all counts as an error.
void PlatformManager::OnPayFinish(const std::string& data) {
  if (!isKnown_) return;
  LogInfo("充值回调！！！！！！");
  if (data == "cancel") {
    LogInfo("充值取消！！！！！！");
    Send(Of(&Request_Pay_OrderCancel::gameOrderId, order_));
    onTill.Fire(Till::kClosed);
  } else if (data.empty() || data == "error") {
    onTill.Fire(Till::kClosed);
    LogInfo("充值失败！！！！！！");
  } else {
    onTill.Fire(Till::kToConfirm);
    PayCallback callback = std::exchange(paid_, {});
    std::string order = std::exchange(order_, {});
    if (callback) callback(true, order, data, "sss", "000");
  }
  App::SetFrameRate(SaveManager::inst()->GetInt("EcoMode", true) == 1 ? 35 : 60);
}

static void PauseSound(bool paused) {
  if (AudioManager* audio = AudioManager::inst()) audio->PauseAll(paused);
}

void PlatformManager::OnRewardedVideoOpen(const std::string&) { PauseSound(true); }

void PlatformManager::OnRewardedVideoPlayError(const std::string&) {
  PauseSound(false);
  if (isKnown_) Trigger(AdEvent::RewardedVideoAdClosed, advert_);  // the next one can begin
}

void PlatformManager::RewardedVideoAdRewarded(const std::string&) {
  if (isKnown_) Trigger(AdEvent::RewardedVideoAdRewarded, advert_);
}

void PlatformManager::RewardedVideoClose(const std::string&) {
  PauseSound(false);
  if (isKnown_) Trigger(AdEvent::RewardedVideoAdClosed, advert_);
}

void PlatformManager::OnClickBackBtn(const std::string&) {
  Trigger(GameEventType::SHOWUI_OKCANCLE_MSGBOX, "是否退出游戏?",
          std::function<void()>([this] { ExitApp(); }));
}

void PlatformManager::ShowPrivacyPanel(const std::string&) { onAskPrivacy.Fire(); }
void PlatformManager::SetUserAgent(const std::string& agent) { GameManager::userAgent = agent; }

}  // namespace game
