/*
 * Sends parties of heroes into the ruins and checks what lasts: houses freed and monsters felled
 * until the week ends, wounds only until the next day. The fixture stands on a Tuesday at 7:00
 * with a seeded random generator and five strong heroes at level 15. Tests change hero levels to
 * decide whether a fight is won, and move the clock to cross a day or a week. Look asks for the
 * state without fighting; Fight sends all five heroes unless told otherwise.
 */
#include "client/config/RuinsRules.h"
#include "client/messages/ActivityMessages.h"
#include "client/messages/HeroSlots.h"
#include "engine/base/Clock.h"
#include "server/Chance.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Seconds since 1970 in UTC. Day 0 was a Thursday, and 20,837 days are 2,976 weeks and 5 days,
// which gives a Tuesday.
constexpr int64_t kDay = 24 * 3600, kTuesday = 20'837 * kDay + 7 * 3600;

class Ruins : public testing::Test {
 protected:
  Ruins() {
    Clock::SetWall(kTuesday * 1000);
    server::Chance().seed(1);
    guest.LogIn();
    Set([](server::Player& player) {
      player.data.level = 15;
      for (int uid = 1; uid <= 5; ++uid) {
        HeroInfo hero;
        hero.heroUid = uid;
        // Two heroes of one kind and three of another; the same kind may be in a party twice, the
        // same uid may not.
        hero.heroId = uid <= 2 ? 1001 : 2001;
        hero.aptitude = 60;
        hero.level = 40;
        player.heroes.push_back(hero);
      }
    });
  }
  ~Ruins() override { Clock::Reset(); }

