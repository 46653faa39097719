/*
 * Runs the wheel's screen from the press of a button to the showing of the prizes. A press settles
 * how to pay, sets isLottering and sends a request; GetSingleLotteryData takes the drawn prizes,
 * spins the disc and ends in Stop, which lights the sectors and half a second later has
 * LotteryComAnim show the rewards. won_ holds the prizes until then, so an empty won_ means that
 * no turn is left to finish. isLottering outlasts it until AnnounceNews or Free clears it, and
 * together with isRefreshing it turns presses away through IsBusy. Between turns the disc sways
 * about curRotateZ.
 */
#include "client/prizes/LotteryUIView.h"

#include "client/config/GemPrices.h"
#include "client/config/Pick.h"
#include "client/config/StoreConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using WheelEvents = GameEventType::LotteryEvent;

enum { kStopSound = 107 };

// The middle of sector n lies at n * 30 + 15 degrees, and the disc stands at minus that to show
// it: -135 for sector 4.
constexpr float kSector = 30;  // degrees

LotteryDataProxy& Lottery() { return *LotteryDataProxy::inst(); }
int PriceOf(Par id) { return int(WorldPar(id)); }
// What PrizesToCome gives for the item is taken off, so the texts and the checks in Pays work with
// the same reduced number.
int64_t Tickets() {
  return ItemBagProxy::inst()->resItemCount(kWheelTicket) - PrizesToCome::Of(kWheelTicket);
}
int64_t Gems() { return UserDataProxy::inst()->playerData->gem - PrizesToCome::Of(StaticConstants::gemID); }

CommonRewardData RewardOf(const JackpotData& prize) {
  return {prize.prizeId, prize.prizeCount, prize.rarity, prize.type};
}

// A price equal to what he has counts as affordable, as it does in Pays.
void ShowPrice(Text* text, int64_t price) {
  text->text = Grouped(price);
  text->color = price <= Gems() ? Color() : kTooDearColor;
}

void RefreshTopBar() { Trigger(GameEventType::UI_TopRes_Update); }

float AngleOf(const Node* disc) { return disc->Angles().z; }

// A type without a counter counts as used up.
bool IsLeft(EAdType type) {
  auto adverts = AdvertsLeft(type);
  return adverts && adverts->IsLeft();
}
bool HasCard() { return User().playerData->isVip(); }

}  // namespace

void LotteryUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::lottery;
  LotteryUIComp& pane = *contentPane;
  pane.singleBtn->clicked.Add(this, [this] { SingleLotteryAnim(); });
  pane.tenEvenBtn->clicked.Add(this, [this] { TenthLotteryAnim(); });
  pane.refreshBtn->clicked.Add(this, [this] { PlayRefreshAnim(); });
  pane.hurryBtn->clicked.Add(this, [this] { Hurry(); });
  pane.closeBtn->clicked.Add(this, [this] {
    if (!IsBusy()) hide();
  });
  pane.recordBtn->clicked.Add(this, [this] {
    if (!IsBusy()) Trigger(WheelEvents::LOTTERYRECORD_SHOWUI);
  });
  pane.helpBtn->clicked.Add(this, [] { Tell("ShowProbabilityPublic", 1); });
  RewardedVideoDataProxy::inst()->onRewardComing.Add(contentPane,
                                                     [this](bool isComing) { AwaitReward(isComing); });
  EventController::inst()->AddListener(GameEventType::GameAdEvent::GAMEAD_UPDATEVIEW, contentPane, [this] {
    if (!IsBusy()) RefreshBtnText();
  });
  // Also a ticket that the wheel has just given.
  EventController::inst()->AddListener(GameEventType::UI_TopRes_Update, contentPane, [this] { ShowFaces(); });
  Lottery().onRefused.Add(contentPane, [this](const std::string&) { Free(); });
  Lottery().onFilled.Add(contentPane, [this] {
    if (!IsBusy()) RefreshItemData();
  });
  // The answer may come after the player has taken his prize.
  Lottery().onStageClaimed.Add(contentPane, [this] {
    // isLottering also covers the time in which the prizes are shown, so an answer that comes then
    // does not move the bar from here.
    if (!isLottering) RefreshCumulativeData(true);
  });
  pane.panAnimator->SetEnabled(false);
  pane.backBg->GetNode()->SetActive(false);
  // A sector stays hidden until its InitData gets a prize that has a config.
  for (auto& sector : pane.awards) sector->GetNode()->SetActive(false);
  // At first this is -15, the middle of sector 0. It has to be set before the sway starts from it.
  pane.panTrans->SetAngles({0, 0, curRotateZ});
  IdleAnimPlay();
}

