/*
 * Tells listeners how lists and surfaces are dragged and clicked. Pointer events become movement
 * in the node's own units and go out as begin, drag and end signals; Springback fires the same
 * three, so listeners handle both alike. Beside that it shows a note next to an empty list and
 * measures a layout.
 */
#include "client/ui/Scrolls.h"

#include "engine/base/Clock.h"
#include "engine/ui/Text.h"

namespace game {

Vec2 MovementIn(Node* node, const PointerEvent& event) {
  auto now = ScreenToLocal(node, event.position);
  auto before = ScreenToLocal(node, event.position - event.movement);
  return now && before ? *now - *before : Vec2{};
}

void NewScrollRect::OnDragBegin(const PointerEvent& event) {
  ScrollView::OnDragBegin(event);
  onBeginDragHandle.Fire(MovementIn(GetNode(), event));
}
void NewScrollRect::OnDrag(const PointerEvent& event) {
  ScrollView::OnDrag(event);
  onDragHandle.Fire(MovementIn(GetNode(), event));
}
void NewScrollRect::OnDragEnd(const PointerEvent& event) {
  ScrollView::OnDragEnd(event);
  onEndDragHandle.Fire(MovementIn(GetNode(), event));
}

void EmptyNote::Update() {
  constexpr float kPatience = 0.5f;
  // One row, or no list at all, sets the wait back to 0.
  empty_ = list && list->Count() == 0 ? empty_ + Clock::Delta() : 0;
  bool isEmpty = empty_ > kPatience;
  GetNode()->Get<Text>()->SetEnabled(isEmpty);
  for (Node* picture : GetNode()->Children()) picture->SetActive(isEmpty);
}

// The finger takes over from what moves by itself.
void OverrideScrollRect::OnDragBegin(const PointerEvent& event) {
  // A springback stopped here fires no end, so listeners may hear two begins in a row.
  StopRoutines(this);
  onBeginDragHandle.Fire(MovementIn(GetNode(), event));
}

void OverrideScrollRect::SetSpringback(bool leftToRight, int count) {
  StopRoutines(this);
  if (Enabled()) Run(Springback(leftToRight, count));
}

Routine OverrideScrollRect::Springback(bool leftToRight, int count) {
  Vec2 step{(count < 2 ? 10.0f : 20.0f) * (leftToRight ? 1 : -1), 0};
  // A count below 2 moves 11 * 10 = 110 units, 2 moves 11 * 20 = 220, 3 moves 18 * 20 = 360.
  int steps = count < 2 ? 11 : 7 * count - 3;
  onBeginDragHandle.Fire(step);
  for (int i = 0; i < steps; ++i) {
    onDragHandle.Fire(step);
    co_await Seconds(0.005f);
  }
  onEndDragHandle.Fire({});
}

Vec2 ContentSizeFitterImmediate::GetPreferredSize() const {
  RebuildLayout(GetNode());
  return {WishOf(GetNode(), 0).preferred, WishOf(GetNode(), 1).preferred};
}

void ScrollListIem::AddItemOnClickEvent(Button* button,
                                        const std::function<void(int, ScrollListIem*)>& callback) {
  if (!button) return;
  clickCallback = callback;
  // Remembered for each button, so that setting the callback again replaces the listener instead
  // of adding a second one. `index` is read at the click, so a reused item reports its current
  // row.
  ListenerId& relay = (*relays_)[button];
  button->clicked.Remove(relay);
  relay = button->clicked.Add(this, [this] {
    if (clickCallback) clickCallback(index, this);
  });
}

}  // namespace game
