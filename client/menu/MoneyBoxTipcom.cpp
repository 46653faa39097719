/*
 * Fills the money box tip each time it is enabled, and hides it after four seconds or when okBtn
 * is pressed.
 */
#include "client/menu/MoneyBoxTipcom.h"

#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/MoneyBoxDataProxy.h"
#include "engine/animation/Tween.h"

namespace game {

void MoneyBoxTipcom::Awake() {
  okBtn->clicked.Add(this, [this] {
    Tell("ShowUI_WelfareUI", EGiftPage::MoneyBox);
    GetNode()->SetActive(false);
  });
}

void MoneyBoxTipcom::setinfo() {
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  if (!box) return;
  okBtn->GetNode()->SetActive(box->IsFull());
  progressSlider->fill = std::min(1.0f, box->Share());
  progressText->text = Percent(box->Percent());
  goldText->text = Concat(Grouped(box->hasBeenStored), "/", Grouped(box->targetGoldCount));
  constexpr float kSeconds = 4;
  // Every call starts the four seconds anew; an older wait left running would hide the tip too
  // early.
  Tween::Kill(this);
  Tween::Wait(this, kSeconds).OnEnd(this, [this] { GetNode()->SetActive(false); });
}

}  // namespace game
