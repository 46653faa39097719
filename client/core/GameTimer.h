#pragma once
#include "client/core/LoopEventcomp.h"
#include "client/core/Singleton.h"

namespace game {

// What advances a timer.
enum class GameTimerType {
  none = 1,          // the frames in which it is visited
  byServerTime = 2,  // the server's clock, in whole seconds
  max = 3,           // nothing
};

// The client's timers and the server's clock.
class GameTimer : public SingletonMono<GameTimer> {
  SCRIPTED
 public:
  struct Timer {
    int id = 0;
    bool isActive = true;
    float rate = 0;  // seconds; 0 makes it count frames
    int ticks = 0;   // how often it fires; 0 is for ever
    int ticksElapsed = 0;
    float last = 0;  // what has passed of the current period
    std::function<void()> callBack;
    int frameCount = -1;  // frames that it lets pass between two firings
    GameTimerType tickType = GameTimerType::none;
    double startTime = 0;
    Ref<Object> owner;  // the timer ends with it
  };

  // Fires every `rate` seconds, `ticks` times or (0) for ever. Returns the id that removes it, from 1 on.
  virtual int AddTimer(float rate, int ticks, std::function<void()> callBack,
                       GameTimerType tickType = GameTimerType::none);
  virtual int AddTimer(float rate, std::function<void()> callBack) {
    return AddTimer(rate, 0, std::move(callBack));
  }
  // The same, but it ends with its owner.
  NOT_REFLECTED virtual int AddTimer(Object* owner, float rate, int ticks, std::function<void()> callBack,
                                     GameTimerType tickType = GameTimerType::none);
  // Lets `frame` frames pass between two firings: 0 fires in each frame.
  virtual int AddTimerFrame(int frame, int ticks, std::function<void()> callBack);
  // Null when it has ended.
  virtual std::shared_ptr<Timer> GetTimer(int id);
  virtual void RemoveTimer(int id);
  virtual void RemoveTimer(const std::shared_ptr<Timer>& timer) { RemoveTimer(timer ? timer->id : 0); }
  virtual void clearAll() { timers.clear(); }

  virtual void setServerTime(double seconds);
  // Seconds since 1970 on the server's clock, whole ones; on the device's until the server has answered.
  virtual double serverNow();

  // Calls back every `distance` seconds while the node is active. A second call for the same node starts
  // anew.
  virtual LoopEventcomp* AddLoopTimerComp(Node* target, float distance, std::function<void()> callback,
                                          int loop = -1);
  virtual void removeLoopTimer(LoopEventcomp* comp);

  void Update() override;

 private:
  virtual int Add(Timer timer);
  virtual void Tick(const std::shared_ptr<Timer>& timer);

  // Timers on frame time that one frame visits at most; the others follow in the next one.
  static constexpr int maxeruptCount = 100;

  std::vector<std::shared_ptr<Timer>> timers;
  int idCounter = 0;
  size_t currTickIndex = 0;
  double offsetItem = 0;  // the device's clock minus the server's
};

// In whole seconds. Wide enough for the difference to whatever a server says.
inline int64_t ServerNow() { return int64_t(GameTimer::inst()->serverNow()); }

}  // namespace game
