#pragma once
#include "client/messages/OneRewardItem.h"
#include "client/ui/CommonReward.h"
#include "client/ui/uiWindow.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Image.h"

namespace game {

// One of the prizes, in the list of all. Its layout is prizes/BoxReward.
class BoxRewardItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const OneRewardItem& item, int index, bool isVip);
  // Pops in after those before it.
  virtual void setAnimation(int index);
  virtual void clearData();
  void Awake() override;

  Ref<Node> bgTrans;
  Ref<GUIIcon> icon, bgIcon;
  Ref<Text> nameText, numText, rarityText;
  Ref<Button> selfBtn;
  Ref<Node> tuzhidiImg, huangguanImg;

  OneRewardItem data;
  CommonRewardData commonData;
};

struct TreasureBoxCompleteCom : Holder {
  Ref<GUIIcon> boxIcon, popupObj;
  std::vector<Ref<BoxRewardItem>> allReward;
  Ref<Button> collectBtn, nextBtn;  // the second one lies below all
  Ref<Node> completeObj, popupRect, effectObj;
  Ref<Text> popupNameText, tipsText;
  Ref<Image> tipsObj;
};

// What was in the box: it opens, each prize comes out by itself, then all lie side by side.
class TreasureBoxCompleteView : public ViewBase<TreasureBoxCompleteCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "TreasureBoxComplete"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onHide() override;

  // `boxId` is the item of the box.
  virtual void setData(int boxId, const std::vector<OneRewardItem>& prizes);
  virtual void setSinglePopupAwardAnim(int itemId, int rarity, int itemType);
  virtual void AnimComplete();

 private:
  virtual void Collect();
  virtual void MoveCamera();
  virtual void PopUp();
  virtual void Leave();
  virtual void Next();

  int boxGroupId = 0;
  std::vector<OneRewardItem> items;
  int index = 0;
  std::vector<int> equipDrawingIdList;
  bool isListed_ = false;
  bool isNear_ = false;  // the camera
};

}  // namespace game
