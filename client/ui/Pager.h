#pragma once
#include "client/core/NextOf.h"
#include "engine/ui/Button.h"

namespace game {

// The two arrows of a window that lead from one thing to the next. Things are known by their ids, so that it finds its place
// in a list that has changed.
//   in onInit:               pager_.Use(pane.leftBtn, pane.rightBtn, next, show);
//   whenever a thing is shown:   pager_.Seen(id);
// A window with a layout for each way of the screen shows the same thing again in ShowAgain.
template <class Id>
class Pager {
 public:
  // What comes after that one (`step` 1) or before it (-1), mostly by NextOf; the same where there is nothing else.
  using Next = std::function<Id(const Id& seen, int step)>;
  using Show = std::function<void(const Id&)>;

  // `press` is told whether it was the left one; without it the arrows turn.
  void Use(Button* left, Button* right, const Next& next, const Show& show,
           std::function<void(bool isLeft)> press = {}) {
    left_ = left;
    right_ = right;
    next_ = next;
    show_ = show;
    if (!press) press = [this](bool isLeft) { Turn(isLeft ? -1 : 1); };
    left->clicked.Add(left, [press] { press(true); });
    right->clicked.Add(right, [press] { press(false); });
  }

  // Arrows that lead nowhere are not shown.
  void Seen(const Id& id) {
    seen_ = id;
    bool hasOthers = next_(id, 1) != id;
    left_->GetNode()->SetActive(hasOthers);
    right_->GetNode()->SetActive(hasOthers);
  }

  void Turn(int step) {
    Id next = next_(seen_, step);
    if (next != seen_) show_(next);
  }

 private:
  Ref<Button> left_, right_;
  Next next_;
  Show show_;
  Id seen_{};
};

}  // namespace game
