/*
 * Lets parties fight on the journeys of the loaded rules and checks both the reports and the odds.
 * Fights builds a party of a chosen strength and runs the fight. Watcher replays the report action
 * by action, keeping life, anger and buffs of each fighter, and compares them with the stated end.
 * One game and one random generator serve the whole suite, so what a test sees depends on the
 * fights before it.
 */
#include "client/messages/DeveloperMessages.h"
#include "server/Trial.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

constexpr int kFullAnger = 100, kMostRounds = 15;
enum { kSkill = 1, kTick = 4 };

class Fights : public testing::Test {
 protected:
  static void SetUpTestSuite() { play = new Play; }
  static void TearDownTestSuite() { delete std::exchange(play, nullptr); }
  static const server::Rules& Rules() { return play->game->rules; }

  int Random(int least, int most) { return std::uniform_int_distribution(least, most)(chance); }
  template <class Row>
  const Row& AnyOf(const std::vector<const Row*>& rows) {
    return *rows[size_t(Random(0, int(rows.size()) - 1))];
  }
  // The first two places take professions of type 1, the others those of different types. part is
  // the share of the strength that the journey asks for, with 1 for all of it.
  std::map<int, HeroInfo> PartyFor(const ExploreInstanceConfigData& journey, float part) {
    std::vector<int> professions;
    for (int i = 0; i < journey.people_number; ++i)
      professions.push_back(AnyOf(Rules().professions.Where([&](const HeroProfessionConfigData& one) {
                              return (one.type == 1) == (i < 2);
                            })).id);
    return server::TrialParty(journey, professions, part, Rules());
  }
  server::FightResult FightOn(const ExploreInstanceConfigData& journey,
                              const std::map<int, HeroInfo>& heroes) {
    return server::Fight(server::PartyOf(heroes, Rules()), server::WavesOf(journey, Rules()), chance,
                         kMostRounds);
  }

  static inline Play* play = nullptr;
  static inline std::mt19937 chance{1};  // a repeated test sees other fights
};

// Goes through a report as the client does and keeps count.
class Watcher {
 public:
  Watcher(const CombatReport& report, const server::Rules& rules) : report_(report), rules_(rules) {
    for (auto* side : {&report.info.attackers, &report.info.adversarys})
      for (const CombatFighter& one : *side) {
        EXPECT_TRUE(all_.emplace(one.key, State{one.currentHp, one.hp, 0, {}}).second)
            << "two with key " << one.key;
        EXPECT_GT(one.currentHp, 0);
      }
    // Rounds are numbered through all waves without starting again, so the limit of 15 holds for
    // the whole fight.
    int round = 0;
    for (const CombatWave& wave : report.waves) {
      // Targets must be present in this wave: its own adversaries, or the heroes, who stay through
      // all waves.
      std::set<int> here(wave.adversaryKeys.begin(), wave.adversaryKeys.end());
      for (const CombatFighter& one : report.info.attackers) here.insert(one.key);
      for (const CombatRound& one : wave.rounds) {
        EXPECT_EQ(one.roundId, ++round);
        for (auto* actions : {&one.beforeActions, &one.actions, &one.endActions})
          for (const CombatAction& action : *actions) Watch(action, here);
      }
    }
    EXPECT_LE(round, kMostRounds);
  }

  void CheckEnd(bool isWon) {
    EXPECT_EQ(report_.result.winSide, int(isWon));
    bool heroesStand = false, enemiesStand = false;
    for (auto [side, stands] :
         {std::pair(&report_.result.attacker, &heroesStand), {&report_.result.adversary, &enemiesStand}})
      for (const CombatResultFighter& one : *side) {
        EXPECT_EQ(one.hp, all_.at(one.key).life) << one.key;
        EXPECT_EQ(one.dead != 0, one.hp == 0);
        *stands |= one.hp > 0;
      }
    EXPECT_EQ(report_.result.attacker.size() + report_.result.adversary.size(), all_.size());
    // A win needs a hero standing and no enemy. A loss asks for neither, as the rounds may simply
    // run out.
    EXPECT_TRUE(!isWon || (heroesStand && !enemiesStand));
  }

 private:
  struct State {
    int life, fullLife, anger;
    std::multiset<int> buffs;
  };

