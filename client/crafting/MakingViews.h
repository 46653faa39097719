#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/EquipDataProxy.h"
#include "client/ui/BuyPlace.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct EquipMakingComp : Holder {
  Ref<Button> closeBtn;
  Ref<GUIIcon> itemIcon;
  Ref<Text> headTx, itemNameTx, coolTimeText;
  Ref<Node> making;  // what is seen while it is made
  Ref<Node> done, rays;
  Ref<Image> coolTimeBar;
  Ref<Button> tiliBtn;
  Ref<Text> needTiliTx;
  Ref<BuyButton> gemBtn;
  Ref<Button> lingquBtn;
  Ref<Animator> uiAnimator;
};

// A piece that is being made: how long it takes, what it costs not to wait; then it can be taken.
class EquipMakingView : public PopupView<EquipMakingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MakingUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void showInfo(const EquipDataProxy::Slot& slot);
  // What the server says of a slot; nothing for another one.
  virtual void setState(int soltid, int state);
  // What it takes to finish now.
  virtual int getUpSpeedEnergy() const;

 private:
  virtual void Tick();
  virtual void FinishForEnergy();

  const EquipDrawingsConfig* equipDrawingscfg = nullptr;
  int slotid = 0;
  bool isDone_ = false;
  int maxtime = 0, currCoolTime = 0;
  int coolTimerId = 0;
};

struct BuyMakingSlotComp : Holder {
  Ref<Button> closeBtn, openMakeListBtn;
  Ref<BuyPlace> place;
  Ref<Animator> uiAnimator;
};

// Sells one more slot for makings.
class BuyMakingSlotView : public PopupView<BuyMakingSlotComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "BuyMakingSlotUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
};

class BuyMakingSlotUIMediator : public BaseSystem {
  SCRIPTED
 public:
  Ref<BuyMakingSlotView> buyMakingSlotView;  // for scripts: the one that was opened last

  virtual void openUI();
  virtual void closeUI();

 protected:
  void AddListeners() override;
};

}  // namespace game
