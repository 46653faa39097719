/*
 * Shows one crafting slot and counts its remaining seconds down between two updates from the
 * store. New data comes in through UpdateState, which keeps the state and lets either ShowDone or
 * ShowTime draw it. Update moves the countdown and the fill on, and calls UpdateState itself when
 * the time has run out, so the slot turns to done without new data. A press becomes an event that
 * carries slotId, and makeState decides which one.
 */
#include "client/menu/MakeSlot.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/LuaListItem.h"
#include "client/ui/Sounds.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {

using enum MakingSlot::State;

static constexpr Color kTimeColor{}, kDoneColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};
static constexpr Vec2 kTimeRoom{106, 44}, kDoneRoom{70, 44};  // what is done swells

void MakeSlot::Start() {
  getBtn()->clicked.Add(this, [this] { slotOnclick(); });
}

// The times of a pile would hide each other.
void MakeSlot::SetAnimProgress(float progress) {
  StripSlot::SetAnimProgress(progress);
  timeText->GetNode()->SetActive(progress > 0.5f);
}

void MakeSlot::UpdateState(int state, int equipDrawingId, double maketime, double totalTime) {
  // A making state with no time left counts as done at once. The old state is kept because only
  // the step from making to done lets the icon jump.
  int before = std::exchange(makeState, state == kMaking && maketime <= 0 ? kDone : state);
  if (currEquipID != equipDrawingId) {
    currEquipID = equipDrawingId;
    const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipDrawingId);
    drawing ? icon->SetSprite(drawing->atlas, drawing->icon) : icon->clear();
  }
  slotDiLiuguangObj->SetActive(makeState == kMaking);
  liuguang->SetActive(makeState == kDone);
  if (makeState == kDone) {
    if (before != kDone) ShowDone(before == kMaking);
  } else {
    endTime = maketime;
    makeTime = totalTime;
    time = GameTimer::inst()->serverNow();
    // With 30 of 120 seconds left the fill starts at 0.75. A total of 0 would divide by zero, so
    // it gives an empty fill.
    coolBg->fill = makeTime > 0 ? float(1 - endTime / makeTime) : 0;
    ShowTime();
  }
  if (auto* item = GetNode()->Get<LuaListItem>()) item->SetData(slotId);
}

void MakeSlot::ShowDone(bool jumps) {
  Node* text = timeText->GetNode();
  timeText->text = LocalText("领取");
  timeText->size = 38;
  text->GetBox()->SetSize(kDoneRoom);
  timeText->color = kDoneColor;
  coolBg->fill = 1;
  Tween::Kill(text);
  // This swelling has no end of its own; ShowTime kills it and sets the scale back to 1.
  Tween::Scale(text, 1, 0.5f).From(1.3).Ease(Ease::kInOutQuad).Loops(-1, true);
  if (!jumps) return;
  Node* picture = icon->GetNode();
  // An earlier jump is finished first, or the new one would start from a raised position and leave
  // the icon too high.
  Tween::Complete(picture);
  Tween::Move(picture, picture->Position() + Vec3{0, 36}, 0.18f).Ease(Ease::kOutQuad).Loops(2, true);
}

void MakeSlot::ShowTime() {
  Tween::Kill(timeText->GetNode());
  timeText->GetNode()->SetScale(1);
  timeText->color = kTimeColor;
  timeText->size = 32;
  timeText->GetNode()->GetBox()->SetSize(kTimeRoom);
  timeText->text = makeState == kMaking ? TimeUtils::timeSpanShort(int(endTime)) : LocalText("制作");
}

// Between two counts the fill may grow only to the share due at the next one: with 30 of 120
// seconds left it stops at 1 - 29 / 120.
void MakeSlot::Update() {
  if (makeState != kMaking) return;
  double now = GameTimer::inst()->serverNow();
  if (now - time >= 1) {
    // The whole gap is taken off, not one second, so a pause of 5 seconds costs 5.
    endTime -= now - time;
    time = now;
    if (endTime <= 0) return UpdateState(kDone, currEquipID, 0, 0);
    ShowTime();
  }
  // Between two seconds it goes on evenly.
  if (makeTime > 0)
    coolBg->fill =
        std::min(coolBg->fill + Clock::Delta() / float(makeTime), float(1 - (endTime - 1) / makeTime));
}

// The tutorial lets the player open or take only what it speaks of.
void MakeSlot::slotOnclick() {
  if (checkCanClickHandler && !checkCanClickHandler()) return;
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  const GuideConfigData* step = guide.Running();
  if (makeState == kMaking) {
    if (!step || !step->RestrictsClicks())
      Trigger(GameEventType::ProductionEvent::UIHandle_SHOW_MAKINGSLOTINFO, slotId);
  } else if (makeState == kDone) {
    bool isMeant = step && step->btn_name == "1";
    bool isHinted = step && (step->Is(K_Guide_Type::WeakGuide) || step->Is(K_Guide_Type::WeakGuideAndTask));
    // Until the tutorial is over, a finished piece can be taken only in a step that names button
    // "1" or is one of the two weak kinds. With no step running, the press is dropped.
    if (!guide.isAllOver && !isMeant && !isHinted) return;
    PlaySound(kCollectSound);
    Trigger(GameEventType::ProductionEvent::EQUIP_PRODUCTIONLIST_MAKED, slotId);
  }
}

}  // namespace game
