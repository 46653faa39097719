/*
 * Draws what lies over a fight: a card with health and anger for each attacker, the round, the
 * buttons for speed and skipping, and in the ruins how many enemies are left. setState comes
 * first, since it picks the layout and reads the data of the ruins; InitFighter then ties each
 * fighter's key to a card, and later updates find the card by that key or do nothing. The buttons
 * reach the fight only through events. onHide empties the map and the counters for the next fight.
 */
#include "client/combat/CombatView.h"

#include <cmath>

#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/figures/TakePhoto.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "engine/animation/Tween.h"

namespace game {
namespace {

using Events = GameEventType::CombatEvent;

constexpr float kCardsAway = -450, kBarSeconds = 0.5f;

std::string OutOf(int value, int most) { return Concat(Grouped(value), "/", Grouped(most)); }

// A glide that still runs is ended first, or two would pull at the bar. The new one starts where
// the bar stands, so quick hits cause no jump.
void Glide(Slider* bar, float to) {
  Tween::Kill(bar);
  Tween::Value(bar, bar->Value(), to, kBarSeconds, [bar](float value) { bar->SetValue(value); });
}

}  // namespace

// ---- FighterCard

void FighterCard::Awake() { _SkillVfx->GetNode()->SetActive(false); }

void FighterCard::SetFighter(const CombatFighter& fighter) {
  fighterkey = fighter.key;
  nameText->text = LocalText(fighter.name);
  levelText->text = ToText(fighter.level);
  // The bars also store the maxima: SetHp and SetAnger read them back for their texts and for the
  // share of anger.
  hpBar->maximum = float(fighter.hp);
  angerBar->maximum = float(fighter.anger);
  hpBar->SetValue(float(fighter.currentHp));
  angerBar->SetValue(float(fighter.currentAnger));
  hpText->text = OutOf(fighter.currentHp, fighter.hp);
  angerText->text = OutOf(fighter.currentAnger, fighter.anger);
  face->GetNode()->SetActive(true);
  const auto* profession = HeroProfessionConfigManager::inst()->GetConfig(fighter.job);
  face->Show(profession, fighter.aptitude,
             LooksOf(profession, fighter.sex, fighter.roleDress, fighter.equips));
  face->headStand->SetMirrored(true);
  LevelTf->SetActive(true);
  NoneMaskTF->SetActive(false);
  BeginAnew();
}

void FighterCard::Clear() {
  fighterkey = -1;
  nameText->text = levelText->text = hpText->text = angerText->text = "";
  hpBar->SetValue(0);
  angerBar->SetValue(0);
  for (Node* node : {LevelTf.Get(), face->GetNode()}) node->SetActive(false);
  NoneMaskTF->SetActive(true);
  BeginAnew();
}

// Whoever stood here in the fight before may have fallen, or been full of anger at its end.
void FighterCard::BeginAnew() {
  DeathTextTF->SetActive(false);
  _SkillVfx->GetNode()->SetActive(false);
  setAngerBarValue(0);
  GUIHelper::SetUIGray(GetNode(), false);
}

void FighterCard::setAngerBarValue(float value) {
  Tween::Kill(barFill);
  // value is a share from 0 to 1: 0.5 puts the fill halfway between barMin and barMax.
  Tween::MoveBox(barFill, {kKeep, barMin + (barMax - barMin) * value}, 0.2f);
  if (auto track = _angerBar->Play("energy_up", false))
    track->completed.Add(this, [this] { animComplete(); });
}

void FighterCard::animComplete() { _angerBar->Play("energy_idle"); }

void FighterCard::SetHp(int hp) {
  Glide(hpBar, float(hp));
  hpText->text = OutOf(hp, int(hpBar->maximum));
  DeathTextTF->SetActive(hp < 1);
  if (hp >= 1) return;
  // The card stays grey until BeginAnew, which SetFighter and Clear call.
  GUIHelper::SetUIGray(GetNode(), true);
  setAngerBarValue(0);
  _SkillVfx->GetNode()->SetActive(false);
}

void FighterCard::SetAnger(int anger) {
  // The old value is read before Glide sets the bar moving; the test below compares with it.
  float most = angerBar->maximum, before = angerBar->Value();
  Glide(angerBar, float(anger));
  angerText->text = OutOf(anger, int(most));
  setAngerBarValue(most > 0 ? float(anger) / most : 0);
  // The glow starts only on reaching the top: going from 80 to 100 of 100 starts it, while 80 to
  // 90, or 100 to 100, does not.
  if (before >= most || float(anger) < most) return;
  _SkillVfx->GetNode()->SetActive(true);
  _SkillVfx->Play("energy_full");
}

void FighterCard::PrepareSkill() {
  _SkillVfx->GetNode()->SetActive(true);
  auto end = [this] {
    setAngerBarValue(0);
    _SkillVfx->GetNode()->SetActive(false);
  };
  // Without a track no completion would come, so end runs at once and the anger bar is emptied
  // either way.
  if (auto track = _SkillVfx->Play("skill_prepare", false)) return void(track->completed.Add(this, end));
  end();
}

// ---- CombatView

void CombatView::onInit() {
  CombatComp& pane = *contentPane;
  isShowResPanel = false;
  pane.exitBtn->GetNode()->SetActive(false);
  pane.exitBtn->clicked.Add(this, [this] { exitbtnOnclick(); });
  pane.speedUpBtn->clicked.Add(this, [this] { onspeedUpClick(); });
}

void CombatView::onShown() {
  CombatComp& pane = *contentPane;
  Trigger(GameEventType::UI_TOPTESPANEL_ShiftOut, true);
  pane.exitBtn->GetNode()->SetActive(false);
  // Both buttons stay hidden until showBtn, which CombatSystem calls when a wave has been placed.
  pane.speedUpBtn->GetNode()->SetActive(false);
  ShowSpeed(GameSettingManager::combatPlaySpeed == 3 * GameSettingManager::combatDefaultSpeed);
  pane.roundText->text = "";
  // With no time to slide, the cards wait out of place until InitFighter moves them in.
  MoveCards(-400, 0);
}

void CombatView::onHide() {
  startWave = sumWave = endWave = endRemainCount = enemySumCount = enemyRemainCount = 0;
  curBattleType = kExplore;
  cardList.clear();
  if (TakePhoto* photos = TakePhoto::inst()) photos->clearTexture2d();
}

void CombatView::MoveCards(float to, float seconds) {
  Node* cards = contentPane->CardsTF;
  Tween::Kill(cards);
  Tween::MoveBox(cards, {kKeep, to}, seconds);
}

void CombatView::shiftIn() { MoveCards(0, 0.5f); }
void CombatView::shiftOut() { MoveCards(kCardsAway, 0.2f); }
// It goes, whatever moves the cards meanwhile.
void CombatView::DoHideAnimation() {
  // The wait below lasts as long as this slide. It hangs on contentPane because MoveCards kills
  // the tweens of the cards, and HideView would be lost with them.
  shiftOut();
  Tween::Wait(contentPane, 0.2f).OnEnd(this, [this] { HideView(); });
}

void CombatView::MgrTurn(const std::function<void(uiWindow*)>& fill) {
  ViewBase::MgrTurn(fill);
  if (contentPane) FitScreen();
}

// Upright the counter gives way to the progress in the ruins, and the buttons stand above the cards, not beside them.
void CombatView::FitScreen() {
  bool lies = FGUI::inst()->isLandscape, isAside = curBattleType == kRuins && !lies;
  contentPane->exitBtn->GetNode()->Parent()->GetBox()->SetPosition({-86, lies ? 110.f : 430});
  Box& box = *contentPane->leftTf->GetBox();
  // The height is taken before the anchors change and set again afterwards, so only the place from
  // left to right differs.
  float y = box.Position().y;
  Vec2 anchor{isAside ? 0 : 0.5f, 1};
  box.SetAnchors(anchor, anchor);
  box.SetPosition({isAside ? 176.f : 0, y});
}

void CombatView::setState(int state) {
  // Set before FitScreen and ReadRuins, because the layout depends on it.
  curBattleType = state;
  contentPane->ruinsObj->SetActive(state == kRuins);
  FitScreen();
  if (state == kRuins) ReadRuins();
}

void CombatView::setRound(int index) {
  contentPane->roundText->text = OutOf(index, int(WorldPar(Par::FightRounds)));
}

void CombatView::InitFighter(const std::vector<CombatFighter>& attackers) {
  // Keys of an earlier fight must not lead to cards that now show somebody else.
  cardList.clear();
  auto& cards = contentPane->fighterCards;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i]) {
      LogError("战斗界面异常，fighterCards[", i, "]为空!");
      continue;
    }
    // Cards without an attacker are emptied: with three attackers and five cards, the last two.
    if (i >= attackers.size()) {
      cards[i]->Clear();
      continue;
    }
    cards[i]->SetFighter(attackers[i]);
    cardList[attackers[i].key] = cards[i];
  }
  shiftIn();
}

