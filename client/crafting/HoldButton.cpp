/*
 * Turns one press into either a click or, after kHold seconds, a call of onHeld: Update counts the
 * time, and hasActed_ makes OnClick swallow the click that follows such a hold.
 */
#include "client/crafting/HoldButton.h"

#include "engine/base/Clock.h"

namespace game {

void HoldButton::OnPress(const PointerEvent& event) {
  Button::OnPress(event);
  held_ = canHold() ? 0 : -1;
  hasActed_ = false;
}

void HoldButton::OnRelease(const PointerEvent& event) {
  Button::OnRelease(event);
  End();
}

void HoldButton::OnClick(const PointerEvent& event) {
  if (!std::exchange(hasActed_, false)) Button::OnClick(event);
}

void HoldButton::OnDisable() {
  Button::OnDisable();
  End();
}

void HoldButton::End() {
  held_ = -1;
  if (ring) ring->GetNode()->SetActive(false);
}

void HoldButton::Update() {
  constexpr float kQuiet = 0.2f;  // a mere touch shows no ring
  Button::Update();
  if (held_ < 0 || !onHeld) return;
  held_ += Clock::RealDelta();
  if (ring) {
    ring->GetNode()->SetActive(held_ > kQuiet);
    ring->fill = held_ / kHold;
  }
  if (held_ < kHold) return;
  // Stops the count before onHeld runs, so one press acts once however long the finger stays down.
  End();
  hasActed_ = true;
  onHeld();
}

}  // namespace game
