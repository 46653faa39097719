/*
 * Runs one slot of the ruins party: it shows a hero with his life and strength, warns when he
 * stands in the wrong row, and lets him be dragged to another slot. InitItem must number the slot
 * first; setData and clearHeroData then fill and empty it. Figures arrive later through callbacks,
 * so heroDress and data are looked at again on arrival. A drop on another slot swaps the positions
 * and indexes of both, and scripts are told of it.
 */
#include "client/combat/RuinsPosItem.h"

#include "client/config/JourneyRules.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "engine/ui/Widget.h"

namespace game {
namespace {

enum Row { kFront = 1, kBack };

constexpr float kFigureScale = 0.14f, kInSlot = 0.3f, kTalkSeconds = 2, kPopSeconds = 0.5f;
const Vec3 kHeroPlace{0, -69, 0}, kTalkScale{1, -1, 1};

}  // namespace

void ShowLife(Slider* bar, const RoleHeroData& hero) {
  int life = hero.attributeConfig.hp_basic;
  // An idle hero with nothing left counts as rested: of 800 life, remainHp 0 shows 800, 300 shows
  // 300, and CantFight shows 0 whatever remains.
  bool isRested = hero.remainHp <= 0 && hero.isIdle();
  bar->maximum = float(life);
  bar->SetValue(hero.currentState == int(ERoleState::CantFight) ? 0 : float(isRested ? life : hero.remainHp));
}

void RuinsPosItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (data) Tell("Ruins_RemoveHeroCom", data->uid, index);
  });
}

void RuinsPosItem::InitItem(int place) {
  index = place;
  addHeroObj->SetActive(true);
  heroObj->SetActive(false);
}

void RuinsPosItem::setData(const std::shared_ptr<RoleHeroData>& hero,
                           const std::string& canvasSortingLayerName, int canvasSortingOrder) {
  // An absent hero changes nothing; clearHeroData is the way to empty the slot.
  if (!hero) return;
  data = hero;
  addHeroObj->SetActive(false);
  heroObj->SetActive(true);
  fightText->text = Grouped(hero->fightingNum);
  ShowLife(hpSlider, *hero);
  ShowProfession(typeBgIcon, typeIcon, hero->config);
  levelText->text = ToText(hero->level);
  ShowFigure(canvasSortingLayerName, canvasSortingOrder);
}

void RuinsPosItem::ShowFigure(const std::string& layer, int order) {
  CharacterManager* manager = CharacterManager::inst();
  CharacterManager::Looks looks = LooksOf(*data);
  auto place = Bind(this, [this, layer, order](DressUpBase*) {
    if (!heroDress) return;
    heroDress->SetUIPosition(heroTrans, layer, order + 1, kInSlot);
    playShowAnim();
  });
  // A figure that is already here is dressed anew instead of a second one being made.
  if (heroDress)
    return manager->ReSetCharacter(heroDress, looks.body, looks.dressIds, looks.gender, true, place);
  manager->GetCharacter<DressUpSystem>(
      looks.body, looks.dressIds, looks.gender, kFigureScale, true,
      [self = Ref<RuinsPosItem>(this), place, layer, order, hero = data](DressUpSystem* figure) mutable {
        // Two requests can be under way before the first figure comes; the later arrival is
        // surplus and is destroyed.
        if (!self || self->heroDress) return figure->GetNode()->Destroy();
        self->heroDress = figure;
        place(figure);
        // Somebody else has come here meanwhile.
        if (self->data && self->data != hero) self->ShowFigure(layer, order);
      });
}

void RuinsPosItem::playShowAnim() {
  const EquipAction* action = data ? ActionOf(*data) : nullptr;
  if (!action) return;
  heroDress->Play(action->act_combat_standby_show, false, 1, 0,
                  Bind(this, [this, action](std::shared_ptr<FigureTrack>) {
                    if (heroDress) heroDress->Play(action->act_combat_standby, true);
                  }));
}

void RuinsPosItem::clearHeroData() {
  heroObj->SetActive(false);
  addHeroObj->SetActive(true);
  // heroDress is kept, so the next hero can reuse it.
  data = nullptr;
  HideTalk();
}

void RuinsPosItem::setFaceState(int suggestFight, int sumFight, int suggestTeamFight) {
  if (!data) return;
  ShowMood(faceIcon, fightText, {data->fightingNum, suggestFight}, {sumFight, suggestTeamFight});
}

// ---- The wrong row

void RuinsPosItem::CheckPosAndProfessionType() {
  if (!data) return;
  bool isForFront = BelongsInFront(*data->config);
  // A front hero at index 3 gives true against false, and the bubble names the front row. In a
  // fitting place an open bubble is closed.
  if (isForFront != (index <= kFrontPlaces)) return setFaultPosTalkPopup(isForFront ? kFront : kBack);
  if (talkBg->ActiveSelf()) HideTalk();
}

void RuinsPosItem::HideTalk() {
  // The tween goes before the timer: if its end handler still starts one, that timer is removed
  // too.
  talkTween.Complete();
  GameTimer::inst()->RemoveTimer(std::exchange(talkTimer, 0));
  talkBg->SetActive(false);
}

void RuinsPosItem::setFaultPosTalkPopup(int type) {
  HideTalk();
  frontText->SetActive(type == kFront);
  backText->SetActive(type == kBack);
  talkBg->SetActive(true);
  // Grows the bubble, holds it for two seconds, then shrinks and hides it; the end of each stage
  // starts the next.
  talkTween =
      Tween::Scale(talkBg, kTalkScale, kPopSeconds).From(Vec3()).Ease(Ease::kOutBack).OnEnd(this, [this] {
        talkTimer = GameTimer::inst()->AddTimer(this, kTalkSeconds, 1, [this] {
          talkTween = Tween::Scale(talkBg, Vec3(), kPopSeconds).Ease(Ease::kInBack).OnEnd(this, [this] {
            talkBg->SetActive(false);
          });
        });
      });
}

// ---- From place to place

void RuinsPosItem::OnDragBegin(const PointerEvent& event) {
  // Off during the drag, so letting go doesn't count as a tap that removes the hero.
  selfBtn->interactable = false;
  startPos = heroObj->Position();
  // Keeps the grip: a figure at (0, -69) and a finger at (10, -60) give (-10, -9), so the figure
  // doesn't jump to the finger.
  if (auto finger = ScreenToLocal(heroObj->Parent(), event.position)) startOffset = startPos.xy() - *finger;
}

void RuinsPosItem::OnDrag(const PointerEvent& event) {
  auto finger = data && heroObj->IsActive() ? ScreenToLocal(heroObj->Parent(), event.position) : std::nullopt;
  if (finger) heroObj->SetPosition(Vec3(*finger + startOffset));
}

void RuinsPosItem::OnDragEnd(const PointerEvent& event) {
  selfBtn->interactable = true;
  Node* below = event.over;
  auto* other = below ? below->GetInParents<RuinsPosItem>() : nullptr;
  if (data && other && other != this) return changePos(other);
  heroObj->SetPosition(startPos);
}

// The slots trade places on screen and keep their heroes, so the same item has another index
// afterwards. Look slots up by index, not by their order in the layout.
void RuinsPosItem::changePos(RuinsPosItem* other) {
  Vec3 place = GetNode()->Position();
  GetNode()->SetPosition(other->GetNode()->Position());
  other->GetNode()->SetPosition(place);
  heroObj->SetPosition(kHeroPlace);
  std::swap(index, other->index);
  CheckPosAndProfessionType();
  other->CheckPosAndProfessionType();
  Tell("Ruins_SortAllHero");
}

}  // namespace game
