/*
 * Takes a request to the server and turns what comes back into single messages. HttpRequestHandler
 * posts a package and files it under the number of its exchange; Take finds it again by that
 * number, Read fills it with the plain body, and onSuccess or onFailed passes it on.
 * JsonListResponseHandler cuts such a body into messages, each in a package of its own, and the
 * dispatch handler raises an event under a command. Headers saved from a login's reply go along
 * with later requests until Forget clears them.
 */
#include "client/net/PackageHandlers.h"

#include "client/config/GameSettingManager.h"
#include "client/core/GameManager.h"
#include "client/core/Logger.h"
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

// Asked both for sending and for reading, so a request and its answer are treated alike. The gate
// stays plain: it is what chooses the key for the login.
bool IsEnciphered(const NetworkPackage& package) {
  return GameSettingManager::ProtocolEncryption && package.mUrl != NetworkCommand::kGate;
}

}  // namespace

// ---- Single messages

std::string EncryptHandler::handleEncryption(kEncryptType type, std::string_view data) const {
  return type == kEncryptType::Base64 ? Scramble(data) : std::string(data);
}

std::optional<std::string> EncryptHandler::handleDecryption(kEncryptType type, std::string_view data) const {
  return type == kEncryptType::Base64 ? Unscramble(data) : std::string(data);
}

// ---- The body of an answer

std::string StringStreamHandler::handle(std::string bytes) const {
  if (bytes.starts_with("\xEF\xBB\xBF")) return bytes.substr(3);
  bool isSmallFirst = bytes.starts_with("\xFF\xFE");
  if (!isSmallFirst && !bytes.starts_with("\xFE\xFF")) return bytes;
  std::u32string letters;
  char32_t half = 0;  // of a letter that takes two units
  for (size_t i = 2; i + 1 < bytes.size(); i += 2) {
    auto low = uint8_t(bytes[isSmallFirst ? i : i + 1]), high = uint8_t(bytes[isSmallFirst ? i + 1 : i]);
    char32_t unit = char32_t(high << 8 | low);
    // Letters beyond 0xFFFF come as two units. The first waits in half until the second arrives:
    // 0xD83D and 0xDE00 give 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
    if (unit >= 0xD800 && unit < 0xDC00)
      half = unit;
    else
      letters.push_back(half && unit >= 0xDC00 && unit < 0xE000
                            ? 0x10000 + ((std::exchange(half, 0) - 0xD800) << 10) + (unit - 0xDC00)
                            : unit);
  }
  return ToUtf8(letters);
}

// ---- To the server and back

void HttpRequestHandler::setCookies(const HttpReply& response) {
  auto found = response.headers.find("set-cookie");
  if (found == response.headers.end()) return;
  // Each line holds one cookie, and only the part before the first semicolon counts: from "a=1;
  // Path=/" stays a with the value 1. A cookie of the same name replaces the old one.
  for (std::string_view line : Split(found->second, '\n')) {
    std::string_view cookie = line.substr(0, line.find(';'));
    size_t equals = cookie.find('=');
    if (equals != cookie.npos)
      cookies_[std::string(Trim(cookie.substr(0, equals)))] = Trim(cookie.substr(equals + 1));
  }
}

