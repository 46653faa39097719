/*
 * Keeps a list of timers and calls back those whose period has passed, by frame time, the server's
 * clock or counted frames. New timers enter through Add; Update walks the list, lets Tick advance
 * them and then erases those marked inactive. The offset stored by setServerTime feeds serverNow,
 * from which server-time timers measure.
 */
#include "client/core/GameTimer.h"

#include "engine/base/Clock.h"

namespace game {

int GameTimer::Add(Timer timer) {
  timer.id = ++idCounter;
  timer.rate = std::max(timer.rate, 0.0f);
  timer.ticks = std::max(timer.ticks, 0);
  timer.startTime = serverNow();
  timers.push_back(std::make_shared<Timer>(std::move(timer)));
  return idCounter;
}

int GameTimer::AddTimer(float rate, int ticks, std::function<void()> callBack, GameTimerType tickType) {
  return Add({.rate = rate, .ticks = ticks, .callBack = std::move(callBack), .tickType = tickType});
}

int GameTimer::AddTimer(Object* owner, float rate, int ticks, std::function<void()> callBack,
                        GameTimerType tickType) {
  int id = AddTimer(rate, ticks, std::move(callBack), tickType);
  if (auto timer = GetTimer(id)) timer->owner = owner;
  return id;
}

int GameTimer::AddTimerFrame(int frame, int ticks, std::function<void()> callBack) {
  return Add({.ticks = ticks, .callBack = std::move(callBack), .frameCount = frame});
}

std::shared_ptr<GameTimer::Timer> GameTimer::GetTimer(int id) {
  auto found = std::find_if(timers.begin(), timers.end(), [id](auto& timer) { return timer->id == id; });
  return found == timers.end() ? nullptr : *found;
}

void GameTimer::RemoveTimer(int id) {
  // Only marks it, so the list does not shift under Update when a callback removes timers; the
  // erase follows after the loop.
  if (auto timer = GetTimer(id)) timer->isActive = false;
}

// With the device at 1000 and the server at 990 the offset is 10, so at 1005 serverNow gives 995.
void GameTimer::setServerTime(double seconds) { offsetItem = double(Clock::WallSeconds()) - seconds; }

double GameTimer::serverNow() { return double(Clock::WallSeconds()) - offsetItem; }

LoopEventcomp* GameTimer::AddLoopTimerComp(Node* target, float distance, std::function<void()> callback,
                                           int loop) {
  if (!target) return nullptr;
  auto* comp = target->GetOrAdd<LoopEventcomp>();
  comp->distance = distance;
  comp->_event = std::move(callback);
  comp->loop = loop;
  comp->_time = 0;
  comp->_loopcount = 0;
  comp->SetEnabled(true);
  return comp;
}

void GameTimer::removeLoopTimer(LoopEventcomp* comp) {
  if (comp) comp->Destroy();
}

void GameTimer::Update() {
  int visits = 0;
  // Callbacks may add timers, which are visited too, or clear them all.
  while (currTickIndex < timers.size() && visits < maxeruptCount) {
    // The copied pointer keeps the timer alive when its callback clears the list.
    auto timer = timers[currTickIndex++];
    Tick(timer);
    // With 250 lasting timers of this type, three frames visit 100, 100 and 50, then the index
    // returns to 0.
    if (timer->tickType == GameTimerType::none) ++visits;
  }
  std::erase_if(timers, [](auto& timer) { return !timer->isActive; });
  if (currTickIndex >= timers.size()) currTickIndex = 0;
}

void GameTimer::Tick(const std::shared_ptr<Timer>& timer) {
  Timer& t = *timer;
  if (t.owner.WasSet() && !t.owner) t.isActive = false;
  if (!t.isActive) return;

  if (t.rate > 0) {
    if (t.tickType == GameTimerType::byServerTime) t.last = float(serverNow() - t.startTime);
    if (t.tickType == GameTimerType::none) t.last += Clock::Delta();
    if (t.last < t.rate) return;
    t.startTime = serverNow();
    ++t.ticksElapsed;
    if (t.ticks > 0 && t.ticksElapsed >= t.ticks) t.isActive = false;
  } else {
    // With frameCount 2, last passes 1 and 2 without firing and fires at 3; the default -1 fires
    // at each visit.
    if (++t.last <= t.frameCount) return;
    ++t.ticksElapsed;
    // With ticks 3 the fourth period ends it without a call, whereas a timer with a rate is marked
    // before its third and last call.
    if (t.ticks > 0 && t.ticksElapsed > t.ticks) t.isActive = false;
    if (!t.isActive) return;
  }
  t.last = 0;
  try {
    t.callBack();
  } catch (const std::exception& e) {
    LogError("计时器调用异常：", e.what(), "(查找问题参考，bug请忽略)");
    t.isActive = false;
  }
}

}  // namespace game
