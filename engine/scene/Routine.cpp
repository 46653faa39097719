/*
 * Steps coroutines once a frame. Start puts a routine into a Task, points its promise at the
 * task's wait and current, and takes the first step at once. Awaiting another routine or an Until
 * changes those two through the promise, so Step can test one condition and resume the innermost
 * routine. Stopping just marks a task; StepAll removes it later.
 */
#include "engine/scene/Routine.h"

#include <memory>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {

Until Seconds(float seconds) {
  return Until([end = Clock::Now() + seconds] { return Clock::Now() >= end; });
}
Until RealSeconds(float seconds) {
  return Until([end = Clock::RealNow() + seconds] { return Clock::RealNow() >= end; });
}
Until Frames(int count) {
  // Called in frame 7, Frames(1) is ready from frame 8 on.
  return Until([end = Clock::Frame() + count] { return Clock::Frame() >= end; });
}

class Routines {
 public:
  static Routines& Get() {
    static Routines routines;
    return routines;
  }

  RoutineId Start(Object* owner, Routine routine) {
    if (!routine.handle_) return 0;
    // Held by pointer, so the addresses given to the promise stay valid when the vector grows.
    auto& task = *tasks_.emplace_back(std::make_unique<Task>(++lastId_, owner, std::move(routine)));
    auto& promise = task.routine.handle_.promise();
    promise.wait = &task.wait;
    promise.current = &task.current;
    task.current = task.routine.handle_;
    RoutineId id = task.id;
    Step(task);
    return id;
  }

  void StepAll() {
    // Routines started during this pass have had their first step in Start and wait for the next
    // one.
    size_t count = tasks_.size();
    for (size_t i = 0; i < count; ++i) {
      Task& task = *tasks_[i];
      if (!task.owner) task.over = true;
      if (!task.over) Step(task);
    }
    std::erase_if(tasks_, [](auto& task) { return task->over && !task->inside; });
  }

  bool Running(RoutineId id) const {
    for (auto& task : tasks_)
      if (task->id == id) return !task->over && task->owner;
    return false;
  }
  template <class Test>
  void Stop(Test test) {
    for (auto& task : tasks_)
      if (test(*task)) task->over = true;
  }
  void Clear() {
    // Moved out first, so destructors that start or stop routines do not meet a half-destroyed
    // list.
    auto all = std::move(tasks_);
    tasks_.clear();
  }

  struct Task {
    Task(RoutineId i, Object* o, Routine r) : id(i), owner(o), routine(std::move(r)) {}
    RoutineId id;
    Ref<Object> owner;
    Routine routine;
    Routine::Handle current;
    std::function<bool()> wait;
    bool over = false, inside = false;
  };

 private:
  void Step(Task& task) {
    if (task.inside) return;
    task.inside = true;
    Guarded("routine", [&] {
      if (task.wait && !task.wait()) return;
      // Cleared before resuming, since the resumed code may set its next condition.
      task.wait = nullptr;
      task.current.resume();
      // Asks the outermost routine, as current may be a nested one.
      if (!task.routine.handle_.done()) return;
      // Set before await_resume, which rethrows a stored exception; the task is over either way.
      task.over = true;
      task.routine.await_resume();
    });
    task.inside = false;
  }

  std::vector<std::unique_ptr<Task>> tasks_;
  RoutineId lastId_ = 0;
};

RoutineId StartRoutine(Object* owner, Routine routine) {
  return Routines::Get().Start(owner, std::move(routine));
}
bool IsRunning(RoutineId id) { return Routines::Get().Running(id); }
void StopRoutine(RoutineId id) {
  Routines::Get().Stop([&](auto& task) { return task.id == id; });
}
void StopRoutines(Object* owner) {
  Routines::Get().Stop([&](auto& task) { return task.owner == owner; });
}

void StepRoutines() { Routines::Get().StepAll(); }
void ClearRoutines() { Routines::Get().Clear(); }

}  // namespace engine