void HttpRequestHandler::handle(const Package& package) {
  Logger::Debug("HttpRequestHandler postHttpAsync pkg:", package->mUrl);
  HttpRequest request;
  request.url = Concat(NetworkConfig::Host, package->mUrl, "?v=", GameSettingManager::appVersion,
                       "&t=", Clock::WallMillis());
  request.agent = GameManager::userAgent;
  request.seconds = HttpRequestConst::Default_Timeout / 1000.0;
  request.headers = {Concat("Content-Type: ", HttpRequestConst::ContentType_Form),
                     Concat("ts: ", package->mTimestamp), Concat("vv: ", GameSettingManager::appVersion),
                     Concat("cmd: ", package->mCommand)};
  if (package->mUrl == NetworkCommand::kLogin)
    request.headers.push_back(Concat("lei: ", FileUtils::GetDkkIndex()));
  for (auto& [name, value] : sendHeaders_) request.hostHeaders.push_back(Concat(name, ": ", value));
  if (!sendHeaders_.empty()) request.hostHeaders.push_back(Concat(Protocol::kNumbers, ": ", package->mKnown));
  if (params_.useCookie && !cookies_.empty()) {
    std::string cookies;
    for (auto& [name, value] : cookies_) cookies += Concat(cookies.empty() ? "" : "; ", name, "=", value);
    request.hostHeaders.push_back("Cookie: " + cookies);
  }
  request.body = WriteRequestBody(package->mBody, package->mTimestamp);
  if (package->mHotfix) Logger::Debug("HotfixNetworkPackage serialize base64:", RequestData(request.body));
  if (IsEnciphered(*package)) {
    package->mKey = FileUtils::GetEnc();
    std::string hex = FileUtils::ReqEnc(request.body);
    // The request never leaves: no exchange is filed, and onFailed runs before handle returns.
    if (hex.empty()) return onFailed(package, kNotSent);
    request.body = WriteSecretRequestBody(hex);
  }
  package->mExchange = http_.Post(std::move(request));
  // Post gives the number, so the package can be filed only now. The map also keeps it alive until
  // Take or Forget removes it.
  exchanges_[package->mExchange] = package;
}

bool HttpRequestHandler::Take(double seconds) {
  while (auto reply = http_.Take(seconds)) {
    // Taken out before the callbacks run, so each exchange is reported once, and asked keeps the
    // package alive even if a callback calls Forget or posts again.
    auto asked = exchanges_.extract(reply->id);
    if (!asked) continue;  // by a player who has left
    const Package& package = asked.mapped();
    int code = Read(*package, *reply);
    code ? onFailed(package, code) : onSuccess(package);
    return true;
  }
  return false;
}

int HttpRequestHandler::Read(NetworkPackage& package, HttpReply& reply) {
  constexpr int kNotUnderstood = 400, kNoSession = 401;
  Logger::Debug("HttpRequestHandler asyncPostCallback pkg:", package.mUrl);
  // This comes on top of the failure: an answer with status 401 calls onForgotten and still ends
  // in onFailed.
  if (reply.status == kNoSession) onForgotten();
  if (reply.isStranger || (reply.status == kNotUnderstood && package.mUrl == NetworkCommand::kLogin))
    onStranger();
  auto fail = [&](int code, const std::string& why) {
    Logger::Debug("HttpRequestHandler asyncPostCallback pkg:", package.mUrl, why);
    return code;
  };
  if (reply.isNoHttp) return fail(kNoHttp, " response == null");
  if (!reply.status) return fail(kNoAnswer, " fail !");
  if (reply.status != 200) return fail(kBadStatus, Concat("response.StatusCode =", reply.status));
  if (!reply.isWhole) return fail(kBrokenBody, " content == null");
  // Comes after the check for 200, so a refused login leaves the headers of the session before
  // untouched.
  if (package.mUrl == NetworkCommand::kLogin) saveResponseHeaders(reply);
  const IStreamHandler* stream = params_.streamHandlerFactory->getHandler(package.mPipeLineConfig.streamType);
  // body refers to the package's own field, so deciphering below replaces the text there, and the
  // next stage finds it plain.
  std::string& body = package.mResponseData = stream->handle(std::move(reply.body));
  // Another login may have changed the key in force since.
  if (IsEnciphered(package) && !body.empty() && body != "[]")
    body = FileUtils::Decrypt(FromHex(body).value_or(""), package.mKey, Protocol::Current().iv).value_or("");
  package.mNumbers = reply.headers[Protocol::kNumbers];
  // A trial run that throws the messages away, so that an unreadable body counts as a failed
  // exchange. mDecryptHandler comes in only later, in HandleHofix.
  return ReadReplyBody(body, [](const std::string&) {}) ? 0 : kUnreadable;
}

