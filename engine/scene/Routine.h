#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/base/Object.h"

namespace engine {

// Names a running routine; 0 names none.
using RoutineId = uint32_t;

// A function that runs across frames:
//   Routine Blink() { for (;;) { Show(); co_await Seconds(0.5f); Hide(); co_await Seconds(0.5f); } }
// Its arguments must be values, since it outlives the call.
class Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  struct promise_type {
    // What the innermost routine waits for; belongs to the outermost one.
    std::function<bool()>* wait = nullptr;
    Handle* current = nullptr;
    Handle caller;
    std::exception_ptr error;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
      struct Back {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle done) noexcept {
          Handle caller = done.promise().caller;
          if (!caller) return std::noop_coroutine();
          *done.promise().current = caller;
          return caller;
        }
        void await_resume() noexcept {}
      };
      return Back{};
    }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };

  Routine(Routine&& o) noexcept : handle_(std::exchange(o.handle_, nullptr)) {}
  Routine& operator=(Routine&& o) noexcept {
    std::swap(handle_, o.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // co_await Other(): goes on when that has ended; an exception in it comes out here.
  bool await_ready() const { return !handle_ || handle_.done(); }
  Handle await_suspend(Handle caller) {
    promise_type& mine = handle_.promise();
    mine.caller = caller;
    mine.wait = caller.promise().wait;
    mine.current = caller.promise().current;
    *mine.current = handle_;
    return handle_;
  }
  void await_resume() {
    if (handle_ && handle_.promise().error) std::rethrow_exception(handle_.promise().error);
  }

 private:
  friend class Routines;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

// co_await Until([&] { return ready; }): looks once a frame.
struct Until {
  std::function<bool()> ready;
  template <class Ready>
  explicit Until(Ready&& r) : ready(std::forward<Ready>(r)) {
    // g++ 12 destroys a lambda that is written within co_await twice.
    static_assert(std::is_lvalue_reference_v<Ready> || std::is_trivially_destructible_v<Ready>,
                  "Give this lambda a name first, or let it hold references only");
  }
  bool await_ready() const { return false; }
  void await_suspend(Routine::Handle handle) { *handle.promise().wait = std::move(ready); }
  void await_resume() const {}
};
// Game seconds, from the moment at which the wait begins.
Until Seconds(float seconds);
Until RealSeconds(float seconds);
Until Frames(int count);
inline Until NextFrame() { return Frames(1); }

// Runs the routine until it first waits; later steps come once a frame, after all Updates. It ends with its
// owner.
RoutineId StartRoutine(Object* owner, Routine routine);
bool IsRunning(RoutineId id);
void StopRoutine(RoutineId id);
void StopRoutines(Object* owner);

}  // namespace engine
