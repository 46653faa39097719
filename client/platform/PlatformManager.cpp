/*
 * Carries calls both ways between the client and the platform. Downwards, a method hands its
 * arguments to platformprxy, which init() chooses once and which stays null on an unknown
 * platform. Upwards, the layer calls Receive with a name and a text; reflection finds the method,
 * which informs the proxy, fires a signal or raises an event. A login goes through both: LoginSdk
 * fires onLogin(false) and asks the platform, and OnLoginSuccess later lets the proxy store the
 * account before it fires onLogin(true). init() has to run first, because it makes sure that there
 * is a layer.
 */
#include "client/platform/PlatformManager.h"

#include "client/config/GameFacts.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/GameManager.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/platform/LocalPlatform.h"
#include "client/platform/Platform_Android.h"
#include "engine/app/App.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/reflect/Enumerators.h"

namespace game {

void PlatformManager::init() {
  // The next line and GetDeviceUniqueIdentifier use the layer without a check, so it must not stay
  // null.
  if (!layer) layer = std::make_shared<LocalPlatform>();
  // The layer answers with the position in PlatformType: 3 is tolvixandroid and gets a proxy, any
  // other number gets none. A layer that does not answer counts as 0, brenlowendtor. Changing the
  // order of the enumerators changes what these numbers mean.
  platform = layer->Number("PlatformType");
  Logger::Debug("平台:", EnumeratorName(PlatformType(platform)));
  if (platform == int(PlatformType::tolvixandroid))
    platformprxy = std::make_unique<Platform_Android>(layer);
  else
    LogError("平台代理初始化失败！请定义平台类型！");
}

void PlatformManager::InitPlatformSDK() {
  // Logged before the start and paired with InitSDK_Success, which is logged when the answer
  // comes, whatever state it reports.
  GameHandleEventLog("Before_InitSDK", "");
  if (platformprxy) platformprxy->InitSDK();
}

void PlatformManager::GameHandleEventLog(const std::string& handlename, const std::string& value) {
  if (platformprxy) platformprxy->GameLogEvent(handlename, value);
}

std::string PlatformManager::GetDeviceUniqueIdentifier() {
  // Asks the layer itself, not the proxy, so it also works on an unknown platform. Each part is
  // empty if the layer has no such text. A colon becomes a zero: "1A:2B" is joined on as "1A02B"
  // before the whole is encoded.
  return ToBase64(layer->Text("getAndroid_ID") + Replace(layer->Text("getMacAddress"), ":", "0"));
}

// ---- The platform's account

void PlatformManager::LoginSdk() {
  // Fired before the request, so that a layer which answers at once cannot have its "done"
  // overtaken by this "begins". It is fired even when there is no proxy to ask.
  onLogin.Fire(false);
  if (platformprxy) platformprxy->Login();
}

void PlatformManager::ReLoginSdk() {
  onLogin.Fire(false);
  if (platformprxy) platformprxy->ReLogin();
}

void PlatformManager::LogoutSdk() {
  if (platformprxy) platformprxy->Logout();
}

void PlatformManager::setRoleInfo(const std::string& info) {
  if (platformprxy) platformprxy->UpdateRoleInfo(info);
}

// These three are also empty with a proxy, until OnLoginSuccess has brought the account.
std::string PlatformManager::GetUserToken() { return platformprxy ? platformprxy->GetUserToken() : ""; }
std::string PlatformManager::GetUserID() { return platformprxy ? platformprxy->GetUserID() : ""; }
std::string PlatformManager::GetChannelType() { return platformprxy ? platformprxy->GetChannelType() : ""; }

void PlatformManager::ReLoginGame() {
  // The state being left may have slowed or stopped the clock. The scale is put back even if the
  // state does not change below.
  Clock::SetScale(1);
  // Relies on the order of kGameState: what comes after Login goes back to it, while Login itself
  // and anything before it stay as they are.
  if (gameFacts.state() > kGameState::Login) HotfixBridge::inst()->ChangeState({kGameState::Login, true});
}

// ---- Payment and adverts

void PlatformManager::PayProduct(const std::string& product, const std::string& userid,
                                 const std::string& gameOrder, bool isInApp, const PayCallback& callback) {
  // Without a proxy the callback is never called, so a caller must not wait for it.
  if (platformprxy) platformprxy->pay(product, userid, gameOrder, isInApp, callback);
}

void PlatformManager::LoadVideoAvailable() {
  if (platformprxy) platformprxy->LoadVideoAvailable();
}

void PlatformManager::PlayRewardedVideo(const std::string& adtype) {
  if (platformprxy) platformprxy->PlayRewardedVideo(adtype);
}

bool PlatformManager::IsRewardedVideoAvailable() {
  return platformprxy && platformprxy->IsRewardedVideoAvailable();
}

// ---- The device

void PlatformManager::ToAppUpdateUrl() {
  if (platformprxy) platformprxy->ToAppUpdateUrl();
}

void PlatformManager::ScreenOrientationChange(int type) {
  // 1 becomes "L" and any other number "H".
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

// ---- Notifications

void PlatformManager::AddLocalNotice(const std::string& title, const std::string& subTitle,
                                     const std::string& body, int badge, double secs,
                                     const std::string& identifier) {
  Logger::Debug("localPushLog----   添加本地推送 title:", title, "  subTitle:", subTitle, "  body:", body,
                "  badge:", badge, "  secs:", secs, "  identifier:", identifier);
  if (platformprxy) platformprxy->AddLocalNotice(title, subTitle, body, badge, secs, identifier);
}

void PlatformManager::RemoveOneNotificationWithID(const std::string& noticeID) {
  Logger::Debug("localPushLog----   移除本地推送 noticeID：", noticeID);
  if (platformprxy) platformprxy->RemoveOneNotificationWithID(noticeID);
}

void PlatformManager::RemoveAppIconBadge() {
  Logger::Debug("localPushLog----   清除角标");
  if (platformprxy) platformprxy->RemoveAppIconBadge();
}

// ---- Called by the platform layer

void PlatformManager::Receive(const std::string& method, const std::string& text) {
  void* self = this;
  // The lookup gets the address of self, so it can change the object on which the method is called
  // below.
  const MethodInfo* found = InfoOf<PlatformManager>()->FindMethod(method, &self);
  // Only a method with exactly one argument, a text, can be called this way. LoginSdk, which takes
  // none, and ScreenOrientationChange, which takes a number, are logged and refused; without this
  // test the call below would hand them arguments of the wrong shape.
  if (!found || found->arguments.size() != 1 || found->arguments[0]->kind != Kind::kText)
    return LogError("The platform calls ", method, ", which does not exist");
  // The argument list holds plain void pointers, which cannot point to a const text, hence the
  // copy. It lives until the call is over.
  std::string argument = text;
  void* arguments[] = {&argument};
  found->call(self, arguments, nullptr, false);
}

void PlatformManager::OnPlatformSDKInited(const std::string& state) {
  if (!platformprxy) return;
  GameHandleEventLog("InitSDK_Success", "");
  // A text that is no number counts as 0, which Platform_Android reports as not ready; "1" reports
  // ready.
  platformprxy->OnPlatformSDKInited(ToNumber<int>(state).value_or(0));
}

void PlatformManager::updateGameServerURl(const std::string& host) { onServer.Fire(host); }

void PlatformManager::OnLoginSuccess(const std::string& data) {
  LogInfo("登陆返回！！");
  GameHandleEventLog("Login_Success", "");
  // The proxy must hold user, token and channel before onLogin fires: its listener opens the login
  // view, and the login request reads them from here.
  if (platformprxy) platformprxy->OnLoginSuccess(data);
  GameHandleEventLog("Open", "");
  onLogin.Fire(true);
}

void PlatformManager::OnSDKLoginout(const std::string&) {
  // At the login nobody is playing, so the platform's login is simply asked for again. In any
  // other state the player is told first, and the way back begins when he confirms.
  if (gameFacts.state() == kGameState::Login) {
    LogoutSdk();
    // Goes to the proxy directly, so unlike LoginSdk it does not fire onLogin(false).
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
  // The layer may call when there is no audio manager, and then there is nothing to pause.
  if (AudioManager* audio = AudioManager::inst()) audio->PauseAll(paused);
}

// Whatever pauses the sound here has to be undone by OnRewardedVideoPlayError or
// RewardedVideoClose; no other report of an advert resumes it.
void PlatformManager::OnRewardedVideoOpen(const std::string&) { PauseSound(true); }

void PlatformManager::OnRewardedVideoPlayError(const std::string&) {
  PauseSound(false);
  if (platformprxy) platformprxy->RewardedVideoClose();  // the next one can begin
}

// The reward does not end the advert, so the sound stays paused.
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

void PlatformManager::ShowPrivacyPanel(const std::string&) { onAskPrivacy.Fire(); }
void PlatformManager::SetUserAgent(const std::string& agent) { GameManager::userAgent = agent; }

// Differs from OnLoginSuccess in that the proxy alone hears of it: onLogin is not fired, so no
// login view opens from here.
void PlatformManager::SDKLoginCallBack(const std::string& text) {
  if (!platformprxy) return;
  GameHandleEventLog("Login_Success", "");
  platformprxy->LoginCallBack(text);
}

void PlatformManager::PlatformCallBrenlow(const std::string& texts) {
  if (texts.empty() || !platformprxy) return;
  // The layer can pass only one text, so several are joined by tabs: "a", a tab and "b" arrive as
  // two texts.
  auto parts = Split(texts, '\t');
  platformprxy->SdkCallBrenlow({parts.begin(), parts.end()});
}

// ---- For scripts

void PlatformManager::GetProductPriceList(const std::string& productids) {
  // An empty list of products is not worth a request and is dropped here.
  if (platformprxy && !productids.empty()) platformprxy->getProductInfo(productids);
}

void PlatformManager::ShowProductList(const std::string& infos) {
  if (platformprxy) platformprxy->ShowProductList(infos);
}

bool PlatformManager::CheckUserNotificationEnable() {
  Logger::Debug("localPushLog----   查看用户是否同意本地推送");
  // No proxy gives the same answer as a refusal: false.
  return platformprxy && platformprxy->CheckUserNotificationEnable();
}

void PlatformManager::RemoveAllNotification() {
  Logger::Debug("localPushLog----   移除所有本地推送");
  if (platformprxy) platformprxy->RemoveAllNotification();
}

bool PlatformManager::CheckHaveOneNotificationWithID(const std::string& noticeID) {
  Logger::Debug("localPushLog----   查看该推送是否存在 noticeID：", noticeID);
  return platformprxy && platformprxy->CheckHaveOneNotificationWithID(noticeID);
}

}  // namespace game