  void Set(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  void SetLevels(int level) {
    Set([=](server::Player& player) {
      for (HeroInfo& hero : player.heroes) hero.level = level;
    });
  }
  Response_Activity_Data Look() { return guest.Ask<Response_Activity_Data>(Request_Activity_Data()); }
  // A party is five uids with commas between them, and 0 stands for an empty place.
  static Request_Activity_Battle With(const std::string& heroes) {
    Request_Activity_Battle request;
    request.heroInfoUIds = heroes;
    return request;
  }
  Response_Activity_Battle Fight(const std::string& heroes = "1,2,3,4,5") {
    return guest.Ask<Response_Activity_Battle>(With(heroes));
  }

  Play play;
  Guest guest{play};
};

TEST_F(Ruins, AreFreedHouseByHouse) {
  auto before = Look();
  EXPECT_EQ(before.currentStageId, 1);
  EXPECT_EQ(before.enemyWaveId, 1);
  // From 7:00 to midnight: 17 hours, or 61,200 seconds.
  EXPECT_EQ(before.remainTime, kDay - 7 * 3600);
  auto fight = Fight();
  ASSERT_EQ(fight.combatReport.result.winSide, 1);
  EXPECT_EQ(fight.currentStageId, 2);
  EXPECT_EQ(fight.totalCount, before.enemyRemainCount);
  EXPECT_EQ(fight.remainCount, 0);
  ASSERT_THAT(fight.rewardItemList, SizeIs(2));
  // The guest had neither item before, so each must now be there once; at throws if one is
  // missing.
  for (const OneRewardItem& prize : fight.rewardItemList) EXPECT_EQ(guest.Record().items.at(prize.itemId), 1);
  EXPECT_EQ(Look().currentStageId, 2);
}

TEST_F(Ruins, KeepWhoHasFallenUntilTheMorning) {
  SetLevels(8);
  auto before = Look();
  auto fight = Fight();
  // The test needs a lost fight in which some monsters fell. These two checks stop it when other
  // rules make level 8 too strong or too weak.
  ASSERT_EQ(fight.combatReport.result.winSide, 0) << "they are too strong for this test";
  ASSERT_LT(fight.remainCount, fight.totalCount) << "and now too weak";
  auto after = Look();
  EXPECT_EQ(after.enemyRemainCount, fight.remainCount);
  EXPECT_EQ(after.enemyWaveId, fight.enemyWaveId);
  for (const HeroInfo& hero : after.heroList) {
    bool hasFallen = hero.currentState == int(ERoleState::CantFight);
    // Exactly one of the two must hold: fallen with nothing left, or standing with something left.
    EXPECT_NE(hasFallen, hero.remainHp > 0) << "whoever is hurt has something left";
    if (!hasFallen) continue;
    EXPECT_EQ(guest.Try(With(Concat(hero.heroUid, ",0,0,0,0"))), Refused::kNotNow);
  }
  // Wounds are kept with the ruins and not in the hero's own record, so he can still be used
  // elsewhere.
  for (const HeroInfo& hero : guest.Record().heroes)
    EXPECT_EQ(hero.currentState, 0) << "elsewhere he is well";

  Clock::SetWall((kTuesday + kDay) * 1000);
  after = Look();
  EXPECT_EQ(after.enemyRemainCount, fight.remainCount) << "monsters that have fallen stay down";
  // On a new day no wound is noted any more, and both values are back at 0.
  for (const HeroInfo& hero : after.heroList) EXPECT_EQ(hero.remainHp + hero.currentState, 0);
  // The next fight begins where the last one ended.
  SetLevels(40);
  auto second = Fight();
  EXPECT_EQ(second.startWaveId, fight.enemyWaveId);
  EXPECT_EQ(int(second.combatReport.result.adversary.size()), fight.remainCount);
}

TEST_F(Ruins, WoundedHeroesComeAsTheyAre) {
  Set([](server::Player& player) {
    // The day has to be today's, or the wounds would count as healed overnight. life maps a hero's
    // uid to his share of kWhole, here one half.
    player.ruins.day = int(kTuesday / kDay);
    player.ruins.life = {{1, server::kWhole / 2}};
  });
  auto fight = Fight();
  const CombatFighter& hurt = fight.combatReport.info.attackers[0];
  // Whole numbers are halved here, so one point of difference is allowed.
  EXPECT_NEAR(hurt.currentHp, hurt.hp / 2, 1);
}

TEST_F(Ruins, BeginAnewOnMonday) {
  SetLevels(40);
  Set([](server::Player& player) {
    player.ruins.day = int(kTuesday / kDay);
    // One past the last house means that all are free: no enemies remain and a fight is refused.
    player.ruins.house = kRuinsHouses + 1;
  });
  auto free = Look();
  EXPECT_EQ(free.enemyRemainCount, 0);
  EXPECT_EQ(guest.Try(With("1,2,3,4,5")), Refused::kNotNow);
  // With all houses free, remainTime reaches to Monday and not just to midnight. One second
  // earlier nothing has changed; at the exact second the first house is back.
  Clock::SetWall((kTuesday + free.remainTime - 1) * 1000);
  EXPECT_EQ(Look().currentStageId, kRuinsHouses + 1);
  Clock::SetWall((kTuesday + free.remainTime) * 1000);
  EXPECT_EQ(Look().currentStageId, 1);
  std::time_t monday = Clock::WallSeconds();
  EXPECT_EQ(std::gmtime(&monday)->tm_wday, 1);
}

TEST_F(Ruins, RefuseWhatIsNoParty) {
  // In turn: nothing, too few places, nobody at all, one hero twice, too many places, wrong
  // separators, and something that is no number.
  for (const char* party : {"", "1", "0,0,0,0,0", "1,1,0,0,0", "1,2,3,4,5,6", "1;2;3;4;5", "1,2,x,4,5"})
    EXPECT_EQ(guest.Try(With(party)), Refused::kNotUnderstood) << party;
  EXPECT_EQ(guest.Try(With("99,0,0,0,0")), Refused::kNotYours);
  Set([](server::Player& player) { player.heroes[0].currentState = int(ERoleState::Fighting); });
  EXPECT_EQ(guest.Try(With("1,0,0,0,0")), Refused::kNotNow);
  Set([](server::Player& player) { player.data.level = 14; });
  // Hero 2 is not fighting, so only the level, one below the fixture's 15, can be the reason.
  EXPECT_EQ(guest.Try(With("2,0,0,0,0")), Refused::kLowLevel);
}

}  // namespace
