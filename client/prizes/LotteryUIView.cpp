#include "client/prizes/LotteryUIView.h"

#include "client/config/Pick.h"
#include "client/config/StoreConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/items/ItemBagProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/prizes/PrizesToCome.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"
#include "client/ui/Tips.h"
#include "client/ui/TopPlayerInfoView.h"

namespace game {
namespace {

using Events = GameEventType::LotteryEvent;

enum Parameter { kGemsForOne = 111, kGemsForTen, kTicketsForTen };
enum WayToPay { kTickets = 1, kGems };
enum { kRefreshSound = 105, kStopSound = 107, kTurnSound };

constexpr int kTicket = 140001;
constexpr float kSector = 30;  // degrees

LotteryDataProxy& Store() { return *LotteryDataProxy::inst(); }
int Price(Parameter id) { return int(WorldPar(id)); }
int64_t Tickets() { return ItemBagProxy::inst()->resItemCount(kTicket) - PrizesToCome::Of(kTicket); }
int64_t Gems() { return UserDataProxy::inst()->playerData->gem - PrizesToCome::Of(StaticConstants::gemID); }

CommonRewardData RewardOf(const JackpotData& prize) {
  return {prize.prizeId, prize.prizeCount, prize.rarity, prize.type};
}

void ShowPrice(Text* text, int64_t price) {
  text->text = Grouped(price);
  text->color = price <= Gems() ? Color() : kTooDearColor;
}

void RefreshTopBar() {
  if (auto* bar = GUIManager::Shown<TopPlayerInfoView>()) bar->UpdateShow();
}

float AngleOf(const Node* disc) { return disc->Angles().z; }

}  // namespace

void LotteryUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::lottery;
  LotteryUIComp& pane = *contentPane;
  auto isFree = [this] { return !isLottering && !isRefreshing; };
  pane.singleBtn->clicked.Add(this, [this] { SingleLotteryAnim(); });
  pane.tenEvenBtn->clicked.Add(this, [this] { TenthLotteryAnim(); });
  pane.refreshBtn->clicked.Add(this, [this] { PlayRefreshAnim(); });
  pane.closeBtn->clicked.Add(this, [this, isFree] {
    if (isFree()) hide();
  });
  DoTweenUtil::ButtonClickTween(pane.recordBtn, [isFree] {
    if (isFree()) Trigger(Events::LOTTERYRECORD_SHOWUI);
  });
  DoTweenUtil::ButtonClickTween(pane.helpBtn, [] { Tell("ShowProbabilityPublic", 1); });
  Store().onRefused.Add(contentPane, [this] { Free(); });
  Store().onFilled.Add(contentPane, [this, isFree] {
    if (isFree()) RefreshItemData();
  });
  // The answer may come after the player has taken his prize.
  Store().onStageClaimed.Add(contentPane, [this] {
    if (!isLottering) RefreshCumulativeData(true);
  });
  pane.panAnimator->SetEnabled(false);
  pane.backBg->GetNode()->SetActive(false);
  for (auto& sector : pane.awards) sector->GetNode()->SetActive(false);
  pane.panTrans->SetAngles({0, 0, curRotateZ});
  IdleAnimPlay();
}

void LotteryUIView::onShown() { Tween::Resume(contentPane->panTrans); }

void LotteryUIView::onHide() {
  Tween::Pause(contentPane->panTrans);
  if (isLottering || isRefreshing) Free();
  won_.clear();
  PrizesToCome::Collect();
  AnnounceNews();
}

// Whatever was going on in the other layout is over: what has been won is shown at once.
bool LotteryUIView::ShowAgain() {
  isRefreshing = false;
  RefreshItemData();
  if (!won_.empty()) {
    Stop(won_.back().boxNum);
  } else if (isLottering) {
    SetBtnActive(false);
  }
  return true;
}

void LotteryUIView::Free() {
  isLottering = isRefreshing = false;
  contentPane->panAnimator->SetEnabled(false);
  SetBtnActive(true);
  RefreshBtnText();
}

