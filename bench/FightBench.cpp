// A frame of the biggest fight without its drawing calls: five heroes against three monsters and their boss, who all
// use their anger skills one after the other, with everything on them that can last.
#include <benchmark/benchmark.h>

#include "bench/Frames.h"
#include "bench/Stage.h"
#include "client/combat/CombatMapInfo.h"
#include "client/combat/CombatView.h"
#include "client/combat/SkillAction.h"
#include "client/core/EventController.h"
#include "engine/render/Camera.h"
#include "engine/ui/LayoutFile.h"

namespace {

using namespace game;
using bench::Frame;
using bench::Milliseconds;

// A strike takes 100 and at most one action starts per frame, so 3000 frames cost a fighter less
// than a third of this and nobody falls.
constexpr int kFullLife = 1'000'000, kHeroes = 5;
constexpr int kSkills[] = {4, 5, 6, 7, 21};
constexpr int kLasting[] = {1, 2, 3, 4, 11, 12, 13, 14};

class BiggestFight {
 public:
  // The scene comes first, then map, fighters, view and listener. The frames run in between and at
  // the end keep the work of setting up out of the measured ones.
  BiggestFight() {
    bench::EnterScene(kGameState::Battle, {"battle_6"});
    map_->initMapInfo();
    std::vector<CombatFighter> heroes;
    // Keys must differ among all fighters, because the listener finds them by key: heroes have 1
    // to 5, monsters 11 to 14. Sites may repeat, since each side has its own.
    for (int i = 1; i <= kHeroes; ++i) heroes.push_back(HeroAt(i));
    for (const CombatFighter& hero : heroes) Add(hero, true);
    for (int i = 1; i < kHeroes; ++i)
      Add({.key = 10 + i, .site = i, .isMonster = 1, .job = 80600 + i}, false);
    for (auto& fighter : fighters_)
      for (int buff : kLasting) fighter->AddBuffer(buff);
    view_->MgrShowView({});
    for (int i = 0; i < 30; ++i) Frame();
    view_->InitFighter(heroes);
    // The event brings only the key, so anger and life are read from the fighter at that moment.
    // The listener holds `this`, so the fight must outlive it.
    EventController::inst()->AddListener(GameEventType::CombatEvent::COMBAT_VIEW_HPUPDATE, view_,
                                         [this](int key) {
                                           view_->updateAnger(key, FindFighter(fighters_, key)->currAnger);
                                           view_->updateHp(key, FindFighter(fighters_, key)->currHp);
                                         });
    actions_->FighterList = fighters_;
    // As before every fight.
    for (int skill : kSkills)
      for (auto& fighter : fighters_)
        LoadLooks(*HeroSkillShowConfigManager::inst()->GetCombatSkillsConfig(fighter->equipType, skill));
    for (int i = 0; i < 100; ++i) Frame();
  }

  size_t Step() {
    // A new action starts only when the last one has ended; a frame is run in either case.
    if (actions_->ActionEnd(lastAction_)) Act();
    return Frame();
  }
  int Actions() const { return lastAction_; }

 private:
  static CombatFighter HeroAt(int place) {
    // Both arrays are read at place - 1, so place must be from 1 to 5.
    constexpr int kProfessions[] = {3001, 2007, 3002, 3003, 2006};
    constexpr int kWeapons[] = {201080, 202060, 203060, 207060, 208060};
    CombatFighter hero;
    hero.key = hero.site = place;
    hero.sex = 1 + place % 2;
    hero.job = kProfessions[place - 1];
    hero.weapon = kWeapons[place - 1];
    hero.equips = {hero.weapon + 1};
    hero.aptitude = 90;
    hero.anger = 100;
    hero.roleDress = CharacterModelConfigManager::inst()->GetConfig(place % 2 ? 20001 : 10001)->ToRoleDress();
    return hero;
  }
  void Add(CombatFighter data, bool isLeft) {
    data.hp = data.currentHp = kFullLife;
    fighters_.push_back(FighterClr::CreatFighter(data, map_->GetSiteTF(data.site, !isLeft), isLeft));
  }
  void Act() {
    CombatAction action;
    action.actionId = ++lastAction_;
    action.actionType = int(BattleActionType::skill);
    // Five skills and nine fighters have no common factor, so all 45 pairs occur before one
    // repeats. Action 3 is skill 7, used by the fighter at index 3, a hero.
    action.skillId = kSkills[lastAction_ % 5];
    FighterClr& actor = *fighters_[size_t(lastAction_) % fighters_.size()];
    action.actionFrom = {.key = actor.key, .anger = 25};
    bool heals = action.skillId == 7;
    // Healing reaches the actor's own side, everything else the other one: action 3 gives 100 to
    // all five heroes, the actor too, and action 1 takes 100 from each of the four monsters.
    for (auto& one : fighters_)
      if ((one->isLeft == actor.isLeft) == heals) {
        CombatTarget& target = action.actionTarget.emplace_back();
        target.key = one->key;
        target.effectList.push_back({.hp = heals ? 100 : -100, .critical = 1, .hited = 1});
      }
    actions_->PlayAction(action);
  }

  std::shared_ptr<CombatMapInfo> map_ = Make<CombatMapInfo>();
  std::shared_ptr<CombatActionCrl> actions_ = Make<CombatActionCrl>();
  std::vector<std::shared_ptr<FighterClr>> fighters_;
  CombatView* view_ = New<CombatView>();
  int lastAction_ = 0;
};

void BiggestFightFrame(benchmark::State& state) {
  // Made once and never deleted, so the listener's pointer to it stays valid.
  static auto* fight = new BiggestFight;
  double longest = 0, pictures = 0;
  for (auto _ : state) {
    double start = Milliseconds();
    pictures += double(fight->Step());
    double took = Milliseconds() - start;
    longest = std::max(longest, took);
  }
  state.counters["longest in ms"] = longest;
  state.counters["pictures"] = pictures / double(state.iterations());
  state.counters["actions"] = fight->Actions();
}
BENCHMARK(BiggestFightFrame)->Unit(benchmark::kMillisecond)->Iterations(3000);

}  // namespace
