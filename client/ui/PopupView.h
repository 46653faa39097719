#pragma once
#include "client/ui/uiWindow.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"

namespace game {

// A window that comes and goes with the animations "show" and "hide" of its holder's uiAnimator.
template <class T>
class PopupView : public ViewBase<T> {
  SCRIPTED
 protected:
  void DoShowAnimation() override {
    ViewBase<T>::DoShowAnimation();
    Animator* animator = this->contentPane->uiAnimator;
    if (!animator) return;
    Tween::Kill(animator);  // a movement out that has not ended
    animator->CrossFade("show", 0);
  }
  void DoHideAnimation() override {
    Animator* animator = this->contentPane->uiAnimator;
    if (!animator) return this->HideView();
    animator->Play("hide");
    Tween::Wait(animator, animator->ClipLength("common_popUpUI_hide")).OnEnd(this, [this, animator] {
      animator->CrossFade("null", 0);
      this->HideView();
    });
  }
};

}  // namespace game