void LotteryUIView::SetBtnActive(bool isOn) {
  for (Button* button : {contentPane->refreshBtn.Get(), contentPane->singleBtn.Get(), contentPane->tenEvenBtn.Get()})
    button->interactable = isOn;
}

// ---- What is shown

void LotteryUIView::RefreshItemData() {
  contentPane->singleRedPoint->SetActive(Store().hasSingleRedPoint());
  contentPane->refreshRedPoint->SetActive(Store().hasRefreshRedPoint());
  Store().singleIsNew = Store().prizeIsNew = false;
  RefreshTopBar();
  RefreshBtnText();
  ShowSectors();
  SetCumulativeSlider();
}

void LotteryUIView::ShowSectors() {
  auto& sectors = contentPane->awards;
  for (size_t i = 0; i < sectors.size(); ++i)
    if (const LotteryData* prize = Store().GetCorrespodingBoxNumData(int(i))) sectors[i]->InitData(*prize);
}

void LotteryUIView::RefreshBtnText() {
  LotteryUIComp& pane = *contentPane;
  bool isTimed = Store().prizeEndTime > GameTimer::inst()->serverNow();
  Text* time = pane.timeText->GetNode()->Get<Text>();
  pane.timeText->pattern = "下次重置:{0}";
  pane.timeText->format = [](int seconds) { return TimeUtils::timeSpan3Str(seconds); };
  auto isOver = [time] { time->text = LocalText("重置转盘"); };
  isTimed ? pane.timeText->CountTo(Store().prizeEndTime, isOver) : isOver();
  ShowPrice(pane.payText, Store().gemConsume);
  ShowFaces();
}

int LotteryUIView::TenGems() const {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  constexpr float kReduced = 0.9f;
  bool isReduced = player.isVip() && VipLevelConfigManager::inst()->GetValByLevelAndType(
                                         player.vipLevel, int(K_Vip_Type::LotteryTenthPriceReduce)) > 0;
  return isReduced ? int(WorldPar(kGemsForTen) * kReduced) : Price(kGemsForTen);
}

void LotteryUIView::ShowFaces() {
  LotteryUIComp& pane = *contentPane;
  int64_t tickets = Tickets();
  int ten = Price(kTicketsForTen);
  singleWay_ = tickets >= 1 ? kTickets : kGems;
  tenthWay_ = tickets >= ten ? kTickets : kGems;
  pane.singleItem->SetActive(singleWay_ == kTickets);
  pane.singleGem->SetActive(singleWay_ == kGems);
  pane.tenthItem->SetActive(tenthWay_ == kTickets);
  pane.tenthGem->SetActive(tenthWay_ == kGems);
  pane.singleItemNumText->text = Concat(tickets, "/1");
  pane.tenthItemNumText->text = Concat(tickets, "/", ten);
  ShowPrice(pane.singleGemNumText, Price(kGemsForOne));
  ShowPrice(pane.tenthGemNumText, TenGems());
  pane.vipObj->SetActive(tenthWay_ == kGems && UserDataProxy::inst()->playerData->isVip());
}

// ---- Payment

// Gems are asked for once more.
bool LotteryUIView::Pays(int way, int tickets, int gems, Node* question) {
  if (way == kTickets) {
    if (Tickets() >= tickets) return true;
    ShowRefusal("抽奖道具不足");
    return false;
  }
  if (gems > Gems()) {
    ShowRefusal("金条不足");
    return false;
  }
  bool isSure = question->ActiveSelf();
  for (Node* one : {contentPane->singleConfigImg.Get(), contentPane->tenConfigImg.Get(), contentPane->refreshConfigImg.Get()})
    one->SetActive(one == question && !isSure);
  return isSure;
}

void LotteryUIView::SingleLotteryAnim() {
  if (isRefreshing || isLottering || !Pays(singleWay_, 1, Price(kGemsForOne), contentPane->singleConfigImg))
    return;
  isLottering = true;
  Trigger(Events::SINGLE_LOTTERY, singleWay_);
}

