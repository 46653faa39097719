/*
 * Sets parameters and triggers on animators and hands back the AnimatorCrl through which a caller
 * learns that the clip has stopped. Int and bool values go through the float version. The caller
 * puts its callback into OnComplete afterwards, and the next onPlayStop runs it.
 */
#include "client/ui/UIAnimatorManger.h"

namespace game {

AnimatorCrl::AnimatorCrl(Animator* animator)
    : _animator(animator), playEvent(animator->GetNode()->GetOrAdd<GameAnimationEvent>()) {
  playEvent->onPlayStop = Bind(this, [this] {
    // Emptied before the call, so that a callback can set the next OnComplete without losing it.
    if (auto completed = std::exchange(OnComplete, {})) completed();
  });
}

AnimatorCrl* UIAnimatorManger::Find(Animator* animator) {
  // Entries whose animator is gone are dropped first; the list owns them, so pointers handed out
  // earlier for them end here.
  std::erase_if(animatorList, [](auto& one) { return !one->_animator; });
  auto found = std::ranges::find_if(animatorList, [&](auto& one) { return one->_animator == animator; });
  if (found != animatorList.end()) return found->get();
  return animatorList.emplace_back(std::make_shared<AnimatorCrl>(animator)).get();
}

AnimatorCrl* UIAnimatorManger::SetAnimatorValue(Animator* animator, const std::string& parametername,
                                                int value) {
  return SetAnimatorValue(animator, parametername, float(value));
}
AnimatorCrl* UIAnimatorManger::SetAnimatorValue(Animator* animator, const std::string& parametername,
                                                float value) {
  animator->Set(parametername, value);
  return Find(animator);
}
AnimatorCrl* UIAnimatorManger::SetAnimatorValue(Animator* animator, const std::string& parametername,
                                                bool value) {
  return SetAnimatorValue(animator, parametername, value ? 1.0f : 0.0f);
}
AnimatorCrl* UIAnimatorManger::SetAnimatorValue(Animator* animator, const std::string& parametername) {
  animator->SetTrigger(parametername);
  return Find(animator);
}

}  // namespace game
