/*
 * Plays the actions of a fight on screen, one skillAction for each. CombatActionCrl makes it,
 * hands it the fighters and the speed, keeps it by action id and answers whether it has ended.
 * PlayAction looks up fighters and configs and starts the routine Play, which runs a skill from
 * charge to hits, changes buffs, or applies what buffs do. Fighters can vanish during a wait, so
 * many steps test them anew. _actionEnd is what tells the outside that the action is over.
 */
#include "client/combat/SkillAction.h"

#include "client/config/GameSettingManager.h"
#include "client/core/AudioManager.h"
#include "client/core/Logger.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr int kAngerSkill = 2, kPlainAttack = 1;
constexpr float kBeforeTarget = 0.8f, kApproachSeconds = 0.3f, kRestSeconds = 0.5f;
constexpr int kBuffPause = 500, kTickPause = 100, kEndPause = 500;
// Nothing that fails to come may hold up the fight.
constexpr float kPatience = 4;

const VFXConfig* EffectRow(int id) { return VFXConfigManager::inst()->GetConfig(id); }

void Sound(int id) {
  if (id > 0) AudioManager::inst()->PlaySound(id);
}

}  // namespace

// Fetches the sounds and effects of a skill ahead of its use. Effects are destroyed on arrival, so
// none is left for the caller to keep.
void LoadLooks(const CombatSkillsConfig& looks) {
  for (int sound : {looks.anger_skill_prepare_audio_id, looks.skill_attack_audio,
                    looks.skill_attack_trigger_audio, looks.skill_attack_hit_audio})
    AudioManager::inst()->LoadSound(sound);
  for (int effect :
       {looks.anger_skill_prepare_effect_id, looks.skill_attack_effect_id, looks.skill_attack_bullet,
        looks.skill_attack_trigger_effect_id, looks.skill_attack_hit_effect_id})
    EffectManager::inst()->CreatEffect(effect, [](GameEffect* made) { made->GetNode()->Destroy(); });
}

// ---- skillAction

void skillAction::PlayAction() {
  // An action may have no actor; fromFighter and equipAction then stay null, and a skill goes on
  // without approach or blow.
  if (action.actionFrom.key) fromFighter = Find(action.actionFrom.key);
  if (fromFighter) equipAction = fromFighter->currAction;
  if (!action.actionTarget.empty()) targetFighter = Find(action.actionTarget[0].key);
  if (actionType == BattleActionType::skill) {
    heroSkillCfg = heroSkillConfigManager::inst()->GetConfig(skillId);
    // Without an actor it looks as if done with bare hands.
    new_SkillShowCfg = HeroSkillShowConfigManager::inst()->GetCombatSkillsConfig(
        fromFighter ? fromFighter->equipType : 0, skillId);
    if (!new_SkillShowCfg) {
      LogError("找不到对应的技能表现配置 skillID = ", skillId);
      // Marked as ended, or whoever polls ActionEnd would wait for a routine that never starts.
      _actionEnd = true;
      return;
    }
  }
  _actionEnd = false;
  play_ = StartRoutine(this, Play());
}

void skillAction::Dis() {
  // A stopped routine can't reach its own last steps, so the turn mark and the end flag are
  // settled here.
  StopRoutines(this);
  if (fromFighter) fromFighter->ShowTurn(false);
  _actionEnd = true;
}

Routine skillAction::Play() {
  co_await NextFrame();
  switch (actionType) {
    case BattleActionType::skill:
      if (heroSkillCfg) co_await PlaySkill();
      break;
    case BattleActionType::addBuff:
    case BattleActionType::removeBuff:
      for (const CombatTarget& target : action.actionTarget) ChangeBuffs(target);
      co_await Pause(kBuffPause);
      break;
    case BattleActionType::buff:
      for (const CombatTarget& target : action.actionTarget)
        if (FighterClr* fighter = Find(target.key)) ApplyAll(fighter, target);
      co_await Pause(kTickPause);
      break;
  }
  _actionEnd = true;
}

