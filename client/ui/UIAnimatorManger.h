#pragma once
#include "client/core/SceneParts.h"

namespace game {

// Waits for an animator's clip to reach OnAnimation_Stop.
class AnimatorCrl : public Object {
  SCRIPTED
 public:
  AnimatorCrl() = default;
  explicit AnimatorCrl(Animator* animator);

  Ref<Animator> _animator;
  Ref<GameAnimationEvent> playEvent;
  // Runs once.
  std::function<void()> OnComplete;
};

// Sets what animators go by, so that somebody can wait for the end of what follows.
class UIAnimatorManger : public SingletonMono<UIAnimatorManger> {
  SCRIPTED
 public:
  virtual AnimatorCrl* SetAnimatorValue(Animator* animator, const std::string& parametername, int value);
  virtual AnimatorCrl* SetAnimatorValue(Animator* animator, const std::string& parametername, float value);
  virtual AnimatorCrl* SetAnimatorValue(Animator* animator, const std::string& parametername, bool value);
  // A trigger.
  virtual AnimatorCrl* SetAnimatorValue(Animator* animator, const std::string& parametername);

 private:
  virtual AnimatorCrl* Find(Animator* animator);

  std::vector<std::shared_ptr<AnimatorCrl>> animatorList;
};

}  // namespace game
