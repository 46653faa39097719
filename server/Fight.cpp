// The rules of a fight. What happens is written down as the players will see it.
#include "server/Fight.h"

#include <cmath>

#include "client/config/JourneyRules.h"
#include "engine/base/Find.h"

namespace server {
namespace {

// Anger runs from 0 to kFullAnger. Four blows of one's own at 25 fill it from nothing, and a wound
// that is survived brings 10 on the way.
constexpr int kFullAnger = 100, kAngerOfBlow = 25, kAngerOfWound = 10;

enum class Action { Skill = 1, AddBuff, RemoveBuff, Buff };  // as the client numbers them
enum class Reach { OneEnemy = 1, AllEnemies, OwnParty };
enum class Kind { Plain = 1, Anger, Always };
enum class Worth { Always = 1, InCriticalHits };

// Rows of the table of buffs.
enum Buff {
  kShield = 1,
  kCourage,
  kRegeneration,
  kSwiftness,
  kPoison = 11,
  kBurning,
  kStunned,
  kBrokenArmour
};

// What lasts on a fighter. `value` is per cent, or life a round.
struct Lasting {
  // For regeneration, poison and burning `value` is life, reckoned once when Bless puts the buff
  // on; for the others it stays per cent. `rounds` is what is left, and Wear counts it down.
  int id = 0, value = 0, rounds = 0;
  Worth worth = Worth::Always;
};

struct Soldier {
  // Borrowed from the lists given to Play, which must stay unchanged until the fight is over.
  const Fighter* who = nullptr;
  int key = 0, life = 0, anger = 0;
  std::vector<Lasting> buffs;

  bool Stands() const { return life > 0; }
  int FullLife() const { return who->stats.hp_basic; }
  bool Has(int buff) const { return std::ranges::count(buffs, buff, &Lasting::id) > 0; }
  // All of one kind together.
  float Sum(int buff, Worth worth = Worth::Always) const {
    // Two kCourage of 15 and 10 per cent give 0.25. Values of the other worth are left out, so
    // what counts in critical hits must be asked for by itself.
    int sum = 0;
    for (const Lasting& one : buffs) sum += one.id == buff && one.worth == worth ? one.value : 0;
    return float(sum) / 100;
  }
  const HeroSkillConfig* Skill(Kind kind) const {
    auto* found = FindIn(who->skills, int(kind), &HeroSkillConfig::classification);
    return found ? *found : nullptr;
  }
  // The signed change for the report.
  int AddAnger(int more) {
    // Without a skill to spend it on, anger stays at 0, so full anger in Act means that there is
    // such a skill. Near the top the gain is cut: at 90 a blow brings 10, not 25.
    if (!Skill(Kind::Anger)) return 0;
    more = std::min(more, kFullAnger - anger);
    anger += more;
    return more;
  }
};

using Side = std::vector<Soldier>;

// An empty side does not stand.
bool Stands(const Side& side) { return std::ranges::any_of(side, &Soldier::Stands); }

// The buffs of one side of a skill's row.
struct BuffRow {
  int id, value, most, rounds;
  Worth worth;
};
// The five lists are columns of one table, read side by side. The shortest sets the number of
// rows: three ids with two values give two buffs.
std::vector<BuffRow> BuffsOf(const std::vector<int>& ids, const std::vector<int>& values,
                             const std::vector<int>& most, const std::vector<int>& rounds,
                             const std::vector<int>& worth) {
  std::vector<BuffRow> buffs;
  for (size_t i = 0;
       i < ids.size() && i < std::min({values.size(), most.size(), rounds.size(), worth.size()}); ++i)
    buffs.push_back({ids[i], values[i], most[i], rounds[i], Worth(worth[i])});
  return buffs;
}
std::vector<BuffRow> OwnBuffs(const HeroSkillConfig& skill) {
  return BuffsOf(skill.my_buff_id, skill.my_buff_value, skill.my_buff_max, skill.my_buff_times,
                 skill.my_buff_value_type);
}
std::vector<BuffRow> EnemyBuffs(const HeroSkillConfig& skill) {
  return BuffsOf(skill.enemy_buff_id, skill.enemy_buff_value, skill.enemy_buff_max, skill.enemy_buff_times,
                 skill.enemy_buff_value_type);
}

// Courage for critical hits is left out here and comes in with Strike. A basic attack of 200 with
// 25 per cent of courage gives 250.
float AttackOf(const Soldier& soldier) {
  return float(soldier.who->stats.atk_basic) * (1 + soldier.Sum(kCourage));
}

// Holds the state of a single fight: rounds left, the last key, round and action given out, and
// the report. Play moves the report out at its end, so one Battle serves for one call.
class Battle {
 public:
  Battle(std::mt19937& chance, int rounds) : chance_(chance), roundsLeft_(rounds) {}

