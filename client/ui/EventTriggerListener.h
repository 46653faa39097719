#pragma once
#include "client/Client.h"
#include "engine/ui/Pointer.h"

namespace game {

// Tells what fingers do to a widget or an object of the world that is no button:
//   EventTriggerListener::Get(node)->onClick.Add(this, [this](Node*) { ... });
class EventTriggerListener : public Component, public PointerHandler {
  SCRIPTED
 public:
  // The node's own; made at the first call.
  static EventTriggerListener* Get(Node* node) { return node->GetOrAdd<EventTriggerListener>(); }

  Signal<Node*> onClick, onDown, onUp, onEnter, onExit;
  // Was pressed last of all listeners; and every frame from then on, until a press elsewhere.
  Signal<Node*> onSelect, onUpdateSelect;
  // With MovementIn its node.
  Signal<Node*, Vec2> onStartDrag, onDrag, onEndDrag;
  // Drags also reach the next node above that takes them, so that a list scrolls under the finger.
  bool enablePass = false;
  bool enableDrag = false;  // for scripts
  // A press that lasts longer, in seconds of real time, is no click.
  float clickTime = 0.5f;

  virtual void clear();

  int Takes() const override;
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent&) override { onUp.Fire(GetNode()); }
  void OnClick(const PointerEvent& event) override;
  void OnEnter(const PointerEvent&) override { onEnter.Fire(GetNode()); }
  void OnExit(const PointerEvent&) override { onExit.Fire(GetNode()); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void Update() override;

 private:
  NOT_REFLECTED void Drag(const PointerEvent& event, const Signal<Node*, Vec2>& heard,
                          void (PointerHandler::*passed)(const PointerEvent&));
  double mPressDownStart = 0;
  bool isPressed = false;  // since the last Update
};

}  // namespace game
