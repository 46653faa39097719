/*
 * Lets signs slide through one place, one at a time, in the order of the queue turns_ that they
 * share. Pass puts a sign in the queue and starts its tweens, which stay paused until it is the
 * first. OnDisable is the one way out: it takes the sign off the queue, wakes the next and reports
 * the end. Meanwhile Update keeps the passing sign clear of a window's title.
 */
#include "client/ui/PassingSign.h"

#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"
#include "engine/animation/Tween.h"
#include "engine/app/App.h"

namespace game {

float DownFromTitle(const Node* space, const Rect& place) {
  constexpr float kGap = 8, kRim = 24;  // of the board with the name
  uiWindow* window = GUIManager::CurrWindow();
  Node* root = window ? window->GetRootTf() : nullptr;
  Node* title = GUIHelper::FindShown(root, "header");
  if (!title) title = GUIHelper::FindShown(root, "shopperHeadTip");  // who stands at the counter
  if (!title) return 0;
  Rect named = TouchedIn(space, title);
  // Heights count upwards: a place from 460 to 540 and a title from 500 to 580 share 40, more than
  // 24, so the sign goes down by 540 - 500 + 8 = 48.
  return Intersection(place, named).h > kRim ? place.Top() - named.y + kGap : 0;
}

float PassingSign::Height() const {
  const Node* node = GetNode();
  Rect place = AreaIn(node->Parent(), node);
  // Measured at rest_, not where a slide has brought the box.
  place.y += rest_ - node->GetBox()->Position().y;
  return rest_ - DownFromTitle(node->Parent(), place);
}

void PassingSign::Pass(const Way& wanted, const std::function<void()>& over) {
  Node* node = GetNode();
  Way way = wanted;
  Box& box = *node->GetBox();
  // Kept from the first call only, since later the box may stand anywhere on its way.
  if (!usual_) usual_ = box.Position().y;
  bool isLevel = std::isnan(way.at.y);
  rest_ = isLevel ? *usual_ : way.at.y;
  box.SetPosition({std::isnan(way.at.x) ? box.Position().x : way.at.x, rest_});
  way.at.y = Height();
  if (isLevel) way.from.y = way.at.y;
  Tween::Kill(node);
  Tween::Kill(this);
  if (!std::ranges::count(turns_, this)) turns_.push_back(this);
  over_ = over;
  node->SetActive(true);
  if (!node->IsActive()) return OnDisable();  // what it stands on is hidden
  Tween::MoveBox(node, way.at, way.slide).From(way.from);
  Tween::Wait(this, way.slide + way.stay).OnEnd(this, [this, node, way] {
    Tween::Kill(node);
    Tween::MoveBox(node, way.to, way.slide).OnEnd(this, [node] { node->SetActive(false); });
  });
  if (turns_.front() == this) return;
  // It waits where it comes from.
  Tween::Pause(node);
  Tween::Pause(this);
}

// A window may open meanwhile.
void PassingSign::Update() {
  Node* node = GetNode();
  if (turns_.empty() || turns_.front() != this || Tween::IsPlaying(node)) return;
  float height = Height();
  if (std::abs(height - node->GetBox()->Position().y) > 1) Tween::MoveBox(node, {kKeep, height}, 0.15f);
}

void PassingSign::OnDisable() {
  if (!std::erase(turns_, this)) return;
  Tween::Kill(GetNode());
  Tween::Kill(this);
  GetNode()->SetActive(false);  // it does not come back with what it stands on
  if (!turns_.empty()) {
    Tween::Resume(turns_.front()->GetNode());
    Tween::Resume(turns_.front());
  }
  // Emptied first, so that `over` may call Pass anew.
  if (auto over = std::exchange(over_, {}); over && !App::IsClosing()) over();
}

}  // namespace game
