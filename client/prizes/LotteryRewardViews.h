/*
 * Declares the windows and cells that show the wheel's prizes, the records of wins and a small
 * reward popup. A cell fills itself from one entry, and the views decide which cells are used. The
 * views keep what must last between calls: whether the prizes were taken, which tab is chosen and
 * the records that the rows draw from.
 */
#pragma once
#include "client/stores/LotteryDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// One of the prizes of ten turns. Its layout is prizes/WheelReward.
class LotteryRewardItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const CommonRewardData& shown);
  // Only hides the cell: data stays as it is, so look at the node's state before using it.
  virtual void clearData() { GetNode()->SetActive(false); }
  void Awake() override;

  Ref<GUIIcon> bgIcon, icon, qualityIcon;
  Ref<Text> nameText, numText, qualityText;
  Ref<Node> rareEffect, srareEffect;
  Ref<Button> selfBtn;

  // Kept for later: a tap passes it to the tips, and its rewardId goes to FlyFrom.
  CommonRewardData data;
};

struct LotteryGetRewardComp : Holder {
  Ref<Button> confirmBtn, singleConfirmBtn;
  Ref<GUIIcon> singleIcon;
  Ref<Animator> singleAnim, uiAnimator;
  Ref<Text> singleDescText;
  Ref<Node> singleObj, allObj, effectTrans;
  std::vector<Ref<LotteryRewardItem>> allItems;
};

// What the wheel gave: one prize large, or those of ten turns.
class LotteryGetRewardView : public PopupView<LotteryGetRewardComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "LotteryGetReward"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  // Without this, a window opened again would skip the handing over.
  void onShown() override { isTaken_ = false; }
  void onHide() override;

  virtual void setSingleRewardInfo(const CommonRewardData& data);
  virtual void setRewardInfo(const std::vector<CommonRewardData>& rewardsList);
  // Called by the buttons and again by onHide; only the first call after onShown has an effect.
  virtual void buttonClickHandler();

 private:
  bool isTaken_ = false;
};

// One line of the lists of wins. Its layout is prizes/Win.
class ExhibitionItemUI : public Holder {
  SCRIPTED
 public:
  virtual void setData(const Recording& record, bool isWorld);
  virtual void onUpdateItem(int place) { index = place; }

  Ref<Text> nameText, contentText;
  Ref<GUIIcon> icon;
  int index = 0;
};

struct LotteryRecordComp : Holder {
  Ref<ToggleGroup> group;
  Ref<ListView> scrollView;
  Ref<Text> emptyText;
  Ref<Button> closeBtn;
  Ref<Animator> uiAnimator;
};

// Who has won what: everybody, and the player himself.
class LotteryRecordView : public PopupView<LotteryRecordComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "LotteryRecordUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;

  virtual void ChangeWorldOrMyself(int index);
  virtual void SetExhibitionData();

 private:
  kLotteryType lotteryType = kLotteryType::max;
  // The rows index into this, so its size and the count given to rows_ must agree.
  std::vector<Recording> curRecordingList;
  NOT_REFLECTED SimpleScroller<ExhibitionItemUI> rows_;
};

// The values are places in the title list of InitData, so a new kind needs its title at the same
// place.
enum class kLotteryPopupType { Cumulative, Jackpot, Lottery, GetCumulative };

// A small window of rewards for scripts: prizes/Rewards.
class PopupAwardItemUI : public Holder {
  SCRIPTED
 public:
  virtual void setData(const ShowPopupData& data);

  Ref<GUIIcon> icon;
  Ref<Text> numText;
};

class LotteryPopupUI : public Holder {
  SCRIPTED
 public:
  virtual void InitData(kLotteryPopupType type, const std::vector<ShowPopupData>& config);
  void Start() override;

  // May stay empty; a tap then does nothing.
  std::function<void()> clickHandler;
  Ref<Text> titleText;
  Ref<Button> close_btn;
  std::vector<Ref<PopupAwardItemUI>> allIcons;
};

}  // namespace game
