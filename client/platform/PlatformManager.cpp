#include "client/platform/PlatformManager.h"

#include "client/config/SaveManager.h"
#include "client/config/WorldParConfig.h"
#include "client/core/AudioManager.h"
#include "client/core/CSGameStart.h"
#include "client/core/EventController.h"
#include "client/core/GameManager.h"
#include "client/core/HotfixBridge.h"
#include "client/core/ManagerBinder.h"
#include "client/net/NetworkErrorPanel.h"
#include "client/net/NetworkEvent.h"
#include "client/platform/LocalPlatform.h"
#include "client/player/GameLoginView.h"
#include "client/store/messages/PayMessages.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Tips.h"
#include "engine/app/App.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

constexpr int kConfirmationSeconds = 8602;  // global parameter

bool IsLandscape() { return ScreenSize().x > ScreenSize().y; }

// Asks the device's layer by name.
class Platform_Android : public PlatformSDKBase {
 public:
  explicit Platform_Android(std::shared_ptr<PlatformLayer> layer) : layer_(std::move(layer)) {}

  void InitSDK() override {
    Call("GameInit", {IsLandscape(), DeviceSettings().GetText("url_update_android")});
  }
  void Login() override { Call("GameLogin"); }
  void ReLogin() override { Call("GameReLogin"); }
  void Logout() override { Call("GameExit"); }
  void UpdateRoleInfo(const std::string& info) override {
    if (!info.empty()) Call("GameSetRoleInfo", {info});
  }
  void pay(const std::string& product, const std::string& userid, const std::string& gameOrder, bool isInApp,
           const PayCallback& callback) override {
    currgameOrderId = gameOrder;
    _asCallBack = callback;
    FGUI::inst()->ShowGolbalAwaitMask();
    Call("GamePay", {product, userid, gameOrder, isInApp});
  }
  // "cancel", "error" or the purchase itself, which is never logged. Nothing at all counts as an error.
  void PayFinish(const std::string& data) override {
    LogInfo("充值回调！！！！！！");
    if (data == "cancel") {
      LogInfo("充值取消！！！！！！");
      Request_Pay_OrderCancel request;
      request.gameOrderId = currgameOrderId;
      Send(request);
      FGUI::inst()->HideGolbalAwaitMask();
    } else if (data.empty() || data == "error") {
      FGUI::inst()->HideGolbalAwaitMask();
      LogInfo("充值失败！！！！！！");
    } else {
      // Until the game server has confirmed the order.
      FGUI::inst()->TimerHideGolbalAwaitMask(WorldPar(kConfirmationSeconds, 15),
                                             [] { ShowRefusal("充值订单好像丢了，请联系客服！"); });
      PayCallback callback = std::exchange(_asCallBack, {});
      std::string order = std::exchange(currgameOrderId, {});
      if (callback) callback(true, order, data, "sss", "000");
    }
    App::SetFrameRate(SaveManager::inst()->GetInt("EcoMode", true) == 1 ? 35 : 60);
  }

  bool IsRewardedVideoAvailable() override { return layer_->Is("IsRewardedVideoAvailable"); }
  void LoadVideoAvailable() override { Call("GameLoadVideo", {IsLandscape() ? 2 : 1}); }
  void PlayRewardedVideo(const std::string& adtype) override {
    curradtype = adtype;
    Call("GamePlayRewardedVideo", {adtype});
  }
  void RewardedVideoAdRewarded() override { Trigger(AdEvent::RewardedVideoAdRewarded, curradtype); }
  void RewardedVideoClose() override { Trigger(AdEvent::RewardedVideoAdClosed, curradtype); }

  void GameLogEvent(const std::string& name, const std::string& value) override {
    Call("AppsFlyerEvent", {name, value});
  }
  void OnScreenOrientationChange(const std::string& orientation) override {
    if (!orientation.empty()) Call("SaveSceneOrientation", {orientation == "L" ? 1 : 0});
  }
  std::string GetUserToken() override { return userToken; }
  std::string GetUserID() override { return userId; }
  std::string GetChannelType() override { return channelType; }
  // User, token and channel; what is missing stays as it was.
  void OnLoginSuccess(const std::string& data) override {
    if (data.empty()) return;
    auto parts = Split(data, '|');
    userId = parts[0];
    if (parts.size() > 1) userToken = parts[1];
    if (parts.size() > 2) channelType = parts[2];
  }
  void OnPlatformSDKInited(int state) override {
    if (!state) return NetworkErrorPanel::inst()->showState(NetworkErrorPanel::kNotStarted);
    if (CSGameStart* start = CSGameStart::Inst()) start->StartGame();
  }
  void ToAppUpdateUrl() override {
    int channel = layer_->Number("GameGetChannelId");
    if (const auto* row = channel ? UrlUpdateConfigManager::inst()->GetConfig(channel) : nullptr)
      if (!OpenWebPage(row->url_update)) LogError("No web page: ", row->url_update);
  }
  void setFloatBtnVisbale(bool visible) override { Call("GameSetFloatBtnVisbale", {visible}); }
  void acceptPrivacy() override { Call("GameAcceptPrivacy"); }

