#pragma once
#include "client/city/CityWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "client/ui/RankPlace.h"
#include "client/ui/Scrolls.h"
#include "client/workers/WorkerWidgets.h"

namespace game {

// One line of the ranking.
struct InvestRankItem : Holder {
  Ref<Image> rankBg;
  Ref<RankPlace> place;
  Ref<Text> nameTx, investNumTx, costNumTx;
  void SetData(int index, const BuildTopList& rankData, int cost_grade);
};

struct CityBuildingInvestUIComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn;
  // A building, or who teaches in the school.
  Ref<Node> investTop, scienceTop;
  Ref<BuildingPicture> buildingIcon;
  Ref<WorkerPerson> person;
  Ref<Text> lvTx, buildingNameTip, buildingDesTx, buildingTypeTx;
  Ref<Text> investDes;           // what investing is good for
  Ref<Text> science_roleTalkTx;  // what the teacher says of himself
  Ref<ToggleGroup> toggleGroup;
  Ref<Text> investToggleTip, investToggleBgTip;
  std::vector<Ref<Node>> toggleLinks;
  // ---- What the player invests
  Ref<BuildingGain> gain;
  Ref<Node> workerLvBgObj;
  Ref<Text> workerLvTx;
  Ref<OverrideButton> delBtn, addBtn;
  Ref<Image> curSliderFill, fillTween;  // what is invested, and with the chosen clicks
  Ref<Text> invest_sliderTip, invest_sliderChgTx, addSelfUnionTokenTx;
  Ref<BuyButton> goldBtn, gemBtn;
  // ---- Who has invested
  Ref<ListView> superList;
  Ref<Animator> uiAnimator;
};

// Here the player invests in a building: he chooses how many clicks, and pays with gold or gems.
class CityBuildingInvestUI : public PopupView<CityBuildingInvestUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CityBuildingInvestUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override { _index = 0; }

  virtual void SetData(const CityBuildingData& data);
  // The same building, of which others may have paid a part: the clicks stay chosen.
  virtual void Refresh(const CityBuildingData& data);
  virtual int ShownBuilding() const { return _data.buildingId; }
  virtual void RefreashUnionRankListInfo(const std::vector<BuildTopList>& list);
  virtual void onTurnPageBtnClick(bool isLeft);

 protected:
  bool ShowAgain() override;

 private:
  virtual void ShowTop();
  virtual void setShareContent() {}  // for scripts
  virtual void ShowProgress();
  virtual void onAddBtnClick();
  virtual void onDelBtnClick();
  virtual void Choose(int clicks);
  virtual bool CanPay(int clicks) const;
  virtual void onCostBtnClick(int moneyType);
  virtual void OnSelectedValueChange(int index);

  CityBuildingData _data;
  int clickCount = 0;
  bool isHasRankMess = false;
  int _index = 0;  // the page
  std::vector<BuildTopList> rankList;
  NOT_REFLECTED SimpleScroller<InvestRankItem> ranks_;
};

}  // namespace game
