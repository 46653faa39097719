/*
 * Leads the player from the title into a session and binds his account to one of the platform.
 * ShowUI opens the credential store and starts the platform's login; when onLogin reports it done,
 * the login view opens, and LoginServer sends the request. Logined then either enters the game or
 * answers the refusal, in some cases with another login. Binding is a second path: onSdkLoginEnd
 * stores the platform's account and asks the server about it, after which the player can bind it
 * or change to the account that already has it. AddListeners has to run first, since events and
 * replies arrive through what it registers.
 */
#include "client/player/AccountSystem.h"

#include "client/assets/CsvCfgCatalogMgr.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/game/ManagerBinder.h"
#include "client/messages/Refused.h"
#include "client/messages/UserMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkManager.h"
#include "client/platform/CredentialStore.h"
#include "client/platform/PlatformManager.h"
#include "client/player/GameLoginView.h"
#include "client/purchases/GamePay.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/Limits.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Account = GameEventType::AccountEvent;
using Binding = GameEventType::BindingEvent;

// What a refusal says can be answered at once.
void LetTap() { FGUI::inst()->setGlobalMaskActice(false); }

void ShowMessage(const char* text) {
  Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText(text), std::function<void()>([] {}));
}

}  // namespace

void AccountSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::HIDEUI_LOGIN, this, &AccountSystem::HideUI);
  events->AddListener(GameEventType::SHOWUI_LOGIN, this, &AccountSystem::ShowUI);
  events->AddListener(Account::UI_LoginServer, this, &AccountSystem::LoginServer);
  events->AddListener(GameEventType::NoticeEvent::SHOWUI_NOTICE, this, &AccountSystem::ShowNoticeUI);
  // LoginSdk and ReLoginSdk fire false when they begin, which opens nothing. Each finished login
  // opens the view, including one that Logined asked for after a refusal.
  PlatformManager::onLogin.Add(Stay(), [](bool isDone) {
    if (isDone)
      GUIManager::OpenView<GameLoginView>(
          [](GameLoginView* view) { view->setLastAccountInput(AccountDataProxy::inst()->GetAccount()); });
  });
  // Whoever renews them in that state reads them anew.
  CsvCfgCatalogMgr::inst()->onUpdated.Add(Stay(), [] {
    if (gameFacts.state() != kGameState::Update)
      FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kContentUpdated);
  });
  OnReply(this, &AccountSystem::onResponseBindingQuery);
  OnReply(this, &AccountSystem::onResponseBinding);
  OnReply(this, &AccountSystem::onResponseBindingClaim);
  events->AddListener(GameEventType::LOGIN_SDK, this, &AccountSystem::login_sdk);
  events->AddListener(Binding::BINDINGACCOUNT, this, &AccountSystem::RequestAccountBinding);
  events->AddListener(Binding::CHANGEACCOUNTRLOGIN, this, &AccountSystem::changeAccountToken);
  events->AddListener(Binding::GETBINDINGAWARD, this, &AccountSystem::RequestBindingAward);
  addLoginResponse();
}

void AccountSystem::addLoginResponse() {
  OnReply(this, &AccountSystem::Logined, [this] { LoginFailed(); });
}

void AccountSystem::ShowUI() {
  // Stops the repeated question of AskWhoPlays, whoever called, and forgets its number, so that no
  // old timer calls this again. 0 stands for no timer.
  GameTimer::inst()->RemoveTimer(std::exchange(asksAgain_, 0));
  auto credentials = CredentialStore::Open();
  // Without an open store neither the account nor the platform's login is touched. The answers in
  // AskWhoPlays lead back here.
  if (credentials != CredentialStore::State::kOpen)
    return AskWhoPlays(credentials == CredentialStore::State::kLocked);
  AccountDataProxy::inst()->Init();  // the device's name lies there too
  // The answer comes later through onLogin; until then only the background and its button are
  // shown.
  if (PlatformManager* platform = PlatformManager::inst()) platform->LoginSdk();
  FGUI::inst()->RefreshLoginBG();
  FGUI::inst()->SetPainBtnActive(true);
}

