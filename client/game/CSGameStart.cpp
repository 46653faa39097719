/*
 * Takes the game from launch to its running scripts. Once the platform reports ready, the gate is
 * asked until it gives a usable answer; that answer sets the server, the file key and the asset
 * host, and decides whether assets are updated. Tables are then brought up to date, the version is
 * checked and the scripts start, each step being called from the end of the one before. isGateLink
 * marks the gate as answered, while resVersion, updateResV and AssetHost decide about the update.
 * ReCheckUpdate repeats the asset and table steps later without asking the gate.
 */
#include "client/game/CSGameStart.h"

#include "client/assets/AddressablesManager.h"
#include "client/assets/CsvCfgCatalogMgr.h"
#include "client/assets/ResPathUtility.h"
#include "client/assets/VersionManager.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/WorldParConfig.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/game/ConnectionNews.h"
#include "client/game/ManagerBinder.h"
#include "client/localisation/LanguageManager.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/NetworkErrorPanel.h"
#include "engine/app/App.h"
#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

// Keys of the device settings; kHosts is also the name of the table in the catalog. Under a
// changed key, values already stored on a device would no longer be found.
constexpr const char *kResVersion = "resVersion", *kUpdateResV = "updateResV", *kHosts = "url_update_android";

constexpr float kPause = 0.5f, kRetrySeconds = 3, kStoreSeconds = 5;

// Versions are compared as numbers because as text "10" would come before "9".
int64_t Number(const std::string& version) { return GameSettingManager::VersionNumber(version); }

// What the player has chosen outlives a crash.
Routine StoreSettings() {
  // The wait stands in the loop's step, so the first flush happens at once and the others every
  // five seconds, without end.
  for (;; co_await Seconds(kStoreSeconds)) DeviceSettings().Flush();
}

void SayThatServerIsAway() {
  FGUI::inst()->updateProgressText(LocalText("无法与服务器建立连接。请检查您的网络。"));
}

}  // namespace

void CSGameStart::Awake() {
  // A second object registers nothing, or each event would be handled twice. Start and OnDestroy
  // test instance for the same reason.
  if (instance) return LogError("GameStart.Awake called twice !!!");
  instance = this;
  // Without an instance the game counts as focused.
  gameFacts.hasFocus = [] { return !instance || instance->onApplicationFocus; };
  GetNode()->KeepAcrossScenes();
  // A starting value only; GetNoticeData replaces it when the gate names a host.
  AddressableConfig::addressableRuntimePath = AssetHost;
  CsvCfgCatalogMgr::inst()->onUpdated.Add(this, [] { LogGameEvent("Update_CfgEnd"); });
  EventController::inst()->AddListener(GameEventType::GAME_RESTART, this, &CSGameStart::PlayRestart);
  App::FocusChanged().Add(this, [this](bool focused) { OnFocus(focused); });
  // These two must be registered before InitSDK wakes the platform, which happens half a second
  // after Start. A host from here serves as both gate and game server until the gate answers.
  PlatformManager::onServer.Add(this, [this](const std::string& host) { setGameServerUrl(host, host); });
  PlatformManager::onReady.Add(this, [this](bool canStart) {
    if (canStart) return StartGame();
    NetworkErrorPanel::inst()->showState(NetworkErrorPanel::kNotStarted);
  });
}

void CSGameStart::Start() {
  if (instance != this) return;
  // LoginGate sends this version and IsUpdateNeeded compares with it, so it is set before anything
  // else starts.
  GameSettingManager::appVersion = kAppVersion;
  GameSettingManager::ProtocolEncryption = mProtocolEncryption;
  LanguageManager::inst();
  LanguageConfigManager::inst()->initstartcsvfile();
  loadUrlUpdateCfg();
  GameTimer::inst()->AddTimer(this, kPause, 1, [this] { InitSDK(); });
  Run(StoreSettings());
}

// Where players get a newer application: needed before anything else has been loaded.
void CSGameStart::loadUrlUpdateCfg() {
  // Tables in GameDataFolder win over those packed with the application. A missing catalog or an
  // unreadable file moves on to the next folder, and the first success ends the search; if both
  // fail, nothing is preloaded.
  for (const Path& folder : {GameDataFolder(), kPackedTables}) {
    LocalCsvCatalog catalog;
    if (!catalog.Load(folder)) continue;
    auto text = ReadFile(LocalCsvCatalog::TableFile(folder, catalog.csvFileList[kHosts]));
    if (!text) continue;
    DeviceSettings().SetText(kHosts, *text);
    return UrlUpdateConfigManager::inst()->PreloadCsvConfig(*text);
  }
}

void CSGameStart::InitSDK() {
  if (AudioSource* music = FGUI::inst()->videoMusic) music->Play();
  // Set before the platform starts, since its onServer may name another host, which this line
  // would otherwise overwrite. The slash is added here, so gateServerHost is kept without one.
  NetworkConfig::SetHost(gateServerHost + "/");
  PlatformManager::inst()->InitPlatformSDK();
}