  // The heroes enter once and keep life, anger and buffs from wave to wave, while enemies enter
  // when their wave begins. All waves draw on the same supply of rounds.
  FightResult Play(const Party& party, const std::vector<Wave>& waves) {
    Side heroes = Enter(party, report_.info.attackers), fallen;
    for (const Wave& wave : waves) {
      if (!Stands(heroes) || !roundsLeft_) break;
      Side enemies = Enter(wave, report_.info.adversarys);
      PlayWave(heroes, enemies);
      // Enemies who still stand when the rounds run out go in here too, and the verdict below
      // relies on that.
      std::ranges::move(enemies, std::back_inserter(fallen));
    }
    FightResult result;
    // The waves are counted because the rounds can end with the last blow of an early wave. After
    // one wave of two nobody in `fallen` stands, yet the report has 1 wave and not 2, so the fight
    // is lost.
    result.isWon = Stands(heroes) && !Stands(fallen) && report_.waves.size() == waves.size();
    report_.result.winSide = result.isWon;
    for (auto [side, list] :
         {std::pair(&heroes, &report_.result.attacker), {&fallen, &report_.result.adversary}})
      for (const Soldier& one : *side) list->push_back({one.key, one.life, !one.Stands()});
    result.report = std::move(report_);
    return result;
  }

 private:
  Side Enter(const std::vector<Fighter>& fighters, std::vector<CombatFighter>& shown) {
    Side side;
    for (const Fighter& who : fighters) {
      Soldier& soldier = side.emplace_back();
      soldier.who = &who;
      soldier.key = ++lastKey_;
      // At least 1, so that nobody enters already fallen. Of 200 life a part of 0.333 gives 67.
      soldier.life = std::max(1, int(std::round(float(who.stats.hp_basic) * who.life)));
      CombatFighter& one = shown.emplace_back(who.shown);
      one.key = soldier.key;
      one.hp = soldier.FullLife();
      one.currentHp = soldier.life;
      one.anger = soldier.Skill(Kind::Anger) ? kFullAnger : 0;
    }
    return side;
  }

  void PlayWave(Side& heroes, Side& enemies) {
    CombatWave& wave = report_.waves.emplace_back();
    wave.waveId = int(report_.waves.size());
    // Heroes who fell in an earlier wave stay in the side, because the result lists them, but are
    // not shown in this one. Enemies need no such check, as Enter gives each at least 1 life.
    for (const Soldier& one : heroes)
      if (one.Stands()) wave.attackerKeys.push_back(one.key);
    for (const Soldier& one : enemies) wave.adversaryKeys.push_back(one.key);
    while (roundsLeft_ && Stands(heroes) && Stands(enemies)) {
      --roundsLeft_;
      PlayRound(wave.rounds.emplace_back(), heroes, enemies);
    }
  }

