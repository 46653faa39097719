/*
 * Holds the roots of the node tree and drives a frame in a fixed order. Components enter and leave
 * the per-frame lists through Watch, and nodes report changes of shape by raising a version that
 * NumberTree compares. Ended objects pass through two lists: ending holds those whose hooks are
 * still to run, buried those whose memory is freed at the end of the frame. All of it belongs to
 * the main thread except Post, which takes a lock.
 */
#include "engine/scene/World.h"

#include <mutex>

#include "engine/base/Clock.h"

namespace engine {

void StepRoutines();
void ClearRoutines();
void StepTweens();
void ClearTweens();

namespace {

// Components that act at one moment of the frame, in the order in which they began to run.
class HookList {
 public:
  HookList(Hook hook, void (Component::*call)()) : hook_(hook), call_(call) {}

  Hook Moment() const { return hook_; }
  // Turns only grow, so the entries stay sorted, as the binary search in Remove needs.
  void Add(Component* component, uint32_t turn) { entries_.push_back({turn, component}); }
  void Remove(uint32_t turn) {
    auto found = std::ranges::lower_bound(entries_, turn, {}, &Entry::turn);
    if (found == entries_.end() || found->turn != turn || !found->component) return;
    // Leaves a hole instead of erasing, because Call may be in the middle of the list; it closes
    // the holes after its loop.
    found->component = nullptr;
    ++holes_;
  }
  void Call() {
    // One that begins to run meanwhile has its first turn in the next frame.
    for (size_t i = 0, count = entries_.size(); i < count; ++i)
      if (Component* component = entries_[i].component)
        Guarded(component->GetNode()->Name(), [&] { (component->*call_)(); });
    if (holes_ == 0) return;
    std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
    holes_ = 0;
  }

