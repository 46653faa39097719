#pragma once
#include "client/ui/GUIIcon.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A short notice under the top bar: slides in from the side, stays a moment, slides out.
class TopPlayerAniItem : public Holder {
  SCRIPTED
 public:
  Ref<Image> slider;  // its fill
  Ref<GUIIcon> characterIcon;
  Ref<Text> tipsTx;
  float startPos = -460, endPos = 0;     // x while hidden, and shown
  float stay = 2;                        // seconds; twice as long for what can be tapped
  std::function<void()> delAniCallBack;  // when it has slid out
  std::function<void()> pressed;         // by a tap, which ends it; forgotten when it has slid out
  int64_t count = 0;                     // what equal news add up to, as long as it is seen

  // Anew or, while it is seen, refreshed.
  virtual void SetData(float sliderVal, const std::string& atlas, const std::string& iconName,
                       const std::string& tips);
  virtual void playAnim(float duration);
  virtual void SlideOut();
  void Awake() override;

  // ---- For scripts
  virtual void SetData(float sliderVal, const std::string& atlas, const std::string& iconName,
                       const std::string& tips, bool isShowing) {
    isShowing_ = isShowing;
    SetData(sliderVal, atlas, iconName, tips);
  }
  virtual void SetTaskData(float sliderVal, const std::string& atlas, const std::string& iconName,
                           const std::string& contentTxt) {
    SetData(sliderVal, atlas, iconName, contentTxt);
  }

 private:
  bool isShowing_ = false;
};

}  // namespace game