// A locked store offers to play as a guest, any other failure to start anew. Both boxes share
// their answers: OK begins a new store, the other button tries the old one again.
void AccountSystem::AskWhoPlays(bool isLocked) {
  GUIManager::OpenView<MsgBoxUIView>([=, this](MsgBoxUIView* box) {
    if (isLocked)
      box->setMsgTextWithCancleBtn(
          "您的账号由这台电脑的密钥服务保管，但它没有打开。要先以访客身份玩吗？您的账号会保留。", "访客",
          "重试");
    else
      box->setMsgTextWithCancleBtn("打开您账号的密钥已损坏。要重新开始吗？旧文件会保留。", "重新开始",
                                   "重试");
    // Runs ShowUI from the top instead of carrying on, so if the new store does not open either,
    // the question is asked again.
    box->okBtnOnclick = Bind(this, [this] {
      CredentialStore::BeginAnew();
      ShowUI();
    });
    // Until he has answered, and as soon as he has read whatever took its place.
    box->otherwise = Bind(this, [this] {
      // Removing the old timer first keeps a single one running.
      GameTimer::inst()->RemoveTimer(asksAgain_);
      asksAgain_ = GameTimer::inst()->AddTimer(this, 0.5f, 0, [this] {
        // The timer ticks every half second. A tick that finds a message box on the screen does
        // nothing and leaves the work to a later one; the first that finds none calls ShowUI,
        // which removes the timer.
        if (!GUIManager::Shown<MsgBoxUIView>()) ShowUI();
      });
    });
  });
}

void AccountSystem::HideUI() {
  GUIManager::HideView<GameLoginView>();
  FGUI::inst()->SetLoginBGVisible(false);
  FGUI::inst()->SetPainBtnActive(false);
}

void AccountSystem::ShowNoticeUI(const Notice& notice) {
  noticeView = OpenWith(&NoticeUIView::setNoticeData, notice);
}

// The account is the platform's: what is typed into the login view does not count.
void AccountSystem::LoginServer(const std::string&, const std::string&) { requestLogin(); }

void AccountSystem::requestLogin() { LogIn(AccountDataProxy::inst()->GetToken()); }

// Sends one login with the given account token. requestLogin passes the stored token, BeginAnew an
// empty one; everything else in the request is the same for both.
void AccountSystem::LogIn(const std::string& token) {
  // Never under the key of an earlier session.
  FileUtils::OverrideEncByDkk();
  Request_User_Login request;
  request.platform = PlatformManager::platform;
  request.osType = 1;
  request.deviceId = AccountDataProxy::inst()->deviceId();
  request.accountToken = token;
  // On an unknown platform the manager answers these three with empty texts, and the request is
  // sent all the same.
  if (PlatformManager* platform = PlatformManager::inst()) {
    request.platformUid = platform->GetUserID();
    request.platformToken = platform->GetUserToken();
    request.platformChannel = platform->GetChannelType();
  }
  SendOnce(this, request);
}

void AccountSystem::LoginFailed() {
  LetTap();
  Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("登录失败!"));
}

void AccountSystem::Logined(const Reply<Response_User_Login>& msg) {
  // Taken from a refusal too, so the clock follows the server before the player is in.
  GameTimer::inst()->setServerTime(msg->serverTime);
  if (!msg->errorCode) return Enter(*msg);
  // Only refusals get here. The box that follows has to be tapped, so the mask over the screen
  // must be gone first.
  LetTap();
  switch (Refused(msg->errorCode)) {
    case Refused::kBanned:
      return ShowMessage("您的账号因为异常，已被封禁，请联系官方运营团队！");
    case Refused::kMaintenance:
      // A stored notice says more than the fixed text, which is shown only if there is none.
      if (const Notice* notice = AccountDataProxy::inst()->GetNotice())
        return Trigger(GameEventType::NoticeEvent::SHOWUI_NOTICE, *notice);
      return ShowMessage("服务器正在维护中，请耐心等待最新通知！");
    case Refused::kTooMany:  // one a minute from then on
      return ShowMessage("这里刚来了很多新玩家，请一分钟后再试！");
    case Refused::kPlatformLogin:
      // Gets a fresh token from the platform. When that login is done, onLogin opens the login
      // view again and the player can retry.
      if (PlatformManager* platform = PlatformManager::inst()) platform->ReLoginSdk();
      return;
    case Refused::kWrongProof:
      // He would never get in again: the server has lost the account, or another device has taken it over.
      return Trigger(GameEventType::SHOWUI_OKCANCLE_MSGBOX, "服务器不认识您的账号。要重新开始吗？",
                     Bind(this, [this] { BeginAnew(); }));
    // A reason without its own answer: the server's message goes to the log and the player sees
    // only that the login failed.
    default:
      LogError("登录失败", msg->message);
      LoginFailed();
  }
}

// Leaves out only the account token; the device and the platform's account are sent as in any
// login.
void AccountSystem::BeginAnew() { LogIn(""); }

