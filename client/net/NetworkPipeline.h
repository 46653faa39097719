#pragma once
#include "client/net/NetworkPackage.h"
#include "engine/net/HttpClient.h"

namespace game {

// Why a request has no reply.
enum NetworkFailure {
  kNotSent = 1,
  kNoAnswer = 3,
  kBadStatus = 5,  // the host answered with something else than 200
  kBrokenBody = 7,
  kUnreadable = 8,
};

// The road of all messages: requests wait in a queue, and one leaves in a tenth of a second; of the replies one is
// taken in a frame, with all messages that it brings. A request that fails keeps its place in the queue and waits a
// little, so that it outlasts a short loss of the network; what depends on the order waits with it. Answers may overtake
// each other: AnswerNumbers tells how the game stays true.
class NetworkPipeline {
 public:
  static constexpr size_t kMostWaiting = 64;
  // Milliseconds after which a request without an answer has failed.
  static constexpr int kUsualTimeout = 20000;
  static inline int Default_Timeout = kUsualTimeout;
  // The request whose answer is handed over now, until whoever waits for it knows; 0 at other times.
  static constexpr int kKnown = -1;
  static inline int Answered = 0;

  // The server knows no such login any more; or it is not the one that the protocol's file is from.
  std::function<void()> onForgotten = [] {}, onStranger = [] {};
  // A late answer may have brought back what is no longer true: any other one puts it right.
  std::function<void()> onLate = [] {};

  // Which replies go to the scripts, by command: to them alone where it says true.
  explicit NetworkPipeline(const std::map<int, bool>& scriptReplies) : scriptReplies_(scriptReplies) {}

  void handleSend(const std::shared_ptr<NetworkPackage>& package);
  // The player leaves: what he has asked for is neither sent nor answered any more.
  void Forget();
  // Once a frame.
  void onUpdate();

 private:
  using Package = std::shared_ptr<NetworkPackage>;
  struct OnTheWay {
    Package package;
    double gameTime;
    std::chrono::steady_clock::time_point time;
  };

  bool MayLeave(const NetworkPackage& package) const;
  void Post(const Package& package);
  void TryAgain(const Package& package);
  Package TakeFinished();
  Package TakeUnsent();
  int TakeReply(NetworkPackage& package, HttpReply& reply);
  double SecondsAhead() const;

  void HandleReplies(const Package& package);
  void HandleMessage(const Package& package, const std::string& text);
  void Fail(const Package& package, int code, const std::string& why);

  const std::map<int, bool>& scriptReplies_;
  HttpClient http_;
  std::deque<Package> waiting_, unsent_;
  // Nobody knows whether the server has done it: each with the number of the last exchange before it was given up.
  std::vector<std::pair<uint32_t, Package>> lost_;
  std::map<uint32_t, OnTheWay> onTheWay_;  // by the number of the exchange
  uint64_t sent_ = 0;
  uint32_t lastExchange_ = 0;
  double nextSend_ = 0;
  std::string session_;  // names it to the server; comes with the login's reply
  int64_t known_ = 0;    // up to which change the game knows its player
};

}  // namespace game
