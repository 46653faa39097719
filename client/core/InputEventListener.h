#pragma once
#include "client/Client.h"
#include "engine/base/Signal.h"
#include "engine/scene/Node.h"

namespace game {

// Makes an object of the world touchable; its node also has a Collider. Positions are screen pixels.
class InputEventListener : public Component {
  SCRIPTED
 public:
  std::function<void(Vec2 position)> OnClick, MouseDown, MouseUp;
  std::function<void(Vec2 from, Vec2 to)> MouseDrag;
  // After OnClick, which is the thing's own.
  Signal<> clicked;

  // False leaves the press to what lies behind.
  virtual bool TOnMouseDown(Vec2 position) { return Tell(MouseDown, position); }
  virtual bool TOnDray(Vec2 from, Vec2 to) { return Tell(MouseDrag, from, to); }
  virtual bool TOnClick(Vec2 position) { return Tell(OnClick, position); }
  // After every press, wherever the finger is by then.
  virtual bool TOnMouseUp(Vec2 position) { return Tell(MouseUp, position); }

  // Fingers find it from now on, or no longer.
  void OnEnable() override;
  void OnDisable() override;

 private:
  template <class Call, class... Args>
  static bool Tell(const Call& call, const Args&... args) {
    if (call) call(args...);
    return true;
  }
};

}  // namespace game