 private:
  void Call(const std::string& method, const std::vector<PlatformLayer::Value>& arguments = {}) {
    Guarded("安卓调用异常", [&] { layer_->Call(method, arguments); });
  }

  std::shared_ptr<PlatformLayer> layer_;
  std::string userId, userToken, channelType, curradtype, currgameOrderId;
  PayCallback _asCallBack;
};

}  // namespace

void PlatformManager::init() {
  if (!layer) layer = std::make_shared<LocalPlatform>();
  platform = layer->Number("PlatformType");
  if (platform == int(PlatformType::tolvixandroid))
    platformprxy = std::make_unique<Platform_Android>(layer);
  else
    LogError("平台代理初始化失败！请定义平台类型！");
}

void PlatformManager::InitPlatformSDK() {
  GameHandleEventLog("Before_InitSDK", "");
  if (platformprxy) platformprxy->InitSDK();
}

void PlatformManager::GameHandleEventLog(const std::string& handlename, const std::string& value) {
  if (platformprxy) platformprxy->GameLogEvent(handlename, value);
}

std::string PlatformManager::GetDeviceUniqueIdentifier() {
  return ToBase64(layer->Text("getAndroid_ID") + Replace(layer->Text("getMacAddress"), ":", "0"));
}

// ---- The platform's account

void PlatformManager::LoginSdk() {
  FGUI::inst()->sdkLoginBtn->GetNode()->SetActive(true);
  if (platformprxy) platformprxy->Login();
}

void PlatformManager::ReLoginSdk() {
  FGUI::inst()->sdkLoginBtn->GetNode()->SetActive(true);
  if (platformprxy) platformprxy->ReLogin();
}

void PlatformManager::LogoutSdk() {
  if (platformprxy) platformprxy->Logout();
}

void PlatformManager::setRoleInfo(const std::string& info) {
  if (platformprxy) platformprxy->UpdateRoleInfo(info);
}

void PlatformManager::ReLoginGame() {
  Clock::SetScale(1);
  if (ManagerBinder::inst()->mGameState > kGameState::Login)
    HotfixBridge::inst()->ChangeState({kGameState::Login, true});
}

// ---- Payment and adverts

void PlatformManager::GetProductPriceList(const std::string& productids) {
  if (platformprxy && !productids.empty()) platformprxy->getProductInfo(productids);
}

void PlatformManager::ShowProductList(const std::string& infos) {
  if (platformprxy) platformprxy->ShowProductList(infos);
}

void PlatformManager::PayProduct(const std::string& product, const std::string& userid,
                                 const std::string& gameOrder, bool isInApp, const PayCallback& callback) {
  if (platformprxy) platformprxy->pay(product, userid, gameOrder, isInApp, callback);
}

void PlatformManager::LoadVideoAvailable() {
  if (platformprxy) platformprxy->LoadVideoAvailable();
}

void PlatformManager::PlayRewardedVideo(const std::string& adtype) {
  if (platformprxy) platformprxy->PlayRewardedVideo(adtype);
}

// ---- The device

void PlatformManager::ToAppUpdateUrl() {
  if (platformprxy) platformprxy->ToAppUpdateUrl();
}

void PlatformManager::ScreenOrientationChange(int type) {
  if (platformprxy) platformprxy->OnScreenOrientationChange(type == 1 ? "L" : "H");
}

void PlatformManager::ExitApp() { App::Quit(); }

void PlatformManager::show5star() {
  if (platformprxy) platformprxy->show5star();
}

void PlatformManager::setFloatBtnVisbale(bool visbale) {
  if (platformprxy) platformprxy->setFloatBtnVisbale(visbale);
}

void PlatformManager::PrivacyCallBack() {
  if (platformprxy) platformprxy->acceptPrivacy();
}