void CSGameStart::setGameServerUrl(const std::string& serverhost, const std::string& server) {
  gateServerHost = serverhost;
  gameServerUrl = server;
  NetworkConfig::SetHost(serverhost + "/");
}

// ---- The gate

void CSGameStart::StartGame() {
  ManagerBinder::inst()->mNetworkMgr = NetworkManager::inst();
  NetworkManager::inst()->start();
  WatchConnection(this);
  ManagerBinder::inst()->Init();
  FGUI::inst()->showLoading();
  FGUI::inst()->updateProgressText(LocalText("连接服务器..."));
  // Registered before the first request goes out, so that no answer can arrive unheard.
  OnReply(this, &CSGameStart::GetNoticeData);
  updateResV = DeviceSettings().GetText(kUpdateResV);
  resVersion = DeviceSettings().GetText(kResVersion);
  // Nothing stored yet means that the assets are those packed with the application, whose version
  // lies beside the packed tables.
  if (resVersion.empty()) resVersion = ReadFile(kPackedTables / "ResVersion.txt").value_or("");
  startLinkGateServer();
}

void CSGameStart::startLinkGateServer() {
  // The object is passed as a parameter and not captured: a coroutine copies its parameters into
  // its own frame, while captures would die with this temporary lambda at the first wait.
  Run([](CSGameStart* self) -> Routine {
    co_await NextFrame();
    // Asks every three seconds until GetNoticeData sets isGateLink. A refused answer doesn't set
    // it, so the asking simply goes on.
    while (!self->isGateLink) {
      self->LoginGate();
      co_await Seconds(kRetrySeconds);
    }
  }(this));
}

void CSGameStart::LoginGate() {
  GameSettingManager::resVersion = resVersion;
  Request_Gate request;
  request.osType = 1;
  request.appVer = GameSettingManager::appVersion;
  request.resVer = resVersion;
  request.gameUrl = gameServerUrl;
  Send(request);
}

// Only the first good answer counts.
void CSGameStart::GetNoticeData(const Reply<Response_Gate>& msg) {
  // Answers to earlier tries may still come in after one was accepted, and must not change the
  // server again.
  if (isGateLink) return;
  int keys = int(Protocol::Current().keys.size());
  // lei picks one of the protocol's keys, so with 8 keys only 0 to 7 pass. The check comes before
  // SetDkkIndex uses it and before isGateLink ends the retries.
  if (msg->errorCode || msg->gameUrl.empty() || msg->lei < 0 || msg->lei >= keys)
    return LogError("The gate's answer is of no use: error ", msg->errorCode, ", server \"", msg->gameUrl,
                    "\", key ", msg->lei);
  isGateLink = true;
  FileUtils::SetDkkIndex(msg->lei);
  GameTimer::inst()->setServerTime(msg->serverTime);
  GameSettingManager::HandleEventState = msg->userBehaviorReportFlag;
  if (!msg->noticeList.empty()) AccountDataProxy::inst()->mNotice = msg->noticeList;
  gameServerUrl = msg->gameUrl;
  NetworkConfig::SetHost(gameServerUrl + "/");

  // Assets that are newer than the server's stand beside them on the host.
  AssetHost = msg->resUrl;
  if (!AssetHost.empty()) {
    // With own assets at 1.0.9 and the server at 1.0.7, a host path ending in 1.0.7 becomes one
    // ending in 1.0.9. With equal or older assets the path stays as sent.
    if (Number(resVersion) > Number(msg->resVer)) AssetHost = Replace(AssetHost, msg->resVer, resVersion);
    AddressableConfig::addressableRuntimePath = AssetHost;
    Content::SetHost(AssetHost);  // also without an update: music is fetched when it first plays
  }
  AudioManager::inst()->PlayMusic("login_bgm", 1);
  // The start ends here for an old application: isGateLink already holds, so the gate isn't asked
  // again and no assets are loaded.
  if (Number(msg->appVer) > Number(GameSettingManager::appVersion)) {
    // Still there when the message has been closed.
    FGUI::inst()->updateProgressText(LocalText("客户端版本过旧，请更新最新的客户端安装包！"));
    return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kClientTooOld);
  }
  if (IsUpdateNeeded(msg->resVer)) return UpdateAssets(msg->resVer);
  FGUI::inst()->SetLoginBGVisible(true);
  DeviceSettings().SetText(kResVersion, msg->resVer);
  CheckTables([this] { EnterVersionManager(); });
}

// Without a host there is nothing to fetch from. Otherwise any difference in asset version counts,
// in either direction, and so does a new application version or an earlier update that was broken
// off.
bool CSGameStart::IsUpdateNeeded(const std::string& serverResV) {
  return !AssetHost.empty() && (serverResV != resVersion || updateResV != GameSettingManager::appVersion ||
                                AddressablesManager::inst()->IsUnfinished());
}

