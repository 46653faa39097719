// The wheel's rewards for many turns: a bar that fills stage by stage.
#include "client/core/EventController.h"
#include "client/prizes/LotteryUIView.h"
#include "client/stores/PrizesToCome.h"
#include "client/ui/ReceiveAwardUIMediator.h"

namespace game {

void LotteryUIView::SetCumulativeSlider() {
  LotteryDataProxy& wheel = *LotteryDataProxy::inst();
  const CumulativeRewardData& stage = wheel.curCumulativeData;
  // Without a stage the bar and its text keep what they last showed.
  if (!stage.uid) return;
  constexpr float kLeastFill = 0.1f;  // so that the bar is seen as one
  // At least 1, so that a stage with no number of turns does not divide by zero.
  int times = std::max(1, stage.cumulative_times), turns = wheel.LotteryCount();
  // 3 turns of 50 are a share of 0.06 and fill the bar to 0.1, while the text still says 3/50; 60
  // turns fill it to 1 and read 50/50.
  contentPane->cumulativeSlider->fill = std::clamp(float(turns) / float(times), kLeastFill, 1.0f);
  contentPane->firstStageText->text = Concat(std::min(times, turns), "/", times);
  contentPane->cumulative->InitData(stage);
}

// To a share of a stage of so many turns.
void LotteryUIView::FillBar(float to, int times, float waits, float seconds,
                            const std::function<void()>& done) {
  Image* bar = contentPane->cumulativeSlider;
  Tween::Kill(bar);
  Tween::Value(bar, bar->fill, to, seconds,
               [this, bar, times](float share) {
                 bar->fill = std::min(1.0f, share);
                 // The hundredth keeps a product a hair under a whole number, such as 6.9999, from
                 // being cut to 6. A share above 1 reads as the full number of turns.
                 contentPane->firstStageText->text =
                     Concat(std::min(times, int(share * float(times) + 0.01f)), "/", times);
               })
      .Delay(waits)
      .Ease(Ease::kOutCubic)
      .OnEnd(contentPane, done);
}

void LotteryUIView::RefreshCumulativeData(bool isStageDone) {
  constexpr float kWaits = 0.3f, kMoves = 0.7f, kFills = 0.6f;
  PrizesToCome::Collect(PrizesToCome::kWheel);
  RefreshBtnText();
  LotteryDataProxy& wheel = *LotteryDataProxy::inst();
  const CumulativeRewardData& stage = wheel.curCumulativeData;
  // There is no bar to move, but isLottering still has to fall, which AnnounceNews sees to.
  if (!stage.uid) return AnnounceNews();
  // The turns of the old stage are read here, because InitData below overwrites them.
  int times = std::max(1, stage.cumulative_times), before = contentPane->cumulative->Data().cumulative_times;
  float share = float(wheel.LotteryCount()) / float(times);
  isCounting_ = true;
  contentPane->cumulative->InitData(stage);
  if (!isStageDone) return FillBar(share, times, kWaits, kMoves, [this] { AnnounceNews(); });
  // The old stage fills up, the next one begins.
  FillBar(1, std::max(1, before), kWaits, kFills, [=, this] {
    // This frees the wheel before the second fill and also sets the bar to the new stage, so the
    // zero has to come after it.
    AnnounceNews();
    contentPane->cumulativeSlider->fill = 0;
    // The call at the end brings back the least fill, which a share near zero would miss.
    FillBar(share, times, 0, kFills, [this] { SetCumulativeSlider(); });
  });
}

// Whoever has been won introduces himself, and what a stage gave is named.
void LotteryUIView::AnnounceNews() {
  isLottering = isCounting_ = false;
  PrizesToCome::Release(PrizesToCome::kWheel);
  PrizesToCome::Release(PrizesToCome::kStages);
  LotteryDataProxy& wheel = *LotteryDataProxy::inst();
  // The list is emptied before the event goes out, so the same rewards are not named again when
  // this runs once more.
  if (auto rewards = std::exchange(wheel.tempList, {}); !rewards.empty())
    Trigger(GameEventType::LotteryEvent::CUMULATIVE_GET, rewards);
  PrizesToCome::LetGo();
  Trigger(GameEventType::UI_TopRes_Update);  // tickets
  RefreshBtnText();
  SetCumulativeSlider();
  const itemConfig* letter = ItemconfigManager::inst()->GetConfig(std::exchange(wheel.waitWorkerId, 0));
  if (!letter) return;
  auto news = std::make_shared<Award_AboutWorker>();
  news->type = ReceiveInfoUIType::UnlockWorker;
  news->workerId = letter->effect;
  AnnouncePopUp(news);
}

}  // namespace game
