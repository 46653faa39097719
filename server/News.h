#pragma once
#include "client/messages/HeartbeatMessages.h"

namespace server {

using namespace game;

class Turn;

// What heartbeats announce. A feature brings a flag of its own, which stands until the client has fetched the list that
// it speaks of:
//   const News kNews{&Response_Heartbeat::newMarketEvent, [](Turn& turn) { return LastDealOf(turn.Me()); }};
//   .. ShowBooths(..) { kNews.Fetched(turn); .. }
class News {
 public:
  using Flag = int Response_Heartbeat::*;
  // A number that is another one after each change that the player should see; 0 when there is nothing to be seen. All
  // players ask every few seconds: it has to be at hand.
  using Newest = int64_t (*)(Turn& turn);

  // `cursor`: where heartbeats name that number too.
  News(Flag flag, Newest newest, Flag cursor = nullptr);
  void Fetched(Turn& turn) const;
  static void Tell(Turn& turn, Response_Heartbeat& reply);

 private:
  static std::vector<const News*>& All();

  Flag flag_;
  Newest newest_;
  Flag cursor_;
  size_t place_;
};

}  // namespace server
