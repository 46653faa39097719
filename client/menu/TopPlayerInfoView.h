#pragma once
#include "client/core/fly.h"
#include "client/figures/FigureStand.h"
#include "client/menu/MoneyBoxTipcom.h"
#include "client/menu/TopPlayerAniItem.h"
#include "client/menu/TopSevenDayAnim.h"
#include "client/stores/DailyTaskStore.h"
#include "client/stores/WorkerData.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/uiWindow.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/animation/Tween.h"

namespace game {

struct TopPlayerinfoPanel : Holder {
  Ref<Node> animTf;  // all that moves in and out

  // ---- The player
  Ref<FigureStand> portrait;
  Ref<Text> playerLv, addExpText;
  Ref<Slider> lvbar;
  Ref<Button> shopkeeperBtn, gameSettingBtn, mailBtn;
  Ref<Node> settingRedPoint, huangguanImg, vipLvBg;

  // ---- What he has
  Ref<Text> glodText, gemText, energyText, selfUnionTokenTx, unionCoinTx, activity_workerGame_coinTx,
      lotteryItemText, luxuryText;
  Ref<Slider> energySlider;
  Ref<Button> goldTipBtn, addGemBtn, energyTipBtn, selfUnionTokenBtn, spendBtn, unionCoinBtn,
      activity_workerGame_coinBtn;
  Ref<Node> img_activity_workerGame_coinAdd, lotteryObj, luxuryObj;

  // ---- Explanations
  Ref<Button> tipMaskBtn;
  Ref<Node> energyTipObj, goldTipObj, selfUnionCoinTipObj, unionCoinTipObj;
  Ref<Text> goldTipTx;
  Ref<MoneyBoxTipcom> moneyBoxTip;

  // ---- Flying rewards: their pictures, and the icons that they reach
  Ref<Node> flyEnergyTF, flyGoldTF, flyGemTF, flyUnionCoinTF, flyActivity_workerGameCoinTf, flyDrawingTf;
  Ref<Node> energyTargetTf, goldTargetTf, gemTargetTf, unionCoinTargetTf, activity_workerGameCoinTf;

  // ---- Notices, and the room that is left while the shop is designed
  Ref<TopPlayerAniItem> inventoryAni, expAniItemPfb, raceLamp;
  Ref<Node> expAniTf;
  Ref<TopSevenDayAnim> sevenAnim, unionTaskAnim, dailyTaskAnim;
  Ref<Slider> mapCountLimit;
  Ref<Text> mapCountLimitText;
};

// The bar at the top of shop and city: who the player is and what he has. What it shows depends on the window below. See
// also TopPlayerCounters.cpp and TopPlayerNotices.cpp.
class TopPlayerInfoView : public ViewBase<TopPlayerinfoPanel> {
  SCRIPTED
 public:
  // What it counts.
  enum Counter { kGold = 1, kGem, kEnergy, kSelfUnionCoin, kUnionCoin, kWorkerGameCoin, kCounters };