// Counters of adverts end at midnight.
void LotteryUIView::onShown() {
  Ask(nullptr);  // what he was asked before he left
  Tween::Resume(contentPane->panTrans);
  Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);
}

// Nothing that was going on goes on when it opens again.
void LotteryUIView::onHide() {
  // This test needs won_ as it was, so it comes before the clearing.
  if (isAway_ || !won_.empty()) Rest();
  // Rest may have started a new sway, so the pause comes after it; onShown resumes the same disc.
  Tween::Pause(contentPane->panTrans);
  // A highlight timer that still fires finds no prizes, and LotteryComAnim returns at once.
  won_.clear();
  others_ = Others::kNone;
  isRefreshing = false;
  SetBtnActive(true);
  AnnounceNews();
}

// Whatever was going on in the other layout is over: what has been won is shown at once.
bool LotteryUIView::ShowAgain() {
  ShowAll();
  if (std::exchange(isAway_, false)) {
    AskForOthers();
    EndRefresh();
  }
  // Stop sets the final angle by itself, so no spin has to run first. won_ stays filled until the
  // highlight is over.
  if (!won_.empty()) return Stop(won_.back().boxNum), true;
  if (isCounting_) AnnounceNews();
  return true;
}

// No prizes, or no other ones: refused, or the answer got lost.
void LotteryUIView::Free() {
  // Refused turns and refused exchanges both arrive here; isRefreshing tells them apart. For an
  // exchange the refusal is noted before EndRefresh is called.
  if (isRefreshing) {
    others_ = Others::kRefused;
    return EndRefresh();
  }
  isLottering = false;
  SetBtnActive(true);
  RefreshBtnText();
}

// The button over the disc shows while the others are off and prizes are waiting. A caller that
// wants it must therefore fill won_ first; AwaitReward locks before there are prizes, so it stays
// hidden there.
void LotteryUIView::SetBtnActive(bool isOn) {
  for (Button* button :
       {contentPane->refreshBtn.Get(), contentPane->singleBtn.Get(), contentPane->tenEvenBtn.Get()})
    button->interactable = isOn;
  TapGuard::BeginAll(contentObject);
  contentPane->hurryBtn->GetNode()->SetActive(!isOn && !won_.empty());
}

// ---- What is shown

// Prizes that come while the wheel turns are seen when it stands.
void LotteryUIView::RefreshItemData() {
  // During a turn the new data would already mark the drawn prize as taken. LotteryComAnim draws
  // the sectors once the disc stands.
  if (won_.empty()) ShowAll();
  if (others_ != Others::kAsked) return;
  Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);
  others_ = Others::kCome;
  EndRefresh();
}

void LotteryUIView::ShowAll() {
  contentPane->singleRedPoint->SetActive(Lottery().hasSingleRedPoint());
  contentPane->refreshRedPoint->SetActive(Lottery().hasRefreshRedPoint());
  Lottery().singleIsNew = Lottery().prizeIsNew = false;
  RefreshTopBar();
  RefreshBtnText();
  ShowSectors();
  SetCumulativeSlider();
}

void LotteryUIView::ShowSectors() {
  auto& sectors = contentPane->awards;
  // The place in the list is the box number. A sector for which there is no prize keeps its former
  // look.
  for (size_t i = 0; i < sectors.size(); ++i)
    if (auto prize = Lottery().GetCorrespodingBoxNumData(int(i))) sectors[i]->InitData(*prize);
}

void LotteryUIView::RefreshBtnText() {
  LotteryUIComp& pane = *contentPane;
  bool isTimed = Lottery().nextPrizes.Left() > 0;
  Text* time = pane.timeText->GetNode()->Get<Text>();
  pane.timeText->pattern = "下次重置:{0}";
  pane.timeText->format = [](int seconds) { return TimeUtils::timeSpan3Str(seconds); };
  bool isFree = IsLeft(EAdType::PrizeChange);
  // isFree is the value of this moment, also when the countdown ends later; a change in between
  // needs another call of RefreshBtnText.
  auto isOver = [time, isFree] { time->text = LocalText(isFree && HasCard() ? "免费重置" : "重置转盘"); };
  isTimed ? pane.timeText->CountTo(Lottery().nextPrizes.Time(), isOver) : isOver();
  ShowPrice(pane.payText, Lottery().gemConsume);
  Lottery().prizePoolState = isFree;
  pane.freeRefreshObj->SetActive(isFree);
  pane.refreshAdvert->SetActive(!HasCard());
  ShowFaces();
}