  void PlayRound(CombatRound& round, Side& heroes, Side& enemies) {
    // Rounds are numbered through the whole fight and do not start again with a new wave; Prepare
    // reckons with that.
    round.roundId = ++lastRound_;
    Prepare(round, heroes, enemies);
    struct Turn {
      Soldier* soldier;
      Side *own, *others;
      float speed;
    };
    // Speeds are taken after Prepare, so swiftness given there counts at once. What changes speed
    // later in the round does not alter the order. The pointers hold because neither side grows or
    // shrinks during a wave.
    std::vector<Turn> turns;
    for (auto [own, others] : {std::pair(&heroes, &enemies), {&enemies, &heroes}})
      for (Soldier& one : *own)
        turns.push_back({&one, own, others, float(one.who->stats.spd_basic) * (1 + one.Sum(kSwiftness))});
    // The stable sort settles equal speeds: heroes come before enemies, and within a side the
    // earlier in the list goes first.
    std::ranges::stable_sort(turns, std::greater(), &Turn::speed);
    // Asked at each turn and not when the list is made, since a faster fighter may meanwhile have
    // felled or stunned this one, or ended the other side.
    for (const Turn& turn : turns)
      if (turn.soldier->Stands() && !turn.soldier->Has(kStunned) && Stands(*turn.others))
        Act(round, *turn.soldier, *turn.own, *turn.others);
    // This runs even when the last enemy has just fallen, so poison can still fell the last hero
    // and lose the fight.
    Wear(round, heroes, enemies);
  }

  // The skills that need no anger work before anybody acts: in the first round, or every so many.
  void Prepare(CombatRound& round, Side& heroes, Side& enemies) {
    std::vector<CombatTarget> blessed;
    for (Side* side : {&heroes, &enemies})
      for (Soldier& one : *side) {
        const HeroSkillConfig* skill = one.Stands() ? one.Skill(Kind::Always) : nullptr;
        // With a cd of 3 the skill works in rounds 3, 6 and 9. With 0 it works in round 1 of the
        // fight, and not again when the next wave comes.
        if (!skill || (skill->cd ? round.roundId % skill->cd != 0 : round.roundId != 1)) continue;
        CombatTarget target;
        target.key = one.key;
        // The attack is taken before the buffs go on, so courage given here does not add to
        // regeneration from the same skill.
        Bless(one, OwnBuffs(*skill), AttackOf(one), target);
        if (!target.addBuffList.empty()) blessed.push_back(target);
      }
    if (!blessed.empty()) Write(round.beforeActions, Action::AddBuff).actionTarget = std::move(blessed);
  }

  void Act(CombatRound& round, Soldier& actor, Side& own, Side& others) {
    bool isAngry = actor.anger >= kFullAnger;
    const HeroSkillConfig* skill = actor.Skill(isAngry ? Kind::Anger : Kind::Plain);
    // Who has no plain skill loses his turn until he is angry, and nothing is written down.
    if (!skill) return;
    std::vector<Soldier*> targets = TargetsOf(Reach(skill->skill_object), own, others);
    CombatAction& action = Write(round.actions, Action::Skill);
    action.skillId = skill->id;
    action.actionFrom.key = actor.key;
    // An angry skill spends everything and is reported as -100. Any other turn adds up to 25,
    // whether it hits, misses or heals.
    action.actionFrom.anger = isAngry ? -std::exchange(actor.anger, 0) : actor.AddAnger(kAngerOfBlow);
    for (Soldier* target : targets)
      action.actionTarget.push_back(Reach(skill->skill_object) == Reach::OwnParty
                                        ? Heal(actor, *skill, *target)
                                        : Strike(actor, *skill, *target));
  }

