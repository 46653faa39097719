#pragma once
#include <vector>

#include "engine/base/Signal.h"
#include "engine/input/Touches.h"
#include "engine/scene/Node.h"

namespace engine {

// What happened to a widget or an object of the world.
struct PointerEvent {
  int finger = 0;
  Vec2 position;      // screen pixels
  Vec2 movement;      // since the last event of this finger
  Vec2 start;         // where the finger came down
  Ref<Node> pressed;  // the topmost thing there at that time
  Ref<Node> over;     // the topmost thing below the finger now
  bool dragging = false;
};

// What a handler takes; the rest passes on to the next parent that takes it.
enum PointerKind : int { kPress = 1, kClick = 2, kDrag = 4, kHover = 8, kDrop = 16, kScroll = 32 };

// Implemented by components that react to fingers.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  virtual int Takes() const = 0;
  // Whether it takes a drag that begins this way; else a parent may, and if none wants it, it comes here anyway.
  virtual bool TakesWay(Vec2) const { return true; }
  // Who takes drags hears of presses on what lies on it too.
  virtual void OnPress(const PointerEvent&) {}
  // The finger went up, wherever it is by then, or began to drag something else.
  virtual void OnRelease(const PointerEvent&) {}
  // Down and up on the same handler without a drag in between.
  virtual void OnClick(const PointerEvent&) {}
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
  virtual void OnEnter(const PointerEvent&) {}
  virtual void OnExit(const PointerEvent&) {}
  // Something that was dragged is let go here.
  virtual void OnDrop(const PointerEvent&) {}
  // The mouse wheel, in notches.
  virtual void OnScroll(const PointerEvent&, float) {}
};

// Brings fingers to widgets, or where no widget is, to the colliders of the world.
class Pointers {
 public:
  // Once a frame, after Touches::Step.
  static void Dispatch();
  static void Scroll(Vec2 position, float notches);

  // The topmost widget that can be touched at a screen point, or null.
  static Node* WidgetAt(Vec2 screen);
  // The same, else the nearest collider of the world with a handler.
  static Node* At(Vec2 screen);
  // The number of the tap whose handler runs now; 0 when none does, whatever else calls it.
  static int Tap();
  // A click that met no handler at all.
  static Signal<const PointerEvent&>& OnNothing();
  // The nearest running handler at or above the node that takes this kind, as its component's node.
  static PointerHandler* HandlerFor(Node* node, PointerKind kind);

  // Nothing can be touched for so many seconds of real time; a new call replaces the old one.
  static void Block(float seconds);
};

}  // namespace engine
