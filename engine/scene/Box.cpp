/*
 * Computes a node's rectangle from its anchors and its parent's box on demand, so no size is
 * stored here. The setters skip equal values and otherwise mark the node as moved; those that can
 * alter the size report that as well.
 */
#include "engine/scene/Box.h"

#include "engine/scene/Node.h"

namespace engine {

static Vec2 ParentSize(const Node* node) {
  Node* parent = node->Parent();
  return parent && parent->GetBox() ? parent->GetBox()->Size() : Vec2{};
}

Vec2 Box::Size() const {
  Vec2 share = anchorMax_ - anchorMin_;
  // Anchors 0 and 1 in a parent 800 wide with delta -40 give 800 * 1 - 40 = 760. Equal anchors
  // need no parent.
  return share == Vec2{} ? sizeDelta_ : ParentSize(node_) * share + sizeDelta_;
}

Rect Box::Area() const {
  Vec2 size = Size();
  return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}

Vec2 Box::AnchorPoint() const {
  Node* parent = node_->Parent();
  if (!parent || !parent->GetBox()) return {};
  Rect area = parent->GetBox()->Area();
  // The pivot weighs the two anchors: 0.2 and 0.6 with pivot 0.5 meet at 0.4 of the parent.
  return area.Min() + area.Size() * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

void Box::Changed(bool size) {
  node_->MarkMoved();
  if (size) node_->BoxChanged();
}

void Box::SetAnchors(Vec2 min, Vec2 max) {
  if (min == anchorMin_ && max == anchorMax_) return;
  anchorMin_ = min;
  anchorMax_ = max;
  Changed(true);
}
void Box::SetPivot(Vec2 pivot) {
  if (pivot == pivot_) return;
  pivot_ = pivot;
  Changed(false);
}
void Box::SetPosition(Vec2 position) {
  if (position == position_) return;
  position_ = position;
  Changed(false);
}
void Box::SetSizeDelta(Vec2 delta) {
  if (delta == sizeDelta_) return;
  sizeDelta_ = delta;
  Changed(true);
}
// Size without the delta is the parent's share; the new delta makes up the rest.
void Box::SetSize(Vec2 size) { SetSizeDelta(size - (Size() - sizeDelta_)); }

void Box::Fill(float left, float bottom, float right, float top) {
  SetAnchors({0, 0}, {1, 1});
  SetSizeDelta({-left - right, -bottom - top});
  // Left 10 and right 30 with pivot 0.5 shift it by 5 - 15 = -10. The shift depends on the pivot,
  // so set that first.
  SetPosition({left * (1 - pivot_.x) - right * pivot_.x, bottom * (1 - pivot_.y) - top * pivot_.y});
}

}  // namespace engine
