/*
 * Shows life and anger as bars over a fighter, and lets numbers or words rise there. A change of
 * life moves one bar at once and the other late, then a copy of the template is made for the
 * number, after older copies have stepped up. A copy must get its contents before it is made
 * active, since Start reads them.
 */
#include "client/combat/FollowBloodstrip.h"

#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"
#include "client/heroes/HeroWidgets.h"
#include "engine/animation/Tween.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

constexpr const char* kMiss = "zhandou_weimingzhong";
constexpr float kRiseSeconds = 2, kNumberSeconds = 3, kNumberSize = 72, kLine = 70;

}  // namespace

// ---- HealthEffect

void HealthEffect::Awake() {
  for (Node* node : {vfxImagerTF->GetNode(), subTextTF->GetNode(), addTextTF->GetNode()})
    node->SetActive(false);
  _animator->CrossFade("start", 0);
}

void HealthEffect::ShowFx(const std::string& scriptname, int changehp) {
  scriptName = scriptname;
  changeHp = changehp;
}

void HealthEffect::Start() {
  Text* number = changeHp > 0 ? addTextTF : subTextTF;
  // A name wins over the number; without a name a change of 0 shows neither.
  if (!scriptName.empty()) {
    vfxImagerTF->GetNode()->SetActive(true);
    shanbiText->text = LocalText("未命中");
  } else if (changeHp) {
    number->GetNode()->SetActive(true);
    number->size = kNumberSize;
    // Healing is tested first, so it is green even when critical.
    number->color = *ReadColor(changeHp > 0 ? "#7BFF1A" : isCurrentHp ? "#FF4040" : "#FFFFFF");
    number->text = Concat(changeHp > 0 ? "+" : "", Grouped(changeHp));
    if (changeHp < 0 && isCurrentHp) {
      // On a line of its own the word leaves neighbours their room.
      number->text = Concat("<size=42>", Trim(LocalText("暴击  ")), "</size>\n", number->text);
      number->outlineColor = *ReadColor("#FFF4D8");  // red is seen before fire too
    }
  }
  _animator->CrossFade("show", 0);
  Vec3 place = GetNode()->Position();
  Tween::Move(GetNode(), {place.x, 0, place.z}, kRiseSeconds);
  GetNode()->DestroyAfter(kNumberSeconds);
}

void HealthEffect::MakeRoom() {
  Tween::Kill(_animator->GetNode());
  // The height comes from the count, not from where it is now, so a step cut short loses nothing:
  // one newer gives 70, two give 140. The rise in Start moves the effect's own node instead.
  Tween::Move(_animator->GetNode(), {0, kLine * float(++newer_), 0}, 0.12f);
}

// ---- FollowBloodstrip

void FollowBloodstrip::SetInitInfo(bool isSelf, int max, int currHp, int maxAnger, int currAnger, int lv,
                                   int job) {
  nvqiBar->GetNode()->SetActive(isSelf);
  jobBg->GetNode()->SetActive(isSelf);
  CurrentHp = currHp;
  maxHp = max;
  for (Slider* bar : {hpBarR.Get(), hpBarL.Get()}) {
    bar->maximum = float(max);
    bar->SetValue(float(currHp));
  }
  if (isSelf) {
    ShowProfession(jobBg, jobIcon, HeroProfessionConfigManager::inst()->GetConfig(job));
    lvText->text = ToText(lv);
    nvqiBar->maximum = float(maxAnger);
    nvqiBar->SetValue(float(currAnger));
  }
  // After the bars are filled, because the colour is taken from hpBarR.
  updateBarSprite();
}

void FollowBloodstrip::hpChange(int hp, bool ishedge, bool critical) {
  if (ishedge) return ShowEffect(kMiss, 0, false);
  if (!hp) return;
  CurrentHp = std::min(maxHp, CurrentHp + hp);
  hpBarR->SetValue(float(CurrentHp));
  Tween::Kill(hpBarL);
  // From 100 to 70, hpBarR is at 70 at once, while hpBarL waits 0.2 seconds and then counts down
  // from where it stood.
  Tween::Count(hpBarL, int64_t(hpBarL->Value()), int64_t(hpBarR->Value()), 0.5f,
               [bar = hpBarL](int64_t value) {
                 if (bar) bar->SetValue(float(value));
               })
      .Delay(0.2f);
  ShowEffect("", hp, critical);
  updateBarSprite();
}

void FollowBloodstrip::updateBarSprite() {
  // A maximum of 0 counts as empty and gives red instead of a division by zero. 70 of 100 is
  // green, 50 yellow, 30 red.
  float left = hpBarR->maximum > 0 ? hpBarR->Value() / hpBarR->maximum : 0;
  std::string name = left > 0.66f ? "hp_g" : left > 0.33f ? "hp_y" : "hp_r";
  if (name == barName) return;
  // The first colour comes without the trigger, as nothing has changed yet.
  if (!std::exchange(barName, name).empty()) barAnimator->SetTrigger("doudong");
  barSprite->SetSprite("combat_atlas/" + name);
}

void FollowBloodstrip::ShowEffect(const std::string& name, int hp, bool critical) {
  Node* numbers = effectTF->GetNode()->Parent();
  // Done before the new copy is active, or it would step up too.
  for (Node* other : numbers->Children())
    if (auto* older = other->ActiveSelf() ? other->Get<HealthEffect>() : nullptr) older->MakeRoom();
  Node* copy = effectTF->GetNode()->Copy(numbers);
  auto* effect = copy->Get<HealthEffect>();
  effect->isCurrentHp = critical;
  effect->ShowFx(name, hp);
  copy->SetActive(true);
}

}  // namespace game