bool LotteryUIView::PaysLess() const {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  return player.isVip() && VipLevelConfigManager::inst()->GetValByLevelAndType(
                               player.vipLevel, int(K_Vip_Type::LotteryTenthPriceReduce)) > 0;
}

// Sets the ways to pay that the next press will use, so what is charged matches the face of the
// button. A free turn goes before tickets and tickets before gems; ten turns have no free way. If
// ten need 10 tickets, a player with 3 pays a ticket for one turn and gems for ten.
void LotteryUIView::ShowFaces() {
  LotteryUIComp& pane = *contentPane;
  int64_t tickets = Tickets();
  int ten = PriceOf(Par::TenWheelTickets);
  // This also replaces the Card or Any that a former press left in singleWay_.
  singleWay_ = tickets >= 1 ? EWheelPay::Tickets : EWheelPay::Gems;
  tenthWay_ = tickets >= ten ? EWheelPay::Tickets : EWheelPay::Gems;
  bool isFree = IsLeft(EAdType::Prize);
  pane.singleFree->SetActive(isFree);
  pane.singleAdvert->SetActive(!HasCard());
  pane.singleItem->SetActive(!isFree && singleWay_ == EWheelPay::Tickets);
  bool takesGems = !isFree && singleWay_ == EWheelPay::Gems;
  // Compared with what is still on show, so it must precede the SetActive below. This runs at
  // every update of the top bar, and without the comparison each one would close an open question.
  if (pane.singleGem->ActiveSelf() != takesGems) {
    Ask(nullptr);
    pane.singleBtn->GetNode()->Get<Image>()->SetSprite(takesGems ? kPayingFace : kEarningFace);
  }
  pane.singleGem->SetActive(takesGems);
  pane.tenthItem->SetActive(tenthWay_ == EWheelPay::Tickets);
  pane.tenthGem->SetActive(tenthWay_ == EWheelPay::Gems);
  pane.singleItemNumText->text = Concat(tickets, "/1");
  pane.tenthItemNumText->text = Concat(tickets, "/", ten);
  ShowPrice(pane.singleGemNumText, PriceOf(Par::WheelGems));
  ShowPrice(pane.tenthGemNumText, DiamondCountUtils::GetLotteryTenthCost(PaysLess()));
  pane.vipObj->SetActive(tenthWay_ == EWheelPay::Gems && PaysLess());
}

// ---- Payment

void LotteryUIView::Ask(const Node* question) {
  LotteryUIComp& pane = *contentPane;
  for (Node* one : {pane.singleConfigImg.Get(), pane.tenConfigImg.Get(), pane.refreshConfigImg.Get()})
    one->SetActive(one == question);
}

// Gems are asked for once more.
bool LotteryUIView::Pays(EWheelPay way, int tickets, int gems, Node* question, const std::string& noGems) {
  // With 250 gems and a price of 100 the first press finds the question closed, opens it and
  // returns false; the second finds it open, closes it and returns true. Tickets pay at the first
  // press. Being short closes the question and shows the refusal.
  bool isShort = way == EWheelPay::Tickets ? Tickets() < tickets : Gems() < gems;
  bool asks = !isShort && way == EWheelPay::Gems && !question->ActiveSelf();
  Ask(asks ? question : nullptr);
  if (isShort) ShowRefusal(way == EWheelPay::Tickets ? "抽奖道具不足" : noGems);
  return !isShort && !asks;
}

// They are asked for again when they have not come.
bool LotteryUIView::HasPrizes() {
  // The press that finds no prizes is used up by the request, and the player has to press again.
  if (!Lottery().GetLotteryDatas().empty()) return true;
  Trigger(WheelEvents::LOTTERY_REQUESTDATA);
  return false;
}

