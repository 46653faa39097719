/*
 * Keeps one combatant on the field from his arrival to his fall: builds his node, picks the
 * movements his weapon or monster entry names, and asks for his figure and effects. Those come
 * through callbacks that may find him gone, so they hold a Ref and test it before use. Once his
 * figure has come he runs to his seat and stands; EndAttack brings him back from a target. Changes
 * of life and anger go to the bars over him and out as events. After isDeath is set, PlayAnim,
 * EndAttack, Damage and AddBuffer do nothing.
 */
#include "client/combat/Fighter.h"

#include "client/config/ExploreConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/heroes/HeroWidgets.h"
#include "client/ui/FGUI.h"

namespace game {
namespace {

using Events = GameEventType::CombatEvent;

// The run and the delay before a fall hold for speed 1 and are divided by the pace: at speed 3 a
// run takes 0.1 seconds. Up to kAtHome from his seat a fighter counts as being there.
constexpr float kScale = 0.103f, kOutside = 6, kRunSeconds = 0.3f, kAtHome = 0.2f, kFallSeconds = 0.8f;
const Vec3 kAboveHead{0, 0.12f, 0};

// Effects are drawn around their middle.
void PutOn(GameEffect* effect, Node* parent, float speed) {
  static const Vec3 kMiddleOfBody{0, 0.6f, 0};
  Node* node = effect->GetNode();
  node->SetParent(parent, false);
  // Who wants another place must set it after this, as Fall does.
  node->SetPosition(kMiddleOfBody);
  SetSorting(node, FightLayer::kName, FightLayer::kEffects);
  effect->setSpeedRatio(speed);
  node->SetActive(true);
}

}  // namespace

FighterClr* FindFighter(const std::vector<std::shared_ptr<FighterClr>>& fighters, int key) {
  auto found = std::ranges::find(fighters, key, [](auto& fighter) { return fighter->key; });
  return found == fighters.end() ? nullptr : found->get();
}

// ---- Buffer

void Buffer::InitBuffInfo(int id, int key, Node* parent) {
  buffId = id;
  targetKey = key;
  targetTF = parent;
  buffConfig = BuffConfigManager::inst()->GetConfig(id);
  Logger::Debug("目标", key, "增加BUFF", id);
  if (!buffConfig) return LogError("找不到BUFF配置");
  if (buffConfig->effect < 1) return;
  // -1 stays unless a row that does not repeat gives a real time, 1500 becoming 1.5 seconds.
  // PlayBuff tells passing signs from lasting ones by a value above 0.
  vfxLifeTime = -1;
  const VFXConfig* row = VFXConfigManager::inst()->GetConfig(buffConfig->effect);
  if (!row) return;
  Loop = row->isLoop;
  if (!Loop) vfxLifeTime = float(row->time) * 0.001f;
  // One that comes when the buff is over has nobody to stand on.
  EffectManager::inst()->CreatEffect(row->id, [self = Ref<Buffer>(this)](GameEffect* effect) {
    if (!self || self->buffId < 0 || !self->targetTF) return effect->GetNode()->Destroy();
    self->gameEffect = effect;
    PutOn(effect, self->targetTF, self->speedRatio);
  });
}

void Buffer::SpeedRatio(float ratio) {
  // Kept too for an effect that is still to come.
  speedRatio = ratio;
  if (gameEffect) gameEffect->setSpeedRatio(ratio);
}

void Buffer::EndVFX() {
  if (gameEffect) gameEffect->Die();
  gameEffect = nullptr;
  // The callback in InitBuffInfo tests buffId; without the -1 an effect that comes late would
  // still be put on the fighter.
  targetKey = buffId = -1;
}

// ---- Into the fight

std::shared_ptr<FighterClr> FighterClr::CreatFighter(const CombatFighter& fighterData, Node* seat,
                                                     bool isLeft) {
  auto fighter = Make<FighterClr>();
  fighter->Create(fighterData, seat, isLeft);
  return fighter;
}

void FighterClr::Create(const CombatFighter& data, Node* place, bool left) {
  fighter = data;
  seat = place;
  key = data.key;
  site = data.site;
  isLeft = left;
  isMonster = data.isMonster == 1;
  currHp = data.currentHp;
  currAnger = data.currentAnger;
  // Must come before MakeFigure: characterloadend starts no run without currAction.
  ChooseAction();
  fighterObject = BuildScene("combat/Fighter", seat->Parent());
  headTipTF = fighterObject->Find("HeadNode");
  entityTF = fighterObject->Find("EntityNode");
  attkTF = fighterObject->Find("atkNode");
  hitTF = fighterObject->Find("HitNode");
  startPos = seat->WorldPosition();
  // With seats at x = -2 and 2, the left one begins at -8 and the right one at 8.
  fighterObject->SetWorldPosition(startPos + Vec3{isLeft ? -kOutside : kOutside, 0, 0});
  fighterObject->SetScale(seat->Scale());
  healthTip = PlateAs<FollowBloodstrip>(FGUI::inst()->CreaterHealthTip(key, headTipTF));
  healthTip->SetInitInfo(isLeft, data.hp, data.currentHp, data.anger, data.currentAnger, data.level,
                         data.job);
  MakeFigure();
}

// A monster goes by its own entry, others by their weapon, or by bare hands if that has no
// movements. A monster without an entry leaves currAction null, so CanMove stays false.
void FighterClr::ChooseAction() {
  auto* actions = EquipActionConfigManager::inst();
  if (isMonster) {
    const MonsterConfigData* monster = MonsterConfigManager::inst()->GetConfig(fighter.job);
    if (!monster) return;
    currAction = actions->GetCfg(monster->action_id);
    equipType = monster->equip_type;
    return;
  }
  currAction = actions->GetCfg(fighter.weapon);
  if (!currAction) currAction = actions->GetCfg(kBareHands);
  const EquipDrawingsConfig* weapon = EquipConfigManager::inst()->GetEquipDrawingsCfg(fighter.weapon);
  equipType = weapon ? weapon->sub_type : kBareHandsKind;
}

void FighterClr::MakeFigure() {
  CharacterManager* manager = CharacterManager::inst();
  CharacterManager::Looks looks;
  if (!isMonster)
    looks = LooksOf(HeroProfessionConfigManager::inst()->GetConfig(fighter.job), fighter.sex,
                    fighter.roleDress, fighter.equips);
  else if (const MonsterConfigData* monster = MonsterConfigManager::inst()->GetConfig(fighter.job))
    looks = manager->LooksOfModel(monster->monster_model);
  else
    return LogError("没有怪物配置 ", fighter.job);
  manager->GetCharacter<DressUpSystem>(looks.body, looks.dressIds, looks.gender, kScale, true,
                                       [self = Ref<FighterClr>(this)](DressUpSystem* figure) {
                                         // He may have been removed while the figure was loading;
                                         // then there is no node to hang it on.
                                         if (!self || !self->fighterObject)
                                           return figure->GetNode()->Destroy();
                                         self->characterloadend(figure);
                                       });
}

// Catches up on what was asked for before the figure came: setLayerOrder, FaceEnemy and
// SetSpeedRatio pass over a missing figure, so layer, pace and direction are given here.
void FighterClr::characterloadend(DressUpSystem* figure) {
  dressUpClr = figure;
  figure->GetNode()->SetParent(entityTF, false);
  figure->GetNode()->SetPosition({});
  setLayerOrder(FightLayer::kFighters);
  figure->SetAnimationSpeed(speedRatio_);
  // The bar of who is small hangs lower.
  const FigureData& data = *figure->SkeletonDataAsset();
  // The bone's height is in pixels: 180 at 100 per unit is 1.8 before the figure's scale. Without
  // such a bone the place from the layout stays.
  if (int top = data.FindBone("top"); top >= 0) {
    Vec3 head{0, data.bones[size_t(top)].at.y / data.pixelsPerUnit};
    headTipTF->SetWorldPosition(figure->Skeleton()->GetNode()->ToWorld().Point(head) + kAboveHead);
  }
  FaceEnemy(true);
  Stand();
  if (isDeath || !currAction) return;
  // Keeps KeepSeat from putting him on his seat during the run.
  ismoveing = true;
  figure->Play(currAction->act_run, true);
  Tween::MoveWorld(fighterObject, startPos, kRunSeconds / speedRatio_).OnEnd(this, [this] { moveEnd(); });
}

void FighterClr::DeletSelf() {
  if (fighterObject) fighterObject->Destroy();
  if (healthTip) FGUI::inst()->DestroyHealthTip(key);
  // Letting go of a Buffer runs its destructor, which ends the effect.
  buffVfxList.clear();
}

// ---- Movements

void FighterClr::SetSpeedRatio(float ratio) {
  if (ratio == speedRatio_) return;
  speedRatio_ = ratio;
  if (dressUpClr) dressUpClr->SetAnimationSpeed(ratio);
  for (auto& [id, buff] : buffVfxList) buff->SpeedRatio(ratio);
}

void FighterClr::setLayerOrder(int order) {
  // Death wins over the wanted order, so a fallen fighter cannot be lifted above those who stand.
  if (dressUpClr)
    dressUpClr->SetSortingAndOrderLayer(FightLayer::kName, isDeath ? FightLayer::kFallen : order);
}

void FighterClr::FaceEnemy(bool toEnemy) {
  // The left side toward the enemy and the right side away from him both look right; the other two
  // cases look left.
  if (dressUpClr)
    dressUpClr->SetDirection(isLeft == toEnemy ? RoleDirectionType::Right : RoleDirectionType::Left);
}

void FighterClr::Stand() {
  isIdle = true;
  if (CanMove()) dressUpClr->Play(currAction->act_combat_standby, true);
}

void FighterClr::MoveToTarget(const std::string& moveanim, const Vec3& target, float duration) {
  currMoveAnimName = moveanim;
  if (!fighterObject) return;
  ismoveing = true;
  // A run home is given startPos itself, which clears the flag, so KeepSeat may move him again
  // after he arrives.
  isAway = target != startPos;
  if (CanMove()) dressUpClr->Play(moveanim, true);
  // An earlier run must not go on pulling the node to another target.
  Tween::Kill(fighterObject);
  Tween::MoveWorld(fighterObject, target, duration).OnEnd(this, [this] { moveEnd(); });
}

void FighterClr::moveEnd() {
  ismoveing = false;
  // Standing would play over the movement of his fall.
  if (isDeath) return;
  Stand();
  // After EndAttack he comes home with his back to the enemy.
  FaceEnemy(true);
}

void FighterClr::KeepSeat() {
  if (!seat || !fighterObject) return;
  // Taken even while he is away, so that EndAttack sends him to where the seat is now.
  startPos = seat->WorldPosition();
  fighterObject->SetScale(seat->Scale());
  if (dressUpClr && !ismoveing && !isAway) fighterObject->SetWorldPosition(startPos);
}

void FighterClr::ShowTurn(bool isHis) {
  if (fighterObject) fighterObject->Find("turn")->SetActive(isHis);
}

void FighterClr::PlayAnim(const std::string& name, bool backIdle) {
  if (!CanMove() || isDeath) return;
  isIdle = name == currAction->act_combat_standby;
  dressUpClr->Play(name, false, 1, 0, [self = Ref<FighterClr>(this), backIdle](std::shared_ptr<FigureTrack>) {
    // The movement may end after his death, and then he must not stand up.
    if (self && backIdle && !self->isDeath) self->Stand();
  });
}

void FighterClr::EndAttack() {
  Logger::Debug("我攻击结束");
  if (!fighterObject || isDeath) return;
  // Measured afresh, so who struck from his seat does not run: 0.1 off counts as home, 0.5 sends
  // him back with the movement he came with.
  isAway = (fighterObject->WorldPosition() - startPos).Length() > kAtHome;
  if (!isAway) return;
  FaceEnemy(false);
  MoveToTarget(currMoveAnimName, startPos, kRunSeconds / speedRatio_);
}

void FighterClr::Cheer() {
  // PlayAnim tests this as well, but its argument already reads currAction.
  if (CanMove()) PlayAnim(currAction->act_victory, true);
}

void FighterClr::Death() {
  // Damage may start more than one timer; the later ones end here, and onFallen fires once.
  if (isDeath) return;
  isDeath = true;
  currHp = 0;
  setLayerOrder(FightLayer::kFallen);
  buffsList.clear();
  buffVfxList.clear();
  if (healthTip) healthTip->GetNode()->SetActive(false);
  Trigger(Events::COMBAT_VIEW_HPUPDATE, key);
  // Who has made room for the next wave before he fell is not seen any more.
  if (fighterObject) Fall();
  // Last, so that listeners find him with no life, no buffs and his bars hidden.
  onFallen.Fire();
}

// He sits where he stood, with stars around his head.
void FighterClr::Fall() {
  constexpr int kStars = 4011;
  constexpr float kSunk = 1.15f;  // from the place above his head to the middle of the effect
  ShowFx(VFXConfigManager::inst()->GetConfig(kStars), [self = Ref<FighterClr>(this)](GameEffect* effect) {
    // Runs after PutOn and replaces its height: a head place at 1.75 gives 0.6, the usual middle.
    effect->GetNode()->SetPosition({0, self->headTipTF->Position().y - kSunk});
  });
  if (CanMove())
    dressUpClr->Play(currAction->act_failed, false, 1, 0,
                     [self = Ref<FighterClr>(this)](std::shared_ptr<FigureTrack>) {
                       if (self && self->CanMove() && !self->currAction->act_failed_standby.empty())
                         self->dressUpClr->Play(self->currAction->act_failed_standby, true);
                     });
}

// ---- Effects

void FighterClr::ShowFx(const VFXConfig* row, const EffectManager::Callback& shown) {
  if (!row || !entityTF) return;
  auto place = [self = Ref<FighterClr>(this), shown](GameEffect* effect) {
    if (!self || !self->fighterObject) return effect->GetNode()->Destroy();
    effect->GetNode()->SetAngles({0, self->isLeft ? 0.f : 180.f, 0});
    // The pace is read when the effect comes, so a change during loading still counts.
    PutOn(effect, self->fighterObject, self->speedRatio_);
    if (shown) shown(effect);
  };
  EffectManager::inst()->Spawn(row->id, entityTF->WorldPosition(), place);
}

// Hiding ignores the row and the life. A shown effect ends after its life even if nobody hides it,
// and the pace does not shorten that.
void FighterClr::ChargeVfx(const VFXConfig* row, float life, bool show) {
  if (!show) {
    if (chargeVfxGo) chargeVfxGo->GetNode()->Destroy();
    return;
  }
  ShowFx(row, [self = Ref<FighterClr>(this), life](GameEffect* effect) {
    if (self) self->chargeVfxGo = effect;
    effect->GetNode()->DestroyAfter(life);
  });
}

// ---- Life and anger

void FighterClr::AngerChange(int anger) {
  if (!anger) return;
  // The argument is a change, not the new value: 30 with -50 gives 0. There is no upper limit
  // here.
  currAnger = std::max(0, currAnger + anger);
  if (healthTip) healthTip->AngerChange(currAnger);
  Trigger(Events::COMBAT_VIEW_HPUPDATE, key);
}

void FighterClr::UserAngerSkill() {
  currAnger = 0;
  Trigger(Events::COMBAT_USE_ANGER, key);
}

// The sign of the damage matters: below 0 hurts, above 0 heals up to the maximum, so 90 of 100
// with 25 gives 100. With hited other than 1 the blow has missed and life stays.
void FighterClr::Damage(float damage, int hited, bool critical) {
  if (isDeath) return;
  if (hited == 1) {
    Logger::Debug("受击");
    // Cut toward zero: -12.7 takes 12.
    int change = int(damage);
    currHp = std::min(fighter.hp, currHp + change);
    if (healthTip) healthTip->hpChange(change, false, critical);
    if (damage < 0 && CanMove()) PlayAnim(currAction->act_hit, true);
  } else {
    Logger::Debug("闪避");
    if (healthTip) healthTip->hpChange(0, true, false);
  }
  if (currHp < 1) {
    currHp = 0;
    // He falls late so that the blow is seen first, after 0.4 seconds at speed 2. Until then
    // isDeath is false and further blows are still shown.
    GameTimer::inst()->AddTimer(this, kFallSeconds / speedRatio_, 1, [this] { Death(); });
  }
  Trigger(Events::COMBAT_VIEW_HPUPDATE, key);
}

// ---- What lasts on him

void FighterClr::AddBuffer(int buffid) {
  // A missing entry counts from 0, so the first one builds the sign and further ones just raise
  // the count.
  if (!isDeath && ++buffsList[buffid] == 1) PlayBuff(buffid);
}

void FighterClr::RemoveBuffer(int buffid) {
  auto found = buffsList.find(buffid);
  // A buff added twice needs two removals; the first leaves 1 and the sign stays.
  if (found == buffsList.end() || --found->second > 0) return;
  buffsList.erase(found);
  buffVfxList.erase(buffid);
}

void FighterClr::PlayBuff(int id) {
  if (!healthTip) return;
  auto buff = Make<Buffer>();
  // Before InitBuffInfo, whose callback hands this pace to the effect.
  buff->speedRatio = speedRatio_;
  buff->InitBuffInfo(id, key, entityTF);
  buffVfxList[id] = buff;
  // One that shows only that it has come is over at once; its effect ends by itself.
  if (buff->vfxLifeTime > 0) buffsList.erase(id);
}

}  // namespace game
