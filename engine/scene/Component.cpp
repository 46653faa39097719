/*
 * Carries a component from waking to its end. Refresh compares what should run with `running_` and
 * calls the hooks for the difference, so calling it again without a change repeats none.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (node_) Refresh();
}

void Component::Refresh() {
  // Waking does not look at `enabled_`: a disabled component on an active node still gets Awake.
  if (node_->active_ && !awake_ && !dying_) {
    awake_ = true;
    if (hooks_ & kAwake) Guarded(node_->name_, [&] { Awake(); });
  }
  bool running = enabled_ && node_->active_ && !dying_;
  if (running == running_) return;
  // Set before the hooks, so that a SetEnabled call inside one compares with the new state.
  running_ = running;
  World::Watch(this, running);
  if (running && hooks_ & kOnEnable) Guarded(node_->name_, [&] { OnEnable(); });
  if (!running && hooks_ & kOnDisable) Guarded(node_->name_, [&] { OnDisable(); });
}

void Component::Destroy() {
  if (!node_ || doomed_) return;
  doomed_ = true;
  World::DestroyAtEnd(this);
}

void Component::DestroyNow() {
  if (!node_ || dying_) return;
  doomed_ = dying_ = true;
  // With `dying_` set this can only stop the component, so OnDisable comes before OnDestroy.
  Refresh();
  if (awake_ && hooks_ & kOnDestroy) Guarded(node_->name_, [&] { OnDestroy(); });
  std::erase(node_->components_, this);
  EndLife();
  World::Bury(this);
}

}  // namespace engine
