#include "client/net/NetworkPipeline.h"

#include "client/core/HotfixBridge.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/net/AnswerNumbers.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr double kSecondsBetween = 0.1;
// After the first failure and after the second.
constexpr double kSecondsBeforeRetry[] = {1.5, 3.5};

// Those of the gate belong to nobody yet.
bool IsOfPlayer(const NetworkPackage& package) { return package.mUrl != NetworkCommand::kGate; }

// The commands of a feature lie side by side.
int FeatureOf(const NetworkPackage& package) { return package.mCommand / 100; }

// Whether the newer request may only leave once the older one has its answer. The last of several equal commands has
// to be the last at the server too. Within a feature what somebody waits for builds on what he waited for before, and
// once something went wrong, all that comes afterwards builds on it. Only a making begins at once: its slot is free.
bool HoldsBack(const NetworkPackage& older, const NetworkPackage& newer) {
  if (!IsOfPlayer(older) || older.mOrder >= newer.mOrder) return false;
  if (older.mUrl == NetworkCommand::kLogin) return true;
  if (older.mCommand == Request_Heartbeat::wCmd || newer.mCommand == Request_Heartbeat::wCmd) return false;
  if (older.mCommand == newer.mCommand) return true;
  bool isBuiltOn = older.mRetryCount ||
                   (older.mIsAwaited && newer.mIsAwaited && newer.mCommand != Request_Equip_MakeStart::wCmd);
  return isBuiltOn && FeatureOf(older) == FeatureOf(newer);
}

// What it asks for, whatever its number is.
std::string_view ContentOf(const NetworkPackage& package) {
  std::string_view text = package.mBody;
  size_t number = text.find("\"_0\":");
  return number == text.npos ? text : text.substr(std::min(text.find(',', number), text.size()));
}

// What has become of a hero or of a party: asked every few seconds until the server tells.
bool IsAskedAgain(const NetworkPackage& package) {
  return package.mCommand == Request_Hero_DataRefresh::wCmd ||
         package.mCommand == Request_Explore_Refresh::wCmd;
}

}  // namespace

void PackageQueueHandler::Forget(bool (*isOver)(const NetworkPackage& package)) {
  for (int left = mReceiveQueue.Count(); left > 0; --left)
    if (Package package = popReceivedQueue(); !isOver(*package)) pushReceivedQueue(package);
}

NetworkPipeline::NetworkPipeline(NetworkPipelineParams params)
    : params_(std::move(params)),
      http_(*params_.requestHandlerFactory.getHandler(PackagePipelineConfig().requestHandlerType)) {
  http_.onSuccess = [this](const Package& package) { requestHandler_onSuccess(package); };
  http_.onFailed = [this](const Package& package, int code) { requestHandler_onFailed(package, code); };
  http_.onForgotten = [this] { onForgotten(); };
  http_.onStranger = [this] { onStranger(); };
  Logger::Debug("NetworkPipeline start successfully !!!");
}

// ---- To the server

void NetworkPipeline::handleSend(const Package& package) {
  Logger::Debug("NetworkPipeline handleSend Package : ", package->mUrl);
  auto isSame = [&](const Package& other) {
    return other->mCommand == package->mCommand && ContentOf(*other) == ContentOf(*package);
  };
  if (IsAskedAgain(*package) &&
      (std::ranges::any_of(waiting_, isSame) ||
       std::ranges::any_of(onTheWay_, [&](auto& one) { return isSame(one.second.package); })))
    return;
  package->mOrder = ++sent_;
  if (package->mCommand == Awaited) package->mIsAwaited = std::exchange(Awaited, 0);
  // Whoever asks again because the answer was lost means the same request: under its number it is carried out once.
  auto lost = std::ranges::find_if(lost_.rbegin(), lost_.rend(),
                                   [&](auto& one) { return one.second->mCommand == package->mCommand; });
  if (lost != lost_.rend() && isSame(lost->second)) package->mBody = lost->second->mBody;
  (waiting_.size() < kMostWaiting ? waiting_ : unsent_).push_back(package);
}