void LotteryUIView::SingleLotteryAnim() {
  if (IsBusy() || !HasPrizes()) return;
  if (!IsLeft(EAdType::Prize)) {
    if (Pays(singleWay_, 1, PriceOf(Par::WheelGems), contentPane->singleConfigImg, "金条不够")) PaySingle();
    return;
  }
  if (HasCard()) {
    singleWay_ = EWheelPay::Card;
    return PaySingle();
  }
  bool hasTicket = singleWay_ == EWheelPay::Tickets;
  OfferAdvert(
      EAdType::Prize, "转盘", "选择不同的方式转动一次转盘！",
      hasTicket ? kWheelTicket : StaticConstants::gemID, hasTicket ? 1 : PriceOf(Par::WheelGems), [this] {
        // The offer may have stood open for a while, so whether the wheel is free and the means
        // suffice is checked anew. singleWay_ is read now and may differ from what the offer
        // named.
        if (IsBusy()) return;
        bool isShort = singleWay_ == EWheelPay::Tickets ? Tickets() < 1 : Gems() < PriceOf(Par::WheelGems);
        if (isShort) return ShowRefusal(singleWay_ == EWheelPay::Tickets ? "抽奖道具不足" : "金条不够");
        singleWay_ = EWheelPay::Any;
        PaySingle();
      });
}

void LotteryUIView::PaySingle() {
  // Set before the event goes out, so that a Free called while it is handled has the last word.
  isLottering = true;
  Trigger(WheelEvents::SINGLE_LOTTERY, int(singleWay_));
}

void LotteryUIView::OfferAdvert(EAdType type, const std::string& title, const std::string& text, int item,
                                int count, const std::function<void()>& pay) {
  admsgboxInfo offer;
  offer.adtype = int(type);
  offer.title = LocalText(title);
  offer.msg = LocalText(text);
  offer.resid = item;
  offer.rescount = count;
  offer.lookAdCall = [type] { Trigger(GameEventType::GameAdEvent::GAMEAD_START, int(type)); };
  offer.useResCall = engine::Bind(this, pay);  // the screen may be turned before he chooses
  Trigger(GameEventType::GameAdEvent::GAMEAD_SHOWADVIEW, offer);
}

// From the end of an advert to its turn nothing else can be pressed; one that ends while the wheel is closed locks nothing.
void LotteryUIView::AwaitReward(bool isComing) {
  if (isComing && !isShowing) return;
  // Frees the wheel if it is locked but has no prizes and no moving bar. With prizes in won_ a
  // turn is running, and unlocking would let go of the buttons in the middle of it.
  if (!isComing) return isLottering && won_.empty() && !isCounting_ ? Free() : RefreshBtnText();
  isLottering = true;
  SetBtnActive(false);
}

void LotteryUIView::TenthLotteryAnim() {
  int gems = DiamondCountUtils::GetLotteryTenthCost(PaysLess());
  // The order matters: Pays can open a question or show a refusal, so it is reached when the wheel
  // is free and has prizes.
  if (IsBusy() || !HasPrizes() ||
      !Pays(tenthWay_, PriceOf(Par::TenWheelTickets), gems, contentPane->tenConfigImg))
    return;
  isLottering = true;
  Trigger(WheelEvents::TENTH_LOTTERY, int(tenthWay_));
}

// ---- A turn

void LotteryUIView::GetSingleLotteryData(const std::vector<JackpotData>& list, int type) {
  if (list.empty()) return Free();
  constexpr float kTurns = -1080;
  LotteryUIComp& pane = *contentPane;
  isLottering = true;
  // Filled before SetBtnActive, which shows the button over the disc when there are prizes.
  won_ = list;
  wonType_ = type;
  Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);
  SetBtnActive(false);
  pane.singleRedPoint->SetActive(Lottery().hasSingleRedPoint());
  RefreshBtnText();
  RefreshTopBar();
  PlaySound(kTurnSound);
  int sector = list.back().boxNum;
  // The disc overshoots by 3 to 15 degrees, at most to the edge of the sector, and then creeps
  // back. For sector 4 and 10 degrees it goes to -1080, on to -1225 and back to -1215, which is
  // -135 after three rounds.
  float beyond = float(3 + RandomBelow(13)), rest = kSector * float(sector) + kSector / 2;
  Node* disc = pane.panTrans;
  // The endless sway has to stop, or it would turn the same disc as the spin.
  Tween::Kill(disc);
  Tween::Spin(disc, kTurns, 1.5f).Ease(Ease::kInCirc).OnEnd(contentPane, [=, this] {
    Tween::Spin(disc, kTurns - beyond - rest, 4.5f).Ease(Ease::kOutCirc).OnEnd(contentPane, [=, this] {
      Tween::Spin(disc, kTurns - rest, 1).Ease(Ease::kInCubic).OnEnd(contentPane, [=, this] {
        Stop(sector);
      });
    });
  });
}

