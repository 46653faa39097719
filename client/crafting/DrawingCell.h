#pragma once
#include "client/crafting/CraftingWidgets.h"
#include "client/crafting/HoldButton.h"
#include "client/stores/EquipDataProxy.h"

namespace game {

// One drawing: what it takes to make it, or how to learn it.
struct EquipMakeListItem : Holder {
  Ref<HoldButton> selfBtn;
  Ref<GUIIcon> bg, nameBg, equipIcon;
  Ref<KindSign> subTypeIcon;
  Ref<Text> nameText, levelText, numberText;
  Ref<Node> levelTf, tx_master, newTip, highLightVFXObj, hand;
  Ref<Button> equipInfoBtn;
  Ref<Toggle> favoriteBtn;
  std::vector<Ref<GUIIcon>> starIcons;

  // ---- To be made
  Ref<Node> needResList;
  std::vector<Ref<needRes>> needResItem;
  float secondRow = 46;          // how much higher they stand in two rows
  bool areBelowPicture = true;   // what lies on it makes way then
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
  Ref<Node> placeObj;  // below the text: where to look for it
  Ref<GUIIcon> placeIcon;
  Ref<Text> placeTx;

  std::function<void(int drawingId)> itemOnclick;  // shows all about it

  // The player is led to the highlighted one until it's being made.
  void setData(const EquipDataProxy::Drawing& item, int highlighted, bool isLed);
  void setNotUnLockDate(int equipdrawingid);
  // What can change while it is looked at.
  void refresh();
  // Its costs or its stars alone; nothing for another drawing.
  void refreshData(const EquipDataProxy::Drawing& item);
  void setStarUpInfo(int equipDrawingId);
  void UpdateMakeState();
  // A second of the making that it shows is over.
  void timechange(int equipDrawingId, float secondsLeft);
  // Appears after the others before it.
  void showAnim(int index);

  void Awake() override;
  void Update() override;

 private:
  void ShowLooks(const EquipDrawingsConfig& row);
  void updateRes();
  void LayCosts();
  void SetSecondRow(bool isThere);
  float PictureScale() const;
  void ShowNextStep();
  void ShowWayToLearn(const EquipDrawingsConfig& row);
  void ShowWorkerToLearnFrom(const EquipDrawingsConfig& row);
  void UseUp();
  void onClick();

  int id = 0;
  EquipDataProxy::Drawing currData;  // null for one to be learned
  EquipDataProxy::Slot currSlot;     // the making that is done first
  bool isPointedAt_ = false;
  int makings_ = 0;
  bool hasSecondRow_ = false;
  Vec2 costSize_;
  double secondsLeft_ = 0;
};

}  // namespace game
