#pragma once
#include "client/goals/AcheivementWidgets.h"
#include "client/ui/Scrolls.h"
#include "client/ui/uiWindow.h"

namespace game {

struct AcheivementComp : Holder {
  Ref<Button> closeBtn;
  Ref<GUIIcon> roadIcon;
  Ref<Text> roadNameText, roadScheduleText;
  Ref<Slider> roadSlider;
  Ref<Node> leftObj, rightObj;  // there is more road on that side
  Ref<ListView> scrollView;
  Ref<Node> contentRect;
  Ref<ScrollView> scrollRect;
  Ref<AcheivementAwardItem> awardItemPfb;
  std::vector<Ref<Node>> effects;  // by the colour of the stage
};

// The road that points lead along, and below it all achievements.
class AcheivementUIView : public ViewBase<AcheivementComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "AcheivementUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  virtual void setData();
  virtual void setAcheivementRoadData();

  std::vector<Ref<AcheivementAwardItem>> awardItems;
  AcheivementDataProxy::Goals acheivementList;
  int listItemCount = 0;
  // Rows that scripts fill, above all others.
  bool isShowLevelGrowth = false, isShowGemGet = false;
  Ref<Node> curEffect;

 private:
  virtual void InitData();
  virtual void AddUIEvent();
  virtual void CreatAwardItem();
  virtual void SetListItemTotalCount(int count);
  virtual void listitemRenderer(int index, AcheivementItem* row);
  virtual void OnScrollViewChange(const Vec2& position);
  virtual void ShowStage();

  SimpleScroller<AcheivementItem> list_;
};

}  // namespace game