void NetworkPipeline::TryAgain(const Package& package) {
  package->mNextTry = Clock::RealNow() + kSecondsBeforeRetry[package->mRetryCount - 1];
  auto newer =
      std::ranges::find_if(waiting_, [&](const Package& one) { return one->mOrder > package->mOrder; });
  waiting_.insert(newer, package);
}

void NetworkPipeline::Forget() {
  for (auto* queue : {&waiting_, &unsent_})
    std::erase_if(*queue, [](const Package& package) { return IsOfPlayer(*package); });
  std::erase_if(onTheWay_, [](auto& one) { return IsOfPlayer(*one.second.package); });
  finished_.Forget(IsOfPlayer);
  http_.Forget();
  lost_.clear();
  known_ = 0;
}

bool NetworkPipeline::MayLeave(const NetworkPackage& package) const {
  if (!IsOfPlayer(package)) return true;
  auto holds = [&](const Package& other) { return HoldsBack(*other, package); };
  return std::ranges::none_of(waiting_, holds) &&
         std::ranges::none_of(onTheWay_, [&](auto& one) { return holds(one.second.package); });
}

void NetworkPipeline::onUpdate() {
  double now = Clock::RealNow();
  auto next = waiting_.end();
  if (now >= nextSend_)
    next = std::ranges::find_if(
        waiting_, [&](const Package& package) { return package->mNextTry <= now && MayLeave(*package); });
  if (next != waiting_.end()) {
    nextSend_ = now + kSecondsBetween;
    Package package = *next;
    waiting_.erase(next);
    processPackage(package);
  }
  if (Package package = TakeFinished()) {
    Answered = package->mCommand;
    handleHotfix(package);
    // Whoever waits for it learns that it is over.
    if (!MsgType::ReplyTo(package->mCommand) && !MsgObjectFactory::Instance().HasResponse(package->mCommand))
      NetworkEvent::inst()->OnSuccess(package->mCommand, nullptr);
    Answered = 0;
  }
}

void NetworkPipeline::processPackage(const Package& package) {
  Logger::Debug("NetworkPipeline processPackage : ", package->mUrl);
  package->mKnown = known_;
  package->mExchange = 0;
  http_.handle(package);
  if (!package->mExchange) return;  // it could not be sent
  lastExchange_ = package->mExchange;
  onTheWay_[lastExchange_] = {package, Clock::RealNow(), std::chrono::steady_clock::now()};
}

// ---- And back

// It fails in its turn: those who wait take each answer for that to their oldest request.
Package NetworkPipeline::TakeUnsent() {
  auto next = std::ranges::find_if(unsent_, [this](const Package& package) { return MayLeave(*package); });
  if (next == unsent_.end()) return nullptr;
  Package package = std::move(*next);
  unsent_.erase(next);
  package->mStatusCode = kNotSent;
  return package;
}

Package NetworkPipeline::TakeFinished() {
  if (Package package = TakeUnsent()) return package;
  // While there is no room, answers wait where they have come in.
  while (finished_.HasRoom() && http_.Take(SecondsAhead())) {
    if (Package package = finished_.popReceivedQueue()) return package;
  }
  return finished_.popReceivedQueue();
}

void NetworkPipeline::Arrive(const Package& package, int code) {
  onTheWay_.erase(package->mExchange);
  package->mStatusCode = code;
  // The server has told since what it has done.
  if (!package->mNumbers.empty())
    std::erase_if(lost_, [&](auto& lost) { return lost.first < package->mExchange; });
}

void NetworkPipeline::requestHandler_onSuccess(const Package& package) {
  Logger::Debug("NetworkPipeline requestHandler_onSuccess pkg:", package->mUrl);
  Logger::Debug("NetworkPipeline responseHandler_onSuccess pkg:", package->mUrl);
  Arrive(package, 0);
  if (package->mUrl == NetworkCommand::kLogin) known_ = 0;
  finished_.pushReceivedQueue(package);
}

