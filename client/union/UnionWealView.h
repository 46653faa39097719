#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

namespace game {

// A science of the union: how far it is, and what the next step costs and brings. Its layout is union/ScienceRow.
class UnionScienceItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> levelTx, nameTx, effectTx, lockTx;
  Ref<Button> riseBtn;
  Ref<Text> verbTxt, priceTx;
  bool hadWish = false;  // the player has none left today

  void Awake() override;
  virtual void SetData(const std::shared_ptr<UnionScienceData>& science);

 private:
  virtual void Rise();
  std::shared_ptr<UnionScienceData> _data;
};

// A skill that the union can use for a while. Its layout is union/SkillRow.
class UnionSkillItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> levelTx, nameTx, effectTx, lockTx, priceTx;
  Ref<Button> useBtn;
  Ref<Node> runsObj;
  Ref<Slider> left;
  Ref<CountdownText> countdown;
  bool hadWish = false;

  void Awake() override;
  virtual void SetData(const std::shared_ptr<UnionScienceData>& science);

 private:
  std::shared_ptr<UnionScienceData> _data;
};

struct UnionWealComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroup> toggleGroup;
  std::vector<Ref<Node>> pages;
  Ref<ListView> scienceList, skillList;
  Ref<Animator> uiAnimator;
};

// What the union spends its funds on. Only scripts open it: see data/lua/Union.lua.
class UnionWealUI : public PopupView<UnionWealComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionWealUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void Refresh();

 protected:
  bool ShowAgain() override;

 private:
  virtual void ShowPage(int page);

  int page_ = 0;
  // When the player last had his wish, where nobody has chosen the managers and each has one a day.
  std::string wish_;
  std::vector<std::shared_ptr<UnionScienceData>> sciences_, skills_;
  SimpleScroller<UnionScienceItem> scienceRows_;
  SimpleScroller<UnionSkillItem> skillRows_;
};

}  // namespace game
