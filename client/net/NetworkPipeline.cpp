#include "client/net/NetworkPipeline.h"

#include "client/config/GameSettingManager.h"
#include "client/core/GameManager.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/JsonText.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/net/AnswerNumbers.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkEvent.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr double kSecondsBetween = 0.1;
// After the first failure and after the second.
constexpr double kSecondsBeforeRetry[] = {1.5, 3.5};

// Those of the gate belong to nobody yet.
bool IsOfPlayer(const NetworkPackage& package) { return package.mUrl != NetworkCommand::kGate; }

bool IsEnciphered(const NetworkPackage& package) {
  return GameSettingManager::ProtocolEncryption && IsOfPlayer(package);
}

// The commands of a feature lie side by side.
int FeatureOf(const NetworkPackage& package) { return package.mCommand / 100; }

// Whether the newer request may only leave once the older one has its answer. The last of several equal commands has
// to be the last at the server too; and once something went wrong, what the same feature did afterwards builds on it.
bool HoldsBack(const NetworkPackage& older, const NetworkPackage& newer) {
  if (!IsOfPlayer(older) || older.mOrder >= newer.mOrder) return false;
  if (older.mUrl == NetworkCommand::kLogin) return true;
  if (older.mCommand == Request_Heartbeat::wCmd || newer.mCommand == Request_Heartbeat::wCmd) return false;
  return older.mCommand == newer.mCommand || (older.mRetryCount && FeatureOf(older) == FeatureOf(newer));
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

// ---- To the server

void NetworkPipeline::handleSend(const Package& package) {
  auto isSame = [&](const Package& other) {
    return other->mCommand == package->mCommand && ContentOf(*other) == ContentOf(*package);
  };
  if (IsAskedAgain(*package) &&
      (std::ranges::any_of(waiting_, isSame) ||
       std::ranges::any_of(onTheWay_, [&](auto& one) { return isSame(one.second.package); })))
    return;
  package->mOrder = ++sent_;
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
  lost_.clear();
  session_.clear();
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
    Post(package);
  }
  if (Package package = TakeFinished()) {
    Answered = package->mCommand;
    HandleReplies(package);
    // Whoever waits for it learns that it is over.
    if (!MsgType::ReplyTo(package->mCommand)) NetworkEvent::inst()->OnSuccess(package->mCommand, nullptr);
    Answered = 0;
  }
}

void NetworkPipeline::Post(const Package& package) {
  HttpRequest request;
  request.url = Concat(NetworkConfig::Host, package->mUrl, "?v=", GameSettingManager::appVersion,
                       "&t=", Clock::WallMillis());
  request.agent = GameManager::userAgent;
  request.seconds = Default_Timeout / 1000.0;
  request.headers = {Concat("ts: ", package->mTimestamp), Concat("vv: ", GameSettingManager::appVersion),
                     Concat("cmd: ", package->mCommand)};
  if (package->mUrl == NetworkCommand::kLogin)
    request.headers.push_back(Concat("lei: ", FileUtils::GetDkkIndex()));
  if (!session_.empty())
    request.hostHeaders = {Concat(Protocol::kSession, ": ", session_),
                           Concat(Protocol::kNumbers, ": ", known_)};
  request.body = WriteRequestBody(package->mBody, package->mTimestamp);
  if (IsEnciphered(*package)) {
    package->mKey = FileUtils::GetEnc();
    std::string hex = FileUtils::ReqEnc(request.body);
    if (hex.empty()) return unsent_.push_back(package);
    request.body = WriteSecretRequestBody(hex);
  }
  lastExchange_ = http_.Post(std::move(request));
  onTheWay_[lastExchange_] = {package, Clock::RealNow(), std::chrono::steady_clock::now()};
}

// ---- And back

// It fails in its turn: those who wait take each answer for that to their oldest request.
NetworkPipeline::Package NetworkPipeline::TakeUnsent() {
  auto next = std::ranges::find_if(unsent_, [this](const Package& package) { return MayLeave(*package); });
  if (next == unsent_.end()) return nullptr;
  Package package = std::move(*next);
  unsent_.erase(next);
  package->mStatusCode = kNotSent;
  return package;
}

