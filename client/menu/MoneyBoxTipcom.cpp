#include "client/menu/MoneyBoxTipcom.h"

#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/MoneyBoxDataProxy.h"
#include "engine/animation/Tween.h"
#include "engine/render/Scope.h"

namespace game {

void MoneyBoxTipcom::Awake() {
  okBtn->clicked.Add(this, [this] {
    Tell("ShowUI_WelfareUI", EGiftPage::MoneyBox);
    GetNode()->SetActive(false);
  });
}

void MoneyBoxTipcom::setinfo() {
  const MoneyBoxData* box = MoneyBoxDataProxy::inst()->moneyBoxData();
  if (!box) return;
  okBtn->GetNode()->SetActive(box->IsFull());
  progressSlider->fill = std::min(1.0f, box->Share());
  progressText->text = Percent(box->Percent());
  goldText->text = Concat(Grouped(box->hasBeenStored), "/", Grouped(box->targetGoldCount));
  constexpr float kSeconds = 8, kFade = 0.3f, kLate = 0.6f;
  auto* looks = GetNode()->GetOrAdd<CanvasGroup>();
  Tween::Kill(this);
  Tween::Kill(looks);
  looks->SetAlpha(1);
  // A finger that comes a moment too late still finds it, and not what lies below.
  Tween::Wait(this, kSeconds).OnEnd(this, [this, looks] {
    Tween::Fade(looks, 0, kFade);
    Tween::Wait(this, kLate).OnEnd(this, [this] { GetNode()->SetActive(false); });
  });
}

}  // namespace game