bool PlatformManager::CheckUserNotificationEnable() {
  LogDebug("localPushLog----   查看用户是否同意本地推送");
  return platformprxy && platformprxy->CheckUserNotificationEnable();
}

void PlatformManager::AddLocalNotice(const std::string& title, const std::string& subTitle,
                                     const std::string& body, int badge, double secs,
                                     const std::string& identifier) {
  LogDebug("localPushLog----   添加本地推送 title:", title, "  subTitle:", subTitle, "  body:", body,
           "  badge:", badge, "  secs:", secs, "  identifier:", identifier);
  if (platformprxy) platformprxy->AddLocalNotice(title, subTitle, body, badge, secs, identifier);
}

void PlatformManager::RemoveOneNotificationWithID(const std::string& noticeID) {
  LogDebug("localPushLog----   移除本地推送 noticeID：", noticeID);
  if (platformprxy) platformprxy->RemoveOneNotificationWithID(noticeID);
}

void PlatformManager::RemoveAllNotification() {
  LogDebug("localPushLog----   移除所有本地推送");
  if (platformprxy) platformprxy->RemoveAllNotification();
}

bool PlatformManager::CheckHaveOneNotificationWithID(const std::string& noticeID) {
  LogDebug("localPushLog----   查看该推送是否存在 noticeID：", noticeID);
  return platformprxy && platformprxy->CheckHaveOneNotificationWithID(noticeID);
}

void PlatformManager::RemoveAppIconBadge() {
  LogDebug("localPushLog----   清除角标");
  if (platformprxy) platformprxy->RemoveAppIconBadge();
}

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
  if (platformprxy) platformprxy->OnPlatformSDKInited(ToNumber<int>(state).value_or(0));
}

void PlatformManager::updateGameServerURl(const std::string& host) {
  if (CSGameStart* start = CSGameStart::Inst()) start->setGameServerUrl(host, host);
}

void PlatformManager::OnLoginSuccess(const std::string& data) {
  LogInfo("登陆返回！！");
  GameHandleEventLog("Login_Success", "");
  if (platformprxy) platformprxy->OnLoginSuccess(data);
  GameHandleEventLog("Open", "");
  FGUI::inst()->sdkLoginBtn->GetNode()->SetActive(false);
  GUIManager::OpenView<GameLoginView>();
}

void PlatformManager::SDKLoginCallBack(const std::string& text) {
  GameHandleEventLog("Login_Success", "");
  if (platformprxy) platformprxy->LoginCallBack(text);
}

void PlatformManager::OnSDKLoginout(const std::string&) {
  if (ManagerBinder::inst()->mGameState == kGameState::Login) {
    LogoutSdk();
    if (platformprxy) platformprxy->Login();
    return;
  }
  Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText("您的账号已经在用户中心退出，请重新进入并登陆游戏！"),
          Bind(this, [this] {
            ReLoginGame();
            LogoutSdk();
          }));
}

void PlatformManager::OnPayFinish(const std::string& data) {
  if (platformprxy) platformprxy->PayFinish(data);
}

static void PauseSound(bool paused) {
  if (AudioManager* audio = AudioManager::inst()) audio->PauseAll(paused);
}

void PlatformManager::OnRewardedVideoOpen(const std::string&) { PauseSound(true); }
void PlatformManager::OnRewardedVideoPlayError(const std::string&) { PauseSound(false); }

void PlatformManager::RewardedVideoAdRewarded(const std::string&) {
  if (platformprxy) platformprxy->RewardedVideoAdRewarded();
}

void PlatformManager::RewardedVideoClose(const std::string&) {
  PauseSound(false);
  if (platformprxy) platformprxy->RewardedVideoClose();
}

void PlatformManager::OnClickBackBtn(const std::string&) {
  Trigger(GameEventType::SHOWUI_OKCANCLE_MSGBOX, "是否退出游戏?",
          std::function<void()>([this] { ExitApp(); }));
}

void PlatformManager::ShowPrivacyPanel(const std::string&) { FGUI::inst()->privacyPanel->showPrivacyPanel(); }
void PlatformManager::SetUserAgent(const std::string& agent) { GameManager::userAgent = agent; }

void PlatformManager::PlatformCallBrenlow(const std::string& texts) {
  if (texts.empty() || !platformprxy) return;
  auto parts = Split(texts, '\t');
  platformprxy->SdkCallBrenlow({parts.begin(), parts.end()});
}

}  // namespace game
