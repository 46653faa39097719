#pragma once
#include "client/Client.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Asks the player whether his data may be kept. Lies above all windows and is seen when the platform wants to know.
class PrivacyPanel : public Holder {
  SCRIPTED
 public:
  Ref<Button> confimBtn, refuseBtn;
  Ref<Animator> uiAnimator;

  virtual void showPrivacyPanel();
  virtual void hidePrivacyPanel();

  void Awake() override;
};

}  // namespace game
