/*
 * Supplies components that write their calls down as texts, so that a test can compare the order
 * of hooks and touches with a plain list. Witness objects share one static list, which has to be
 * emptied between tests, while a Thing writes to the list that its test provides.
 */
#pragma once
#include <stdexcept>

#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace fixture {

// Writes down when its hooks run.
class Witness : public engine::Component {
 public:
  static inline std::vector<std::string> calls;
  std::vector<engine::Ref<engine::Node>> friends;
  std::string note;
  bool throws = false;
  std::function<void()> onUpdate;

  void Awake() override { Tell("awake"); }
  void OnEnable() override { Tell("enable"); }
  void Start() override { Tell("start"); }
  void Update() override {
    // Logged first, so the text is there even if the update throws or destroys the node.
    Tell("update");
    if (onUpdate) onUpdate();
    if (throws) throw std::runtime_error("expected by the test");
  }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"); }

 private:
  void Tell(const std::string& what) { calls.push_back(what + " " + GetNode()->Name()); }
};

// Something in the world that fingers can touch.
struct Thing : engine::Component, engine::PointerHandler {
  // Has to be set before the first touch, because the handlers use it without a check.
  std::vector<std::string>* calls = nullptr;
  int Takes() const override { return engine::kPress | engine::kClick | engine::kDrag; }
  void OnClick(const engine::PointerEvent&) override { calls->push_back("thing"); }
  void OnDragBegin(const engine::PointerEvent&) override { calls->push_back("drag"); }
};

// The widgets of a small layout.
struct SignComp : engine::Holder {
  engine::Ref<engine::Text> title;
  std::vector<engine::Ref<engine::Image>> cells;
};

}  // namespace fixture
