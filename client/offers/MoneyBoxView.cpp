/*
 * Draws the money box from MoneyBoxDataProxy and plays its opening. GetRewards sets isOpening_,
 * hides the content and starts the animation; near its end, or when the window closes before that,
 * Claim drops the flag and triggers the request. While the flag is set UpdateUI changes nothing,
 * so new data cannot bring the content back in the middle of the animation. A looping tween
 * watches for a stage that should have begun.
 */
#include "client/offers/MoneyBoxView.h"

#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/ui/Sounds.h"

namespace game {

using State = EPiggyBankState;
using BoxEvents = GameEventType::MoneyBoxEvent;

// Just one of the three pictures shows: the big icon for a stage that is filling or waiting to be
// claimed, the finish mark for one that has passed, the plain icon for the rest, hasNotStarted
// included.
void ProgressStateTip::SetState(int state) {
  bool isCurrent = state == int(State::Processing) || state == int(State::Pending);
  bigIcon->SetActive(isCurrent);
  finishImage->SetActive(state == kPassed);
  icon->GetNode()->SetActive(!isCurrent && state != kPassed);
}

void MoneyBoxView::onInit() {
  isShowResPanel = true;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->okBtn->clicked.Add(this, [this] { GetRewards(); });
}

void MoneyBoxView::onShown() {
  // Has to be cleared before UpdateUI, which would otherwise return at once.
  isOpening_ = false;
  UpdateUI();
  updateCoolTime();
  Tween::Wait(contentPane->coolTimeText, 1).Loops(-1).OnLoop(this, [this] { updateCoolTime(); });
}

// What was about to be claimed is claimed all the same.
void MoneyBoxView::onHide() {
  // Killed before Claim is called below, so that the end of the animation cannot claim a second
  // time.
  Tween::Kill(contentPane->rewardAnim);
  Tween::Kill(contentPane->coolTimeText);
  if (isOpening_) Claim();
}

void MoneyBoxView::UpdateUI() {
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  if (!box || isOpening_) return;
  constexpr int kGoldenFrom = 7;
  constexpr float kLeastFill = 0.05f;
  MoneyBoxUIComp& pane = *contentPane;
  pane.windowTF->SetActive(true);
  pane.rewardAnim->GetNode()->SetActive(false);
  // Stages count from 1. At least one is assumed, as the fill is divided by their number.
  int stage = box->currOrderIndex, stages = std::max(1, int(pane.stateTips.size()));
  // Stages before the current one count as full: at stage 3 of 10 with the box half full, (0.5 +
  // 2) / 10 gives 0.25. The least fill matters only at stage 1, where an empty box still shows
  // 0.05 / 10.
  pane.slider->fill = std::max(kLeastFill, box->Share() + float(stage - 1)) / float(stages);
  for (int i = 1; i <= int(pane.stateTips.size()); ++i)
    pane.stateTips[size_t(i - 1)]->SetState(i == stage  ? box->currState
                                            : i < stage ? ProgressStateTip::kPassed
                                                        : ProgressStateTip::kToCome);
  // The one behind stays grey.
  for (GUIIcon* pig : {pane.maskPigIcon.Get(), pane.grayPigIcon.Get(), pane.rewardIcon.Get()})
    pig->SetSprite("moneybox_atlas", stage < kGoldenFrom ? "xiaozhu_chuxuguan1" : "xiaozhu_chuxuguanjin1",
                   GUIIcon::NOTNEEDCLEARMAT);
  State state{box->currState};
  pane.effectObj->SetActive(state == State::Pending);
  pane.okBtn->GetNode()->SetActive(state == State::Pending);
  pane.inProgressNode->SetActive(state == State::Processing);
  pane.nextStateTimeNode->SetActive(state == State::hasNotStarted);
  // The picture stops at full, though the share may go beyond 1.
  pane.maskPigIcon->iconImage()->fill = std::min(1.0f, box->Share());
  pane.goldText->text = Concat(Grouped(box->hasBeenStored), "/", Grouped(box->targetGoldCount));
  pane.progressText->text = Percent(box->Percent());
  pane.coolTimeText->format = [](int seconds) { return TimeUtils::timeSpanStrip(seconds, true); };
  if (state == State::hasNotStarted) pane.coolTimeText->CountTo(MoneyBoxDataProxy::inst()->stateEnd.Time());
}

void MoneyBoxView::updateCoolTime() {
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  // Asked again at each turn of the loop, until the data brings another state or a later end.
  if (box && State(box->currState) == State::hasNotStarted && MoneyBoxDataProxy::inst()->stateEnd.Left() < 1)
    Trigger(BoxEvents::MONEYBOX_REQUEST_DATA);
}

// The window makes room for the pig, which is claimed once it has burst.
void MoneyBoxView::GetRewards() {
  constexpr int kOpenSound = 104;
  MoneyBoxUIComp& pane = *contentPane;
  // Sets the flag and looks at its old value in one step, so a second press during the animation
  // ends here.
  if (std::exchange(isOpening_, true)) return;
  pane.effectObj->SetActive(false);
  pane.windowTF->SetActive(false);
  pane.rewardAnim->GetNode()->SetActive(true);
  pane.rewardAnim->Play("open");
  PlaySound(kOpenSound);
  // Claims shortly before the clip is over: a clip of 2 seconds is left after 1.9.
  Tween::Wait(pane.rewardAnim, 0.95f * pane.rewardAnim->ClipLength("openMoneyBox"))
      .OnEnd(contentPane, [this] { Claim(); });
}

void MoneyBoxView::Claim() {
  // Cleared before the request goes out, because the answer redraws the window through UpdateUI,
  // which also brings the hidden content back.
  isOpening_ = false;
  contentPane->rewardAnim->GetNode()->SetActive(false);
  Trigger(BoxEvents::MONEYBOX_REQUEST_REWARDS);
}

}  // namespace game
