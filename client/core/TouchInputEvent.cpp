/*
 * Turns the touches of one finger into presses, drags and clicks on colliders in the world.
 * Listeners register under their node's id while enabled; a press picks the nearest one that
 * accepts it, and that one gets the drags, the click and the release that follow. Update drives
 * Begin, Move and End by the touch's phase, and LetGo ends a press in whatever way it came to its
 * end. A press that starts on a widget or counts as stray reaches no listener.
 */
#include "client/core/TouchInputEvent.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/core/HotfixBridge.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/ui/DragDistance.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/StrayTap.h"

namespace game {

// The nearest first.
static std::vector<Collider*> CollidersAt(Vec2 position) {
  // Without a main camera nothing is hit.
  Camera* camera = Camera::Main();
  return camera ? Collider::At(camera->ToWorld(position).xy()) : std::vector<Collider*>();
}

void InputEventListener::OnEnable() {
  if (auto* touches = TouchInputEvent::inst()) touches->AddListenerToEventList(GetNode()->Id(), this);
}

void InputEventListener::OnDisable() {
  if (auto* touches = TouchInputEvent::inst()) touches->RemoveListener(GetNode()->Id());
}

InputEventListener* TouchInputEvent::GetListenerByInstanceId(uint32_t instanceId) {
  auto found = listenerList.find(instanceId);
  return found == listenerList.end() ? nullptr : found->second.Get();
}

InputEventListener* TouchInputEvent::ListenerOf(Collider* collider) {
  return GetListenerByInstanceId(collider->GetNode()->Id());
}

void TouchInputEvent::Update() {
  switch (gameFacts.state()) {
    case kGameState::Splash:
    case kGameState::Preload:
    case kGameState::Login:
    case kGameState::Update:
      return;
    default:
      break;
  }
  // Two fingers zoom: the one that stays longer must not click or drag afterwards.
  if (Touches::Now().size() > 1) touchDown = false;
  // Also runs whenever no finger is down, which is harmless: with no current listener, LetGo just
  // clears the flags.
  if (Touches::Now().empty()) LetGo(lastTouchPosition);  // both went up at once
  if (Touches::Now().size() != 1) return;
  const Touch touch = Touches::Now()[0];
  if (touch.phase == TouchPhase::kBegan) Begin(touch.position);
  if (touch.phase == TouchPhase::kMoved) Move(touch.position);
  if (touch.phase == TouchPhase::kEnded) End(touch.position);
  if (touch.phase == TouchPhase::kCancelled) LetGo(touch.position);
}

void TouchInputEvent::Begin(Vec2 position) {
  LetGo(position);  // the last press may have no end that was seen
  lastTouchPosition = pressPlace = position;
  pressTime = Clock::RealNow();
  isStray = IsStray(Touches::Now()[0].finger);
  if (!isStray) {
    Trigger(GameEventType::MainlineTaskEvent::SETFINGTERACTIVE, false);
    Tell("HideFingerFromTouch");
  }
  onPress.Fire(position);
  // onPress has fired by now even for these presses, but touchDown stays false, which keeps Move
  // and Click from acting on them.
  if (isStray || Pointers::WidgetAt(position)) return;

  // Set even if no listener is found below, so that a tap on empty ground can still be reported by
  // Click.
  touchDown = true;
  for (Collider* collider : CollidersAt(position)) {
    const Node* node = collider->GetNode();
    // The mask shields what lies behind it: the press goes on without a listener.
    if (node->Layer() == kTopLayer && node->Name() == "IndoorMask") return;
    InputEventListener* listener = ListenerOf(collider);
    // A listener that declines lets the press through to the next collider behind it.
    if (!listener || !listener->TOnMouseDown(position)) continue;
    currHitObject = listener;
    return;
  }
}

void TouchInputEvent::Move(Vec2 position) {
  if (!touchDown || Pointers::WidgetAt(position)) return;
  auto colliders = CollidersAt(position);
  if (!colliders.empty() && TakesFinger(colliders[0]->GetNode())) return;
  // A finger that taps trembles.
  float way = (position - lastTouchPosition).Length();
  // lastTouchPosition stays put until the way is long enough, so small steps add up. Once a drag
  // has begun, anything over 1 counts.
  if (way <= (isDrag ? 1 : DragDistance())) return;
  isDrag = true;
  if (currHitObject) currHitObject->TOnDray(lastTouchPosition, position);
  lastTouchPosition = position;
}

void TouchInputEvent::End(Vec2 position) {
  // Must come before LetGo, which clears the listener and the flags that a click depends on.
  if (touchDown && !isDrag) Click(position);
  LetGo(position);
  onRelease.Fire(position);
}

void TouchInputEvent::Click(Vec2 position) {
  auto* events = EventController::inst();
  auto colliders = CollidersAt(position);
  if (colliders.empty()) return events->TriggerEvent(GameEventType::TOUCHEVENT_OnPointBlank);
  for (Collider* collider : colliders) {
    // The click counts only if the listener that took the press is still under the finger.
    if (!currHitObject || ListenerOf(collider) != currHitObject) continue;
    // Read before the handlers run, so that the event afterwards needs nothing from the collider.
    int layer = collider->GetNode()->Layer();
    Ref<InputEventListener> hit = currHitObject;
    hit->TOnClick(position);
    if (hit) hit->clicked.Fire();
    return events->TriggerEvent(GameEventType::TOUCHEVENT_OnPointClick, layer);
  }
}

void TouchInputEvent::LetGo(Vec2 position) {
  touchDown = isDrag = false;
  // The listener is taken out before it is told, so a nested LetGo cannot report the same release
  // twice.
  if (auto hit = std::exchange(currHitObject, nullptr)) hit->TOnMouseUp(position);
}

}  // namespace game