void CSGameStart::UpdateAssets(const std::string& serverResV) {
  ManagerBinder::inst()->mGameState = kGameState::Update;
  // Captures by value, because the callback runs after this call may have returned and serverResV
  // is only a reference.
  AddressablesManager::inst()->startUpdate([=, this](bool hasupdate, bool) {
    Logger::Debug("更新：更新结束");
    LogGameEvent("Update_ResEnd");
    if (hasupdate) {
      GameSettingManager::resVersion = serverResV;
      DeviceSettings().SetText(kResVersion, serverResV);
    }
    // Stored even if nothing was new: it records that this application version has been through an
    // update, so the next launch isn't sent here for that reason again.
    DeviceSettings().SetText(kUpdateResV, GameSettingManager::appVersion);
    CheckTables([this] { EnterVersionManager(); });
  });
}

// ---- Tables and scripts

void CSGameStart::CheckTables(const std::function<void()>& done) {
  // Calls itself again on failure, three seconds later and without limit; on success done runs
  // after half a second. done is copied into both callbacks, since it has to outlive this call.
  CsvCfgCatalogMgr::inst()->InitCsvCatalog([this, done](bool isSucced) {
    if (!isSucced) {
      LogError("热更新配置文件失败!! 3秒钟后重试");
      SayThatServerIsAway();
    }
    FGUI::inst()->setWifiObj(!isSucced, 0.38f);
    GameTimer::inst()->AddTimer(this, isSucced ? kPause : kRetrySeconds, 1,
                                [this, done, isSucced] { isSucced ? done() : CheckTables(done); });
  });
}

void CSGameStart::EnterVersionManager() {
  Logger::Debug("loadLocalCatalog: 11");
  FGUI::inst()->updateProglressBar(LocalText("进入Cragholm..."), 0, 0);
  FGUI::inst()->SetPainBtnActive(false);
  Logger::Debug("更新：更新配置结束");
  // Tables are read again before the version check, so what follows works with the updated ones.
  CsvCfgCatalogMgr::inst()->ReloadCSVFile([this] {
    Logger::Debug("loadLocalCatalog: 12");
    VersionManager::inst()->CheckUpdate(this, [this] { onUpdateComplete(); });
  });
}

static void StartScripts() {
  Logger::Debug("start lua env");
  Script::Require("GameStart");
}

// Without its scripts the game would load for ever.
void CSGameStart::onUpdateComplete() {
  Logger::Debug("loadLocalCatalog: 14");
  // Both steps stand inside the guard, so a failure in either brings up the error panel. The
  // scripts are loaded first, then the bridge to them is set up.
  bool isStarted = Guarded("scripts", [] {
    StartScripts();
    HotfixBridge::inst()->_init();
  });
  if (!isStarted) NetworkErrorPanel::inst()->showState(NetworkErrorPanel::kNotStarted);
}

// A shorter way to the scripts: after the version check the managers are set up and the scripts
// started, with no gate, assets or tables in between.
void GameStartHotfix::Start() {
  VersionManager::inst()->CheckUpdate(this, [] {
    ManagerBinder::inst()->Init();
    StartScripts();
  });
}

void CSGameStart::ReCheckUpdate(const std::function<void()>& hasUpdateCallback,
                                const std::function<void()>& notHasUpdateCallback) {
  FGUI::inst()->showLoading();
  ManagerBinder::inst()->mGameState = kGameState::Update;
  AddressablesManager::inst()->startUpdate([=, this](bool hasupdate, bool hasDownload) {
    Logger::Debug("reLogin 更新：更新结束");
    // Only an update that was found and also downloaded counts as one; found without a download
    // leads to notHasUpdateCallback.
    auto& callback = hasupdate && hasDownload ? hasUpdateCallback : notHasUpdateCallback;
    // The chosen callback is copied, as the tables may take several tries and the outer lambda may
    // be gone by then. Either callback may be empty.
    CheckTables([callback] {
      if (callback) callback();
    });
  });
}

// ---- Afterwards

void CSGameStart::OnFocus(bool focused) {
  // Set first, because gameFacts.hasFocus reads this field.
  onApplicationFocus = focused;
  Logger::Debug(focused ? "进入前台" : "进入后台");
  AudioManager::inst()->PausedAll(!focused);
  if (focused && PlatformManager::inst()) PlatformManager::inst()->RemoveAppIconBadge();
  if (!focused) DeviceSettings().Flush();  // a device may end what nobody sees
}

void CSGameStart::PlayRestart() {
  // Normal speed returns even if no restart follows, so a slowed or paused clock isn't carried on.
  Clock::SetScale(1);
  // Relies on the order of kGameState: only from Shop onwards is there a way back to Login, while
  // earlier states are still on their way through the start.
  if (ManagerBinder::inst()->mGameState >= kGameState::Shop)
    HotfixBridge::inst()->ChangeState({kGameState::Login, true});
}

void CSGameStart::OnDestroy() {
  // A refused second object must not clear the connection that the first one is using.
  if (instance != this) return;
  NetworkEvent::inst()->clear();
  NetworkManager::inst()->clear();
}

}  // namespace game
