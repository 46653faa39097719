/*
 * Gives boxes their sizes and places, first all widths, then all heights. Wishes come up from the
 * content through WishOf(), and each LayoutGroup hands sizes down to its children through Place().
 * A touched node puts the outermost layout above it into gTouched, which ArrangeTouched() works
 * off before drawing; RebuildLayout() does the same work at once. While it runs, gArranging keeps
 * the changes it makes from queueing new work.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace engine {
namespace {

float& At(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
float At(const Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }

// Nodes whose layout is out of date; arranged together before the next picture.
std::vector<Ref<Node>> gTouched;
bool gArranging = false;

void ArrangeTouched() {
  // A layout may change what stands above it: a few rounds settle that.
  for (int round = 0; round < 4 && !gTouched.empty(); ++round) {
    // Taken out of gTouched, so that nodes touched meanwhile go to the next round and do not
    // disturb this loop. What is left after the fourth round waits for the next call.
    std::vector<Ref<Node>> touched;
    touched.swap(gTouched);
    for (const auto& node : touched) {
      // A node below another one in the list is reached by that one's walk.
      bool above = std::ranges::any_of(
          touched, [&](auto& other) { return node && other && other != node && node->IsBelow(other); });
      if (node && !above) RebuildLayout(node);
    }
  }
}

void TouchNode(Node* node) {
  if (gArranging || !node) return;
  // Being static, the listener is added once, at the first touch.
  static ListenerId arranging = World::BeforeDraw().Add(ArrangeTouched);
  (void)arranging;
  // The outermost layout decides over all below it.
  Node* top = node;
  // Climbs only as long as each parent is a layout itself: for a row in a column in a plain panel
  // the column is queued.
  for (Node* parent = node->Parent(); parent && (parent->Get<LayoutGroup>() || parent->Get<SizeFitter>());
       parent = parent->Parent())
    top = parent;
  for (auto& known : gTouched)
    if (known == top) return;
  gTouched.push_back(top);
}

// The distance of a child's lower left corner from that of its parent, whatever its anchors are.
void Place(Node* child, int axis, float from, float size) {
  Box& box = *child->GetBox();
  Vec2 min = box.AnchorMin(), max = box.AnchorMax();
  // With both anchors at 0 the size delta is the size itself and the position counts from the
  // parent's left or lower edge, which the sums below rely on. The other axis keeps its anchors.
  if (At(min, axis) != 0 || At(max, axis) != 0) {
    float now = At(box.Size(), axis);
    At(min, axis) = At(max, axis) = 0;
    Vec2 delta = box.SizeDelta();
    At(delta, axis) = now;
    box.SetAnchors(min, max);
    box.SetSizeDelta(delta);
  }
  Vec2 delta = box.SizeDelta(), position = box.Position();
  At(delta, axis) = size;
  // The position is that of the pivot: from 10 with size 40 and pivot 0.5 gives 30.
  At(position, axis) = from + size * At(box.Pivot(), axis);
  box.SetSizeDelta(delta);
  box.SetPosition(position);
}

// 0 left or below, 0.5 middle, 1 right or above.
float AlignShare(Align align, int axis) {
  // The remainder by 3 tells the column, the quotient the row counted from above: 5 gives 1 across
  // and 0.5 upwards.
  return axis == 0 ? float(int(align) % 3) / 2 : 1 - float(int(align) / 3) / 2;
}

// The order matters: the fitter settles the node's own size, the groups divide that among the
// children, and only then do the children arrange what is below them.
void ArrangeBelow(Node* node, int axis) {
  for (Component* component : node->Components()) {
    if (!component->IsRunning()) continue;
    if (auto* fitter = dynamic_cast<SizeFitter*>(component); fitter && node->GetBox())
      if (axis == 0 ? fitter->width : fitter->height) {
        Vec2 size = node->GetBox()->Size();
        At(size, axis) = WishOf(node, axis).preferred;
        node->GetBox()->SetSize(size);
      }
  }
  for (Component* component : node->Components())
    if (auto* group = dynamic_cast<LayoutGroup*>(component); group && group->IsRunning() && node->GetBox())
      group->Arrange(axis);
  for (Node* child : node->Children())
    if (child->IsActive()) ArrangeBelow(child, axis);
}

}  // namespace

void LayoutGroup::Touch() { TouchNode(GetNode()); }
void SizeFitter::Touch() { TouchNode(GetNode()); }

void TouchLayout(Node* node) {
  // The parent is touched as well, because its layout depends on what this node wants. The node
  // must not be null, as its parent is asked first.
  for (Node* at : {node, node->Parent()}) {
    if (!at) continue;
    if (auto* group = at->Get<LayoutGroup>()) group->Touch();
    if (auto* fitter = at->Get<SizeFitter>()) fitter->Touch();
  }
}

void RebuildLayout(Node* node) {
  if (!node || gArranging) return;
  gArranging = true;
  // Two full walks, so that every width stands before a height is asked; the height of a text may
  // depend on its width.
  ArrangeBelow(node, 0);
  ArrangeBelow(node, 1);
  gArranging = false;
}

Wish LayoutElement::Wanted(int axis) const {
  return {At(minimum, axis), At(preferred, axis), At(share, axis)};
}

// Takes the largest wish of the running components and lets the LayoutElement override it last,
// wherever it stands among them. A text that prefers 80 under an element with minimum 100 ends
// with both at 100, since preferred is never below minimum.
Wish WishOf(const Node* node, int axis) {
  Wish wish;
  const LayoutElement* element = nullptr;
  for (Component* component : node->Components()) {
    if (!component->IsRunning()) continue;
    if (auto* own = dynamic_cast<LayoutElement*>(component)) {
      element = own;
    } else if (auto* sized = dynamic_cast<Sized*>(component)) {
      Wish one = sized->Wanted(axis);
      wish = {std::max(wish.minimum, one.minimum), std::max(wish.preferred, one.preferred),
              std::max(wish.share, one.share)};
    }
  }
  if (element) {
    Wish own = element->Wanted(axis);
    if (own.minimum >= 0) wish.minimum = own.minimum;
    if (own.preferred >= 0) wish.preferred = own.preferred;
    if (own.share >= 0) wish.share = own.share;
  }
  wish.preferred = std::max(wish.preferred, wish.minimum);
  return wish;
}

std::vector<Node*> LayoutGroup::Items() const {
  std::vector<Node*> items;
  for (Node* child : GetNode()->Children()) {
    // What is left out here takes no gap either, as the layouts count their spacing from this
    // list.
    if (!child->ActiveSelf() || child->IsDying() || !child->GetBox()) continue;
    auto* element = child->Get<LayoutElement>();
    if (!element || !element->ignored) items.push_back(child);
  }
  return items;
}

// ---- Row and column

// What a node wants that keeps its own size: its content may be about to change that.
static Wish OwnSize(const Node* node, int axis) {
  auto* fitter = node->Get<SizeFitter>();
  // A fitter on the item runs only after the row above it has been arranged, so its coming size is
  // worked out here.
  bool fits = fitter && fitter->IsRunning() && (axis == 0 ? fitter->width : fitter->height);
  float size = fits ? WishOf(node, axis).preferred : At(node->GetBox()->Size(), axis);
  return {size, size, 0};
}

// Adds up along the row and takes the largest across it. Widths 50 and 70 with spacing 10 and
// edges of 5 want 140 in a lying row, 80 in an upright one.
Wish Row::Wanted(int axis) const {
  bool along = axis == (upright ? 1 : 0);
  bool sizes = axis == 0 ? sizesWidth : sizesHeight;
  Wish sum;
  auto items = Items();
  for (Node* item : items) {
    Wish wish = sizes ? WishOf(item, axis) : OwnSize(item, axis);
    if (along)
      sum = {sum.minimum + wish.minimum, sum.preferred + wish.preferred, sum.share + wish.share};
    else
      sum = {std::max(sum.minimum, wish.minimum), std::max(sum.preferred, wish.preferred),
             std::max(sum.share, wish.share)};
  }
  float extra = axis == 0 ? left + right : bottom + top;
  if (along && !items.empty()) extra += At(spacing, axis) * float(items.size() - 1);
  return {sum.minimum + extra, sum.preferred + extra, sum.share};
}

void Row::Arrange(int axis) {
  bool along = axis == (upright ? 1 : 0);
  bool sizes = axis == 0 ? sizesWidth : sizesHeight;
  bool stretches = axis == 0 ? stretchesWidth : stretchesHeight;
  auto items = Items();
  // Columns run from above.
  if ((axis == 1 && along) != (along && reversed)) std::ranges::reverse(items);
  float low = axis == 0 ? left : bottom;
  float room = At(GetNode()->GetBox()->Size(), axis) - (axis == 0 ? left + right : bottom + top);
  float align = AlignShare(this->align, axis);

  auto wishOf = [&](Node* item) {
    Wish wish = sizes ? WishOf(item, axis) : OwnSize(item, axis);
    if (stretches) wish.share = std::max(wish.share, 1.0f);
    return wish;
  };
  if (!along) {
    for (Node* item : items) {
      Wish wish = wishOf(item);
      // A child with a share fills the room. Otherwise it gets its preferred size, cut to the room
      // but not below its minimum: 200 preferred with minimum 50 in a room of 120 gives 120.
      float size = sizes ? (wish.share > 0 ? room : std::min(wish.preferred, std::max(room, wish.minimum)))
                         : wish.preferred;
      Place(item, axis, low + (room - size) * align, size);
    }
    return;
  }

  Wish all = Wanted(axis);
  float gaps = items.empty() ? 0 : At(spacing, axis) * float(items.size() - 1);
  float edges = axis == 0 ? left + right : bottom + top;
  // Wanted() counts edges and gaps in; here only the children's part is needed.
  float minimum = all.minimum - edges - gaps, preferred = all.preferred - edges - gaps;
  float free = room - gaps;
  // Below the preferred sizes all shrink alike towards their minimum; above them the shares grow.
  float ease = preferred > minimum ? std::clamp((free - minimum) / (preferred - minimum), 0.0f, 1.0f) : 1;
  float shares = 0;
  for (Node* item : items) shares += wishOf(item).share;
  float rest = std::max(0.0f, free - preferred);
  // Shares use up the whole rest, so alignment moves the children only when there are none.
  float at = low + (shares > 0 ? 0 : rest * align);
  for (Node* item : items) {
    Wish wish = wishOf(item);
    // Minimums 40 and 40, preferred 100 and 60, 120 free: ease is 0.5 and the slots are 70 and 50.
    // With 200 free the rest is 40, and shares of 1 and 3 add 10 and 30.
    float slot = Lerp(wish.minimum, wish.preferred, ease) + (shares > 0 ? rest * wish.share / shares : 0);
    // A child that keeps its size may be smaller than its slot and is then aligned inside it.
    float size = sizes ? slot : wish.preferred;
    Place(item, axis, at + (slot - size) * align, size);
    at += slot + At(spacing, axis);
  }
}

// ---- Grid

int Grid::PerLine(int axis) const {
  if (count > 0) return count;
  float room = At(GetNode()->GetBox()->Size(), axis) - (axis == 0 ? left + right : bottom + top);
  // The last cell needs no gap after it, hence the one spacing added: 320 of room, cells of 100
  // and spacing 10 give 330 / 110 = 3. The 0.01 makes up for rounding, and one cell is the least,
  // so callers may divide by the result.
  return std::max(
      1, int((room + At(spacing, axis) + 0.01f) / std::max(1.0f, At(cell, axis) + At(spacing, axis))));
}

Wish Grid::Wanted(int axis) const {
  int items = int(Items().size()), line = columnsFirst ? 1 : 0;
  int perLine = std::max(1, PerLine(line));
  // Lines are rounded up: 7 items with 3 in a line need 3 lines.
  int cells = axis == line ? std::min(items, perLine) : (items + perLine - 1) / perLine;
  float edges = axis == 0 ? left + right : bottom + top;
  float size =
      edges + std::max(0.0f, float(cells) * (At(cell, axis) + At(spacing, axis)) - At(spacing, axis));
  // As many as fit: any width will do.
  float minimum = count == 0 && axis == line ? edges + At(cell, axis) : size;
  return {minimum, size, 0};
}

void Grid::Arrange(int axis) {
  auto items = Items();
  int line = columnsFirst ? 1 : 0, perLine = PerLine(line);
  float step = At(cell, axis) + At(spacing, axis);
  int cells =
      axis == line ? std::min(int(items.size()), perLine) : (int(items.size()) + perLine - 1) / perLine;
  float used = float(cells) * step - At(spacing, axis);
  float edges = axis == 0 ? left + right : bottom + top;
  float room = At(GetNode()->GetBox()->Size(), axis) - edges;
  float start = (axis == 0 ? left : bottom) + (room - used) * AlignShare(align, axis);
  // A last row that is not full is aligned by itself.
  int ofLast = int(items.size()) % perLine, full = int(items.size()) - ofLast;
  float shift =
      axis == 0 && !columnsFirst && full ? float(perLine - ofLast) * step * AlignShare(align, 0) : 0;
  for (int i = 0; i < int(items.size()); ++i) {
    int index = axis == line ? i % perLine : i / perLine;
    if (axis == 1) index = cells - 1 - index;  // from above
    Place(items[i], axis, start + float(index) * step + (i < full ? 0 : shift), At(cell, axis));
  }
}

}  // namespace engine