  // Who strikes one enemy strikes the front while it stands.
  std::vector<Soldier*> TargetsOf(Reach reach, Side& own, Side& others) {
    std::vector<Soldier*> all, front;
    for (Soldier& one : reach == Reach::OwnParty ? own : others) {
      if (!one.Stands()) continue;
      all.push_back(&one);
      if (one.who->shown.site <= kFrontPlaces) front.push_back(&one);
    }
    if (reach != Reach::OneEnemy) return all;
    const std::vector<Soldier*>& within = front.empty() ? all : front;
    // Somebody must stand among the others, or the range would run from 0 to -1. PlayRound checks
    // this before it lets anyone act.
    return {within[size_t(std::uniform_int_distribution(0, int(within.size()) - 1)(chance_))]};
  }

  CombatTarget Heal(const Soldier& actor, const HeroSkillConfig& skill, Soldier& target) {
    CombatTarget shown;
    shown.key = target.key;
    // The report shows the whole amount even if Change stops at full life: with 600 for a hero at
    // 900 of 1000 it says 600, and he gains 100.
    int life = std::max(1, int(AttackOf(actor) * float(skill.attack_percent) / 100));
    Change(target, life);
    shown.effectList.push_back({.hp = life, .hited = 1});
    Bless(target, OwnBuffs(skill), AttackOf(actor), shown);
    return shown;
  }

  CombatTarget Strike(const Soldier& actor, const HeroSkillConfig& skill, Soldier& target) {
    const HeroPropertyData &mine = actor.who->stats, &his = target.who->stats;
    CombatTarget shown;
    shown.key = target.key;
    CombatTargetEffect& effect = shown.effectList.emplace_back();
    // Equal dodge and accuracy give 0.5 / 5, a chance of one in ten, and it cannot pass one in
    // five. A miss brings the target no harm, anger or buffs. Skills that cannot miss draw no
    // number from chance_.
    if (skill.if_miss && Happens(Share(his.dodge_basic, mine.acc_basic) / 5)) return shown;
    effect.hited = 1;
    effect.critical = skill.if_crit && Happens(Share(mine.cri_basic, his.tough_basic) / 3);
    float harm = HarmOf(actor, target) * float(skill.attack_percent) / 100;
    // A critical hit does half as much again; 50 per cent of courage for critical hits makes that
    // double.
    if (effect.critical) harm *= 1.5f + actor.Sum(kCourage, Worth::InCriticalHits);
    // Shields add up, and beyond 100 per cent they stop at no harm instead of turning it into
    // healing. Even then a hit costs 1 life.
    effect.hp = -std::max(1, int(harm * std::max(0.f, 1 - target.Sum(kShield))));
    Change(target, effect.hp);
    // Buffs put on him now would outlast the clearing in Change, and Wear would go on working on a
    // fallen fighter.
    if (!target.Stands()) return shown;
    shown.anger = target.AddAnger(kAngerOfWound);
    Bless(target, EnemyBuffs(skill), AttackOf(actor), shown);
    return shown;
  }

  static float HarmOf(const Soldier& actor, const Soldier& target) {
    const HeroPropertyData &mine = actor.who->stats, &his = target.who->stats;
    float attack = AttackOf(actor);
    float defence = float(his.def_basic) * std::max(0.f, 1 - target.Sum(kBrokenArmour));
    // Defence lessens harm but cannot cancel it: attack 100 against defence 100 gives 50, against
    // 300 it gives 25. The check on attack keeps 0 from being divided by 0.
    float harm = attack > 0 ? attack * attack / (attack + defence) : 0;
    // Each kind is weighed by itself and stops at 0: 30 of damage against 50 of resistance adds
    // nothing, and takes nothing from the other kinds.
    for (auto [damage, resistance] : {std::pair(mine.piercing_dmg, his.piercing_res),
                                      {mine.burn_dmg, his.burn_res},
                                      {mine.ment_dmg, his.ment_res},
                                      {mine.electricity_dmg, his.electricity_res},
                                      {mine.radiation_dmg, his.radiation_res}})
      harm += float(std::max(0, damage - resistance));
    return harm;
  }

