/*
 * Checks the arithmetic of a journey against worked cases: how long it takes, what it finds, which
 * bonuses count and which places a party may fill. The rules get their data as arguments, so small
 * hand-filled records replace the game's tables.
 */
#include <gmock/gmock.h>

#include "client/config/JourneyRules.h"
#include "client/core/StaticConstants.h"

namespace game {
namespace {

// Each hero saves decreas_formula percent of the time: three at 5 save 15 percent, so 3600 becomes
// 3060. The area and boost factors then multiply that: 3060 x 0.9 is 2754, 3060 x 0.8 is 2448.
TEST(JourneyRules, MoreHeroesAreFaster) {
  ExploreInstanceConfigData journey;
  journey.explore_time = 3600;
  journey.decreas_formula = 5;
  struct {
    int heroes;
    float area, boost;
    int seconds;
  } cases[]{{0, 1, 1, 3600}, {3, 1, 1, 3060}, {3, 0.9f, 1, 2754}, {3, 1, 0.8f, 2448}};
  for (auto& [heroes, area, boost, seconds] : cases)
    EXPECT_EQ(JourneyTime(journey, heroes, area, boost), seconds) << heroes << ' ' << area << ' ' << boost;
}

// The least goes 3, plus 1 is 4, times 1.5 is 6, times 1.1 is 6.6, rounded to 7; the most goes 5,
// 6, 9, 9.9, 10.
TEST(JourneyRules, FindsGrowOneAfterAnother) {
  ExploreInstanceConfigData journey;
  journey.drop2_num_min = 3;
  journey.drop2_num_max = 5;
  FindsRange finds = FindsOf(journey, 2, 1, 1.5f, 0.1f);
  EXPECT_EQ(finds.least, 7);
  EXPECT_EQ(finds.most, 10);
  EXPECT_EQ(FindsOf(journey, 4, 1, 1, 0).most, 0) << "a boss is no material";
}

// Everybody's come before those of the union, and each is rounded for itself.
TEST(JourneyRules, BuffsHelpEveryParty) {
  auto everybodys = [](int type) { return type == 8 ? 20.f : type == 10 ? 50.f : type == 11 ? 10.f : 0.f; };
  auto unions = [](int type) { return type == 13 ? 10.f : type == 14 ? 20.f : 0.f; };
  JourneyBuffs buffs = JourneyBuffs::Of(everybodys, unions);
  ExploreInstanceConfigData journey;
  journey.explore_time = 101;
  journey.drop1_num_min = journey.drop1_num_max = 3;
  // 20 percent of 101 is 20.2, rounded up to 21; 10 percent of the 80 left is 8.
  EXPECT_EQ(JourneyTime(journey, 1, 1, 1, buffs), 72) << "101, less 21, less 8";
  EXPECT_EQ(FindsOf(journey, 1, 0, 1, 0.1f, buffs).least, 6) << "3, then 4, then 6";
  EXPECT_FLOAT_EQ(buffs.ExperienceFactor(), 1.32f);
}

// For each kind the highest value counts alone: 20 for time, not 20 + 10, and 25 for finds. The
// boots multiply on top, 0.8 x 0.5 = 0.4. A null member is an empty place and is skipped.
TEST(JourneyRules, TheBestTalentOfEachKindHelpsTheParty) {
  HeroTalentDataBase scout, scavenger, both;
  scout.entry1_type = int(JourneyTalent::Time);
  scavenger.entry1_type = int(JourneyTalent::Finds);
  both.entry2_type = int(JourneyTalent::Time);
  both.entry4_type = int(JourneyTalent::Finds);
  scout.entry1_value_type = scavenger.entry1_value_type = both.entry2_value_type = both.entry4_value_type = 1;
  scout.entry1_value = 20;
  scavenger.entry1_value = both.entry2_value = 10;
  both.entry4_value = 25;
  itemConfig boots;
  boots.type = int(ItemType::ExploreTimeItem);
  boots.effect = 50;
  JourneyBoost boost = JourneyBoost::Of(&boots, {nullptr, &scout, &scavenger, &both});
  EXPECT_FLOAT_EQ(boost.time, 0.4f);
  EXPECT_FLOAT_EQ(boost.finds, 1.25f);
  EXPECT_FLOAT_EQ(JourneyBoost::Of(nullptr, {&scout}).time, 0.8f);
}

// position_open lists place numbers from 1 in the order they open, and the first people_number of
// them are open: with three people 1, 3 and 5, hence o.o.o. An empty list opens nothing.
TEST(JourneyRules, APartyHasAsManyPlacesAsTheJourney) {
  ExploreInstanceConfigData journey;
  journey.position_open = {1, 3, 5, 2, 4};
  auto places = [&](int people) {
    journey.people_number = people;
    std::string open;
    for (int place = 0; place < 5; ++place) open += IsPlaceOpen(journey, place) ? 'o' : '.';
    return open;
  };
  EXPECT_EQ(places(1), "o....");
  EXPECT_EQ(places(3), "o.o.o");
  EXPECT_EQ(places(4), "ooo.o");
  EXPECT_EQ(places(5), "ooooo");
  journey.position_open.clear();
  EXPECT_EQ(places(3), ".....");
}

// What the player reads is what the server draws by.
TEST(JourneyRules, KeysComeAsOftenAsShown) {
  for (size_t i = 0; i < kKeyChance.size(); ++i)
    EXPECT_EQ(Concat(kKeyChance[i], "%"), StaticConstants::getKeyProbability[int(i)]);
}

}  // namespace
}  // namespace game
