#pragma once
#include "client/net/MessageBody.h"

namespace game {

// One message to the server, for as long as it is on its way.
struct NetworkPackage {
  static constexpr int MaxRetry = 3;

  NetworkPackage() = default;
  explicit NetworkPackage(const HttpMsgRqstBase& request);
  // Written by scripts: it is tried only once.
  NetworkPackage(int cmd, const std::string& json);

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
  std::string mNumbers;              // that came with it; see AnswerNumbers
  bool mHotfix = false;
};

// The paths of the host; each command goes to one.
struct NetworkCommand {
  static constexpr std::string_view kGate = "game/gate", kLogin = "game/login", kCounter = "game/counter",
                                    kTest = "game/test", kInfo = "game/info";
  static std::string_view GetUrl(int cmd);
};

}  // namespace game
