/*
 * Fills a small sign and lets it pass over the screen, either with a goal's progress or as its
 * layout has it. SetSevenDayTaskData writes the goal and PlayAnimShow leaves the content alone;
 * both end in playAnim. They differ in needNextMsg: only after PlayAnimShow does the end of the
 * passage raise GO_ON for the pop-ups that wait.
 */
#include "client/menu/TopSevenDayAnim.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/OfferKinds.h"
#include "client/ui/FGUI.h"
#include "client/ui/PassingSign.h"

namespace game {

static constexpr const char* kAtlas = "topplayer_atlas";

void TopSevenDayAnim::Awake() {
  selfBtn->clicked.Add(this, [this] {
    // A sign that was never given a goal has no curData, and a tap on it does nothing.
    if (curData) Tell("ShowUI_WelfareUI", EGiftPage::SevenDays, curData->id);
  });
}

void TopSevenDayAnim::SetSevenDayTaskData(const std::shared_ptr<SevenDayGoalSingle>& task) {
  curData = task;
  bool isDoing = task->state == ESevenDayTaskState::Doing;
  bgIcon->SetSprite(kAtlas, isDoing ? "zhuejiemian_qiritishi" : "zhuejiemian_qiritishi1");
  if (!isDoing)
    icon->SetSprite(kAtlas, "gou");
  else if (task->cfg)
    icon->SetSprite(task->cfg->type_atlas, task->cfg->type_icon);
  finishObj->SetActive(!isDoing);
  slider->GetNode()->SetActive(isDoing);
  // Never shows more than the goal asks for: 7 of 5 reads "5/5" with a full bar.
  int reached = std::min(task->process, task->limit);
  slider->SetValue(float(reached) / float(std::max(1, task->limit)), true);
  scheduleText->text = Concat(reached, "/", task->limit);
  constexpr float kLeft = 136, kRight = 34, kEdge = 20, kAboveBar = 60;
  // The text keeps 60 free for the bar, and uses that room when the goal is done and the bar
  // hidden.
  contentText->GetNode()->GetBox()->Fill(kLeft, isDoing ? kAboveBar : kEdge, kRight, kEdge);
  contentText->text = SevenDays().setTaskDescByType(*task);
  needNextMsg = false;
  playAnim();
}

void TopSevenDayAnim::PlayAnimShow() {
  needNextMsg = true;
  playAnim();
}

void TopSevenDayAnim::playAnim() {
  // Lying there is room between the player's head and his money, above all windows.
  bool lies = FGUI::inst()->isLandscape;
  float x = lies ? -304 : 0;
  GetNode()->SetScale(lies ? 0.85f : 1);
  PassingSign::Way way{.from = {x, startPos}, .at = {x, lies ? -62 : endPos}, .to = {x, startPos}};
  GetNode()->GetOrAdd<PassingSign>()->Pass(way, [this] {
    // The flag is cleared before the event goes out. A listener may call PlayAnimShow at once, and
    // clearing it afterwards would lose that new turn.
    if (std::exchange(needNextMsg, false)) Trigger(GameEventType::ReceiveEvent::GO_ON);
  });
}

}  // namespace game
