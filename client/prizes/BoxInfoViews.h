#pragma once
#include "client/config/WorldPar.h"
#include "client/prizes/TreasureBoxSystem.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// Something that only this box holds, and whether the player has it. Its layout is prizes/Exclusive.
class ExclusiveItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const ExclusiveItemData& shown);
  void Awake() override;

  Ref<GUIIcon> icon;
  Ref<Node> bg, selectObj;
  Ref<Text> thingText;
  Ref<Button> selfBtn;

  ExclusiveItemData data;
  CommonRewardData commonData;
};

// How likely the kinds of prizes are.
class TreasureBoxInfoChanceItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(int boxItemId);

  std::vector<Ref<Text>> allText;
  Par basicNum = Par::BoxChance;  // the first one of the first box
};

struct TreasureBoxInfoUICom : Holder {
  Ref<Button> closeBtn;
  Ref<Text> nameText, emptyText;
  Ref<GUIIcon> boxIcon;
  Ref<ToggleGroup> group;
  Ref<ListView> scrollView;
  Ref<Node> exclusiveObj;
  Ref<TreasureBoxInfoChanceItem> infoObj;
  Ref<Animator> uiAnimator;
};

// What a box holds: the things that only it has, and the chances.
class TreasureBoxInfoUIView : public PopupView<TreasureBoxInfoUICom> {
  SCRIPTED
 public:
  std::string viewID() override { return "TreasureBoxInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::beside; }
  void onInit() override;
  virtual void setData(kTreasureBoxInfoType boxType, int boxId);

 private:
  virtual void typeSelectChange(int index);
  virtual void setType(kTreasureBoxInfoType boxType);

  kTreasureBoxInfoType curBoxType = kTreasureBoxInfoType::max;
  TreasureBoxDataProxy::Box data;
  std::vector<ExclusiveItemData> itemList;
  NOT_REFLECTED SimpleScroller<ExclusiveItem> cells_;
};

// A kind of box in a list, and its key. Its layout is prizes/Box.
class TreasureBoxItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const TreasureBoxDataProxy::Box& box, const std::function<void(int)>& clickHandler);
  void Awake() override;

  Ref<GUIIcon> icon, keyIcon;
  Ref<Text> numText, nameText, keyNameText, keyNumText, bottomText;
  Ref<Button> selfBtn;
  Ref<Node> marketImg;

  std::function<void(int)> clickAction;
  TreasureBoxDataProxy::Box data;
};

struct SelectTreasureBoxCom : Holder {
  Ref<Button> closeBtn;
  Ref<Text> emptyTBox;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

// All boxes; the player picks the one to open.
class SelectTreasureBoxView : public PopupView<SelectTreasureBoxCom> {
  SCRIPTED
 public:
  static constexpr int kBoxes = 100;  // what the list of things to choose from is asked for

  std::string viewID() override { return "SelectTreasureBoxUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::beside; }
  void onInit() override;
  void shiftIn() override;
  virtual void ShowBoxes();

 private:
  virtual void OnBoxClick(int boxId);

  std::vector<TreasureBoxDataProxy::Box> allBoxes;
  NOT_REFLECTED SimpleScroller<TreasureBoxItem> cells_;
};

}  // namespace game
