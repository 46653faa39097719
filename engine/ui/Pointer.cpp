/*
 * Turns the touches of a frame into calls on PointerHandler components. Dispatch keeps a Finger in
 * gFingers for each touch from press to release, asks At what lies below it, and hands it to
 * Press, Move, Release and Hover. These pick their handlers with Find, which climbs from the
 * touched node through its parents, and call them with Tell, which leaves out those whose
 * component is gone. The drag target is chosen at the press, but may pass to a parent once the
 * direction is known.
 */
#include "engine/ui/Pointer.h"

#include <map>

#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Scope.h"
#include "engine/scene/Collider.h"
#include "engine/ui/DragDistance.h"
#include "engine/ui/StrayTap.h"
#include "engine/ui/Widget.h"

namespace engine {
namespace {

// A handler with the component that implements it, so that it reads as none once that is gone.
struct Target {
  Ref<Component> component;
  PointerHandler* handler = nullptr;
  PointerHandler* Get() const { return component ? handler : nullptr; }
};

struct Finger {
  PointerEvent event;
  // Who heard of the press: the topmost, and who takes the drag, should it become one.
  Target press, held;
  // Who gets the click if the finger goes up over it, who gets the drag, and who was last told
  // that the finger came in.
  Target click, drag, hover;
  bool isStray = false;
};
std::map<int, Finger> gFingers;
double gBlockedUntil = 0;
int gTap = 0, gTaps = 0;  // the one that is handled, and how many there were

// A handler that does not take this kind lets the search climb on: on a button in a list, kClick
// may find the button and kDrag the list. `kind` may join several bits; one that matches is
// enough.
Target Find(Node* node, PointerKind kind) {
  for (; node; node = node->Parent())
    for (Component* component : node->Components()) {
      if (!component->IsRunning()) continue;
      auto* handler = dynamic_cast<PointerHandler*>(component);
      if (handler && handler->Takes() & kind) return {component, handler};
    }
  return {};
}

template <class... Args>
void Tell(const Target& target, void (PointerHandler::*what)(const PointerEvent&, Args...),
          const PointerEvent& event, Args... args) {
  if (PointerHandler* handler = target.Get())
    Guarded(target.component->GetNode()->Name(), [&] { (handler->*what)(event, args...); });
}

// Compares handlers through Get, so a hovered component that has gone counts as none and hears no
// OnExit.
void Hover(Finger& finger, const Target& now) {
  if (now.Get() == finger.hover.Get()) return;
  Tell(finger.hover, &PointerHandler::OnExit, finger.event);
  finger.hover = now;
  Tell(now, &PointerHandler::OnEnter, finger.event);
}

// The statics are shared by all fingers. A tap in a window at 0 s, then one on the same spot at
// 0.2 s that meets the world, makes the second stray. A stray tap leaves the remembered one as it
// is, so a third at 0.5 s is measured from the first and counts again.
bool BeginsStray(const PointerEvent& event) {
  constexpr double kSeconds = 0.4;
  // Lies so far back that a press at time 0 gives 0.4, which is not below kSeconds and so no
  // second tap.
  static double time = -kSeconds;
  static Vec2 place;
  static uint32_t window = 0;  // of the last tap that was none; 0 is the world
  Canvas* canvas = event.over ? event.over->GetInParents<Canvas>() : nullptr;
  uint32_t now = canvas ? canvas->GetNode()->Id() : 0;
  double since = Clock::RealNow() - time;
  bool isSecond = since >= 0 && since < kSeconds && (event.position - place).Length() < 2 * DragDistance();
  bool isLeaving = canvas && !Scope::Of(canvas->GetNode()).interactable;
  if (isSecond && (now != window || isLeaving)) return true;
  // A mask: whoever taps again means what he has not reached yet.
  if (event.over && !Find(event.over, PointerKind(kPress | kClick | kDrag)).Get()) return false;
  time = Clock::RealNow();
  place = event.position;
  window = now;
  return false;
}

void Press(Finger& finger) {
  PointerEvent& event = finger.event;
  event.pressed = event.over;
  event.dragging = false;
  finger.isStray = BeginsStray(event);
  // Looked up before the return for strays, which may still drag.
  finger.drag = Find(event.pressed, kDrag);
  finger.press = finger.click = finger.held = {};
  if (finger.isStray) return;
  finger.press = Find(event.pressed, kPress);
  finger.click = Find(event.pressed, kClick);
  // A drag handler that also takes presses but is not the nearest one to do so. A list below a
  // pressed button hears of the finger this way and can stop its glide.
  bool both = finger.drag.Get() && finger.drag.component != finger.press.component &&
              finger.drag.handler->Takes() & kPress;
  if (both) finger.held = finger.drag;
  Tell(finger.press, &PointerHandler::OnPress, event);
  Tell(finger.held, &PointerHandler::OnPress, event);
}

void Move(Finger& finger) {
  PointerEvent& event = finger.event;
  // Measured from where the finger came down, so slow movement adds up. Once set, `dragging` stays
  // until the next press.
  if (!event.dragging && (event.position - event.start).Length() > DragDistance()) {
    event.dragging = true;
    // Offers the drag to the nearest handler first, then to those on the parents. With a way of
    // (3, 40), a row that scrolls only sideways refuses and the vertical list around it accepts.
    // If all refuse, finger.drag is still the nearest.
    for (Target target = finger.drag; target.Get();
         target = Find(target.component->GetNode()->Parent(), kDrag)) {
      if (!target.handler->TakesWay(event.position - event.start)) continue;
      finger.drag = target;
      break;
    }
    // A drag takes the press and the click away, except from the handler that takes them too.
    if (finger.drag.Get() && finger.drag.component != finger.click.component) finger.click = {};
    // The exchange empties finger.press before the call, so Release does not tell it a second
    // time.
    if (finger.drag.Get() && finger.drag.component != finger.press.component)
      Tell(std::exchange(finger.press, {}), &PointerHandler::OnRelease, event);
    Tell(finger.drag, &PointerHandler::OnDragBegin, event);
  }
  if (event.dragging) Tell(finger.drag, &PointerHandler::OnDrag, event);
}

// A cancelled touch still ends its press and its drag, so that no handler stays pressed, but it
// brings no drop, click or OnNothing.
void Release(Finger& finger, bool cancelled) {
  PointerEvent& event = finger.event;
  Tell(finger.press, &PointerHandler::OnRelease, event);
  Tell(finger.held, &PointerHandler::OnRelease, event);
  if (event.dragging) Tell(finger.drag, &PointerHandler::OnDragEnd, event);
  if (!cancelled) {
    // Looked up after the calls above, so a button that stopped running in one of them gets no
    // click.
    Target above = Find(event.over, kClick);
    // A drag with a target ends as a drop and not as a click. Where nothing takes drags, a finger
    // that wandered still clicks if it ends on the same handler.
    if (event.dragging && finger.drag.Get())
      Tell(Find(event.over, kDrop), &PointerHandler::OnDrop, event);
    else if (finger.click.Get() && above.Get() == finger.click.Get()) {
      gTap = ++gTaps;
      Tell(above, &PointerHandler::OnClick, event);
      gTap = 0;
    } else if (!event.pressed && !event.over && !event.dragging)
      Pointers::OnNothing().Fire(event);
  }
  Hover(finger, {});
}

}  // namespace

Signal<const PointerEvent&>& Pointers::OnNothing() {
  static Signal<const PointerEvent&> signal;
  return signal;
}

int Pointers::Tap() { return gTap; }

// False for a finger that is not in gFingers, which includes the calls made by Release, since
// Dispatch takes the entry out first.
bool IsStray(int finger) {
  auto found = gFingers.find(finger);
  return found != gFingers.end() && found->second.isStray;
}

PointerHandler* Pointers::HandlerFor(Node* node, PointerKind kind) { return Find(node, kind).Get(); }

void Pointers::Block(float seconds) { gBlockedUntil = Clock::RealNow() + seconds; }

Node* Pointers::WidgetAt(Vec2 screen) {
  Widget* top = nullptr;
  DrawPlace topPlace;
  auto above = [](const DrawPlace& a, const DrawPlace& b) {
    // The layer decides, then the order, then the smaller depth, then the place in the tree: layer
    // 5 with order 0 lies above layer 4 with order 9.
    return std::tuple(a.layer, a.order, -a.depth, a.tree) > std::tuple(b.layer, b.order, -b.depth, b.tree);
  };
  for (Renderer* renderer : ActiveRenderers()) {
    auto* widget = dynamic_cast<Widget*>(renderer);
    if (!widget || !widget->touchable) continue;
    const ScopeState& scope = Scope::Of(widget->GetNode());
    if (!scope.touchable) continue;
    DrawPlace place = widget->Place();
    // Stands before the hit test, so that only what would lie above the best so far is measured.
    if (top && !above(place, topPlace)) continue;
    auto point = ScreenToLocal(widget->GetNode(), screen);
    if (!point || !widget->Hit(*point)) continue;
    if (scope.mask && !scope.mask->IsVisibleAt(screen)) continue;
    top = widget;
    topPlace = place;
  }
  return top ? top->GetNode() : nullptr;
}

// A touchable widget covers the world even if it has no handler. A collider counts only with a
// press, click or drag handler at or above it; others let the finger through.
Node* Pointers::At(Vec2 screen) {
  if (Node* widget = WidgetAt(screen)) return widget;
  Camera* camera = Camera::Main();
  if (!camera) return nullptr;
  for (Collider* collider : Collider::At(camera->ToWorld(screen).xy(), camera->layers))
    if (Find(collider->GetNode(), PointerKind(kPress | kClick | kDrag)).Get()) return collider->GetNode();
  return nullptr;
}

void Pointers::Dispatch() {
  for (const Touch& touch : Touches::Now()) {
    bool began = touch.phase == TouchPhase::kBegan;
    // A touch that begins while blocked gets no Finger, so the next line drops the rest of it too,
    // even after the block has ended.
    if (began && Clock::RealNow() < gBlockedUntil) continue;
    if (!began && !gFingers.count(touch.finger)) continue;
    Finger& finger = gFingers[touch.finger];
    PointerEvent& event = finger.event;
    event.finger = touch.finger;
    event.position = touch.position;
    event.movement = touch.movement;
    event.start = touch.start;
    if (began || touch.phase != TouchPhase::kStationary) event.over = At(touch.position);
    if (began) Press(finger);
    if (touch.phase == TouchPhase::kMoved) Move(finger);
    if (touch.phase == TouchPhase::kEnded || touch.phase == TouchPhase::kCancelled) {
      // The last movement can arrive together with the end; without this a quick flick would end
      // as a click.
      if (touch.phase == TouchPhase::kEnded && touch.movement != Vec2{}) Move(finger);
      // A copy, because the entry is erased before the handlers run.
      Finger last = finger;
      gFingers.erase(touch.finger);
      Release(last, touch.phase == TouchPhase::kCancelled);
    } else {
      // Comes after Press, so a new finger brings OnPress before OnEnter.
      Hover(finger, Find(event.over, kHover));
    }
  }
}

void Pointers::Scroll(Vec2 position, float notches) {
  PointerEvent event;
  event.position = position;
  event.over = At(position);
  Tell(Find(event.over, kScroll), &PointerHandler::OnScroll, event, notches);
}

}  // namespace engine
