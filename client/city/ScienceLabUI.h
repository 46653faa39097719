#pragma once
#include "client/stores/CityBuildingData.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/Text.h"

namespace game {

// One school or guild: what it gives, or why it is still closed. Its layout is city/School.
class WorkerInvestItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> selfBtn;
  Ref<GUIIcon> BackGround, professionBg, icon;
  Ref<Text> lvTx, professionTx;
  Ref<Node> unLockObj, lockObj, redPointObj;
  // ---- Open
  Ref<Node> unLock_maxObj, unLock_notMaxObj;
  Ref<Text> curLvTx, nextLvTx, unLock_maxLvTx, professionLvTips, sliderTx;
  Ref<Image> expSlider;
  // ---- Closed
  Ref<Text> lockTips, lockSliderTx;
  Ref<GUIIcon> lockIcon;
  Ref<Image> lockSlider;

  void Awake() override;
  // Whoever sees it here knows that it is open.
  virtual void SetData(const std::shared_ptr<CityBuildingData>& data);
  virtual void onButtonClick();

 private:
  virtual void ShowOpen();
  virtual std::string getLockTips();

  std::shared_ptr<CityBuildingData> _data;
};

struct ScienceLabUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> superList;
  Ref<Animator> uiAnimator;
};

// All schools and guilds that the player can invest in.
class ScienceLabUI : public PopupView<ScienceLabUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ScienceLabUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void Refresh();

 protected:
  bool ShowAgain() override { return true; }  // onShown did

 private:
  std::vector<std::shared_ptr<CityBuildingData>> list, seen_;
  NOT_REFLECTED SimpleScroller<WorkerInvestItem> cells_;
};

}  // namespace game
