#pragma once
#include "client/furniture/FurnitureUpgradeSystem.h"
#include "client/furniture/ShelfViews.h"
#include "client/stores/CityDataProxy.h"
#include "client/ui/Buttons.h"
#include "engine/ui/Layout.h"

namespace game {

// One thing that grows with the level of a piece of furniture.
struct ItemInfo {
  std::string atlas, icon, itemName;  // the name is a source text
  int oldValue = 0, newValue = 0;
  std::string oldText, newText;  // in place of the numbers
  bool Grows() const { return newValue > oldValue; }
};
// From one level to another; the size comes last. What is done has other names than what is offered.
std::vector<ItemInfo> UpgradeFacts(const ShopDesignItem& item, int from, int to, bool isDone = false);

struct UpgradeFinishItemComp : Holder {
  Ref<GUIIcon> itemIconImg;
  Ref<Text> itemName, oldValue, newValue;
  Ref<Node> arrow;
  void Show(const ItemInfo& info);
};

struct FurniturePanelComp : Holder {
  Ref<Text> currentLevelTxt, objName, subtypeNameTx, introTxt;
  Ref<Button> closeBtn, leftBtn, rightBtn;
  // Shelves have two pages: the next level, and what stands on them.
  Ref<ToggleGroup> topBtnsAndLinesObj;
  Ref<Node> introDataObj, bottomBtnsObj;
  Ref<ShelfContentCtrlComp> ctrl;
  // How it looks at the levels 1, 6 and 11, where it changes at all.
  Ref<Node> phases, stage;
  std::vector<Ref<GUIIcon>> phaseImgs;
  std::vector<Ref<Text>> phaseTexts;  // the level that brings each
  std::vector<Ref<Image>> frameImgs, arrowImgs;
  Ref<Node> entityPos;  // here the piece itself stands meanwhile
  std::vector<Ref<UpgradeFinishItemComp>> itemsArray;
  Ref<Grid> gridContent;
  Ref<Image> oldPfb, newImg;
  Ref<GUIIcon> item4Img;
  Ref<Text> item4NameTxt, item4TimeTxt, maxLevelText;
  Ref<Node> sceneStateObj;  // while nothing happens
  Ref<BuyButton> upgradeBtn, immediatelyUpgradeBtn;
  Ref<Node> turnStateObj;  // while it is upgraded
  Ref<BuyButton> gangongBtn;
  Ref<Button> completeUpgradeBtn;
  Ref<Button> buildingBtn;  // leads to what a bin needs in the town
  Ref<Text> buildingTxt;
  Ref<Text> timerTxt;
  Ref<Animator> uiAnimator;
};

// One piece of working furniture: what the next level brings and costs.
class FurnitureUpgradeView : public PopupView<FurniturePanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FurnitureUpgradePanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void setData(const IndoorData::Item& item);
  virtual bool IsAbout(int uid) const { return item_ && item_->uid == uid; }
  virtual void TurnTo(int uid);
  // After the goods on the shelf have changed.
  virtual void RefreshShelfGridItem(const IndoorData::Item& shelf);

 protected:
  void beforeDispose() override { Borrow(nullptr); }
  bool ShowAgain() override;

 private:
  virtual void ShowPage(int page);
  virtual void ShowPhases();
  virtual void ShowNextLevel();
  virtual void ShowBlocks(const FurnitureConfig& now, const FurnitureConfig& next);
  virtual void ShowState();
  virtual void RemainTimeUpdate();
  virtual void UpgradeInTime();
  virtual void Upgrade(int useGem);
  virtual void Borrow(Furniture* furniture);

  Pager<int> pager_;
  IndoorData::Item item_;
  const BaseUpgradeConfig* next_ = nullptr;
  CityDataProxy::Building lacking_;  // has to rise before a bin can
  Ref<Furniture> _curFurniture;
  int remainTimerId = 0;
};

struct FurnitureUpgradingComp : Holder {
  Ref<Button> closeBtn, finishBtn;
  Ref<BuyButton> immediatelyBtn;
  Ref<Text> typeText, timeText;
  Ref<Image> remainTimeSlider;
  Ref<GUIIcon> nextLevelImg;
  Ref<Animator> uiAnimator;
};

// How long an upgrade still takes, and what it costs not to wait.
class FurnitureUpgradingView : public PopupView<FurnitureUpgradingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FurnitureUpgradingPanel"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void SetData(const IndoorData::Item& item);

 private:
  virtual void TimeUpdate();
  IndoorData::Item item;
  int remainTimerId = 0;
};

struct MsgBox_FurnitureUpgradeComp : Holder {
  Ref<Text> msgTxt;
  Ref<Button> closeBtn, cancelBtn, yesBtn;
  Ref<BuyButton> immediatelyBtn;
  Ref<Node> upgradingStateObj, finishStateObj;
  Ref<Animator> uiAnimator;
};

// Another piece is being upgraded already: finish that one first?
class MsgBox_FurnitureUpgradeView : public PopupView<MsgBox_FurnitureUpgradeComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_FurnitureUpgrade"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void SetData(const IndoorData::Item& busy);

 private:
  virtual void TimeUpdate();
  IndoorData::Item item;
  int remainTimerId = 0;
};

struct FurnitureUpgradeFinishComp : Holder {
  Ref<Button> confirmBtn;
  Ref<GUIIcon> nextLevelImg;
  Ref<Text> finishUpgradeText;
  std::vector<Ref<UpgradeFinishItemComp>> itemsArray;
  Ref<Animator> uiAnimator;
};

// A piece has a new level: what is better now.
class FurnitureUpgradeFinishView : public PopupView<FurnitureUpgradeFinishComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FurnitureUpgradeFinishPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void SetData(const IndoorData::Item& item);

  // Where the picture lies that stands before one of its facts.
  static std::string GetItemIconAtlas(const FurnitureConfig& config, int iconSerial);
};

}  // namespace game
