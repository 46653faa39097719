/*
 * Runs the widgets that are pressed: buttons, toggles with their groups, and sliders. Press and
 * release set a flag in Control, whose Update turns it into a short shrinking of the node, so
 * overrides of OnPress and Update call the Control version first. SetOn and SetValue store and
 * show a new value before they fire its signal.
 */
#include "engine/ui/Button.h"

#include "engine/base/Clock.h"
#include "engine/render/Scope.h"
#include "engine/ui/Widget.h"

namespace engine {

// ---- Control

static constexpr float kShrink = 0.07f;
static constexpr float kShrinkSpeed = 14;

bool Control::CanUse() const { return interactable && IsRunning() && Scope::Of(GetNode()).interactable; }

void Control::Update() {
  // Follows interactable alone: a group above that is switched off does not grey the node here.
  if (bool off = greyWhenOff && !interactable; off != shownOff_) {
    shownOff_ = off;
    GetNode()->GetOrAdd<Tint>()->SetGrey(off);
  }
  float target = shrinks && pressed_ && CanUse() ? 1.0f : 0.0f;
  if (shrunk_ == target) return;
  // The whole way takes 1/14 second; min and max stop exactly at the target, so the equality test
  // above can end the motion.
  float step = kShrinkSpeed * Clock::RealDelta();
  ShowPressed(target > shrunk_ ? std::min(target, shrunk_ + step) : std::max(target, shrunk_ - step));
}

void Control::OnDisable() {
  pressed_ = false;
  if (shrunk_ > 0) ShowPressed(0);
}

void Control::ShowPressed(float amount) {
  // Read at rest, so that a scale set between presses is kept; while shrunk, the node's scale is
  // overwritten from this one.
  if (shrunk_ == 0) fullScale_ = GetNode()->Scale();
  shrunk_ = amount;
  float scale = 1 - kShrink * amount;
  GetNode()->SetScale(amount == 0 ? fullScale_
                                  : Vec3{fullScale_.x * scale, fullScale_.y * scale, fullScale_.z});
}

// ---- Button

static constexpr float kFirstRepeat = 0.2f, kFastestRepeat = 0.03f;

void Button::Click() {
  if (!CanUse()) return;
  layoutClicked.Fire();
  clicked.Fire();
}

void Button::OnClick(const PointerEvent&) {
  // When holding has already repeated the click, letting go adds no further one.
  if (!repeated_) Click();
}

void Button::OnPress(const PointerEvent& event) {
  Control::OnPress(event);
  repeated_ = false;
  repeatStep_ = kFirstRepeat;
  nextRepeat_ = Clock::RealNow() + repeatAfter;
}

void Button::Update() {
  Control::Update();
  if (repeatAfter <= 0 || !IsPressed() || Clock::RealNow() < nextRepeat_) return;
  repeated_ = true;
  nextRepeat_ = Clock::RealNow() + repeatStep_;
  // The pauses shrink from 0.2 to 0.17, 0.1445 and so on, down to 0.03.
  repeatStep_ = std::max(kFastestRepeat, repeatStep_ * 0.85f);
  Click();
}

// ---- Toggle

void Toggle::Awake() {
  if (!group) group = GetNode()->GetInParents<ToggleGroup>();
  // The order of joining is the index that Selected and Select use; a destroyed toggle moves the
  // later ones down by one.
  if (group) group->toggles_->push_back(this);
  Show();
}

void Toggle::OnDestroy() {
  if (group) std::erase_if(*group->toggles_, [&](auto& toggle) { return toggle == this; });
}

void Toggle::Show() {
  if (onMark) onMark->SetActive(on_);
  if (offMark) offMark->SetActive(!on_);
}

void Toggle::SetOn(bool on, bool silent) {
  if (on == on_) return;
  on_ = on;
  Show();
  if (on && group) {
    // A copy, because listeners called in the loop may add or remove toggles.
    auto others = group->Toggles();
    for (auto& other : others)
      if (other && other != this) other->SetOn(false, silent);
  }
  if (silent) return;
  changed.Fire(on);
  // Fires last, after the others went off. A listener of `changed` may have switched this one off
  // again; then nothing is reported as chosen.
  if (on && on_ && group) group->chosen.Fire(group->Selected());
}

void Toggle::OnClick(const PointerEvent&) {
  if (!CanUse() || (on_ && group && !group->allowNone)) return;
  SetOn(!on_);
}

int ToggleGroup::Selected() const {
  for (size_t i = 0; i < toggles_->size(); ++i)
    if (Toggle* toggle = Toggles()[i]; toggle && toggle->IsOn()) return int(i);
  return -1;
}

void ToggleGroup::Select(int index, bool silent) {
  if (index < 0 || index >= int(toggles_->size())) return;
  if (Toggle* toggle = Toggles()[index]) toggle->SetOn(true, silent);
}

// ---- Slider

void Slider::SetValue(float value, bool silent) {
  if (whole) value = std::round(value);
  // std::clamp needs ordered limits; with maximum below minimum the value becomes minimum.
  value = std::clamp(value, minimum, std::max(minimum, maximum));
  bool isNew = std::exchange(value_, value) != value;
  Show();  // the limits may be others
  if (isNew && !silent) changed.Fire(value);
}

void Slider::Show() {
  // From 10 to 30, a value of 15 gives 0.25. Clamped, as the limits may have changed since the
  // value was set.
  float share = maximum > minimum ? std::clamp((value_ - minimum) / (maximum - minimum), 0.0f, 1.0f) : 0;
  auto place = [&](Vec2 low, Vec2 high) { return upright ? Vec2{low.x, high.y} : Vec2{high.x, low.y}; };
  if (bar && bar->GetBox()) {
    Box& box = *bar->GetBox();
    box.SetAnchors(box.AnchorMin(), place(box.AnchorMax(), {share, share}));
  }
  if (knob && knob->GetBox()) {
    Box& box = *knob->GetBox();
    box.SetAnchors(place(box.AnchorMin(), {share, share}), place(box.AnchorMax(), {share, share}));
  }
}

void Slider::OnPress(const PointerEvent& event) {
  Control::OnPress(event);
  Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
  // The way of the knob is its parent's rectangle.
  Node* way = knob ? knob->Parent() : GetNode();
  auto point = ScreenToLocal(way, event.position);
  if (!point || !way->GetBox() || !CanUse()) return;
  Rect area = way->GetBox()->Area();
  // With an area from -200 and 400 wide, a point at 100 gives 0.75: 7.5 between 0 and 10, or 8
  // when whole.
  float share =
      upright ? (point->y - area.y) / std::max(area.h, 1e-3f) : (point->x - area.x) / std::max(area.w, 1e-3f);
  SetValue(Lerp(minimum, maximum, std::clamp(share, 0.0f, 1.0f)));
}

}  // namespace engine