 private:
  struct Entry {
    uint32_t turn;
    Component* component;
  };
  Hook hook_;
  void (Component::*call_)();
  std::vector<Entry> entries_;
  size_t holes_ = 0;
};

struct State {
  std::vector<Node*> roots;
  Node* scene = nullptr;
  Node* kept = nullptr;
  HookList updates{kUpdate, &Component::Update};
  HookList lateUpdates{kLateUpdate, &Component::LateUpdate};
  HookList fixedUpdates{kFixedUpdate, &Component::FixedUpdate};
  uint32_t lastTurn = 0;
  std::vector<Ref<Component>> starting;
  std::vector<Ref<Object>> ending;
  std::vector<Object*> buried;
  double fixedRest = 0;
  uint32_t treeVersion = 1, numberedVersion = 0;
  Signal<> afterUpdate, beforeDraw;
  std::mutex postMutex;
  std::vector<std::function<void()>> posted;
};

State& TheWorld() {
  static State* state = new State;  // lives until the process ends: threads may still post
  return *state;
}

constexpr double kFixedStep = 0.02;
// Bounds the catching up after a slow frame to 10 * 0.02 = 0.2 seconds.
constexpr int kMostFixedSteps = 10;

void FreeBuried() {
  // Taken out first: a destructor that buries something more adds to the fresh list, not to the
  // one being walked.
  auto buried = std::move(TheWorld().buried);
  TheWorld().buried.clear();
  for (Object* object : buried) delete object;
}

}  // namespace

void World::Frame(double seconds) {
  State& world = TheWorld();
  Clock::Step(seconds);

  std::vector<std::function<void()>> posted;
  {
    // The lock covers just the swap. Posted code runs without it and may post again, which then
    // waits for the next frame.
    std::lock_guard lock(world.postMutex);
    posted.swap(world.posted);
  }
  for (auto& code : posted) Guarded("answer", code);

  // Goes by index with the size read anew, so components that begin to run during a Start are
  // started in this same frame.
  for (size_t i = 0; i < world.starting.size(); ++i) {
    Component* component = world.starting[i];
    // A component switched off and on before its first Start is listed twice; started_ stops the
    // second call. One that is off now is dropped and listed again by Watch.
    if (!component || !component->running_ || component->started_) continue;
    component->started_ = true;
    Guarded(component->GetNode()->Name(), [&] { component->Start(); });
  }
  world.starting.clear();

  world.fixedRest += Clock::Delta();
  // With 0.005 left over and a frame of 0.05 there are two steps, and 0.015 remains. A frame of a
  // whole second takes ten steps and leaves 0.8.
  for (int i = 0; i < kMostFixedSteps && world.fixedRest >= kFixedStep; ++i, world.fixedRest -= kFixedStep)
    world.fixedUpdates.Call();
  // Drops the backlog beyond one step, so one long frame does not burden the following ones.
  world.fixedRest = std::min(world.fixedRest, kFixedStep);

  world.updates.Call();
  StepTweens();
  world.afterUpdate.Fire();
  StepRoutines();
  world.lateUpdates.Call();
  world.beforeDraw.Fire();

  // Hooks may queue more while this runs; those end in the same pass. An object that went with its
  // parent has left a null reference, which both casts let through as null.
  for (size_t i = 0; i < world.ending.size(); ++i) {
    Object* object = world.ending[i];
    if (auto* node = dynamic_cast<Node*>(object)) node->DestroyNow();
    if (auto* component = dynamic_cast<Component*>(object)) component->DestroyNow();
  }
  world.ending.clear();
  // After the last hook, so pointers to ended objects that are still held within the frame do not
  // dangle before this.
  FreeBuried();
}

Node* World::SceneRoot() {
  State& world = TheWorld();
  if (!world.scene) world.scene = AddRoot("scene");
  return world.scene;
}

Node* World::KeptRoot() {
  State& world = TheWorld();
  if (!world.kept) world.kept = AddRoot("kept");
  return world.kept;
}

Node* World::AddRoot(std::string name) {
  Node* root = new Node(std::move(name));
  // Set by hand, because RefreshActive would find a node without a parent inactive.
  root->isRoot_ = root->active_ = true;
  TheWorld().roots.push_back(root);
  ShapeChanged();
  return root;
}

void World::SetSceneRoot(Node* root) { TheWorld().scene = root; }

void World::RemoveRoot(Node* root) {
  State& world = TheWorld();
  if (std::erase(world.roots, root) == 0) return;
  // A copy, since DestroyNow takes the child out of the original list.
  auto children = root->children_;
  for (Node* child : children) child->DestroyNow();
  // Forgotten here, so the next SceneRoot makes a new root.
  if (world.scene == root) world.scene = nullptr;
  if (world.kept == root) world.kept = nullptr;
  // DestroyNow turns roots away, so the root itself is ended and buried directly.
  root->EndLife();
  Bury(root);
}

std::span<Node* const> World::Roots() { return TheWorld().roots; }

void World::Post(std::function<void()> code) {
  std::lock_guard lock(TheWorld().postMutex);
  TheWorld().posted.push_back(std::move(code));
}

Signal<>& World::AfterUpdate() { return TheWorld().afterUpdate; }
Signal<>& World::BeforeDraw() { return TheWorld().beforeDraw; }
uint32_t World::TreeVersion() { return TheWorld().treeVersion; }

// Looks at the roots anew each round, since hooks that run meanwhile may create another one
// through SceneRoot.
void World::Clear() {
  while (!TheWorld().roots.empty()) RemoveRoot(TheWorld().roots.back());
  ClearRoutines();
  ClearTweens();
  FreeBuried();
  TheWorld().starting.clear();
  TheWorld().ending.clear();
}

void World::Watch(Component* component, bool running) {
  State& world = TheWorld();
  if (running) {
    // A new number for each start of running puts the component at the end of the order. Remove
    // later finds the entry by it, so it must stay unchanged while the component runs.
    component->turn_ = ++world.lastTurn;
    if (component->hooks_ & kStart && !component->started_) world.starting.push_back(component);
  }
  for (HookList* list : {&world.updates, &world.lateUpdates, &world.fixedUpdates}) {
    if (!(component->hooks_ & list->Moment())) continue;
    if (running)
      list->Add(component, component->turn_);
    else
      list->Remove(component->turn_);
  }
}

void World::Bury(Object* object) { TheWorld().buried.push_back(object); }
void World::DestroyAtEnd(Object* object) { TheWorld().ending.push_back(object); }
void World::ShapeChanged() { ++TheWorld().treeVersion; }

void World::NumberTree() {
  State& world = TheWorld();
  // The versions start at 1 and 0, so the first call does number the tree; later calls cost
  // nothing until the shape changes.
  if (world.numberedVersion == world.treeVersion) return;
  world.numberedVersion = world.treeVersion;
  uint32_t next = 0;
  for (Node* root : world.roots)
    root->Walk([&](const Node& node) {
      // Counts on across the roots. An inactive node still gets a number, but the walk stops there
      // and those below keep their old ones.
      node.treeOrder_ = next++;
      return node.active_;
    });
}

}  // namespace engine
