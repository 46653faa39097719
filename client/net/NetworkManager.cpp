/*
 * Connects the features' requests to the pipeline and watches the login by heartbeats. After
 * start(), whatever is fired on NetworkEvent becomes a package and goes to the pipeline, which a
 * node's updater drives. UpdateKeepAlive sends heartbeats and judges their silence, while
 * OnResponseHeartbetSuccess takes the answers. The two work together through lastRspdTime,
 * lastKeepAliveEnd and keepaliveErrorCount: a count that is back at 0 after a pause tells the
 * routine that an answer has come. startKeepAlive has to register the handler before heartbeats
 * can be heard.
 */
#include "client/net/NetworkManager.h"

#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/core/TimeUtils.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Reachability.h"

namespace game {
namespace {

constexpr float kCheckSeconds = 1, kPauseSeconds = 3, kShowSeconds = 0.2f;
// Without an answer for so long something is wrong; an answer that comes later still does not count.
constexpr double kPatience = 5, kTooLate = 10;
constexpr int kMostErrors = 3;

// What the request and the answer call by the same name.
void TakeCursor(Request_Heartbeat& request, Response_Heartbeat& answer) {
  // Matches fields by name through reflection, so a field that both types declare under one name
  // is carried over without a change here. Both must then have the same type, as the request's
  // type does the assigning.
  for (const FieldInfo& field : InfoOf<Request_Heartbeat>()->fields) {
    void* from = &answer;
    if (const FieldInfo* same = InfoOf<Response_Heartbeat>()->FindField(field.name, &from))
      field.type->assign(field.In(&request), same->In(from));
  }
}

}  // namespace

void NetworkManager::start() {
  // Starting again would otherwise leave two listeners, and each request would be sent twice.
  clear();
  Logger::Debug("Host : ", NetworkConfig::Host);
  mNetworkPipeline =
      std::make_unique<NetworkPipeline>(NetworkPipelineParams(mHotfixResponseDict, getHeaderList()));
  mNetworkPipeline->onForgotten = [this] {
    if (!gameFacts.isLoggedIn()) return;
    PauseKeepAlive(true);
    onRefused.Fire(int(Refused::kNotLoggedIn));
  };
  mNetworkPipeline->onStranger = [this] { onStranger.Fire(); };
  // The pipeline calls this when an answer sets back how far its known changes reach. A heartbeat
  // then goes out ahead of its turn, unless one is still unanswered.
  mNetworkPipeline->onLate = [this] {
    if (gameFacts.isLoggedIn() && !KeepAlivePause && lastKeepAliveEnd) sendHeartbeat();
  };
  sending_ =
      NetworkEvent::inst()->onSendRequest.Add(this, [this](const std::shared_ptr<HttpMsgRqstBase>& request) {
        Package package = NetworkPackage::POOL().Get();
        package->init(*request);
        mNetworkPipeline->handleSend(package);
      });
  sendingPackages_ =
      NetworkEvent::inst()->onSendPackage.Add(this, [this](const Package& package) { sendLua(package); });
  pipeline_ = Node::Create("NetworkMono")->Add<MonoUpdater>();
  pipeline_->setUpdater(mNetworkPipeline.get());
}

void NetworkManager::clear() {
  if (pipeline_) {
    // The updater holds a plain pointer to the pipeline, so it has to let go before the pipeline
    // is destroyed below.
    pipeline_->setUpdater(nullptr);
    pipeline_->GetNode()->Destroy();
  }
  StopRoutine(keepAlive_);
  // The listeners go before the pipeline does: the one for requests uses it without a check.
  NetworkEvent::inst()->onSendRequest.Remove(sending_);
  NetworkEvent::inst()->onSendPackage.Remove(sendingPackages_);
  if (std::exchange(mNetworkPipeline, nullptr)) Logger::Debug("NetworkPipeline cleared !!!");
}

void NetworkManager::Forget() {
  if (mNetworkPipeline) mNetworkPipeline->Forget();
  NetworkEvent::inst()->StopWaiting(nullptr);
  HeartbeatDataInit();
  onConnection.Fire(Connection::kGood);
}

void NetworkManager::Send(int cmd, const std::string& jsonData) {
  auto package = std::make_shared<HotfixNetworkPackage>();
  package->init(cmd, {cmd, jsonData});
  NetworkEvent::inst()->SendPackage(package);
}

void NetworkManager::sendLua(const Package& package) {
  if (mNetworkPipeline) mNetworkPipeline->handleSend(package);
}

void NetworkManager::LuaCallTest() { Logger::Debug("LuaCallTest : ", NetworkConfig::Host); }

void NetworkManager::test() { Test(2, NetworkEvent::inst()->CallbackOf(Response_User_Login::wCmd)); }

void NetworkManager::Test(int times, const ReplyCallback& before) {
  if (gameFacts.isLoggedIn()) return;
  // Puts the earlier callback back before the next round begins. With times = 2 the first answer
  // starts Test(1), and the second answer ends the chain.
  auto take = [this, times, before](const std::shared_ptr<HttpMsgRspdBase>& answer) {
    LogInfo("test login response success : ", answer->GetJsonData());
    NetworkEvent::inst()->SetCallback(Response_User_Login::wCmd, before);
    if (times > 1) Test(times - 1, before);
  };
  NetworkEvent::inst()->SetCallback(Response_User_Login::wCmd, Bind(this, take));
  ::game::Send(Request_User_Login());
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
  // Time that passed during a pause must not count as silence of the server.
  lastRspdTime = Clock::Now();
  keepaliveErrorCount = 0;
  KeepAlive();
}

void NetworkManager::KeepAlive() {
  if (!IsRunning(keepAlive_)) keepAlive_ = StartRoutine(this, UpdateKeepAlive(this));
}

void NetworkManager::HeartbeatDataInit() {
  lastHeartbeat = {};
  keepaliveErrorCount = 0;
  // With no heartbeat counted as open, the routine's next round sends one instead of waiting for
  // an answer that was forgotten.
  isOnline = lastKeepAliveEnd = true;
  KeepAlivePause = false;
}

// A heartbeat unanswered for more than 5 seconds is given up and counted, and after a pause of 3
// seconds the next one leaves. The first three such failures in a row only report kSlow; the
// fourth raises the count to 4, above kMostErrors, and the same round goes on to Lose and ends the
// routine.
Routine NetworkManager::UpdateKeepAlive(NetworkManager* self) {
  while (gameFacts.isLoggedIn()) {
    // Without a network there is no use in waiting for late answers: a count of 4 skips that
    // branch and leads straight to the loss.
    if (self->isNotReachable()) self->keepaliveErrorCount = kMostErrors + 1;
    bool isLate = !self->lastKeepAliveEnd && Clock::Now() - self->lastRspdTime > kPatience;
    if (self->keepaliveErrorCount <= kMostErrors && isLate) {
      self->lastKeepAliveEnd = true;
      ++self->keepaliveErrorCount;
      co_await Seconds(kShowSeconds);
      if (!self->keepaliveErrorCount) continue;  // here it is
      self->onConnection.Fire(Connection::kSlow);
      self->isOnline = false;
    }
    if (self->keepaliveErrorCount > kMostErrors) {
      co_await Seconds(kShowSeconds);
      if (!self->keepaliveErrorCount) continue;
      co_return self->Lose();
    }
    if (self->lastKeepAliveEnd) {
      co_await Seconds(kPauseSeconds);
      // The player may have logged out during the pause.
      if (gameFacts.isLoggedIn()) self->sendHeartbeat();
    }
    co_await Seconds(kCheckSeconds);
  }
}

void NetworkManager::Lose() {
  onConnection.Fire(Connection::kLost);
  isOnline = false;
}

void NetworkManager::sendHeartbeat() {
  lastRspdTime = Clock::Now();
  lastKeepAliveEnd = false;
  Request_Heartbeat request;
  TakeCursor(request, lastHeartbeat);
  request.appVer = GameSettingManager::appVersion;
  request.resVer = GameSettingManager::resVersion;
  request.unionId = gameFacts.unionId();
  ::game::Send(request);
}

void NetworkManager::OnResponseHeartbetSuccess(const Reply<Response_Heartbeat>& response) {
  if (Clock::Now() - lastRspdTime > kTooLate) {
    // A count of 5 makes a routine that still runs end as well, instead of sending on after the
    // loss.
    keepaliveErrorCount = kMostErrors + 2;
    return Lose();
  }
  lastKeepAliveEnd = true;
  keepaliveErrorCount = 0;
  KeepAlive();  // the player may have been told already that it is lost
  onConnection.Fire(Connection::kGood);
  // Only an answer that ends an outage triggers the event; isOnline went false when the connection
  // was reported slow or lost.
  if (!std::exchange(isOnline, true)) Trigger(GameEventType::NETWORK_RELINK);
  GameTimer::inst()->setServerTime(response->serverTime);
  if (Logger::ENABLED) {
    DateTime now = TimeUtils::getDateTimeBySecs(response->serverTime);
    Logger::log(
        Concat("服务器时间:", TimeUtils::dateText(now), " ", now.hour, ":", now.minute, ":", now.second),
        "#ff00ff");
  }
  if (response->errorCode) {
    PauseKeepAlive(true);
    return onRefused.Fire(response->errorCode);
  }
  // Kept only from an answer without an error code, since the next request copies its cursor from
  // here.
  lastHeartbeat = *response;
  onHeartbeat.Fire(response);
}

}  // namespace game