  std::string viewID() override { return "TopPlayerInfoPanel"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void ViewUpdate() override;
  void shiftOut() override;
  void shiftIn() override;

  virtual void SetBtnShow(TopPlayerShowType showtype);
  virtual void notShow(bool show);
  virtual void UpdateRedDots();

  // ---- Values
  virtual void updateResUI();
  virtual void ShowPortrait();
  virtual void UpdateShow() { updateGAndG(); }
  // Gold, gems, the wheel's tickets and the shop's prosperity.
  virtual void updateGAndG();
  // Coins are told to the last one until they count for the first time.
  virtual void UpdateUnionTokens();
  virtual void UpdateActivity_workerGameCoin();
  // Counts from what it shows.
  virtual void updateItemNum(int64_t oldVal, int64_t newVal, int itemType);
  virtual int64_t getCurVal(int itemType);
  virtual void setCurVal(int itemType, int64_t curVal);
  // What counts now stops where it is; another one is remembered.
  virtual void clearTween(int itemType);
  virtual void resetTween(int itemType, const Tween& tween);
  virtual void updateEnergyLimitNum();
  virtual void showExpChange(int64_t changeExp);

  // Windows that sell gems' worth themselves.
  std::vector<std::string> cantClickViewName{ViewPrefabName::ShopkeeperSubPanel, "GiftDetailUI"};

  // ---- Rewards that fly to their counter, which counts when the first one is there
  virtual void AddFlyEnergy(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void AddFlyGold(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void AddFlyGem(int64_t changeNum);
  virtual void AddFlyUnionCoin(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void AddFlyActivityWorkerGameCoin(int64_t changeNum, int64_t oldNum, int64_t newNum);
  // The counter's icon, as each one lands.
  virtual void energyIconBreatheAnim() { Pulse(contentPane->energyTargetTf); }
  virtual void goldIconBreatheAnim() { Pulse(contentPane->goldTargetTf); }
  virtual void unionCoinBreathAnim() { Pulse(contentPane->unionCoinTargetTf); }
  virtual void activityWorkerGameBreathAnim() { Pulse(contentPane->activity_workerGameCoinTf); }

  // ---- Notices
  // The one of that name, or a new one for SetData to show.
  virtual TopPlayerAniItem* Notice(const std::string& name);
  // What would else have a window; `open` shows that after a tap, where there is more to do. Equal news add up.
  virtual void ShowNews(const std::shared_ptr<PopUIInfoBase>& news, const std::function<void()>& open);
  virtual void FlyToWorkbench(int drawingId);
  // Other windows than those of shop, town and furniture have their titles there.
  virtual bool HasRoomBelow();
  // Lets a text for everybody run by once, above the other notices. Gives the seconds that it takes.
  virtual float ShowRaceLamp(const std::string& text);
  virtual void EndRaceLamp();
  // A worker has learnt: `share` of the way to the next level.
  virtual void ShowWorkerNotice(int workerId, float share, const std::string& icon, const std::string& text);
  virtual void WorkerExpChange(const std::vector<WorkerExpData>& changes);
  virtual void SevenDayContentChange(const std::shared_ptr<SevenDayGoalSingle>& goal) {
    contentPane->sevenAnim->SetSevenDayTaskData(goal);
  }
  // A task of the day has moved; scripts fill it.
  virtual void TaskContentChange(const std::shared_ptr<TaskData>&) {}
  virtual void ShowUnionTaskTip() { contentPane->unionTaskAnim->PlayAnimShow(); }
  virtual void ShowDailyTaskTip() { contentPane->dailyTaskAnim->PlayAnimShow(); }
  // How full the bag is.
  virtual void InventoryNumChange();
  // The money box is full, or another one while its tip is seen.
  virtual void updateMoneyBoxData();
  // How much furniture the shop holds.
  virtual void showMapCountLimit(bool show);
  // For scripts.
  virtual void ChangeResItemCount(int /*resId*/) {}

 private:
  virtual void WireTips();
  virtual void OpenTip(Node* tip);
  virtual void shiftInAnim();
  virtual void Await();
  virtual int64_t Source(int itemType);
  virtual Text* TextOf(int itemType);
  virtual void Write(int itemType, int64_t value);
  virtual void ShowNow(int itemType);
  virtual void checkEnergyAnimNormal(int64_t newVal);
  NOT_REFLECTED std::function<void()> Lands(std::string_view event, int itemType, int64_t oldNum);
  NOT_REFLECTED void Fly(int itemId, Node* picture, Node* target, int64_t count,
                         void (TopPlayerInfoView::*pulse)(), const std::function<void()>& first);
  virtual void PlaceAllNotices();
  virtual void PlaceNotices(float seconds);
  virtual void ShowDailyNews(const std::string& atlas, const std::string& icon, const std::string& text,
                             const std::function<void()>& open);
  virtual void ShowItemNews(int itemId, int64_t count);
  virtual void ShowStepNews(int drawingId);
  virtual void ShowPieceNews(int equipId, int64_t count, const std::function<void()>& open);
  virtual void Pulse(Node* icon);

  std::array<int64_t, kCounters> shown_{};
  std::array<Tween, kCounters> counting_;
  std::array<int, kCounters> flying_{};  // flights on their way
  bool isFilled_ = false;
  bool isWanted_ = true;  // by the window below
  Tween boxTip_;          // while the money box is told of
  bool isAwaiting_ = false;
  Tween visit_;
  Ref<Node> curOpenTipObj;
  std::vector<std::pair<std::string, Ref<TopPlayerAniItem>>> workerAniItems;  // by name, from above
  std::vector<Ref<TopPlayerAniItem>> animItemPool;
  float noticesY_ = 0;  // where the layout has them
};

}  // namespace game