void LotteryUIView::TenthLotteryAnim() {
  if (isRefreshing || isLottering ||
      !Pays(tenthWay_, Price(kTicketsForTen), TenGems(), contentPane->tenConfigImg))
    return;
  isLottering = true;
  Trigger(Events::TENTH_LOTTERY, tenthWay_);
}

// ---- A turn

void LotteryUIView::GetSingleLotteryData(const std::vector<JackpotData>& list, int type) {
  if (list.empty()) return Free();
  constexpr float kTurns = -1080;
  LotteryUIComp& pane = *contentPane;
  isLottering = true;
  won_ = list;
  wonType_ = type;
  SetBtnActive(false);
  RefreshBtnText();
  RefreshTopBar();
  PlaySound(kTurnSound);
  int sector = list.back().boxNum;
  float beyond = float(3 + RandomBelow(13)), rest = kSector * float(sector) + kSector / 2;
  Node* disc = pane.panTrans;
  Tween::Kill(disc);
  Tween::Spin(disc, kTurns, 1.5f).Ease(Ease::kInCirc).OnEnd(contentPane, [=, this] {
    Tween::Spin(disc, kTurns - beyond - rest, 4.5f).Ease(Ease::kOutCirc).OnEnd(contentPane, [=, this] {
      Tween::Spin(disc, kTurns - rest, 1).Ease(Ease::kInCubic).OnEnd(contentPane, [=, this] { Stop(sector); });
    });
  });
}

void LotteryUIView::Stop(int sector) {
  Node* disc = contentPane->panTrans;
  Tween::Kill(disc);
  SetBtnActive(false);
  disc->SetAngles({0, 0, -(kSector * float(sector) + kSector / 2)});
  PlaySound(kStopSound);
  for (size_t i = 0; i < won_.size(); ++i) {
    size_t place = size_t(won_[i].boxNum);
    if (place >= contentPane->awards.size()) continue;
    bool isLast = i + 1 == won_.size();
    contentPane->awards[place]->SetHighLight(
        isLast ? engine::Bind(contentPane, [this] { LotteryComAnim(); }) : std::function<void()>());
  }
}

void LotteryUIView::LotteryComAnim() {
  std::vector<CommonRewardData> rewards;
  for (const JackpotData& prize : std::exchange(won_, {})) rewards.push_back(RewardOf(prize));
  if (rewards.empty()) return;
  SetBtnActive(true);
  wonType_ ? Trigger(Events::LOTTERYREWARD_SHOWUI, rewards)
           : Trigger(Events::LOTTERYSINGLEREWARD_SHOWUI, rewards[0]);
  curRotateZ = AngleOf(contentPane->panTrans);
  ShowSectors();
  IdleAnimPlay();
}

void LotteryUIView::IdleAnimPlay() {
  Node* disc = contentPane->panTrans;
  Tween::Kill(disc);
  float middle = curRotateZ;
  Tween::Spin(disc, middle + kSector / 2, 5).Ease(Ease::kOutSine).OnEnd(contentPane, [disc, middle] {
    Tween::Spin(disc, middle - kSector / 2, 6.5f).Ease(Ease::kInOutSine).Loops(-1, true);
  });
}

// ---- Other prizes

void LotteryUIView::PlayRefreshAnim() {
  if (!isRefreshing && !isLottering) RefreshLottery(kGems);
}

