#include "client/net/NetworkManager.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/GlobalEventHandler.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkErrorPanel.h"
#include "client/platform/PlatformManager.h"
#include "client/player/AccountDataProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GameSettingManager.h"
#include "engine/base/Clock.h"
#include "engine/net/Reachability.h"

namespace game {
namespace {

constexpr float kCheckSeconds = 1, kPauseSeconds = 3, kShowSeconds = 0.2f;
// Without an answer for so long something is wrong; an answer that comes later still does not count.
constexpr double kPatience = 5, kTooLate = 10;
constexpr int kMostErrors = 3;

bool IsLoggedIn() { return AccountDataProxy::inst()->isLogined; }

// What the request and the answer call by the same name.
void TakeCursor(Request_Heartbeat& request, Response_Heartbeat& answer) {
  for (const FieldInfo& field : InfoOf<Request_Heartbeat>()->fields) {
    void* from = &answer;
    if (const FieldInfo* same = InfoOf<Response_Heartbeat>()->FindField(field.name, &from))
      field.type->assign(field.In(&request), same->In(from));
  }
}

}  // namespace

void NetworkManager::start() {
  clear();
  mNetworkPipeline = std::make_unique<NetworkPipeline>(mHotfixResponseDict);
  sending_ =
      NetworkEvent::inst()->onSendRequest.Add(this, [this](const std::shared_ptr<HttpMsgRqstBase>& request) {
        mNetworkPipeline->handleSend(std::make_shared<NetworkPackage>(*request));
      });
  pipeline_ = StartRoutine(this, [](NetworkManager* self) -> Routine {
    for (;; co_await NextFrame()) self->mNetworkPipeline->onUpdate();
  }(this));
}

void NetworkManager::clear() {
  StopRoutine(pipeline_);
  StopRoutine(keepAlive_);
  NetworkEvent::inst()->onSendRequest.Remove(sending_);
  mNetworkPipeline = nullptr;
}

void NetworkManager::Send(int cmd, const std::string& jsonData) {
  if (mNetworkPipeline) mNetworkPipeline->handleSend(std::make_shared<NetworkPackage>(cmd, jsonData));
}

int NetworkManager::GetNetWorkType() { return int(NetworkReachability()); }

bool NetworkManager::isNotReachable() {
  const std::string& host = NetworkConfig::Host;
  bool isHere = host.find("//127.") != host.npos || host.find("//localhost") != host.npos;
  return !isHere && GetNetWorkType() == 0;
}

// ---- The login

void NetworkManager::startKeepAlive() {
  OnReply(this, &NetworkManager::OnResponseHeartbetSuccess);
  PauseKeepAlive(false);
}

void NetworkManager::PauseKeepAlive(bool pause) {
  KeepAlivePause = pause;
  if (pause) return;
  lastRspdTime = Clock::Now();
  keepaliveErrorCount = 0;
  if (!IsRunning(keepAlive_)) keepAlive_ = StartRoutine(this, UpdateKeepAlive(this));
}

void NetworkManager::HeartbeatDataInit() {
  lastHeartbeat = {};
  keepaliveErrorCount = 0;
  isOnline = lastKeepAliveEnd = true;
  KeepAlivePause = false;
}

Routine NetworkManager::UpdateKeepAlive(NetworkManager* self) {
  while (IsLoggedIn()) {
    if (self->isNotReachable()) self->keepaliveErrorCount = kMostErrors + 1;
    if (self->keepaliveErrorCount <= kMostErrors && Clock::Now() - self->lastRspdTime > kPatience) {
      self->lastKeepAliveEnd = true;
      ++self->keepaliveErrorCount;
      co_await Seconds(kShowSeconds);
      NetworkErrorPanel::inst()->showState(NetworkErrorPanel::kWaiting);
      self->isOnline = false;
    }
    if (self->keepaliveErrorCount > kMostErrors) {
      co_await Seconds(kShowSeconds);
      co_return self->Lose();
    }
    if (self->lastKeepAliveEnd) {
      co_await Seconds(kPauseSeconds);
      if (IsLoggedIn()) self->sendHeartbeat();
    }
    co_await Seconds(kCheckSeconds);
  }
}

void NetworkManager::Lose() {
  NetworkErrorPanel::inst()->showState(NetworkErrorPanel::kLost);
  isOnline = false;
}

void NetworkManager::sendHeartbeat() {
  lastRspdTime = Clock::Now();
  lastKeepAliveEnd = false;
  Request_Heartbeat request;
  TakeCursor(request, lastHeartbeat);
  request.appVer = GameSettingManager::appVersion;
  request.resVer = GameSettingManager::resVersion;
  if (auto player = UserDataProxy::inst()->playerData) request.unionId = player->unionId;
  ::game::Send(request);
}

void NetworkManager::OnResponseHeartbetSuccess(const Reply<Response_Heartbeat>& response) {
  if (Clock::Now() - lastRspdTime > kTooLate) {
    keepaliveErrorCount = kMostErrors + 2;
    return Lose();
  }
  lastKeepAliveEnd = true;
  keepaliveErrorCount = 0;
  NetworkErrorPanel::inst()->hide();
  if (!std::exchange(isOnline, true)) Trigger(GameEventType::NETWORK_RELINK);
  GameTimer::inst()->setServerTime(response->serverTime);
  if (response->errorCode) {
    PauseKeepAlive(true);
    return Refuse(response->errorCode);
  }
  lastHeartbeat = *response;
  GlobalEventHandler::inst()->GameSystemDataChange(*response);
}

// The player has to leave; the message says why.
void NetworkManager::Refuse(int errorCode) {
  enum { kOldClient = 101, kNewContent, kElsewhere, kBanned, kMaintenance = 106 };
  auto ask = [](const char* text) {
    Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText(text),
            std::function<void()>([] { PlatformManager::inst()->ExitApp(); }));
  };
  switch (errorCode) {
    case kOldClient:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kClientTooOld);
    case kNewContent:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kNewContent);
    case kElsewhere:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kLoginElsewhere);
    case kBanned:
      return ask("您的账号因为异常，已被封禁，请联系官方运营团队！");
    case kMaintenance:
      return ask("服务器处于维护中，请重启游戏查看最新公告！");
    default:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kNoConnection);
  }
}

}  // namespace game
