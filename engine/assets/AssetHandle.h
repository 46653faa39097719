#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <typeinfo>

#include "engine/base/Signal.h"
#include "engine/scene/Routine.h"

namespace engine {

// Something that is being loaded, and what came of it. Copies mean the same load.
//   AssetHandle clip = Assets::Load<AudioClip>("shop");
//   clip.WhenDone(this, [](const AssetHandle& clip) { Play(clip.Get<AudioClip>()); });
class AssetHandle {
 public:
  // Belongs to whoever does the work, on the main thread but for `fraction` and `isUnwanted`.
  struct Work {
    std::string error;
    const std::type_info* type = nullptr;
    std::shared_ptr<const void> result;
    bool isDone = false, isReleased = false;
    std::atomic<float> fraction = 0;
    std::atomic<bool> isUnwanted = false;
    Signal<> done;

    template <class T>
    void Succeed(std::shared_ptr<const T> value) {
      Succeed(typeid(T), std::move(value));
    }
    void Succeed(const std::type_info& of, std::shared_ptr<const void> value);
    void Fail(std::string why);

   private:
    void End();
  };

  AssetHandle() = default;
  explicit AssetHandle(std::shared_ptr<Work> work) : work_(std::move(work)) {}

  // Until it is released.
  bool IsValid() const { return work_ && !work_->isReleased; }
  bool IsDone() const { return IsValid() && work_->isDone; }
  bool Succeeded() const { return IsDone() && work_->result; }
  // Null until it is there, and when it is of another type.
  template <class T>
  std::shared_ptr<const T> Get() const {
    return Succeeded() && *work_->type == typeid(T) ? std::static_pointer_cast<const T>(work_->result)
                                                    : nullptr;
  }
  // Why it failed.
  std::string Error() const { return IsValid() ? work_->error : ""; }
  // 0 to 1.
  float Fraction() const { return IsDone() ? 1 : IsValid() ? float(work_->fraction) : 0; }
  // For all copies; what is still under way ends.
  void Release();

  // Calls back on the main thread in a later frame, whatever came of it; never after a release.
  void WhenDone(std::function<void(const AssetHandle&)> call) const;
  template <class Code>
  void WhenDone(Object* owner, Code call) const {
    WhenDone(Bind(owner, std::move(call)));
  }
  // co_await handle.Done(): also goes on when it was released.
  Until Done() const;

 private:
  std::shared_ptr<Work> work_;
};

}  // namespace engine
