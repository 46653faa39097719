#pragma once
#include "client/ui/Buttons.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

// ---- One panel for each type

struct GetQualityItem : Holder {
  Ref<Image> qualityFx;
  Ref<GUIIcon> itemicon, qualityIcon;
  Ref<Text> itemNameText;
  Ref<Button> okBtn;
  Ref<BuyButton> upBtn;
  Ref<EquipFacts> facts;
  Ref<Animator> uiAnimator;
};
struct GetItemUI : Holder {
  Ref<Text> desText, qualityText;
  Ref<GUIIcon> itemIcon;
  Ref<Button> okBtn;
  Ref<Animator> uiAnimator;
};
struct NewBlueprintUI : Holder {
  Ref<Text> nameText, needChipCountTx;
  Ref<GUIIcon> icon;
  Ref<Button> okBtn, studyBtn, guideBtn;
  Ref<Animator> uiAnimator;
};
struct DrawingUp : Holder {
  Ref<GUIIcon> equipIcon, milestoneIcon;
  Ref<Text> milestoneDec, valueTx, tx_title;
  Ref<Node> img_master;
  Ref<Button> okBtn;
  Ref<Animator> uiAnimator;
};
struct ActivateDrawingUI : Holder {
  Ref<GUIIcon> equipIcon;
  Ref<Text> equipNameTx;
  Ref<Button> okBtn, infoBtn;
  Ref<Animator> uiAnimator;
};
struct DrawingStarUp : Holder {
  Ref<GUIIcon> icon_item, icon_starUpEffect;
  std::vector<Ref<GUIIcon>> starIcons;
  Ref<Text> tx_starUpTitle, tx_starUpValue;
  Ref<Button> btn_continue;
};

struct ReceiveAwardUIComp : Holder {
  Ref<Button> shade;  // beside the panel
  Ref<GetQualityItem> getQualityItemUI;
  Ref<GetItemUI> getItemUI;
  Ref<NewBlueprintUI> newBlueprint;
  Ref<DrawingUp> drawingUp;
  Ref<ActivateDrawingUI> activateDrawingUI;
  Ref<DrawingStarUp> drawingStarUp;
};

// Celebrates what the player got or reached: equipment, items, drawings. However he leaves it, GO_ON follows once.
class ReceiveAwardUIView : public ViewBase<ReceiveAwardUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ReceiveAwardUI"; }
  std::string sortingLayerName() override { return "popup"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void SetShowInfo(const std::shared_ptr<queueItem>& item);
  // Whether the player has left what it showed.
  virtual bool IsAnswered() const { return isAnswered_; }

 protected:
  bool ShowAgain() override { return true; }  // onShown did

 private:
  // Each fills its panel. Where there is nothing to show it goes on to the next.
  virtual void UpdateInfo(const std::string& equipuid, int extend);
  virtual void setItemInfo(int id, int equipid, int64_t count);
  virtual void SetNewDrawingsInfo(int id);
  virtual void DrawingLvUP(int id);
  virtual void showActivateDrawingInfo(int id);
  virtual void equipStarUp(int id);

  virtual void Improve();
  virtual void Study();
  virtual void ToMsgNext();
  virtual void LeaveByOk();
  // Whether the tutorial waits for a tap on the panel that is seen.
  virtual bool GuideWaits();
  virtual void ShowPanel(Component* panel);
  virtual void Wire(Button* button, const std::function<void()>& action);

  std::shared_ptr<queueItem> curritem;
  bool isAnswered_ = true;
  ListenerId studied_ = 0;
};

}  // namespace game