// Runs once the server has accepted the login. The steps depend on their order: the key and the
// account come first, then the requests that belong to the session.
void AccountSystem::Enter(const Response_User_Login& msg) {
  // Replaces the key that LogIn had put back, before Request_User_Data goes out below.
  FileUtils::SetEnc(msg.k1);
  // The role is sent as one text: the user "u7" gives "False:u7".
  if (PlatformManager* platform = PlatformManager::inst()) platform->setRoleInfo("False:" + msg.userId);
  AccountDataProxy::inst()->OnLogin(msg);
  LogGameEvent("GameLogin", msg.account);
  // There may be no player data yet when this login comes, and then there is nothing to correct.
  if (auto player = UserDataProxy::inst()->playerData) player->userUid = msg.userId;
  Send(Request_User_Data());
  NetworkManager::inst()->startKeepAlive();
  if (GameSettingManager::HandleEventState == 1) ManagerBinder::inst()->startSeneEvent(5);
  GamePay::inst()->LoadOrderData();
  // The server may have begun anew with others while he waited at the title.
  CsvCfgCatalogMgr::inst()->InitCsvCatalog({});
}

// ---- Binding

void AccountSystem::onSdkLoginEnd(const ScriptValue& result) {
  // A platform login that brought nothing leaves the stored values and the binding untouched.
  if (!result) return;
  auto value = [&](const char* key) {
    ScriptValue found = result.Get(key);
    // A script may give an id as a number or as a text: 12345 becomes "12345". A missing key gives
    // an empty text, not an error.
    auto number = found.As<int64_t>();
    return number ? ToText(*number) : found.As<std::string>().value_or("");
  };
  AccountDataProxy* account = AccountDataProxy::inst();
  account->platformToken = value("Token");
  account->platformUID = value("UID");
  account->platformUseName = value("useName");
  // Without a user id the server is not asked, though the three values above have already been
  // replaced.
  if (!account->platformUID.empty()) RequestBindingQuery(account->platformUID, account->platformToken);
}

void AccountSystem::RequestBindingQuery(const std::string& sdkUid, const std::string& sdktoken) {
  Request_User_BindingQuery request;
  request.platform = PlatformManager::platform;
  request.platformUid = sdkUid;
  request.platformToken = sdktoken;
  Send(request);
}

void AccountSystem::onResponseBindingQuery(const Reply<Response_User_BindingQuery>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  std::shared_ptr<UserData> other;
  // 1 means that the platform's account already belongs to an account of the game. Its token is
  // kept for changeAccountToken and its user goes to the listeners. Otherwise they get a null
  // pointer, which they must expect.
  if (reply->isBinding == 1) {
    alreadyBindingAccountToken = reply->alreadyBindingAccountToken;
    other = std::make_shared<UserData>(reply->alreadyBindingUser);
  }
  Trigger(Binding::UPDATEPLATFORMQUERY, other);
}

// Sends what onSdkLoginEnd stored and does not check that it is there, so that login has to come
// first.
void AccountSystem::RequestAccountBinding() {
  AccountDataProxy* account = AccountDataProxy::inst();
  Request_User_Binding request;
  request.platform = PlatformManager::platform;
  request.platformUid = account->platformUID;
  request.platformToken = account->platformToken;
  request.platformUserName = account->platformUseName;
  SendOnce(this, request);
}

void AccountSystem::RequestBindingAward() { SendOnce(this, Request_User_BindingClaim()); }

// This reply and the one to the claim carry the same three values, so both end in TakeBinding.
void AccountSystem::onResponseBinding(const Reply<Response_User_Binding>& reply) {
  TakeBinding(reply->errorCode, reply->bindingType, reply->bindingClaimState);
}
void AccountSystem::onResponseBindingClaim(const Reply<Response_User_BindingClaim>& reply) {
  TakeBinding(reply->errorCode, reply->bindingType, reply->bindingClaimState);
}

void AccountSystem::TakeBinding(int error, int type, int claimState) {
  if (error) {
    TellRefusal(Refused(error));
  } else {
    AccountDataProxy::inst()->currbindingType = EBindingType(type);
    // Turns the server's number into a flag the other way round: 0 becomes true, anything else
    // false.
    AccountDataProxy::inst()->bindingClaimState = claimState == 0;
  }
  // Fired after a refusal too; the listeners then find the state as it was before.
  Trigger(Binding::UPDATEBINGSTATE);
}

// Changes to the account found by the binding query. Nothing happens without a token from that
// query, or if it is the token already in use.
void AccountSystem::changeAccountToken() {
  if (alreadyBindingAccountToken.empty() ||
      alreadyBindingAccountToken == AccountDataProxy::inst()->GetToken())
    return;
  // Taking the token out empties it, so a second event before the restart returns above and starts
  // no second timer.
  AccountDataProxy::inst()->setNewToken(std::exchange(alreadyBindingAccountToken, {}));
  // One restart, half a second later, when the new token has already been set.
  GameTimer::inst()->AddTimer(0.5f, 1, [] { Trigger(GameEventType::GAME_RESTART); });
}

}  // namespace game
