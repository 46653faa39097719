#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

// What costs one thing of the bag: "1, you have 2".
void ShowOneOf(Text* price, int64_t owned);

// Somebody who rests. Its layout is heroes/Resting.
struct RoleRestingItemUI : Holder {
  Ref<HeroFace> face;
  Ref<Text> levelText;
  Ref<CountdownText> timeText;
};

struct RoleRestingComp : Holder {
  Ref<Button> closeBtn, itemBtn, finishBtn;
  Ref<BuyButton> gemBtn;
  Ref<GUIIcon> itemIcon;
  Ref<Text> topText, restingText, itemNumText, restingCountText;
  std::vector<Ref<RoleRestingItemUI>> resting;
  Ref<Node> notFinishObj, finishObj;
  Ref<Animator> uiAnimator;
};

// Ends the rest of one hero, or of all, for a meal or gems.
class RoleRestingView : public PopupView<RoleRestingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleRestingUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setSingleData(const std::shared_ptr<RoleHeroData>& roleData, int isFromHeroInfo);
  virtual void setAllData();
  // A hero is another now.
  virtual void Refresh(const std::shared_ptr<RoleHeroData>& roleData, int isFromHeroInfo);

 private:
  virtual void Fill();
  virtual void ShowPrice();
  virtual void useItemMethod(bool isSingle, bool isUseGem);
  virtual std::vector<std::shared_ptr<RoleHeroData>> Tired() const;
  virtual int Meal() const;

  std::shared_ptr<RoleHeroData> data;  // null for all
  int timerId = 0;
  int gemNum = 0;
};

}  // namespace game