void HttpRequestHandler::saveResponseHeaders(HttpReply& reply) {
  for (const std::string& name : params_.markHeaders) {
    auto found = reply.headers.find(name);
    if (found == reply.headers.end()) continue;
    Logger::Debug(sendHeaders_.contains(name)
                      ? "saveResponseHeaders: (key.Equals(sendKey))  set mSendHeaders  key="
                      : "saveResponseHeaders: (inList == false)  set mSendHeaders  key=",
                  name);
    sendHeaders_[name] = found->second;
  }
}

void HttpRequestHandler::Forget() {
  // Requests to the gate belong to no player and stay. For the others Take finds no entry when the
  // answer comes, and drops it without a callback.
  std::erase_if(exchanges_, [](auto& one) { return one.second->mUrl != NetworkCommand::kGate; });
  sendHeaders_.clear();
  cookies_.clear();
}

// ---- What an answer holds

void JsonListResponseHandler::HandleHofix(const Package& package, const OnMessage& onMessage,
                                          const OnFailure& onFailure) const {
  auto decipher = [&](std::string_view text) {
    return mDecryptHandler.handleDecryption(package->mPipeLineConfig.decryptType, text);
  };
  // Reports at most one failure, and possibly after some messages have gone out: if the third of
  // five cannot be read, two have been handed over by then.
  if (!ReadReplyBody(package->mResponseData, onMessage, decipher)) onFailure(package, kUnreadable);
}

void JsonListResponseHandler::handle(const Package& package) {
  auto take = [this](const std::string& text) {
    auto response = ReadResponse(text);
    if (!response) return;
    // Set before onSuccess, so listeners already find the time of this very message.
    HttpMsgRspdBase::LastServerTime = response->serverTime;
    Package own = std::make_shared<NetworkPackage>();
    own->mCommand = response->GetCMD();
    own->mResponse = response;
    onSuccess(own);
  };
  HandleHofix(package, take, onFailed);
}

void SeperateResponseDispatchHandler::handleSuccess(const std::shared_ptr<HttpMsgRspdBase>& response) {
  if (response) NetworkEvent::inst()->OnSuccess(response->GetCMD(), response);
}

void SeperateResponseDispatchHandler::handleFailed(int cmd) {
  Guarded("reply", [&] { NetworkEvent::inst()->OnFailed(cmd); });
  if (int reply = MsgType::ReplyTo(cmd)) Guarded("reply", [&] { NetworkEvent::inst()->OnFailed(reply); });
}

void NetworkErrorHandler::handle(int code, const std::string& errormsg) const {
  LogError("NetworkErrorHandler code:", code, ". errormsg = ", errormsg);
}

// ---- All of them

NetworkPipelineParams::NetworkPipelineParams(const std::map<int, bool>& scriptReplies,
                                             std::vector<std::string> markHeaders)
    : hotfixAccessDict(scriptReplies) {
  // The request handler holds this factory through its own parameters, so it outlives the
  // constructor. scriptReplies is kept as a reference only: the map has to live as long as these
  // parameters and their copies.
  auto streams = std::make_shared<StreamHandlerFactory>();
  streams->add(kStreamType::String, std::make_shared<StringStreamHandler>());
  streams->add(kStreamType::Binary, std::make_shared<BinaryStreamHandler>());
  requestHandlerFactory.add(kRequestHandlerType::Http,
                            std::make_shared<HttpRequestHandler>(RequestHandlerParams{
                                .streamHandlerFactory = streams, .markHeaders = std::move(markHeaders)}));
  responseHandlerFactory.add(kResponseHandlerType::Json, std::make_shared<JsonListResponseHandler>());
  // UnionResponseDispatchHandler is not added; getHandler gives null for a kind without a handler.
  // Copies of the parameters share the handlers, and with them the session.
  dispatchHandlerFactory.add(kResponseDispatchType::Seperate,
                             std::make_shared<SeperateResponseDispatchHandler>());
}

}  // namespace game
