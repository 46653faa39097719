#pragma once
#include "client/crafting/CraftingWidgets.h"
#include "client/crafting/EquipDataProxy.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// Held for a while it does something else than when it is clicked.
class HoldButton : public Button {
 public:
  static constexpr float kHold = 0.8f;

  Ref<Image> ring;  // shows how long it still takes
  std::function<void()> onHeld;

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnClick(const PointerEvent& event) override;
  void OnDisable() override;
  void Update() override;

 private:
  void End();
  float held_ = -1;  // seconds; below 0 while no finger holds it
  bool hasActed_ = false;
};

// One drawing: what it takes to make it, or how to learn it.
struct EquipMakeListItem : Holder {
  Ref<HoldButton> selfBtn;
  Ref<GUIIcon> bg, nameBg, equipIcon, subTypeIcon;
  Ref<Text> nameText, levelText, numberText;
  Ref<Node> levelTf, tx_master, newTip, highLightVFXObj;
  Ref<Button> equipInfoBtn;
  Ref<Toggle> favoriteBtn;
  std::vector<Ref<GUIIcon>> starIcons;

  // ---- To be made
  Ref<Node> needResList;
  std::vector<Ref<needRes>> needResItem;
  Ref<Node> workerneedlevelobj;  // in place of the costs: who is not good enough yet
  Ref<GUIIcon> workerIcon2;
  Ref<Text> needWorkerlevel;
  Ref<Node> needDrawingTf;  // to be activated
  Ref<Text> needDrawingcountTx;
  Ref<Node> makeNode;  // being made, and in how many slots
  Ref<Image> barImage;
  Ref<Text> barText;

  // ---- What comes next: a milestone, or the makings that teach it
  Ref<StepBar> targetBar;
  Ref<GUIIcon> nextStageBgIcon, nextStageIcon, unLockNeedIcon;

  // ---- To be learned
  Ref<Node> unLockItemIcon, lockObj;
  Ref<Text> lockText, lockTx, lockLevelTx;
  Ref<GUIIcon> lockIcon;

  std::function<void(int drawingId)> itemOnclick;  // shows all about it

  void setData(const EquipDataProxy::Drawing& item, int highlighted);
  void setNotUnLockDate(int equipdrawingid);
  // What can change while it is looked at.
  void refresh();
  void UpdateMakeState();
  // Appears after the others before it.
  void showAnim(int index);

  void Awake() override;
  void Update() override;

 private:
  void ShowLooks(const EquipDrawingsConfig& row);
  void updateRes();
  void ShowNextStep();
  void ShowWayToLearn(const EquipDrawingsConfig& row);
  void ShowWorkerToLearnFrom(const EquipDrawingsConfig& row);
  void UseUp();
  void onClick();

  int id = 0;
  EquipDataProxy::Drawing currData;  // null for one to be learned
  EquipDataProxy::Slot currSlot;     // the making that is done first
  int makings_ = 0;
  double secondsLeft_ = 0;
};

// A kind of equipment as a tab.
struct EquipSubTypeitem : Holder {
  Ref<Toggle> te;
  Ref<GUIIcon> typeIcon;
};

struct equipBagComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroup> mainTypeTF;
  Ref<Node> subTypeTF;
  std::vector<Ref<EquipSubTypeitem>> subTypes;
  Ref<Toggle> allTypeToggle, collectToggle, activity_workerGameToggle;
  Ref<Text> activity_workerGameNameTx;
  Ref<ListView> loopListView;
  Ref<Node> nullItem, resListParent;
  std::vector<Ref<ResComp>> resList;
  Ref<Animator> uiAnimator;
};

// All drawings of the player; a touch makes a piece.
class EquipListUIView : public PopupView<equipBagComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::EquipMakeUI; }
  std::string sortingLayerName() override { return "window"; }
  int showType() override { return 3; }
  void onInit() override;
  void onHide() override;

  // ---- Before SetUIInfo: what to begin with
  virtual void setShowListSubtype(int type);
  virtual void setMainToggle();
  virtual void SetUIInfo();

  // After drawings have changed.
  virtual void UpdateUIInfo();
  virtual void RefreshResProductionBar(int itemId);
  virtual void updateResListUI(int itemid) { RefreshResProductionBar(itemid); }
  virtual void RefreshListItemsInfo();
  // Whether the player has enough drawings for the tabs to help.
  static bool HasTabs();

  int curHighLightEqiupDrawingId = -1;
  bool needShowAni = false;  // cells appear one after another

 protected:
  bool ShowAgain() override;

 private:
  virtual void mainTypeSelectedChange(int index);
  virtual void SubTypeTableOnSelect(int index);
  virtual void updateTypePanle();
  virtual void updateTopTypeGroup();
  virtual void updateEquipList();
  virtual void updateResPlane();
  virtual void ScrollToHighlighted();
  virtual void Render(int index, EquipMakeListItem* cell);

  int currMainTypeSelected =
      0;  // 0 all, favourites or those of an activity; then weapons, armour, the others
  // The tab below each of them, counted from 1.
  std::array<int, 4> subTypeState{1, 1, 1, 1};
  EquipDataProxy::Drawings currEquipList;
  std::vector<int> notUnlockEquip;  // stand before the others
  NOT_REFLECTED SimpleScroller<EquipMakeListItem> scroller_;
};

}  // namespace game
