#pragma once
#include "client/Client.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Says why the game cannot go on, also before there are any windows: one message and one button.
class PrefabTipUI : public Holder {
  SCRIPTED
 public:
  enum Kind { kClientTooOld, kNewContent, kLoginElsewhere, kContentUpdated, kNoConnection = 999 };

  Ref<Text> titleTxt, msgText, okbtn_text, okbtn2_text, okbtn3_text;
  Ref<Button> okbtn;
  Ref<Button> okbtn2, okbtn3;  // for scripts; they close it
  Ref<Animator> uiAnimator;

  // Shows the message of this kind; an unknown one counts as kNoConnection.
  virtual void setShowInfo(int type);

  void Awake() override;

 private:
  virtual void Confirm();

  int mType = kNoConnection;
};

}  // namespace game
