#pragma once
#include "client/Client.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A tip below the top bar that tells how full the money box is; goes by itself.
class MoneyBoxTipcom : public Holder {
  SCRIPTED
 public:
  virtual void setinfo();
  void Awake() override;
  void OnEnable() override { setinfo(); }

  Ref<Text> goldText, progressText;
  Ref<Image> progressSlider;
  Ref<Button> okBtn;
};

}  // namespace game
