#pragma once
#include "client/core/InputEventListener.h"
#include "client/core/Singleton.h"
#include "engine/base/Signal.h"
#include "engine/input/Touches.h"
#include "engine/scene/Collider.h"

namespace game {

// Brings a single finger to the touchable objects of the world.
class TouchInputEvent : public SingletonMono<TouchInputEvent> {
  SCRIPTED
 public:
  // Any finger that comes down or goes up, also over windows.
  static inline Signal<Vec2> onPress, onRelease;
  // The last one that came down, and when.
  static inline Vec2 pressPlace;
  static inline double pressTime = -1e9;
  static inline bool isStray = false;  // see engine/ui/StrayTap.h: it leads nowhere, and away from nothing

  void Update() override;

  // ---- Who answers for a touched node, by its id: as a rule its own listener, which enters itself
  virtual void AddListenerToEventList(uint32_t instanceId, InputEventListener* listener) {
    listenerList[instanceId] = listener;
  }
  virtual void RemoveListener(uint32_t instanceId) { listenerList.erase(instanceId); }
  // Null when there is none.
  virtual InputEventListener* GetListenerByInstanceId(uint32_t instanceId);
  virtual void ClearListenerList() { listenerList.clear(); }

 private:
  virtual void Begin(Vec2 position);
  virtual void Move(Vec2 position);
  virtual void End(Vec2 position);
  virtual void Click(Vec2 position);
  virtual void LetGo(Vec2 position);

  virtual InputEventListener* ListenerOf(Collider* collider);

  std::map<uint32_t, Ref<InputEventListener>> listenerList;
  bool touchDown = false;  // the press began in the world
  bool isDrag = false;
  Vec2 lastTouchPosition;
  Ref<InputEventListener> currHitObject;  // took the press
};

}  // namespace game
