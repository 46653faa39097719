#pragma once
#include "client/crafting/DrawingCell.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/UnionBuffItem.h"

namespace game {

// A kind of equipment as a tab.
struct EquipSubTypeitem : Holder {
  Ref<Toggle> te;
  Ref<GUIIcon> typeIcon;
  int type = 0, index = 1;  // the kind, and its place among the tabs
  std::function<void(int index)> OnSelect;

  void setSelect();
  void onToggleValueChange(bool isOn);
  void Awake() override;

  // ---- For scripts alone
  Ref<Node> redPoint;
  void setRed(bool isSeen) { redPoint->SetActive(isSeen); }

 private:
  bool init = false;
};

struct equipBagComp : Holder {
  Ref<Button> closeBtn;
  Ref<Button> slotUpdateBtn;  // for scripts to show
  Ref<ToggleGroup> mainTypeTF;
  Ref<Node> subTypeTF;
  std::vector<Ref<EquipSubTypeitem>> subTypes;
  Ref<Toggle> allTypeToggle, collectToggle, activity_workerGameToggle;
  Ref<Text> activity_workerGameNameTx;
  Ref<ListView> loopListView;
  Ref<Node> nullItem, resListParent;
  std::vector<Ref<UnionBuffItem>> unionBuffItems;
  std::vector<Ref<ResComp>> resList;
  Ref<Animator> uiAnimator;
};

// All drawings of the player; a touch makes a piece.
class EquipListUIView : public PopupView<equipBagComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "EquipMakeUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::list; }
  bool keepsPlace() override { return true; }
  void onInit() override;
  void onHide() override;
  // The player may have hired somebody who teaches him.
  void shiftIn() override;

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
  bool isLed = false;        // a hand shows the way to that drawing
  bool needShowAni = false;  // cells appear one after another

  // The union's skills that help here.
  virtual void UpdateUnoinBuffInfo();

  // For scripts alone: the materials come in.
  virtual void animateOpResItems();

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
  virtual void ShowDrawings(int count);

  int currMainTypeSelected =
      0;  // 0 all, favourites or those of an activity; then weapons, armour, the others
  // The tab below each of them, counted from 1.
  std::array<int, 4> subTypeState{1, 1, 1, 1};
  EquipDataProxy::Drawings currEquipList;  // cleared when another page is to begin in its own order
  std::vector<int> notUnlockEquip;         // stand before the others
  NOT_REFLECTED SimpleScroller<EquipMakeListItem> scroller_;
  int across_ = 0;  // so many columns take the drawings row by row; 0: one column after the other
};

}  // namespace game
