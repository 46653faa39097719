#pragma once
#include "client/core/GameState.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/uiWindow.h"
#include "engine/animation/Tween.h"

namespace game {

struct OpenTreasureBoxUICom : Holder {
  Ref<Button> leftBtn, rightBtn, infoBtn, chanceBtn, useByKeyBtn, selectBoxBtn, cityBtn;
  Ref<BuyButton> useByGemBtn;
  Ref<Text> boxNameText, keyNumText, unlockNumText, curBoxNumText, selectBoxText, noBoxTipsObj;
  Ref<GUIIcon> boxIcon, keyIcon;
  Ref<Image> hasBoxObj;
  Ref<Node> boxNumObj, tipsObj;
};

// One kind of treasure box in front of the player: he opens it, looks at another one, or leaves.
class OpenTreasureBoxUIView : public ViewBase<OpenTreasureBoxUICom> {
  SCRIPTED
 public:
  std::string viewID() override { return "OpenTreasureBoxUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;

  // The box that the store names, or the one before, or any.
  virtual void OpenTreasureBoxPanel();
  virtual void setData(int boxId);
  virtual void setBtnState();
  // Out of sight and of reach while a box opens.
  virtual void StandBack(bool isBack);

 protected:
  bool ShowAgain() override;

 private:
  virtual void buyBtnClick(int costType);
  virtual void Leave();
  virtual void ShowWhetherBoxes();
  virtual void Fill();
  virtual void Lock();
  virtual void BlinkTip();

  TreasureBoxDataProxy::Box data;
  Tween tween;
  Vec2 iconPlace_;         // beside the name
  bool isComing_ = false;  // the box still jumps
  bool isBack_ = false;
  kGameState leavesTo_{};  // decided by the first tap
};

}  // namespace game