void CombatView::showBtn() {
  contentPane->exitBtn->GetNode()->SetActive(true);
  contentPane->speedUpBtn->GetNode()->SetActive(true);
}

FighterCard* CombatView::Card(int key) {
  auto found = cardList.find(key);
  return found == cardList.end() ? nullptr : found->second.Get();
}

void CombatView::updateAnger(int key, int chp) {
  if (FighterCard* card = Card(key)) card->SetAnger(chp);
}
void CombatView::updateHp(int key, int chp) {
  if (FighterCard* card = Card(key)) card->SetHp(chp);
}
void CombatView::UseAngerSkill(int key) {
  if (FighterCard* card = Card(key)) card->PrepareSkill();
}
void CombatView::currFighterCard(int key) { currActionCard = Card(key); }
void CombatView::shownExitBtn() { contentPane->exitBtn->GetNode()->SetActive(true); }
// This does not leave the fight at once: CombatSystem skips the remaining actions and still shows
// the outcome.
void CombatView::exitbtnOnclick() { Trigger(Events::COMBAT_USE_SKIP); }

void CombatView::ShowSpeed(bool isTriple) {
  contentPane->speed_x1_Obj->SetActive(!isTriple);
  contentPane->speed_x3_Obj->SetActive(isTriple);
}

void CombatView::onspeedUpClick() {
  float plain = GameSettingManager::combatDefaultSpeed;
  // Read before the trigger, through which CombatSystem changes the setting. With a plain speed of
  // 1, a click at 3 sends 1, and a click at another speed sends 3.
  bool wasTriple = GameSettingManager::combatPlaySpeed == 3 * plain;
  ShowSpeed(!wasTriple);
  Trigger(Events::COMBAT_PLAYSPEED_CHANGE, wasTriple ? plain : 3 * plain);
}

