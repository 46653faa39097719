#pragma once
#include "client/core/BaseSystem.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

// A single piece that the player lacks, or might rather keep.
namespace game {

struct RequiredComp : Holder {
  Ref<Button> closeBtn, makeBtn, marketBuyBtn;
  Ref<GUIIcon> equipIcon;
  Ref<Text> equipNameTx, numberTx, titleTx, qualityText;
  Ref<Text> benchTx;  // that some of them wait to be collected
  Ref<Animator> uiAnimator;
};

// A piece that somebody asks for and the player lacks.
class RequiredUIView : public PopupView<RequiredComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RequiredEquipUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // The player may have bought some meanwhile.
  void shiftIn() override;
  // With `allQuality` better ones will do as well.
  virtual void SetInfo(int equipdrawingId, int quality, int needCount, bool allQuality);

 private:
  virtual void Make();

  int currEquipId = 0, currEquipQuality = 0, curNeedCount = 0;
  bool _allQuality = false;
};

struct UseAdvancedEquipTipsCom : Holder {
  Ref<Button> closeBtn, okBtn, cancleBtn;
  Ref<GUIIcon> itemIcon, itemBg;
  Ref<Node> qualityFrame;
  Ref<Text> headText, qualiyText, itemName, itemIntroduce;
  Ref<Animator> uiAnimator;
};

// Asks before something precious is used up.
class UseAdvancedEquipView : public PopupView<UseAdvancedEquipTipsCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "UseAdvancedEquipTips"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setCurrEquipInfo(int equipid, const std::string& itemIntroduceTx);

  std::function<void(bool isAgreed, const std::string& itemIntroduceTx)> backEvent;

 private:
  virtual void Answer(bool isAgreed);
  std::string curItemIntroduceTx;
};

// Asks about one piece after the other; the action follows the last yes.
class UseAdvancedEquipTipsMediator : public BaseSystem {
  SCRIPTED
 public:
  virtual void onUseAdvancedEquip(const std::function<void()>& callback, const std::vector<int>& equipList,
                                  const std::string& itemIntroduceTx);
  virtual void showView(int equipid, const std::string& itemIntroduceTx);
  virtual void onUIBack(bool value, const std::string& itemIntroduceTx);
  virtual void hideView();

 protected:
  void AddListeners() override;

 private:
  std::vector<int> currEquipList;  // still to be asked about
  std::function<void()> okCallBack;
};

}  // namespace game
