#pragma once
#include "client/stores/GlobalBuffDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

namespace game {

// What runs, on the main screen; a tap explains it. Its layout is blessings/Slot.
class GlobalBuffItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> button;
  Ref<GUIIcon> buffIcon;
  Ref<Text> effectTx;
  Ref<CountdownText> remainTimeTx;

  // Null hides it.
  virtual void SetData(const std::shared_ptr<GlobalBuffData>& data);
  virtual void Clear();
  void Awake() override;

 private:
  virtual void onClick();
  std::shared_ptr<GlobalBuffData> _data;
};

// All that runs, as it comes and goes. Its layout is blessings/Slots.
class GlobalBuffSlots : public Holder {
  SCRIPTED
 public:
  std::vector<Ref<GlobalBuffItem>> slots;

  virtual void Refresh();
  void Awake() override;
  void OnEnable() override { Refresh(); }
};

struct GlobalBuffDetailUIComp : Holder {
  Ref<Text> gameDateTimeTx, titleTx, effectTx, desTx, topLeftTx, remainTip, remainTimeTx, advanceNoticeTx,
      okBtnTx;
  Ref<GUIIcon> buffIcon;
  Ref<Node> clockHand, advanceNoticeTf;
  Ref<Button> okBtn;
  Ref<Animator> uiAnimator;
};

// The news of the day: what is better, by how much and until when.
class GlobalBuffDetailUI : public PopupView<GlobalBuffDetailUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "GlobalBuffDetailUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;

  virtual void SetData(GlobalBuffType buffType);
  virtual void DelOneBuff(int buffUid);

 protected:
  bool ShowAgain() override;

 private:
  virtual void Show();
  virtual void countdownMethod();

  std::shared_ptr<GlobalBuffData> _data;
  Tween timerComp;
};

}  // namespace game