// ---- The ruins

void CombatView::ReadRuins() {
  ScriptValue data = HotfixBridge::inst()->GetRuinsBattleData();
  // A field that is absent or no number counts as 0.
  auto number = [&](const char* name) { return data.Get(name).As<int>().value_or(0); };
  if (auto* boss = MonsterConfigManager::inst()->GetConfig(number("triggerType")))
    contentPane->ruinsBossIcon->SetSprite(boss->monster_atlas, boss->monster_icon);
  enemySumCount = number("triggerCondition");
  enemyRemainCount = number("triggerVal");
  std::string waves = data.Get("position").As<std::string>().value_or("");
  // The order here is that of the text: "2/5/3/4" gives startWave 2, sumWave 5, endWave 3 and
  // endRemainCount 4. Parts beyond the fourth number are dropped.
  std::array counts{&startWave, &sumWave, &endWave, &endRemainCount};
  for (size_t i = 0; std::string_view part : Split(waves, '/'))
    if (auto count = ToNumber<int>(part); count && i < counts.size()) *counts[i++] = *count;
  ShowProgress(startWave, enemyRemainCount);
}

void CombatView::ShowProgress(int wave, int left) {
  CombatComp& pane = *contentPane;
  int gone = enemySumCount - left;
  // A total of 0 would leave the bar without a range; it is then shown full, 1 of 1, with 100
  // percent.
  pane.ruinsSlider->maximum = float(std::max(1, enemySumCount));
  pane.ruinsSlider->SetValue(enemySumCount > 0 ? float(gone) : 1);
  // Rounded up, so that the first fallen enemy already counts: 1 of 30 gives (100 + 29) / 30 = 4,
  // and 30 of 30 gives exactly 100.
  pane.ruinsScheduleText->text =
      Percent(enemySumCount > 0 ? (gone * 100 + enemySumCount - 1) / enemySumCount : 100);
  // A wave of 0 leaves the text as it was; refreshState passes it when enemies fall within a wave.
  if (wave) pane.ruinsWaveText->text = LocalText("{0}波", {OutOf(wave, sumWave)});
}

void CombatView::refreshState(int curType, int curVal) {
  if (curBattleType != kRuins) return;
  // Waves of this fight are counted on from startWave: with a start at 3, wave 2 is shown as 2 + 3
  // - 1 = 4.
  if (curType == kWaveBegins) ShowProgress(curVal + startWave - 1, enemyRemainCount);
  if (curType != kEnemiesFell) return;
  enemyRemainCount -= curVal;
  ShowProgress(0, enemyRemainCount);
}

void CombatView::endState(bool isFinish) {
  if (curBattleType != kRuins) return;
  // An end before the start counts as all done, and so does an end in the same wave with no enemy
  // left. From wave 4 to wave 1 of 5, the last wave is shown with 100 percent; from 2 to 3, wave 3
  // with endRemainCount enemies left.
  bool isAllDone = endWave < startWave || (endWave == startWave && isFinish);
  if (isAllDone && endWave == startWave) {
    endWave = sumWave;
    endRemainCount = 0;
  }
  ShowProgress(isAllDone ? sumWave : endWave, isAllDone ? 0 : endRemainCount);
}

}  // namespace game
