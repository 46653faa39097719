#pragma once
#include "client/core/BaseSystem.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"

namespace game {

struct CommonTipsComp : Holder {
  Ref<Text> nameText, descText;
  Ref<Button> bgBtn, wayBtn;
  Ref<Image> bgRect;
  Ref<Node> moveObjTrans;
  Ref<Node> vipObj, sevenPassObj;
};

// Explains one thing beside the widget that was pressed; a tap anywhere closes it.
class CommonTipsView : public ViewBase<CommonTipsComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CommonTips"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  // It points at something that stands elsewhere now, ...
  void MgrTurn(const std::function<void(uiWindow*)>&) override { hide(); }
  // ... or has gone: an answer may close the window below.
  void ViewUpdate() override {
    if (!beside_ || !beside_->IsActive()) hide();
  }

  virtual void showIntroducePanel(const CommonRewardData& data, Node* beside);
  // Texts in the player's language.
  virtual void showTitleContent(const std::string& title, const std::string& content, Node* beside);

  // What something is for; a button leads there.
  static void Explain(const std::string& title, const std::string& content, Node* beside,
                      const std::function<void()>& way);

 private:
  virtual void Show(const std::string& title, const std::string& content, int specialType, Node* beside,
                    const std::function<void()>& way);
  std::function<void()> way_;
  Ref<Node> beside_;
};

// One line of the list below.
struct CommonMoreTipsItem : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> nameText, numText;
  Ref<Button> selfBtn;
  CommonRewardData data;

  void setData(const CommonRewardData& shown);
  void clearData() { GetNode()->SetActive(false); }
  void Awake() override;
};

struct CommonMoreTipsComp : Holder {
  Ref<CommonMoreTipsItem> itemTemplate;
  Ref<Button> bgBtn;
  Ref<Image> bgRect;
  Ref<Node> moveObjTrans, cloneTrans;
};

// Lists several things beside the widget that was pressed.
class CommonMoreTipsView : public ViewBase<CommonMoreTipsComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CommonMoreTips"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  // As above.
  void MgrTurn(const std::function<void(uiWindow*)>&) override { hide(); }
  void ViewUpdate() override {
    if (!beside_ || !beside_->IsActive()) hide();
  }
  virtual void showIntroducePanel(const std::vector<CommonRewardData>& allData, Node* beside);

 private:
  std::vector<Ref<CommonMoreTipsItem>> allItems;
  Ref<Node> beside_;
};

struct CommonGetRewardComp : Holder {
  Ref<Button> confirmBtn, shade;
  std::vector<Ref<CommonRewardItem>> allItems;
  Ref<Node> panel;  // as high as needed
  Ref<CommonRewardItem> flyToBagRewardItem;
  Ref<Node> flyToBagAnimObj;
  Ref<Animator> uiAnimator;
};

// All that the player just got. What goes to the bag flies there, and the window waits for it.
class CommonGetRewardView : public PopupView<CommonGetRewardComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CommonGetReward"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setRewardInfo(const std::vector<CommonRewardData>& rewardsList);

 protected:
  void DoHideAnimation() override { HideView(); }
  bool ShowAgain() override;

 private:
  virtual void ShowRewards();
  NOT_REFLECTED Routine FlyToBag(std::vector<CommonRewardData> flying);

  std::vector<CommonRewardData> rewards_;
  int flown_ = 0;  // of those that go to the bag
};

// Opens these windows for whoever asks by an event, with the pressed widget.
class CommonSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<CommonTipsView> commonTips;
  Ref<CommonGetRewardView> commonRewardView;
  Ref<CommonMoreTipsView> commonMoreTipsView;

  // Equipment and drawings have windows of their own.
  virtual void setCommonTipsInfo(const CommonRewardData& data, Node* beside);
  virtual void setCommonRewardInfo(const std::vector<CommonRewardData>& rewardList);
  virtual void setCommonMoreTipsInfo(const std::vector<CommonRewardData>& allList, Node* beside);
  virtual void setTitleContent(const std::string& title, const std::string& content, Node* beside);

 protected:
  void AddListeners() override;
};

}  // namespace game
