/*
 * Moves a content node behind a window node, and builds lists on it that hold rows only for the
 * part in view. In ScrollView, drags, the wheel, glides and flings each work out a new corner for
 * the content, mostly bounded by Limit, and MoveCorner applies it and fires `moved`. ListView
 * first needs SetCount, where Measure fills ends_ and sizes the content. After that Fill turns the
 * corner into a range of indices each LateUpdate and moves rows between rows_ and spare_. Changed
 * row lengths take effect only with another SetCount or Refresh.
 */
#include "engine/ui/Scroll.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/ui/Widget.h"

namespace engine {
namespace {

constexpr float kFriction = 4.5f;  // how quickly a flung content slows down
constexpr float kRest = 15;        // the same below a resting finger
constexpr float kSwingBack = 12;   // how quickly it returns from beyond its edge
constexpr float kLeastSpeed = 20;  // units a second below which it rests
constexpr float kWheelStep = 120;  // units for one notch

Rect AreaOf(const Node* node) { return node->GetBox() ? node->GetBox()->Area() : Rect{}; }

}  // namespace

// ---- ScrollView

Vec2 ScrollView::Corner() const {
  if (!content) return {};
  Vec3 scale = content->Scale();
  return content->Position().xy() + AreaOf(content).Min() * Vec2{scale.x, scale.y} - AreaOf(GetNode()).Min();
}

// A locked axis drops its step, and nothing is fired when no step is left.
void ScrollView::MoveCorner(Vec2 corner) {
  Vec2 step = corner - Corner();
  if (!horizontal) step.x = 0;
  if (!vertical) step.y = 0;
  if (!content || step == Vec2{}) return;
  content->SetPosition(content->Position() + Vec3(step));
  moved.Fire(Position());
}

Vec2 ScrollView::Range() const {
  if (!content) return {};
  Vec3 scale = content->Scale();
  Vec2 range = AreaOf(content).Size() * Vec2{scale.x, scale.y} - AreaOf(GetNode()).Size();
  return {std::max(0.0f, range.x), std::max(0.0f, range.y)};
}

// A content that is shorter than the window stays at the left and above.
Vec2 ScrollView::Limit(Vec2 corner) const {
  // With a window 400 high, a content of 1000 may have its corner from -600 (start) to 0 (end). A
  // content of 300 leaves 100 to spare, both bounds become 100, and it stays at the top.
  Vec2 range = Range();
  float spareHeight =
      content ? std::max(0.0f, AreaOf(GetNode()).h - AreaOf(content).h * content->Scale().y) : 0;
  return {std::clamp(corner.x, -range.x, 0.0f), std::clamp(corner.y, -range.y + spareHeight, spareHeight)};
}

// With a range of 600, a corner at -600 gives 1 and one at 0 gives 0. An axis that has nothing to
// scroll reads as its start: 0 across, 1 upwards.
Vec2 ScrollView::Position() const {
  Vec2 range = Range(), corner = Corner();
  return {range.x > 0 ? -corner.x / range.x : 0, range.y > 0 ? -corner.y / range.y : 1};
}

void ScrollView::SetPosition(Vec2 position) {
  Stop();
  glide_ = 0;
  MoveCorner(Limit(-(position * Range())));
}

void ScrollView::Show(const Node* item, float seconds) {
  if (!content || !item) return;
  Rect area = AreaIn(GetNode(), item), window = AreaOf(GetNode());
  auto move = [](float low, float high, float from, float to) {
    // An item that is too long or starts before the window is aligned at its low edge, one that
    // sticks out beyond at its high edge. For a window from 0 to 400, an item from 380 to 450
    // gives -50.
    return high - low > to - from || low < from ? from - low : high > to ? to - high : 0.0f;
  };
  glideTo_ = Limit(Corner() + Vec2{move(area.x, area.Right(), window.x, window.Right()),
                                   move(area.y, area.Top(), window.y, window.Top())});
  Stop();
  glide_ = seconds;
  if (seconds <= 0) MoveCorner(glideTo_);
}

void ScrollView::OnPress(const PointerEvent&) {
  Stop();
  glide_ = 0;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
  // The first finger keeps the drag until it ends; a second one is ignored.
  if (finger_ >= 0) return;
  finger_ = event.finger;
  glide_ = 0;
  speed_ = {};
  last_ = ScreenToLocal(GetNode(), event.position).value_or(Vec2{});
}

void ScrollView::OnDrag(const PointerEvent& event) {
  auto point = ScreenToLocal(GetNode(), event.position);
  if (finger_ != event.finger || !point) return;
  // Taken from the last local point and not from event.movement, which is in screen pixels.
  Vec2 step = *point - last_;
  last_ = *point;
  Vec2 corner = Corner(), inside = Limit(corner);
  // Beyond the edge the content follows ever more slowly.
  auto resist = [&](float s, float beyond, float window) {
    // A step back towards the inside, or one made within the limits, counts in full.
    if (s * beyond <= 0) return s;
    // With a window of 400 and 100 beyond the edge, the factor is 0.55 * (1 - 0.5) = 0.275; from
    // 200 on it is 0.
    return elastic ? s * std::max(0.0f, 0.55f * (1 - 2 * std::abs(beyond) / std::max(window, 1.0f))) : 0;
  };
  Vec2 window = AreaOf(GetNode()).Size();
  step = {resist(step.x, corner.x - inside.x, window.x), resist(step.y, corner.y - inside.y, window.y)};
  MoveCorner(elastic ? corner + step : Limit(corner + step));
  // Half old and half new, so that one uneven frame does not decide the fling.
  if (float seconds = Clock::RealDelta(); seconds > 0) speed_ = Lerp(speed_, step / seconds, 0.5f);
}

void ScrollView::OnDragEnd(const PointerEvent& event) {
  // speed_ stays, and LateUpdate carries the content on with it.
  if (finger_ == event.finger) finger_ = -1;
}

void ScrollView::OnScroll(const PointerEvent&, float notches) {
  Stop();
  // A positive notch lowers the content, which leads towards the start of a vertical list.
  Vec2 step = vertical ? Vec2{0, -notches * kWheelStep} : Vec2{notches * kWheelStep, 0};
  MoveCorner(Limit(Corner() + step));
}

void ScrollView::LateUpdate() {
  float seconds = Clock::RealDelta();
  // A finger that rests before it leaves flings nothing.
  if (finger_ >= 0) speed_ = speed_ * std::exp(-kRest * seconds);
  if (finger_ >= 0 || !content || seconds <= 0) return;
  Vec2 corner = Corner();
  if (glide_ > 0) {
    // Twice the even share, so the glide starts fast and slows down: with 0.5 s left, a frame of
    // 0.02 s covers 0.08 of the way. The last frame lands exactly on the target.
    float share = std::min(1.0f, seconds * 2 / glide_);
    glide_ -= seconds;
    return MoveCorner(glide_ <= 0 ? glideTo_ : Lerp(corner, glideTo_, share));
  }
  Vec2 inside = Limit(corner), next = corner;
  auto step = [&](float at, float limit, float& speed) {
    // Beyond the edge the fling ends and the distance shrinks: 100 units become about 82 after
    // 1/60 s. Below half a unit it snaps to the limit, so that it comes to rest.
    if (at != limit) {
      speed = 0;
      float rest = (limit - at) * std::exp(-kSwingBack * seconds);
      return std::abs(rest) < 0.5f ? limit : limit - rest;
    }
    speed *= std::exp(-kFriction * seconds);
    if (std::abs(speed) < kLeastSpeed) speed = 0;
    return at + speed * seconds;
  };
  next = {step(corner.x, inside.x, speed_.x), step(corner.y, inside.y, speed_.y)};
  // An elastic fling may cross the edge here; the next frame finds it outside and swings it back.
  if (next != corner) MoveCorner(elastic ? next : Limit(next));
}

// ---- ListView

Node* ListView::TemplateOf(int index) const {
  Node* picked = pickTemplate ? pickTemplate(index) : nullptr;
  return picked ? picked : rowTemplate.Get();
}

// With `before` 10, `spacing` 5 and three rows of 100, ends_ becomes 110, 215, 320. A row without
// a template or box has length 0 unless rowLength gives one.
void ListView::Measure() {
  ends_.resize(count_);
  float end = before;
  int axis = vertical ? 1 : 0;
  for (int i = 0; i < count_; ++i) {
    Node* from = TemplateOf(i);
    Vec2 size = from && from->GetBox() ? from->GetBox()->Size() : Vec2{};
    end += (i > 0 ? spacing : 0) + (rowLength ? rowLength(i) : axis ? size.y : size.x);
    ends_[i] = end;
  }
  if (!content || !content->GetBox()) return;
  Vec2 size = content->GetBox()->Size();
  (axis ? size.y : size.x) = end + after;
  content->GetBox()->SetSize(size);
}

void ListView::SetCount(int count) {
  if (!rowTemplate && content && content->ChildCount() > 0) rowTemplate = content->Child(0);
  if (rowTemplate) rowTemplate->SetActive(false);
  Vec2 corner = Corner();
  // The height of the content's upper edge, taken before Measure changes its size. If 1000 grows
  // to 1500 with the corner at -600, the edge stays at 400 and the corner becomes -1100.
  float top = corner.y + AreaOf(content ? content.Get() : GetNode()).h;
  // Also true after the list was empty; the huge negative corner is then limited to the start.
  bool first = ends_.empty();
  count_ = std::max(0, count);
  Measure();
  // The start of the list keeps its place.
  if (content) MoveCorner(Limit(first ? Vec2{0, -1e9f} : Vec2{corner.x, top - AreaOf(content).h}));
  // Makes Fill put all rows aside and give them out anew, without calling onGone for them.
  for (Row& row : rows_) row.index = -1;
  stale_ = false;
  Fill();
}

void ListView::Give(Row& row, int index) {
  row.index = index;
  Node* node = row.node;
  node->SetActive(true);
  Box& box = *node->GetBox();
  // ends_ holds ends, so the row's own length is taken off: 215 - 100 = 115.
  float start = ends_[index] - (rowLength ? rowLength(index) : vertical ? box.Size().y : box.Size().x);
  Vec2 pivot = box.Pivot(), size = box.Size(), min = box.AnchorMin(), max = box.AnchorMax();
  if (vertical) {
    // Anchored to the content's upper edge, so positions count downwards from there. A row of 100
    // with its pivot in the middle and a start of 115 lies at -165.
    box.SetAnchors({min.x, 1}, {max.x, 1});
    box.SetPosition({box.Position().x, -start - size.y * (1 - pivot.y)});
  } else {
    box.SetAnchors({0, min.y}, {0, max.y});
    box.SetPosition({start + size.x * pivot.x, box.Position().y});
  }
  for (Component* part : node->Components())
    if (auto* item = dynamic_cast<ListItem*>(part)) item->onUpdateItem(index);
  if (onRow) Guarded(node->Name(), [&] { onRow(node, index); });
}

void ListView::Fill() {
  if (!content || !GetNode()->GetBox()) return;
  // Rows whose nodes were destroyed elsewhere; their indices are filled again below.
  std::erase_if(rows_, [](Row& row) { return !row.node; });
  Vec2 corner = Corner();
  Vec2 window = GetNode()->GetBox()->Size();
  // The part of the list that is seen, from its start.
  float from = vertical ? corner.y + AreaOf(content).h - window.y : -corner.x;
  float to = from + (vertical ? window.y : window.x);
  // The first row that ends after `from`, up to the first that reaches `to`. With ends 110, 215,
  // 320 and a view from 110 to 215, only row 1 is needed. An empty list gives last = -1 and no
  // rows.
  int first = int(std::ranges::upper_bound(ends_, from) - ends_.begin());
  int last = std::min(int(std::ranges::lower_bound(ends_, to) - ends_.begin()), count_ - 1);

  for (size_t i = 0; i < rows_.size();) {
    Row& row = rows_[i];
    if (row.index >= first && row.index <= last) {
      ++i;
      continue;
    }
    if (row.index >= 0 && onGone) onGone(row.node);
    // Copied before the erase, which moves the next row into this slot; hence `i` stays.
    spare_.push_back(row);
    rows_.erase(rows_.begin() + i);
  }
  for (int index = first; index <= last; ++index) {
    if (RowAt(index)) continue;
    Node* from = TemplateOf(index);
    if (!from || !from->GetBox()) return;
    // Only a copy of the same template fits, as rows may be of several kinds.
    auto spare = std::ranges::find_if(spare_, [&](Row& row) { return row.node && row.madeFrom == from; });
    Row row{index, nullptr, from};
    if (spare != spare_.end()) {
      row = *spare;
      spare_.erase(spare);
    } else {
      row.node = from->Copy(content);
      if (onMade) onMade(row.node);
    }
    rows_.push_back(row);
    Give(rows_.back(), index);
  }
  // Hidden only after the reuse above, so a row that is taken again at once is not switched off
  // and on.
  for (Row& row : spare_)
    if (row.node) row.node->SetActive(false);
}

// A copied list would otherwise still hold the rows of the one it was copied from.
void ListView::OnCopied(const std::function<Object*(Object*)>& map) {
  for (auto* rows : {&rows_, &spare_})
    for (Row& row : *rows) {
      row.node = static_cast<Node*>(map(row.node));
      row.madeFrom = static_cast<Node*>(map(row.madeFrom));
    }
}

Node* ListView::RowAt(int index) const {
  for (const Row& row : rows_)
    if (row.index == index) return row.node;
  return nullptr;
}

void ListView::ScrollTo(int index) {
  if (ends_.empty()) return;
  index = std::clamp(index, 0, count_ - 1);
  // For index 0 this includes the room in `before`. With a range of 600, a start of 150 gives a
  // share of 0.25 and so a vertical position of 0.75.
  float start = index > 0 ? ends_[index - 1] + spacing : 0;
  Vec2 range = Range();
  auto share = [&](float length) { return length > 0 ? std::min(start / length, 1.0f) : 0; };
  SetPosition(vertical ? Vec2{0, 1 - share(range.y)} : Vec2{share(range.x), 0});
  // Fills at once, so RowAt can find the row right after the call.
  Fill();
}

void ListView::ScrollToStart() { ScrollTo(0); }

void ListView::Shrink(const std::function<void(Node* row)>& beforeEach) {
  // Emptied before the callbacks run, so they do not meet rows that are about to be destroyed.
  for (Row& row : std::exchange(spare_, {})) {
    if (!row.node) continue;
    beforeEach(row.node);
    row.node->Destroy();
  }
}

void ListView::LateUpdate() {
  ScrollView::LateUpdate();
  // A changed box needs new measuring; SetCount also fills, so Fill is left out.
  if (std::exchange(stale_, false)) return SetCount(count_);
  if (count_ > 0) Fill();
}

}  // namespace engine
