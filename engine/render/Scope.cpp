/*
 * Works out which tint, sorting place, input switches and mask hold at a node. Scopes on one node
 * form a chain; each starts from the state of the next one or, at the end of the chain, from that
 * of the nearest scope above, and then applies its own part. The result is cached under a version
 * number that changes of a scope or of the tree move on, so a setter that forgets Changed leaves
 * old states in use.
 */
#include "engine/render/Scope.h"

#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace engine {

// Grows with every change that can touch a state; the tree's own changes count too.
static uint32_t gChanges = 1;
// The count starts at 1, so the 0 in a new scope does not match and its state is computed on first
// use.
static uint64_t Version() { return uint64_t(gChanges) << 32 | World::TreeVersion(); }

void Scope::Changed() { ++gChanges; }

void Scope::OnEnable() {
  next_ = std::exchange(GetNode()->scope_, this);
  Changed();
}

void Scope::OnDisable() {
  // `at` points to the link itself, so the first scope of the node is unhooked like any other.
  for (Scope** at = &GetNode()->scope_; *at; at = &(*at)->next_) {
    if (*at != this) continue;
    *at = next_;
    break;
  }
  next_ = nullptr;
  Changed();
}

const ScopeState& Scope::Of(const Node* node) {
  static const ScopeState kNone;
  for (; node; node = node->Parent())
    if (node->FirstScope()) return node->FirstScope()->State();
  return kNone;
}

const ScopeState& Scope::State() const {
  uint64_t now = Version();
  if (version_ == now) return state_;
  state_ = next_ ? next_->State() : Of(GetNode()->Parent());
  Apply(state_);
  version_ = now;
  return state_;
}

// One without a layer of its own stands so far above the canvas that it lies in.
void Canvas::Apply(ScopeState& state) const {
  // Inside a canvas of order 10, one on "Default" with order 2 keeps the outer layer and gets
  // order 12; one that names another layer gets that layer and order 2.
  bool isPart = state.hasCanvas && layer_ == "Default";
  if (!isPart) state.layer = int16_t(SortingLayer(layer_));
  state.order = order_ + (isPart ? state.order : 0);
  state.hasCanvas = true;
}
void Canvas::Set(const std::string& layer, int order) {
  layer_ = layer;
  order_ = order;
  Changed();
}

void CanvasGroup::Apply(ScopeState& state) const {
  state.tint.a *= alpha_;
  // What is switched off above cannot be switched on again below.
  state.interactable &= interactable_;
  state.touchable &= touchable_;
}
void CanvasGroup::SetAlpha(float alpha) {
  if (alpha == alpha_) return;
  alpha_ = alpha;
  Changed();
}
void CanvasGroup::SetInteractable(bool interactable) {
  interactable_ = interactable;
  Changed();
}
void CanvasGroup::SetTouchable(bool touchable) {
  touchable_ = touchable;
  Changed();
}

void Tint::Apply(ScopeState& state) const {
  state.tint = state.tint * color_;
  state.brightness *= brightness_;
  // With neither flag set, the grey from above stays.
  if (grey_ || keepsColour_) state.grey = grey_ ? 255 : 0;
}
void Tint::SetColor(const Color& color) {
  if (color == color_) return;
  color_ = color;
  Changed();
}
void Tint::SetGrey(bool grey) {
  grey_ = grey;
  keepsColour_ = false;
  Changed();
}
void Tint::KeepColour() {
  grey_ = false;
  keepsColour_ = true;
  Changed();
}
void Tint::SetBrightness(float brightness) {
  brightness_ = brightness;
  Changed();
}

void Mask::Apply(ScopeState& state) const { state.mask = this; }

const Mask* Mask::Above() const {
  // Starts at the parent: the state at this node can name this very mask, and ScreenArea would
  // then call itself without end.
  return GetNode()->Parent() ? Scope::Of(GetNode()->Parent()).mask : nullptr;
}

Rect Mask::ScreenArea(const Affine& toScreen) const {
  Rect area =
      Bounds(toScreen * GetNode()->ToWorld(), GetNode()->GetBox() ? GetNode()->GetBox()->Area() : Rect{});
  const Mask* above = Above();
  return above ? Intersection(area, above->ScreenArea(toScreen)) : area;
}

bool Mask::IsVisibleAt(Vec2 screen) const {
  // The first enabled screen camera that sees the layer decides alone.
  for (Camera* camera : Camera::Active())
    if (!camera->target && camera->layers >> GetNode()->Layer() & 1)
      return ScreenArea(camera->ToScreen()).Contains(screen);
  return false;
}

}  // namespace engine
