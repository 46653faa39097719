#pragma once
#include "client/prizes/LotteryWidgets.h"
#include "client/stores/RewardedVideoDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/animation/Tween.h"

namespace game {

struct LotteryUIComp : Holder {
  Ref<CountdownText> timeText;
  Ref<Text> payText, refreshText;
  Ref<Button> refreshBtn, singleBtn, tenEvenBtn, closeBtn, helpBtn, recordBtn;
  std::vector<Ref<AwardItemUI>> awards;
  // What a turn costs, and ten: nothing, tickets or gems.
  Ref<Node> singleFree, singleItem, singleGem, tenthItem, tenthGem, vipObj;
  Ref<Text> singleItemNumText, singleGemNumText, tenthItemNumText, tenthGemNumText;
  Ref<Image> cumulativeSlider;
  Ref<Text> firstStageText;
  Ref<CumulativeItemUI> cumulative;
  Ref<Node> panTrans;
  Ref<Button> hurryBtn;  // over the disc while it turns
  Ref<Animator> panAnimator;
  Ref<Image> backBg;
  Ref<Node> singleRedPoint, refreshRedPoint;
  Ref<Node> freeRefreshObj;               // in the place of the price of other prizes
  Ref<Node> singleAdvert, refreshAdvert;  // that an advert comes first
  // Between the first press, which asks, and the second, which pays.
  Ref<Node> singleConfigImg, tenConfigImg, refreshConfigImg;
  Ref<Animator> uiAnimator;
};

// The prize wheel. The server draws before it turns; nothing is shown as won before it stands.
class LotteryUIView : public PopupView<LotteryUIComp> {
  SCRIPTED
 public:
  // Other prizes on their way: the disc goes, the server is asked, the disc comes back.
  enum class Others { kNone, kAgreed, kAsked, kRefused, kCome };

  std::string viewID() override { return "LotteryPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void ViewUpdate() override { CoverBGBtn->interactable = !IsBusy(); }

  virtual void RefreshItemData();
  virtual void RefreshBtnText();
  // The prizes of a turn (type 0) or of ten: the wheel turns to the last one.
  virtual void GetSingleLotteryData(const std::vector<JackpotData>& list, int type);
  // The player has seen his prizes.
  virtual void RefreshCumulativeData(bool isStageDone);
  // Other prizes, paid in one of these ways.
  virtual void RefreshLottery(EWheelPay kind);

 protected:
  bool ShowAgain() override;

 private:
  virtual void SingleLotteryAnim();
  virtual void TenthLotteryAnim();
  virtual void PlayRefreshAnim();
  NOT_REFLECTED bool Pays(EWheelPay way, int tickets, int gems, Node* question,
                          const std::string& noGems = "金条不足");
  // Only that question stands; null for none.
  NOT_REFLECTED void Ask(const Node* question);
  virtual bool IsBusy() const { return isLottering || isRefreshing; }
  virtual bool HasPrizes();
  // Lets him choose between an advert and what it costs.
  NOT_REFLECTED void OfferAdvert(EAdType type, const std::string& title, const std::string& text, int item,
                                 int count, const std::function<void()>& pay);
  virtual void PaySingle();
  virtual void AwaitReward(bool isComing);
  virtual void SetBtnActive(bool isOn);
  virtual void ShowAll();
  virtual void ShowFaces();
  virtual void ShowSectors();
  virtual void SetCumulativeSlider();
  virtual void FillBar(float to, int times, float waits, float seconds, const std::function<void()>& done);
  virtual void Hurry();
  virtual void Stop(int sector);
  virtual void LotteryComAnim();
  virtual void AnnounceNews();
  virtual void Rest();
  virtual void IdleAnimPlay();
  virtual void Free();
  virtual bool PaysLess() const;
  virtual void AskForOthers();
  virtual void EndRefresh();
  virtual void Flash();

  EWheelPay singleWay_ = EWheelPay::Any, tenthWay_ = EWheelPay::Any;
  bool isLottering = false;  // from the payment until the stage bar has moved
  bool isRefreshing = false;
  bool isCounting_ = false;  // the stage bar moves
  Others others_ = Others::kNone;
  EWheelPay othersKind_ = EWheelPay::Any;
  bool isAway_ = false;           // the disc
  float curRotateZ = -15;         // about which it sways
  std::vector<JackpotData> won_;  // still to be shown
  int wonType_ = 0;
};

}  // namespace game