  // What lasts goes on him, unless he has as many of it as he can bear. What heals or hurts does so by the attack of
  // who brought it.
  static void Bless(Soldier& target, const std::vector<BuffRow>& buffs, float attack, CombatTarget& shown) {
    for (const BuffRow& buff : buffs) {
      if (std::ranges::count(target.buffs, buff.id, &Lasting::id) >= buff.most) continue;
      bool isLife = buff.id == kRegeneration || buff.id == kPoison || buff.id == kBurning;
      // Fixed now for as long as the buff lasts: an attack of 200 and 15 per cent make 30 life a
      // round, whatever becomes of the giver.
      int value = isLife ? std::max(1, int(attack * float(buff.value) / 100)) : buff.value;
      target.buffs.push_back({buff.id, value, buff.rounds, buff.worth});
      shown.addBuffList.push_back(buff.id);
    }
  }

  // At the end of a round some buffs heal or hurt, and some are over.
  void Wear(CombatRound& round, Side& heroes, Side& enemies) {
    std::vector<CombatTarget> changed, freed;
    for (Side* side : {&heroes, &enemies})
      for (Soldier& one : *side) {
        CombatTarget change, loss;
        change.key = loss.key = one.key;
        for (const Lasting& buff : one.buffs) {
          bool heals = buff.id == kRegeneration;
          if (!heals && buff.id != kPoison && buff.id != kBurning) continue;
          // Copied before Change, because a deadly loss clears the list that `buff` lies in. For
          // the same reason the loop must stop as soon as he falls.
          int life = heals ? buff.value : -buff.value;
          Change(one, life);
          change.effectList.push_back({.hp = life, .hited = 1});
          if (!one.Stands()) break;  // his buffs are gone
        }
        if (!change.effectList.empty()) changed.push_back(change);
        if (!one.Stands()) continue;
        // The round in which a buff is given counts as its first: with 2 rounds, given in round 3,
        // it goes at the end of round 4. A stun of 1 round thus costs a turn only to somebody who
        // has not yet acted.
        std::erase_if(one.buffs, [&](Lasting& buff) {
          if (--buff.rounds > 0) return false;
          loss.removeBuffList.push_back(buff.id);
          return true;
        });
        if (!loss.removeBuffList.empty()) freed.push_back(loss);
      }
    if (!changed.empty()) Write(round.endActions, Action::Buff).actionTarget = std::move(changed);
    if (!freed.empty()) Write(round.endActions, Action::RemoveBuff).actionTarget = std::move(freed);
  }

  CombatAction& Write(std::vector<CombatAction>& actions, Action type) {
    CombatAction& action = actions.emplace_back();
    // Numbered through the whole fight. The reference holds until the next action is added to the
    // same list.
    action.actionId = ++lastAction_;
    action.actionType = int(type);
    return action;
  }

  // The fallen take nothing with them.
  static void Change(Soldier& target, int life) {
    // Life stays between 0 and full, though the callers report the amount that they asked for.
    target.life = std::clamp(target.life + life, 0, target.FullLife());
    if (!target.Stands()) target.buffs.clear();
  }

  // One's own part of both values: 100 against 300 gives 0.25. With nothing of one's own it is 0,
  // which also avoids dividing by 0.
  static float Share(int mine, int his) {
    return mine > 0 ? float(mine) / float(mine + std::max(0, his)) : 0;
  }
  bool Happens(float likely) { return std::bernoulli_distribution(std::clamp(likely, 0.f, 1.f))(chance_); }

  // The caller's generator, which moves on with every draw. Adding a draw or changing their order
  // changes the course of a fight from the same seed.
  std::mt19937& chance_;
  int roundsLeft_;
  int lastKey_ = 0, lastRound_ = 0, lastAction_ = 0;
  CombatReport report_;
};

}  // namespace

FightResult Fight(const Party& party, const std::vector<Wave>& waves, std::mt19937& chance, int rounds) {
  return Battle(chance, rounds).Play(party, waves);
}

}  // namespace server
