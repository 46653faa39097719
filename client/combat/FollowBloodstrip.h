#pragma once
#include "client/ui/GUIIcon.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A number or a word that rises from a fighter and goes.
class HealthEffect : public Holder {
  SCRIPTED
 public:
  Ref<Image> vfxImagerTF;
  Ref<Text> subTextTF, addTextTF, shanbiText;
  Ref<Animator> _animator;
  std::string scriptName;  // shows that a blow has missed in place of a number
  int changeHp = 0;
  bool isCurrentHp = false;  // a critical hit

  // To be called before it starts.
  virtual void ShowFx(const std::string& scriptname, int changehp);
  // Rises by a line for a newer one.
  virtual void MakeRoom();
  void Awake() override;
  void Start() override;

 private:
  int newer_ = 0;
};

// The bars over a fighter. They lie on the screen, in the layout combat/HealthTip.
class FollowBloodstrip : public Holder {
  SCRIPTED
 public:
  Ref<Slider> hpBarR, hpBarL;  // the second one follows late
  Ref<Slider> nvqiBar;         // anger
  Ref<Image> barSprite;
  Ref<Animator> barAnimator;
  Ref<GUIIcon> jobBg, jobIcon;
  Ref<Text> lvText;
  Ref<HealthEffect> effectTF;  // the template
  int CurrentHp = 0, maxHp = 0;

  virtual void SetInitInfo(bool isSelf, int max, int currHp, int maxAnger, int currAnger, int lv, int job);
  virtual void hpChange(int hp, bool ishedge, bool critical);
  virtual void AngerChange(int anger) { nvqiBar->SetValue(float(anger)); }
  virtual void showStateText(const std::string& name) { ShowEffect(name, 0, false); }
  virtual void updateBarSprite();

 private:
  virtual void ShowEffect(const std::string& name, int hp, bool critical);
  std::string barName;
};

}  // namespace game