void NetworkPipeline::requestHandler_onFailed(const Package& package, int code) {
  Logger::Debug("NetworkPipeline requestHandler_onFailed pkg:", package->mUrl);
  if (code == kNotSent) return unsent_.push_back(package);
  Arrive(package, code);
  ++package->mRetryCount;
  if (package->canRetry()) return TryAgain(package);
  if (IsOfPlayer(*package) && package->mCommand != Request_Heartbeat::wCmd)
    lost_.emplace_back(lastExchange_, package);
  finished_.pushReceivedQueue(package);
}

// Where the game runs faster than time it waits for the server, so that answers are not late and requests arrive in
// their order.
double NetworkPipeline::SecondsAhead() const {
  if (onTheWay_.empty()) return 0;
  const OnTheWay& oldest = onTheWay_.begin()->second;
  std::chrono::duration<double> passed = std::chrono::steady_clock::now() - oldest.time;
  double ahead = Clock::RealNow() - oldest.gameTime - passed.count();
  return ahead > kSecondsBetween / 2 ? ahead : 0;
}

void NetworkPipeline::handleHotfix(const Package& package) {
  if (package->mStatusCode && package->mStatusCode != kUnreadable)
    return Fail(package, package->mStatusCode,
                Concat("NetworkPipeline handleReceived failed, cmd = ", package->mCommand));
  auto numbers = AnswerNumbers::Read(package->mNumbers);
  int64_t known = known_;
  if (!package->mNumbers.empty()) known_ = numbers.KnownWith(known);
  size_t place = 0;
  auto take = [&](const std::string& text) {
    if (!numbers.IsOld(place++, known)) HandleMessage(package, text);
  };
  if (known_ < known) onLate();
  const auto* reader =
      params_.responseHandlerFactory.getHandler(package->mPipeLineConfig.responseHandlerType);
  reader->HandleHofix(package, take, [this](const Package& failed, int code) {
    // Scripts that read the answers themselves are told, and nobody else.
    auto owner = params_.hotfixAccessDict.find(failed->mCommand);
    bool isTheirs = owner != params_.hotfixAccessDict.end() && owner->second;
    std::string why = Concat("error cmd = ", failed->mCommand);
    if (!isTheirs) return Fail(failed, code, why);
    int reply = MsgType::ReplyTo(failed->mCommand);
    NetworkEvent::inst()->Answered(reply ? reply : failed->mCommand);
    Report(failed, code, why);
  });
}

void NetworkPipeline::HandleMessage(const Package& package, const std::string& text) {
  if (Logger::ENABLED) Logger::Debug("ResponseData :", WithoutSecrets(text));
  auto owner = params_.hotfixAccessDict.find(ToNumber<int>(text.substr(0, 5)).value_or(0));
  if (owner != params_.hotfixAccessDict.end()) {
    if (int time = ServerTimeOf(text)) HttpMsgRspdBase::LastServerTime = time;
    if (owner->second) NetworkEvent::inst()->Answered(owner->first);
    Guarded("scripts", [&] { HotfixBridge::inst()->OnMessageSuccess(WithoutSecrets(text)); });
    if (owner->second) return;
  }
  auto response = DefaultMessageEncodeHandler().decode(text);
  if (!response) return Fail(package, kUnreadable, Concat("EncodeHandler.decode error ", text.substr(0, 5)));
  HttpMsgRspdBase::LastServerTime = response->serverTime;
  Guarded("reply", [&] {
    params_.dispatchHandlerFactory.getHandler(kResponseDispatchType::Seperate)->handleSuccess(response);
  });
}

void NetworkPipeline::Report(const Package& package, int code, const std::string& why) {
  package->mStatusCode = code;
  params_.errorHandler.handle(code, why);
  Guarded("scripts", [&] { HotfixBridge::inst()->OnMessageFailed(package, code); });
}

void NetworkPipeline::Fail(const Package& package, int code, const std::string& why) {
  Report(package, code, why);
  params_.dispatchHandlerFactory.getHandler(kResponseDispatchType::Seperate)->handleFailed(package->mCommand);
}

}  // namespace game
