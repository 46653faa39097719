// The wheel's other prizes: the disc shrinks with the old ones and comes back with the new.
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/prizes/LotteryUIView.h"
#include "client/ui/FGUI.h"
#include "client/ui/Sounds.h"

namespace game {

static constexpr int kRefreshSound = 105;

void LotteryUIView::PlayRefreshAnim() {
  if (IsBusy() || !HasPrizes()) return;
  // With no adverts left the gems are asked for at once, for a VIP the card pays, and otherwise
  // the player chooses in an offer.
  auto adverts = AdvertsLeft(EAdType::PrizeChange);
  if (!adverts || !adverts->IsLeft()) return RefreshLottery(EWheelPay::Gems);
  if (adverts->isVip()) return RefreshLottery(EWheelPay::Card);
  OfferAdvert(EAdType::PrizeChange, "重置", "选择不同的方式重置一次转盘!", StaticConstants::gemID,
              LotteryDataProxy::inst()->gemConsume, [this] {
                // Time has passed while the offer was open, so the wheel may be busy by now.
                if (IsBusy()) return;
                contentPane->refreshConfigImg->SetActive(true);  // he has been asked
                RefreshLottery(EWheelPay::Gems);
              });
}

void LotteryUIView::RefreshLottery(EWheelPay kind) {
  FGUI::inst()->showGlobalMask(1);
  int price = LotteryDataProxy::inst()->gemConsume;
  // Gems have to pass first; a refusal leaves before the flags and the disc are touched.
  if (kind == EWheelPay::Gems && !Pays(EWheelPay::Gems, 0, price, contentPane->refreshConfigImg)) return;
  isLottering = false;  // an advert has kept the buttons until now
  Animator* disc = contentPane->panAnimator;
  isRefreshing = isAway_ = true;
  others_ = Others::kAgreed;
  othersKind_ = kind;
  contentPane->refreshRedPoint->SetActive(LotteryDataProxy::inst()->hasRefreshRedPoint());
  SetBtnActive(false);
  Tween::Kill(contentPane->panTrans);
  PlaySound(kRefreshSound);
  disc->SetEnabled(true);
  disc->Play("up", 0);
  // The request waits for the end of the upward clip and 0.3 s more: with a clip of 0.7 s it goes
  // out after 1 s.
  Tween::Wait(disc, disc->ClipLength("lottery_up") + 0.3f).OnEnd(contentPane, [this, disc] {
    AskForOthers();
    disc->Play("down", 0);
    Tween::Wait(disc, disc->ClipLength("lottery_down")).OnEnd(contentPane, [this] {
      // Rest comes first, since EndRefresh does nothing while isAway_ is set.
      Rest();
      EndRefresh();
    });
  });
}

void LotteryUIView::AskForOthers() {
  // Only kAgreed gets through and becomes kAsked, so one agreement sends one request.
  if (others_ != Others::kAgreed) return;
  others_ = Others::kAsked;
  int gems = othersKind_ == EWheelPay::Gems ? LotteryDataProxy::inst()->gemConsume : 0;
  Trigger(GameEventType::LotteryEvent::JACKPOT_REFRESH, gems, int(othersKind_));
}

void LotteryUIView::EndRefresh() {
  // The disc must be back and no answer outstanding; a call that comes too early changes nothing.
  if (!isRefreshing || isAway_ || others_ == Others::kAsked) return;
  isRefreshing = false;
  SetBtnActive(true);
  RefreshBtnText();
  // The state goes back to kNone in either case, but only prizes that have come are greeted by the
  // flash.
  if (std::exchange(others_, Others::kNone) == Others::kCome) Flash();
}

void LotteryUIView::Flash() {
  Image* flash = contentPane->backBg;
  flash->GetNode()->SetActive(true);
  flash->color.a = 0;
  // Half a second up and one second down, then the node is switched off. The caption fades alike,
  // but its node stays on.
  Tween::Fade(flash, 1, 0.5f).OnEnd(flash, [flash] {
    Tween::Fade(flash, 0, 1).OnEnd(flash, [flash] { flash->GetNode()->SetActive(false); });
  });
  Text* caption = contentPane->refreshText;
  caption->color.a = 0;
  Tween::Fade(caption, 1, 0.5f).OnEnd(caption, [caption] { Tween::Fade(caption, 0, 1); });
}

}  // namespace game
