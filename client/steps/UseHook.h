#pragma once
#include "client/core/InputEventListener.h"
#include "engine/ui/Button.h"

namespace game {

// Calls once when the player uses a thing: a button, a toggle, something of the world. What that does by itself stays.
// The hook ends with this object.
class UseHook : public Object {
 public:
  // A cell that is no button itself has one below it.
  UseHook(Node* thing, const std::function<void()>& used);
  UseHook(const UseHook&) = delete;
  ~UseHook() override;

  // Whether there is anything to press.
  explicit operator bool() const { return bool(leave_); }
  // What takes the finger: null when it is gone.
  Node* Pressed() const { return pressed_; }

 private:
  template <class Source, class... Args>
  void Watch(Source* source, Signal<Args...> Source::*signal, const std::function<void()>& used);

  Ref<Node> pressed_;
  std::function<void()> leave_;
};

}  // namespace game