void LotteryUIView::RefreshLottery(int kind) {
  int price = kind == kGems ? Store().gemConsume : 0;
  if (kind == kGems && !Pays(kGems, 0, price, contentPane->refreshConfigImg)) return;
  LotteryUIComp& pane = *contentPane;
  FGUI::inst()->showGlobalMask(1);
  isRefreshing = true;
  SetBtnActive(false);
  Tween::Kill(pane.panTrans);
  PlaySound(kRefreshSound);
  pane.panAnimator->SetEnabled(true);
  pane.panAnimator->Play("up", 0);
  float up = pane.panAnimator->ClipLength("lottery_up") + 0.3f, down = pane.panAnimator->ClipLength("lottery_down");
  Tween::Wait(pane.panAnimator, up).OnEnd(contentPane, [=, this] {
    if (!isRefreshing) return;
    Trigger(Events::JACKPOT_REFRESH, price, kind);
    contentPane->panAnimator->Play("down", 0);
    Tween::Wait(contentPane->panAnimator, down).OnEnd(contentPane, [this] {
      if (!isRefreshing) return;
      Free();
      curRotateZ = AngleOf(contentPane->panTrans);
      IdleAnimPlay();
      Image* flash = contentPane->backBg;
      flash->GetNode()->SetActive(true);
      flash->color.a = 0;
      Tween::Fade(flash, 1, 0.5f).OnEnd(flash, [flash] {
        Tween::Fade(flash, 0, 1).OnEnd(flash, [flash] { flash->GetNode()->SetActive(false); });
      });
      Text* caption = contentPane->refreshText;
      caption->color.a = 0;
      Tween::Fade(caption, 1, 0.5f).OnEnd(caption, [caption] { Tween::Fade(caption, 0, 1); });
    });
  });
}

// ---- Rewards for many turns

void LotteryUIView::SetCumulativeSlider() {
  const CumulativeRewardData& stage = Store().curCumulativeData;
  if (!stage.uid) return;
  constexpr float kLeastFill = 0.1f;  // so that the bar is seen as one
  int times = std::max(1, stage.cumulative_times), turns = Store().LotteryCount();
  contentPane->cumulativeSlider->fill = std::clamp(float(turns) / float(times), kLeastFill, 1.0f);
  contentPane->firstStageText->text = Concat(std::min(times, turns), "/", times);
  contentPane->cumulative->InitData(stage);
}

// In shares of the stage that the text names.
void LotteryUIView::FillBar(float from, float to, float seconds, const std::function<void()>& done) {
  int times = std::max(1, Store().curCumulativeData.cumulative_times);
  Image* bar = contentPane->cumulativeSlider;
  Tween::Kill(bar);
  Tween::Value(bar, from, to, seconds, [this, bar, times](float share) {
    bar->fill = std::min(1.0f, share);
    contentPane->firstStageText->text = Concat(std::min(times, int(share * float(times) + 0.01f)), "/", times);
  }).Delay(0.3f).Ease(Ease::kOutCubic).OnEnd(contentPane, done);
}

void LotteryUIView::RefreshCumulativeData(bool isStageDone) {
  PrizesToCome::Collect();
  RefreshBtnText();
  const CumulativeRewardData& stage = Store().curCumulativeData;
  if (!stage.uid) return AnnounceNews();
  float share = float(Store().LotteryCount()) / float(std::max(1, stage.cumulative_times));
  float now = contentPane->cumulativeSlider->fill;
  auto end = [this] {
    AnnounceNews();
    SetCumulativeSlider();
  };
  contentPane->cumulative->InitData(stage);
  if (!isStageDone) return FillBar(now, share, 0.7f, end);
  // The old stage fills up, the next one begins.
  Image* bar = contentPane->cumulativeSlider;
  Tween::Kill(bar);
  Tween::Value(bar, now, 1, 0.6f, [bar](float fill) { bar->fill = fill; })
      .Delay(0.3f)
      .Ease(Ease::kOutCubic)
      .OnEnd(contentPane, [this, share] {
        AnnounceNews();
        FillBar(0, share, 0.6f, [this] { SetCumulativeSlider(); });
      });
}

// Whoever has been won introduces himself, and what a stage gave is named.
void LotteryUIView::AnnounceNews() {
  isLottering = false;
  if (auto rewards = std::exchange(Store().tempList, {}); !rewards.empty())
    Trigger(Events::CUMULATIVE_GET, rewards);
  const itemConfig* letter = ItemconfigManager::inst()->GetConfig(std::exchange(Store().waitWorkerId, 0));
  if (!letter) return;
  auto news = std::make_shared<Award_AboutWorker>();
  news->type = ReceiveInfoUIType::UnlockWorker;
  news->workerId = letter->effect;
  AnnouncePopUp(news);
}

}  // namespace game