NetworkPipeline::Package NetworkPipeline::TakeFinished() {
  if (Package package = TakeUnsent()) return package;
  while (auto reply = http_.Take(SecondsAhead())) {
    auto asked = onTheWay_.extract(reply->id);
    if (!asked) continue;  // by a player who has left
    Package package = asked.mapped().package;
    package->mStatusCode = TakeReply(*package, *reply);
    // The server has told since what it has done.
    if (!package->mNumbers.empty()) std::erase_if(lost_, [&](auto& lost) { return lost.first < reply->id; });
    if (!package->mStatusCode) return package;
    ++package->mRetryCount;
    if (package->canRetry()) {
      TryAgain(package);
      continue;
    }
    if (IsOfPlayer(*package) && package->mCommand != Request_Heartbeat::wCmd)
      lost_.emplace_back(lastExchange_, package);
    return package;
  }
  return nullptr;
}

int NetworkPipeline::TakeReply(NetworkPackage& package, HttpReply& reply) {
  constexpr int kNotUnderstood = 400, kNoSession = 401;
  if (reply.status == kNoSession) onForgotten();
  if (reply.isStranger || (reply.status == kNotUnderstood && package.mUrl == NetworkCommand::kLogin))
    onStranger();
  if (!reply.status) return kNoAnswer;
  if (reply.status != 200) return kBadStatus;
  if (!reply.isWhole) return kBrokenBody;
  if (package.mUrl == NetworkCommand::kLogin && reply.headers.count(Protocol::kSession)) {
    session_ = reply.headers[Protocol::kSession];
    known_ = 0;
  }
  std::string& body = package.mResponseData = std::move(reply.body);
  // Another login may have changed the key in force since.
  if (IsEnciphered(package) && !body.empty() && body != "[]")
    body = FileUtils::Decrypt(FromHex(body).value_or(""), package.mKey, Protocol::Current().iv).value_or("");
  if (!ReadReplyBody(body, [](const std::string&) {})) return kUnreadable;
  package.mNumbers = reply.headers[Protocol::kNumbers];
  return 0;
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

void NetworkPipeline::HandleReplies(const Package& package) {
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
  if (!ReadReplyBody(package->mResponseData, take))
    Fail(package, kUnreadable, Concat("error cmd = ", package->mCommand));
}

void NetworkPipeline::HandleMessage(const Package& package, const std::string& text) {
  auto owner = scriptReplies_.find(ToNumber<int>(text.substr(0, 5)).value_or(0));
  if (owner != scriptReplies_.end()) {
    if (int time = ServerTimeOf(text)) HttpMsgRspdBase::LastServerTime = time;
    Guarded("scripts", [&] { HotfixBridge::inst()->OnMessageSuccess(text); });
    if (owner->second) return;
  }
  auto response = ReadResponse(text);
  // What else the message says may be secret.
  if (!response) return Fail(package, kUnreadable, Concat("EncodeHandler.decode error ", text.substr(0, 5)));
  HttpMsgRspdBase::LastServerTime = response->serverTime;
  Guarded("reply", [&] { NetworkEvent::inst()->OnSuccess(response->GetCMD(), response); });
}

// Features wait for the reply, so the failure is told to them under its command too.
void NetworkPipeline::Fail(const Package& package, int code, const std::string& why) {
  package->mStatusCode = code;
  LogError("NetworkErrorHandler code:", code, ". errormsg = ", why);
  Guarded("scripts", [&] { HotfixBridge::inst()->OnMessageFailed(package, code); });
  auto owner = scriptReplies_.find(package->mCommand);
  if (owner != scriptReplies_.end() && owner->second) return;
  Guarded("reply", [&] { NetworkEvent::inst()->OnFailed(package->mCommand); });
  if (int reply = MsgType::ReplyTo(package->mCommand))
    Guarded("reply", [&] { NetworkEvent::inst()->OnFailed(reply); });
}

}  // namespace game
