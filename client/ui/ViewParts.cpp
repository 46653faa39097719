/*
 * Keeps parts of a window in shape: a countdown, a picture beside a text, backgrounds and panels
 * fitted to the screen, and movements. CountdownText, BeforeText and FitsList adjust themselves in
 * their updates, UIBatch and FitsScreen when enabled, while RunAcross and DOTweenViewAnimator
 * start a tween when called.
 */
#include "client/ui/ViewParts.h"

#include "client/config/GameFacts.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/ui/FGUI.h"
#include "engine/base/Clock.h"
#include "engine/ui/Scroll.h"

namespace game {

// ---- CountdownText

void CountdownText::CountTo(double serverTime, const std::function<void()>& over) {
  end_ = serverTime;
  over_ = over;
  shown_ = -1;
  Update();
}

void CountdownText::Update() {
  if (end_ <= 0) return;
  constexpr double kMost = 1e9;  // what a server says may be anything
  // Clamped before the cast, which is undefined for a double beyond int. Fractions are cut off, so
  // 0.8 seconds left already count as over.
  int left = int(std::clamp(end_ - GameTimer::inst()->serverNow(), 0.0, kMost));
  if (left == shown_) return;
  shown_ = left;
  if (auto* text = GetNode()->Get<Text>())
    text->text = LocalText(pattern, {format ? format(left) : TimeUtils::timeSpanStrip(left, true)});
  if (left > 0) return;
  // The end and the callback are both cleared before the call, so the callback may start a new
  // countdown with CountTo.
  end_ = 0;
  if (auto over = std::exchange(over_, {})) over();
}

// ---- BeforeText

void BeforeText::Start() {
  for (Node* sibling : GetNode()->Parent()->Children())
    if (!text) text = sibling->Get<Text>();
}

void BeforeText::LateUpdate() {
  if (!text) return;
  Node *node = GetNode(), *words = text->GetNode();
  Vec3 place = node->Position();
  // With the text at 100, its first caret at -30, a gap of 8 and a right edge of 20, all at scale
  // 1, x becomes 42.
  place.x = words->Position().x + text->Layout().Caret(0).x * words->Scale().x - gap -
            node->GetBox()->Area().Max().x * std::abs(node->Scale().x);
  node->SetPosition(place);
}

// ---- UIBatch

void UIBatch::OnEnable() {
  auto* image = GetNode()->Get<Image>();
  if (!image || !image->sprite) return;
  Vec2 picture = image->sprite->size, screen = FGUI::inst()->uiRootTF->GetBox()->Size();
  Box& box = *GetNode()->GetBox();
  if (isBatchBetter) {
    float side = std::max(screen.x, screen.y) + 100;
    box.SetSize({side, side});
  } else if (isBatchH || isBatchV) {
    box.SetSize(picture * (isBatchH ? screen.x / picture.x : screen.y / picture.y));
  }
}

// ---- FitsScreen

static constexpr Vec2 kEdges{40, 150};  // with the window's name and close button
static constexpr float kTopBar = 110;

void FitsScreen::SetHeight(float height) {
  panel->GetBox()->SetSize({panel->GetBox()->Size().x, height});
  OnBoxChanged();
}

void FitsScreen::OnBoxChanged() {
  if (!panel) return;
  Vec2 screen = GetNode()->GetBox()->Size();
  float room = screen.y > screen.x ? head : 0;
  Vec2 size = panel->GetBox()->Size() + kEdges + Vec2{0, room};
  float scale = std::min({1.0f, screen.x / size.x, (screen.y - kTopBar) / size.y});
  float above = (screen.y - size.y * scale) / 2;
  GetNode()->SetScale(scale);
  // On a screen of 1920 by 1080 a panel of 960 by 1050 counts as 1000 by 1200 and is scaled by 970
  // / 1200. That leaves 55 above it, so it moves by -55 to clear the 110 of the top bar.
  GetNode()->GetBox()->SetPosition({0, std::min(0.0f, above - kTopBar) - room * scale / 2});
}

// ---- FitsList

void FitsList::Start() {
  panel_ = GetNode();
  while (panel_ && panel_->Name() != "panel") panel_ = panel_->Parent();
  if (!panel_) return;
  largest_ = panel_->GetBox()->Size();
  place_ = panel_->GetBox()->Position();
}

void FitsList::LateUpdate() {
  constexpr float kOpening = 0.4f;
  open_ += Clock::Delta();
  auto* list = GetNode()->Get<ListView>();
  if (!panel_ || !list || !list->vertical) return;
  Box& panel = *panel_->GetBox();
  float rows = list->content->GetBox()->Size().y, edges = panel.Size().y - GetNode()->GetBox()->Size().y;
  Vec2 size{largest_.x, std::min(largest_.y, std::max(rows, least) + edges)};
  if (size == panel.Size()) return;
  float room = (largest_.y - size.y) / 2, grows = size.y - panel.Size().y;
  // Growing from 550 to 650, with 800 as the largest height, moves the middle by -50, so the top
  // edge stays; room allows 75 either way.
  float above = open_ < kOpening ? 0 : std::clamp(panel.Position().y - place_.y - grows / 2, -room, room);
  panel.SetSize(size);
  panel.SetPosition(place_ + Vec2{0, above});
}

// The window finds its place on the screen by its whole size when it opens again.
void FitsList::OnDisable() {
  open_ = 0;
  if (!panel_) return;
  panel_->GetBox()->SetSize(largest_);
  panel_->GetBox()->SetPosition(place_);
}

void CanvasSortingUti::OnEnable() {
  for (Canvas* canvas : GetNode()->GetAll<Canvas>(true)) return canvas->SetLayer("window");
}

// ---- RunAcross

float RunAcross(Text* text) {
  constexpr float kSpeed = 160;
  Node* node = text->GetNode();
  float window = node->Parent()->GetBox()->Size().x, width = text->PreferredWidth();
  // The speed is the same for short and long texts: a window of 800 and a text of 480 take 8
  // seconds.
  float seconds = (window + width) / kSpeed;
  Tween::Kill(node);
  Tween::MoveBox(node, {-width, kKeep}, seconds).From(Vec2{window, kKeep}).Ease(Ease::kLinear);
  return seconds;
}

// ---- DOTweenViewAnimator

void DOTweenViewAnimator::Move(bool shown) {
  isShow = shown;
  // A movement still under way is killed first, or its end would report the new isShow too early.
  Tween::Kill(this);
  Tween::Kill(GetNode());
  Tween::Move(GetNode(), shown ? animVal : hidden_, seconds).OnEnd(this, [this] { animComplete(); });
}

}  // namespace game
