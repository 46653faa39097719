/*
 * Passes the pointer events of a node on as signals that carry the node. One listener at a time is
 * the selected one, kept in gSelected: a press selects it, and Update then fires onUpdateSelect
 * each frame until a press lands elsewhere. Drags can also be handed to a handler further up.
 */
#include "client/ui/EventTriggerListener.h"

#include "client/ui/Scrolls.h"
#include "engine/base/Clock.h"

namespace game {

static Ref<EventTriggerListener> gSelected;

void EventTriggerListener::clear() {
  for (auto* heard : {&onClick, &onDown, &onUp, &onEnter, &onExit, &onSelect, &onUpdateSelect})
    heard->Clear();
  for (auto* heard : {&onStartDrag, &onDrag, &onEndDrag}) heard->Clear();
}

// Drags that nobody hears go on to the list above.
int EventTriggerListener::Takes() const {
  bool hearsDrags = !onStartDrag.Empty() || !onDrag.Empty() || !onEndDrag.Empty();
  return kPress | kClick | kHover | (hearsDrags ? kDrag : 0);
}

void EventTriggerListener::OnPress(const PointerEvent&) {
  onDown.Fire(GetNode());
  mPressDownStart = Clock::RealNow();
  isPressed = true;
  // A second press on the selected listener fires onDown again but not onSelect.
  if (gSelected == this) return;
  gSelected = this;
  onSelect.Fire(GetNode());
}

void EventTriggerListener::Update() {
  // `isPressed` tells whether the press was on this listener. A press that began without setting
  // it was elsewhere and ends the selection.
  if (!std::exchange(isPressed, false) && gSelected == this && Touches::PressBegan()) gSelected = nullptr;
  if (gSelected == this) onUpdateSelect.Fire(GetNode());
}

void EventTriggerListener::OnClick(const PointerEvent&) {
  if (Clock::RealNow() - mPressDownStart <= clickTime) onClick.Fire(GetNode());
}

void EventTriggerListener::Drag(const PointerEvent& event, const Signal<Node*, Vec2>& heard,
                                void (PointerHandler::*passed)(const PointerEvent&)) {
  heard.Fire(GetNode(), MovementIn(GetNode(), event));
  // The search starts at the parent, or this listener would find itself.
  PointerHandler* above = enablePass ? Pointers::HandlerFor(GetNode()->Parent(), kDrag) : nullptr;
  if (above) (above->*passed)(event);
}

void EventTriggerListener::OnDragBegin(const PointerEvent& event) {
  Drag(event, onStartDrag, &PointerHandler::OnDragBegin);
}
void EventTriggerListener::OnDrag(const PointerEvent& event) { Drag(event, onDrag, &PointerHandler::OnDrag); }
void EventTriggerListener::OnDragEnd(const PointerEvent& event) {
  Drag(event, onEndDrag, &PointerHandler::OnDragEnd);
}

}  // namespace game
