#include "client/ui/PassingSign.h"

#include "engine/animation/Tween.h"
#include "engine/app/App.h"

namespace game {

void PassingSign::Pass(const Way& way, const std::function<void()>& over) {
  Node* node = GetNode();
  Tween::Kill(node);
  Tween::Kill(this);
  if (!std::ranges::count(turns_, this)) turns_.push_back(this);
  over_ = over;
  node->SetActive(true);
  if (!node->IsActive()) return OnDisable();  // what it stands on is hidden
  Tween::MoveBox(node, way.at, way.slide).From(way.from);
  Tween::Wait(this, way.slide + way.stay).OnEnd(this, [this, node, way] {
    Tween::MoveBox(node, way.to, way.slide).OnEnd(this, [node] { node->SetActive(false); });
  });
  if (turns_.front() == this) return;
  // It waits where it comes from.
  Tween::Pause(node);
  Tween::Pause(this);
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
  if (auto over = std::exchange(over_, {}); over && !App::IsClosing()) over();
}

}  // namespace game
