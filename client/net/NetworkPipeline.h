#pragma once
#include "client/core/SceneParts.h"
#include "client/net/PackageHandlers.h"

namespace game {

// Finished packages, until their turn comes.
struct PackageQueueHandler {
  static constexpr int kRoom = 64;

  void pushReceivedQueue(const Package& item) { mReceiveQueue.enqueue(item); }
  Package popReceivedQueue() { return mReceiveQueue.dequeue(); }
  bool HasRoom() const { return mReceiveQueue.Count() < kRoom; }
  void Forget(bool (*isOver)(const NetworkPackage& package));

 private:
  LoopQueue<Package> mReceiveQueue{kRoom};
};

// The road of all messages: requests wait in a queue, and one leaves in a tenth of a second; of the replies one is
// taken in a frame, with all messages that it brings. A request that fails keeps its place in the queue and waits a
// little, so that it outlasts a short loss of the network; what depends on the order waits with it. Answers may overtake
// each other: AnswerNumbers tells how the game stays true.
class NetworkPipeline : public IMonoUpdater {
 public:
  static constexpr size_t kMostWaiting = 64;
  // The request whose answer is handed over now, until whoever waits for it knows; 0 at other times.
  static constexpr int kKnown = -1;
  static inline int Answered = 0;
  // The request that somebody waits for and sends now; 0 at other times.
  static inline int Awaited = 0;

  // The server knows no such login any more; or it is not the one that the protocol's file is from.
  std::function<void()> onForgotten = [] {}, onStranger = [] {};
  // A late answer may have brought back what is no longer true: any other one puts it right.
  std::function<void()> onLate = [] {};

  explicit NetworkPipeline(NetworkPipelineParams params);

  void handleSend(const Package& package);
  // The player leaves: what he has asked for is neither sent nor answered any more.
  void Forget();
  // Once a frame.
  void onUpdate() override;

 private:
  struct OnTheWay {
    Package package;
    double gameTime;
    std::chrono::steady_clock::time_point time;
  };

  bool MayLeave(const NetworkPackage& package) const;
  void processPackage(const Package& package);
  void Arrive(const Package& package, int code);
  void requestHandler_onSuccess(const Package& package);
  void requestHandler_onFailed(const Package& package, int code);
  void TryAgain(const Package& package);
  Package TakeFinished();
  Package TakeUnsent();
  double SecondsAhead() const;

  void handleHotfix(const Package& package);
  void HandleMessage(const Package& package, const std::string& text);
  void Report(const Package& package, int code, const std::string& why);
  // Tells also those who wait for the answer.
  void Fail(const Package& package, int code, const std::string& why);

  NetworkPipelineParams params_;
  HttpRequestHandler& http_;
  PackageQueueHandler finished_;
  std::deque<Package> waiting_, unsent_;
  // Nobody knows whether the server has done it: each with the number of the last exchange before it was given up.
  std::vector<std::pair<uint32_t, Package>> lost_;
  std::map<uint32_t, OnTheWay> onTheWay_;  // by the number of the exchange
  uint64_t sent_ = 0;
  uint32_t lastExchange_ = 0;
  double nextSend_ = 0;
  int64_t known_ = 0;  // up to which change the game knows its player
};

}  // namespace game