// A tap on the turning disc: it is there after one more round.
void LotteryUIView::Hurry() {
  if (won_.empty()) return;
  contentPane->hurryBtn->GetNode()->SetActive(false);
  Node* disc = contentPane->panTrans;
  int sector = won_.back().boxNum;
  // The remainder lies between -180 and 180, so the way left is 180 to 540 degrees, in the same
  // direction. At -500 with sector 4 it is -5, and the disc goes to -855, which is -135 after two
  // rounds.
  float angle = AngleOf(disc), beyond = std::remainder(angle + kSector * float(sector) + kSector / 2, 360.0f);
  Tween::Kill(disc);
  Tween::Spin(disc, angle - beyond - 360, 0.9f).Ease(Ease::kOutCubic).OnEnd(contentPane, [=, this] {
    Stop(sector);
  });
}

void LotteryUIView::Stop(int sector) {
  if (won_.empty()) return;
  Node* disc = contentPane->panTrans;
  Tween::Kill(disc);
  SetBtnActive(false);
  // SetBtnActive has just shown this button again because won_ is still filled, so it is hidden
  // afterwards.
  contentPane->hurryBtn->GetNode()->SetActive(false);
  disc->SetAngles({0, 0, -(kSector * float(sector) + kSector / 2)});
  PlaySound(kStopSound);
  for (size_t i = 0; i < won_.size(); ++i) {
    size_t place = size_t(won_[i].boxNum);
    if (place >= contentPane->awards.size()) continue;
    // One callback for the whole list, so ten prizes lead to a single LotteryComAnim.
    bool isLast = i + 1 == won_.size();
    contentPane->awards[place]->SetHighLight(isLast ? engine::Bind(contentPane, [this] { LotteryComAnim(); })
                                                    : std::function<void()>());
  }
}

void LotteryUIView::LotteryComAnim() {
  std::vector<CommonRewardData> rewards;
  // won_ is emptied at once; if a second highlight calls back, it ends at the next check.
  for (const JackpotData& prize : std::exchange(won_, {})) rewards.push_back(RewardOf(prize));
  if (rewards.empty()) return;
  // The buttons light up, but isLottering still holds and turns presses away until the prizes have
  // been seen.
  SetBtnActive(true);
  wonType_ ? Trigger(WheelEvents::LOTTERYREWARD_SHOWUI, rewards)
           : Trigger(WheelEvents::LOTTERYSINGLEREWARD_SHOWUI, rewards[0]);
  curRotateZ = AngleOf(contentPane->panTrans);
  ShowSectors();
  IdleAnimPlay();
}

// Wherever it is on its way, the disc is back in its place.
void LotteryUIView::Rest() {
  Animator* disc = contentPane->panAnimator;
  Tween::Kill(disc);
  disc->Play("down", 1);
  disc->Advance(0);
  disc->SetEnabled(false);
  isAway_ = false;
  // Brings the angle into -180 to 180 without moving the disc to the eye: -1215 becomes -135.
  curRotateZ = std::remainder(AngleOf(contentPane->panTrans), 360.0f);
  contentPane->panTrans->SetAngles({0, 0, curRotateZ});
  IdleAnimPlay();
}

void LotteryUIView::IdleAnimPlay() {
  Node* disc = contentPane->panTrans;
  Tween::Kill(disc);
  float middle = curRotateZ;
  // The sway reaches just to the edges of the sector: about -135 it goes to -120 first, then to
  // -150 and back without end. The middle is copied, so a new curRotateZ takes effect at the next
  // call.
  Tween::Spin(disc, middle + kSector / 2, 5).Ease(Ease::kOutSine).OnEnd(contentPane, [disc, middle] {
    Tween::Spin(disc, middle - kSector / 2, 6.5f).Ease(Ease::kInOutSine).Loops(-1, true);
  });
}

}  // namespace game
