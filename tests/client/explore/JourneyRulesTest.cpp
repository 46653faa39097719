#include <gmock/gmock.h>

#include "client/config/JourneyRules.h"
#include "client/core/StaticConstants.h"

namespace game {
namespace {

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

TEST(JourneyRules, FindsGrowOneAfterAnother) {
  ExploreInstanceConfigData journey;
  journey.drop2_num_min = 3;
  journey.drop2_num_max = 5;
  FindsRange finds = FindsOf(journey, 2, 1, 1.5f, 0.1f);
  EXPECT_EQ(finds.least, 7);
  EXPECT_EQ(finds.most, 10);
  EXPECT_EQ(FindsOf(journey, 4, 1, 1, 0).most, 0) << "a boss is no material";
}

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
