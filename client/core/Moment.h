#pragma once
#include <functional>

#include "client/Client.h"
#include "engine/base/Object.h"

namespace game {

// A moment on the server's clock, at which something is over. Whoever waits for it asks the server then, and every five
// seconds again, until an answer sets the moment anew or clears it:
//   stateEnd.Set(record.secondsLeft);
//   if (isResting()) stateEnd.Then([this] { Trigger(...); });
class Moment : public Object {
 public:
  Moment() = default;
  Moment(const Moment&) = delete;

  // In so many seconds. Nobody asks any more.
  void Set(double seconds);
  // At once when it is over already, but five seconds after the last time at the earliest.
  void Then(const std::function<void()>& ask);
  void Clear();

  // Whole seconds until then; 0 when it is over, or was never set.
  int Left() const;
  // On the server's clock; 0 when it was never set.
  int Time() const { return time_; }

 private:
  void Look();

  int time_ = 0, timer_ = 0;
  double nextAsk_ = 0;  // in real seconds of the game
  std::function<void()> ask_;
};

}  // namespace game