Routine skillAction::PlaySkill() {
  const CombatSkillsConfig& looks = *new_SkillShowCfg;
  Logger::Debug("使用技能 skillID = ", skillId);
  bool isAnger = heroSkillCfg->classification == kAngerSkill;
  if (fromFighter) {
    fromFighter->ShowTurn(true);
    if (isAnger) {
      fromFighter->UserAngerSkill();
      Lift(FightLayer::kLifted);
      co_await NextFrame();
    }
    if (looks.anger_skill_prepare_effect_id > 0) {
      // The config counts in thousandths: 1500 becomes 1.5 seconds.
      fromFighter->ChargeVfx(EffectRow(looks.anger_skill_prepare_effect_id),
                             float(looks.anger_skill_prepare_life_time) * 0.001f, true);
      Sound(looks.anger_skill_prepare_audio_id);
    }
    if (isAnger || looks.anger_skill_prepare_effect_id > 0)
      co_await Pause(looks.anger_skill_prepare_next_time);
  }
  if (equipAction && Acts()) co_await PlayHeldBack();

  if (looks.skill_attack_bullet > 0) CreateBullet(looks.skill_attack_bullet);
  Sound(looks.skill_attack_trigger_audio);
  if (looks.skill_attack_bullet_next_time > 0) co_await Pause(looks.skill_attack_bullet_next_time);
  // Without an actor the effect faces as it does for the left side.
  if (looks.skill_attack_trigger_effect_id > 0)
    PlayVfx(looks.skill_attack_trigger_effect_id, {}, !fromFighter || fromFighter->isLeft);
  if (looks.skill_attack_trigger_next_time > 0) co_await Pause(looks.skill_attack_trigger_next_time);

  Logger::Debug(equipAction ? equipAction->act_skill : "", "技能，受击目标数量：",
                action.actionTarget.size());
  for (const CombatTarget& target : action.actionTarget) Hit(target);

  if (fromFighter) {
    // Waits until the actor is idle again, yet no longer than kPatience, so an animation that
    // doesn't end can't stop the fight.
    double since = Clock::Now();
    auto isReady = [this, since] {
      return !Acts() || fromFighter->isIdle || Clock::Now() - since > kPatience;
    };
    co_await Until(isReady);
    if (fromFighter) fromFighter->EndAttack();
    if (fromFighter) fromFighter->ShowTurn(false);
  }
  co_await Seconds(kRestSeconds);
  co_await Pause(kEndPause);
  if (!isAnger) co_return;
  // Set a frame before the fighters drop to their usual layer, so whoever polls the end can react
  // while they are still lifted. Play sets it once more afterwards.
  _actionEnd = true;  // the darkness goes first
  co_await NextFrame();
  Lift(FightLayer::kFighters);
}

// The way to the target, and the blow.
Routine skillAction::PlayHeldBack() {
  const CombatSkillsConfig& looks = *new_SkillShowCfg;
  bool isPlain = heroSkillCfg->priority == kPlainAttack;
  // Only a plain attack in close combat walks to the target; other blows are struck from where the
  // actor stands.
  if (isPlain && equipAction->if_close_combat == 1 && targetFighter) {
    Vec3 place = targetFighter->startPos;
    // Stops short of the target: a left one at x -3 gives -2.2, a right one at 3 gives 2.2. At
    // speed 2 the way takes 0.15 seconds instead of 0.3.
    place.x += targetFighter->isLeft ? kBeforeTarget : -kBeforeTarget;
    fromFighter->MoveToTarget(equipAction->act_run, place, kApproachSeconds / speedRatio);
    auto hasCome = [this] { return !Acts() || !fromFighter->ismoveing; };
    co_await Until(hasCome);
    // The wait also ends when Acts() turns false, so it has to be asked again before the blow.
    if (!Acts()) co_return;
  }
  fromFighter->PlayAnim(isPlain ? equipAction->act_attack : equipAction->act_skill, true);
  int untilBlow = isPlain ? equipAction->common_attack_time : equipAction->skill_attack_time;
  if (untilBlow > 0) co_await Pause(untilBlow);
  if (!fromFighter) co_return;
  const VFXConfig* effect = EffectRow(looks.skill_attack_effect_id);
  effect ? fromFighter->ShowAttackFx(effect) : LogError("找不到攻击特效 ID = ", looks.skill_attack_effect_id);
  Sound(looks.skill_attack_audio);
  fromFighter->AngerChange(action.actionFrom.anger);
}

void skillAction::Hit(const CombatTarget& target) {
  Logger::Debug("受击目标：", target.key);
  FighterClr* fighter = Find(target.key);
  if (!fighter) return Logger::Debug("没有找到受击目标：", target.key);
  // A target without effects, such as one that only gets a buff, skips the hit and the damage, but
  // its buffs still change below.
  if (!target.effectList.empty()) {
    int id = new_SkillShowCfg->skill_attack_hit_effect_id;
    const VFXConfig* effect = EffectRow(id);
    effect ? fighter->ShowHitFx(effect) : LogError(id, "：未找到特效");
    fighter->AngerChange(target.anger);
    Sound(new_SkillShowCfg->skill_attack_hit_audio);
    const CombatTargetEffect& first = target.effectList[0];
    fighter->Damage(float(first.hp), first.hited, first.critical == 1);
  }
  for (int id : target.addBuffList) fighter->AddBuffer(id);
  for (int id : target.removeBuffList) fighter->RemoveBuffer(id);
}

