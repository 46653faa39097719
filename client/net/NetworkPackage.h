#pragma once
#include "client/core/Containers.h"
#include "client/net/MessageBody.h"

namespace game {

// Which handler a package takes at each stage of its way; see PackageHandlers.h.
enum class kEncryptType { None, Des, Base64 };
enum class kRequestHandlerType { Http };
enum class kStreamType { String, Binary };
enum class kResponseHandlerType { Json, Binary };
enum class kResponseDispatchType { Union, Seperate };
enum class kPipelineType { Default };

struct PackagePipelineConfig {
  kEncryptType encryptType = kEncryptType::None;
  kRequestHandlerType requestHandlerType = kRequestHandlerType::Http;
  kStreamType streamType = kStreamType::String;
  kResponseHandlerType responseHandlerType = kResponseHandlerType::Json;
  kEncryptType decryptType = kEncryptType::Base64;

  static PackagePipelineConfig GetPipeline(kPipelineType) { return {}; }
};

// One message to the server, for as long as it is on its way.
struct NetworkPackage {
  static constexpr int MaxRetry = 3;
  // Where they come from.
  static ScalableObjectPool<NetworkPackage>& POOL();

  NetworkPackage() = default;
  void init(const HttpMsgRqstBase& request);
  bool canRetry() const { return mRetryCount < (mHotfix ? 1 : MaxRetry); }

  int mCommand = 0;
  uint64_t mOrder = 0;  // its place among all that were sent
  std::string mUrl;     // the path that takes it
  SECRET std::string mBody;
  SECRET std::string mKey;  // that the last attempt was enciphered with
  int mTimestamp = HttpMsgRspdBase::LastServerTime;
  int mRetryCount = 0;               // failed attempts
  double mNextTry = 0;               // not before that time; see Clock::RealNow
  int mStatusCode = 0;               // why the last one failed, 0 for a reply
  SECRET std::string mResponseData;  // deciphered
  std::shared_ptr<HttpMsgRspdBase> mResponse;
  uint32_t mExchange = 0;  // the last attempt's number
  int64_t mKnown = 0;      // goes along: up to which change the game knows its player
  std::string mNumbers;    // came with the reply; see AnswerNumbers
  bool mHotfix = false;    // written by scripts: it is tried only once
  PackagePipelineConfig mPipeLineConfig;
  bool mIsAwaited = false;  // somebody waits for it; see SendOnce

  // ---- For scripts
  std::string getUrl() const { return mUrl; }
  int getCmd() const { return mCommand; }
  int getStatusCode() const { return mStatusCode; }
  int getTimestamp() const { return mTimestamp; }
  bool isHotfix() const { return mHotfix; }
};

// ---- Messages in the scripts' own words

struct HotfixNetworkRequest {
  int mCmd = 0;
  std::string mBody;  // its JSON text

  int GetCMD() const { return mCmd; }
  std::string Encode() const { return mBody; }
};

struct HotfixNetworkPackage : NetworkPackage {
  HotfixNetworkPackage() { mHotfix = true; }
  void init(int cmd, const HotfixNetworkRequest& request);
};

struct HotfixNetworkResponse {
  int mCmd = 0;
  std::string mContent;

  int GetCMD() const { return mCmd; }
  std::string GetContent() const { return mContent; }
  bool Decode(const std::string&) { return true; }
};

// The paths of the host; each command goes to one.
struct NetworkCommand {
  static constexpr std::string_view kGate = "game/gate", kLogin = "game/login", kCounter = "game/counter",
                                    kTest = "game/test", kInfo = "game/info";
  static std::string_view GetUrl(int cmd);
  static void hotfixProcess() {}  // for scripts
};

}  // namespace game
