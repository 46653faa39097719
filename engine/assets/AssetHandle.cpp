/*
 * Passes the outcome of a load from its Work to every handle that shares it; after a release, a
 * late Succeed or Fail changes nothing.
 */
#include "engine/assets/AssetHandle.h"

#include "engine/scene/World.h"

namespace engine {

void AssetHandle::Work::Succeed(const std::type_info& of, std::shared_ptr<const void> value) {
  if (isReleased) return;
  type = &of;
  result = std::move(value);
  End();
}

void AssetHandle::Work::Fail(std::string why) {
  if (isReleased) return;
  error = std::move(why);
  End();
}

void AssetHandle::Work::End() {
  isDone = true;
  done.Fire();
  // Listeners from WhenDone hold a handle and thereby this Work; left here, they would keep each
  // other alive.
  done.Clear();
}

void AssetHandle::Release() {
  if (!work_) return;
  work_->isReleased = work_->isUnwanted = true;
  work_->result.reset();
  work_->done.Clear();
}

void AssetHandle::WhenDone(std::function<void(const AssetHandle&)> call) const {
  if (!IsValid()) return;
  std::function<void()> tell = [handle = *this, call = std::move(call)] {
    if (handle.IsValid()) call(handle);
  };
  // The signal fires only once, so a latecomer is posted instead.
  work_->isDone ? World::Post(std::move(tell)) : void(work_->done.Add(std::move(tell)));
}

Until AssetHandle::Done() const {
  auto isOver = [handle = *this] { return !handle.IsValid() || handle.IsDone(); };
  return Until(isOver);
}

}  // namespace engine