void skillAction::ApplyAll(FighterClr* fighter, const CombatTarget& target) {
  for (const CombatTargetEffect& effect : target.effectList)
    fighter->Damage(float(effect.hp), effect.hited, effect.critical == 1);
}

void skillAction::ChangeBuffs(const CombatTarget& target) {
  FighterClr* fighter = Find(target.key);
  if (!fighter) return;
  if (actionType == BattleActionType::addBuff) {
    for (int id : target.addBuffList) {
      fighter->AddBuffer(id);
      // One that is over as soon as it has come shows what it did.
      if (!fighter->HaveBuff(id)) ApplyAll(fighter, target);
    }
    return;
  }
  for (int id : target.removeBuffList) {
    // The effects go with a removal that really happens; a buff that is already gone brings none.
    if (!fighter->HaveBuff(id)) continue;
    fighter->RemoveBuffer(id);
    ApplyAll(fighter, target);
  }
}

// Actor and targets move together, so all who take part share one layer. A caller that lifts with
// kLifted has to come back with kFighters.
void skillAction::Lift(int order) {
  if (fromFighter) fromFighter->setLayerOrder(order);
  for (const CombatTarget& target : action.actionTarget)
    if (FighterClr* fighter = Find(target.key)) fighter->setLayerOrder(order);
}

void skillAction::PlayVfx(int vfxid, const Vec3& targetPos, bool isLeft) {
  EffectManager::inst()->Spawn(vfxid, targetPos, Bind(this, [=, this](GameEffect* effect) {
                                 Node* node = effect->GetNode();
                                 // Half a turn about the y axis mirrors the effect for the right
                                 // side.
                                 node->SetAngles({0, isLeft ? 0.f : 180.f, 0});
                                 node->SetPosition(targetPos);
                                 SetSorting(node, FightLayer::kName, FightLayer::kEffects);
                                 effect->setSpeedRatio(speedRatio);
                                 node->SetActive(true);
                               }));
}

void skillAction::CreateBullet(int bulletid) {
  const VFXConfig* row = EffectRow(bulletid);
  if (!row || !fromFighter || !fromFighter->attkTF) return;
  auto launch = [=, this](GameEffect* effect) {
    Node* node = effect->GetNode();
    // The actor was there when the effect was asked for, but it may arrive after he has gone; then
    // it is destroyed.
    if (!fromFighter || !fromFighter->attkTF) return node->Destroy();
    SetSorting(node, FightLayer::kName, FightLayer::kEffects);
    node->SetPosition(fromFighter->attkTF->WorldPosition());
    effect->setSpeedRatio(speedRatio);
    if (auto* flying = node->Get<bullet>()) {
      currbullet = flying;
      flying->startFighter = fromFighter;
      flying->targetFighter = targetFighter;
      // A row time of 600 at speed 2 makes 0.3 seconds.
      flying->lifeTime = float(row->time) * 0.001f / speedRatio;
      flying->isleft = fromFighter->isLeft;
      flying->shot();
    }
    node->SetActive(true);
  };
  EffectManager::inst()->Spawn(bulletid, fromFighter->attkTF->WorldPosition(), Bind(this, launch));
}

// ---- CombatActionCrl

void CombatActionCrl::PlayAction(const CombatAction& action) {
  auto play = Make<skillAction>();
  play->actionType = BattleActionType(action.actionType);
  play->skillId = action.skillId;
  play->buffid = action.buffId;
  play->action = action;
  play->speedRatio = GameSettingManager::combatPlaySpeed;
  play->FighterList = FighterList;
  // Of two with one id the later one counts.
  auto& known = skillactionList[action.actionId];
  // The earlier action is stopped first, so it doesn't go on playing after the list has lost it.
  if (known) known->Dis();
  known = play;
  // Started only after it is in the list, so ActionEnd can already find it.
  play->PlayAction();
}

bool CombatActionCrl::ActionEnd(int actionid) {
  auto found = skillactionList.find(actionid);
  // An unknown id counts as ended, so nobody waits for an action that was never played.
  return found == skillactionList.end() || found->second->IsActionEnd();
}

// Reaches only running actions. A walk or bullet already under way keeps the time it was given,
// and new actions read combatPlaySpeed instead.
void CombatActionCrl::setSpeedRatio(float ratio) {
  for (auto& [id, action] : skillactionList)
    if (!action->IsActionEnd()) action->speedRatio = ratio;
}

void CombatActionCrl::ExitCombat() {
  // Running routines are stopped before the list lets go of their actions.
  for (auto& [id, action] : skillactionList)
    if (!action->IsActionEnd()) action->Dis();
  skillactionList.clear();
}

}  // namespace game