  void Watch(const CombatAction& action, const std::set<int>& here) {
    EXPECT_EQ(action.actionId, ++lastAction_);
    bool isSkill = action.actionType == kSkill;
    if (isSkill) {
      State& actor = all_.at(action.actionFrom.key);
      EXPECT_GT(actor.life, 0) << "the dead do not fight";
      bool isAngry = rules_.skills.Find(action.skillId)->classification == 2;
      EXPECT_EQ(isAngry, actor.anger == kFullAnger) << actor.anger;
      // The report gives changes, not totals. A skill of class 2 needs exactly 100 anger and must
      // bring a change of -100, so that 0 is left.
      actor.anger += action.actionFrom.anger;
      EXPECT_TRUE(!isAngry || !actor.anger);
    }
    EXPECT_FALSE(action.actionTarget.empty());
    for (const CombatTarget& target : action.actionTarget) {
      EXPECT_TRUE(here.contains(target.key));
      State& state = all_.at(target.key);
      EXPECT_GT(state.life, 0) << "nobody strikes or heals the dead";
      size_t effects = target.effectList.size();
      EXPECT_TRUE(isSkill ? effects == 1 : action.actionType == kTick ? effects > 0 : effects == 0);
      EXPECT_TRUE(isSkill || !target.anger);
      EXPECT_TRUE(target.actions.empty());
      // A miss changes nothing. Life stays between 0 and the full value: 30 left and a blow of -50
      // give 0, not -20.
      for (const CombatTargetEffect& effect : target.effectList)
        if (effect.hited) state.life = std::clamp(state.life + effect.hp, 0, state.fullLife);
      state.anger += target.anger;
      EXPECT_LE(state.anger, kFullAnger);
      for (int buff : target.addBuffList) state.buffs.insert(buff);
      for (int buff : target.removeBuffList) {
        // A fighter may hold the same buff twice, so one copy is erased through its iterator;
        // erasing by value would drop both.
        auto held = state.buffs.find(buff);
        ASSERT_NE(held, state.buffs.end()) << buff;
        state.buffs.erase(held);
      }
    }
  }

  // Kept by reference, so report and rules must outlive the watcher.
  const CombatReport& report_;
  const server::Rules& rules_;
  std::map<int, State> all_;
  int lastAction_ = 0;
};

TEST_F(Fights, ReportsAddUp) {
  for (int i = 0; i < 500; ++i) {
    const ExploreInstanceConfigData& journey = AnyOf(Rules().journeys.All());
    // Keyed by journey and tenths of strength, 4 to 16 for 0.4 to 1.6, so a party is dressed once
    // and used again when the pair comes up.
    static std::map<std::pair<int, int>, std::map<int, HeroInfo>> parties;  // dressing takes long
    int part = Random(4, 16);
    auto& heroes = parties[{journey.id, part}];
    if (heroes.empty()) heroes = PartyFor(journey, float(part) / 10);
    server::FightResult result = FightOn(journey, heroes);
    Response_Gm_Command reply;
    reply.testReport = result.report;
    // The report is written, read back and written again. The watcher follows the copy that was
    // read, so it sees what a client would get.
    auto read = std::dynamic_pointer_cast<Response_Gm_Command>(ReadResponse(MessageText(reply)));
    ASSERT_TRUE(read);
    EXPECT_EQ(MessageText(*read), MessageText(reply));
    Watcher watcher(read->testReport, Rules());
    watcher.CheckEnd(result.isWon);
    if (HasFailure()) FAIL() << "fight " << i << " on journey " << journey.id;
  }
}

// What the faces of the party promise. In the first area nobody is as weak as that.
TEST_F(Fights, StrengthDecides) {
  constexpr int kTries = 5;
  std::map<int, int> won;  // by per mille of the strength that a journey asks for
  int fights = 0, actions = 0;
  for (const ExploreInstanceConfigData* journey : Rules().journeys.All()) {
    if (journey->instance_group == 1) continue;
    for (int part : {600, 1000, 1400}) {
      auto heroes = PartyFor(*journey, float(part) / 1000);
      for (int i = 0; i < kTries; ++i) {
        server::FightResult result = FightOn(*journey, heroes);
        won[part] += result.isWon;
        for (const CombatWave& wave : result.report.waves)
          for (const CombatRound& round : wave.rounds) actions += int(round.actions.size());
      }
    }
    // Counts the fights of one strength and not of all three, which is why the actions are
    // measured against 3 * fights.
    fights += kTries;
  }
  // With 100 fights for each strength that means fewer than 20 wins at 0.6, more than 66 at 1.0
  // and more than 90 at 1.4.
  EXPECT_LT(won[600], fights / 5);
  EXPECT_GT(won[1000], fights * 2 / 3);
  EXPECT_GT(won[1400], fights * 9 / 10);
  EXPECT_GT(actions, 3 * fights * 15);
  EXPECT_LT(actions, 3 * fights * 50);
}

}  // namespace
