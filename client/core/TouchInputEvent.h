#pragma once
#include "client/core/InputEventListener.h"
#include "client/core/Singleton.h"
#include "engine/base/Signal.h"
#include "engine/input/Touches.h"

namespace game {

// Brings a single finger to the touchable objects of the world.
class TouchInputEvent : public SingletonMono<TouchInputEvent> {
  SCRIPTED
 public:
  // Any finger that comes down or goes up, also over windows.
  static inline Signal<Vec2> onPress, onRelease;

  void Update() override;

 private:
  virtual void Begin(Vec2 position);
  virtual void Move(Vec2 position);
  virtual void End(Vec2 position);
  virtual void Click(Vec2 position);
  virtual void LetGo(Vec2 position);

  bool touchDown = false;  // the press began in the world
  bool isDrag = false;
  Vec2 lastTouchPosition;
  Ref<InputEventListener> currHitObject;  // took the press
};

}  // namespace game
