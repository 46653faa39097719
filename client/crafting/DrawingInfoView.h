#pragma once
#include "client/crafting/CraftingWidgets.h"
#include "client/steps/ShelfWay.h"
#include "client/stores/EquipDataProxy.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"

namespace game {

struct EquipInfoUIComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn;
  Ref<Text> equipName, typeText, desText, stockTx;
  Ref<GUIIcon> equipIcon, typeIcon;
  Ref<Toggle> favoriteBtn;
  Ref<Node> notLearned;
  Ref<ToggleGroup> tabs;
  std::vector<Ref<Node>> toggleLinkObjs;  // a page for each tab

  // ---- What it takes
  std::vector<Ref<needWorker>> needWorkerList;
  std::vector<Ref<needRes>> needResList;
  Ref<Text> makeTimeTx;
  Ref<EquipFacts> facts;
  Ref<ShelfWay> shelfWay;  // while nothing could show such a piece
  Ref<Button> makeBtn, activateBtn;
  Ref<Text> activateCountTx;

  // ---- Milestones and stars
  std::vector<Ref<EquipProgress>> progressList;
  std::vector<Ref<EquipStarUpProgress>> starUpList;
  std::vector<Ref<GUIIcon>> starIcons;
  Ref<Button> starUpBtn;
  Ref<GUIIcon> starUpItemIcon;
  Ref<Text> starUpCountTx;
  Ref<Node> allStars;
  Ref<Animator> uiAnimator;
};

// All about one drawing: what a piece takes and gives, milestones, stars.
class EquipInfoUIView : public PopupView<EquipInfoUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "EquipInfoUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;

  // One of the player's; the arrows lead through the list.
  virtual void ShowInfo(const EquipDataProxy::Drawing& data, const EquipDataProxy::Drawings& datalist);
  // Any drawing, to look at.
  virtual void ShowInfo(int equipDrawingId);
  virtual void RefreshStarUpInfo();
  // The one before or after that drawing in the list, round and round; null where there is no other.
  virtual EquipDataProxy::Drawing GetFrontEquipItem(int id) const { return Neighbour(id, -1); }
  virtual EquipDataProxy::Drawing GetNextEquipItem(int id) const { return Neighbour(id, 1); }

 protected:
  bool ShowAgain() override;

 private:
  virtual EquipDataProxy::Drawing Neighbour(int id, int step) const;
  virtual void Show(const EquipDrawingsConfig& row);
  virtual void ShowNeeds(const EquipDrawingsConfig& row);
  virtual void ShowActions(const EquipDrawingsConfig& row);
  virtual void ShowMilestones(const EquipDrawingsConfig& row);
  virtual void ShowStarSteps(const EquipDrawingsConfig& row);
  virtual void Activate();
  virtual void onStarUpBtnClick();

  Pager<int> pager_;
  int _curIndex = 0;
  int drawingId_ = 0;
  EquipDataProxy::Drawing currData;  // null while any drawing is only looked at
  EquipDataProxy::Drawings dataList;
  int _curNeedStarUpItemNum = 0;
};

}  // namespace game
