#include "client/core/Moment.h"

#include "client/core/GameTimer.h"
#include "client/net/NetworkManager.h"
#include "engine/base/Clock.h"

namespace game {

void Moment::Set(double seconds) {
  Clear();
  constexpr double kYear = 365 * 86400;
  time_ = int(ServerNow() + int(std::clamp(seconds, -kYear, kYear)));
}

void Moment::Then(const std::function<void()>& ask) {
  constexpr float kLookSeconds = 0.2f;
  ask_ = ask;
  timer_ = GameTimer::inst()->AddTimer(this, kLookSeconds, 0, [this] { Look(); });
  if (Left() > 0) nextAsk_ = 0;
  Look();
}

// After a start of the game anew its number belongs to another timer.
void Moment::Clear() {
  auto timer = GameTimer::inst() ? GameTimer::inst()->GetTimer(timer_) : nullptr;
  if (timer && timer->owner == this) GameTimer::inst()->RemoveTimer(timer_);
  time_ = timer_ = 0;
}

int Moment::Left() const { return time_ ? int(std::max<int64_t>(0, time_ - ServerNow())) : 0; }

// While there is no server, it is asked as soon as it is back.
void Moment::Look() {
  constexpr double kSecondsToAskAgain = 5;
  if (Left() > 0 || Clock::RealNow() < nextAsk_ || !NetworkManager::inst()->isOnline) return;
  nextAsk_ = Clock::RealNow() + kSecondsToAskAgain;
  auto ask = ask_;  // it may set the moment anew
  ask();
}

}  // namespace game
