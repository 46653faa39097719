#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class Node;

// The moments at which a component can act; a bit for each that its class overrides.
enum Hook : uint16_t {
  kAwake = 1 << 0,
  kOnEnable = 1 << 1,
  kStart = 1 << 2,
  kUpdate = 1 << 3,
  kLateUpdate = 1 << 4,
  kFixedUpdate = 1 << 5,
  kOnDisable = 1 << 6,
  kOnDestroy = 1 << 7,
  kOnChildrenChanged = 1 << 8,
  kOnBoxChanged = 1 << 9,
};

// What gives a node its looks and behaviour. Overridden hooks are public; only those are ever called.
class Component : public Object {
 public:
  Component() = default;
  // Copies settings, not the place in the tree.
  Component(const Component& o) : Object(o), enabled_(o.enabled_) {}
  Component& operator=(const Component& o) {
    enabled_ = o.enabled_;
    return *this;
  }

  Node* GetNode() const { return node_; }
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled on a node that is active with all its parents.
  bool IsRunning() const { return running_; }
  // At the end of the frame; the node stays.
  void Destroy();
  void DestroyNow();

  // Runs the routine now until it first waits; it ends with this component.
  RoutineId Run(Routine routine) { return StartRoutine(this, std::move(routine)); }

  // Once, when the node is active for the first time; then OnEnable each time it becomes so.
  virtual void Awake() {}
  virtual void OnEnable() {}
  // Before the first Update.
  virtual void Start() {}
  virtual void Update() {}
  // After the Updates of all components.
  virtual void LateUpdate() {}
  // In steps of 0.02 seconds of game time.
  virtual void FixedUpdate() {}
  virtual void OnDisable() {}
  // Only for components that were awake.
  virtual void OnDestroy() {}
  // A child came, went, moved among its siblings or changed its activity.
  virtual void OnChildrenChanged() {}
  // The node's box may have another size.
  virtual void OnBoxChanged() {}
  // After copying: exchanges references that the type description does not list. `map` gives the copy of an
  // object of the template, or the object itself when it lies outside.
  virtual void OnCopied(const std::function<Object*(Object*)>& map) { (void)map; }

 private:
  friend class Node;
  friend class World;
  void Refresh();

  Node* node_ = nullptr;
  uint32_t turn_ = 0;
  uint16_t hooks_ = 0;
  bool enabled_ = true, awake_ = false, running_ = false, started_ = false, doomed_ = false, dying_ = false;
};

// The hooks that T or one of its bases overrides.
template <class T>
constexpr uint16_t HooksOf() {
  auto bit = []<class M>(M, Hook hook) -> uint16_t {
    return std::is_same_v<M, void (Component::*)()> ? 0 : hook;
  };
  return bit(&T::Awake, kAwake) | bit(&T::OnEnable, kOnEnable) | bit(&T::Start, kStart) |
         bit(&T::Update, kUpdate) | bit(&T::LateUpdate, kLateUpdate) | bit(&T::FixedUpdate, kFixedUpdate) |
         bit(&T::OnDisable, kOnDisable) | bit(&T::OnDestroy, kOnDestroy) |
         bit(&T::OnChildrenChanged, kOnChildrenChanged) | bit(&T::OnBoxChanged, kOnBoxChanged);
}

}  // namespace engine
