/*
 * Checks the townspeople mostly through the messages a logged-in guest can send, and reads the
 * rules only to learn who they are. Sixty days are made to pass by moving the wall clock, in one
 * test with a restart of the server, so what is compared before and after must come out the same
 * or greater. Two smaller tests stand beside them: one for counting elapsed periods, one for the
 * flag in the heartbeat that tells of something new. The clock is set before the guest logs in and
 * is reset when each fixture ends.
 */
#include "server/People.h"

#include "client/messages/HeartbeatMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/FloorPlan.h"
#include "server/News.h"
#include "server/Shop.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

// These are seconds; SetWall takes milliseconds, hence the factor of 1000 wherever they are used
// with it.
constexpr int64_t kNow = 1'800'000'000, kDay = 24 * 3600;

class People : public testing::Test {
 protected:
  People() {
    Clock::SetWall(kNow * 1000);
    guest.LogIn();
  }
  ~People() override { Clock::Reset(); }

  UserData Card(const std::string& userId) {
    Request_Union_SearchUserData request;
    request.userId = userId;
    return guest.Ask<Response_Union_SearchUserData>(request).userData;
  }

  // The guest is built from play, so play has to be declared first; it is then also destroyed
  // last.
  Play play;
  Guest guest{play};
};

TEST_F(People, GrowOlderAndStayThemselves) {
  std::map<std::string, UserData> before;
  std::set<std::string> names;
  for (const server::Resident* resident : play.game->rules.townspeople.All()) {
    std::string id = ToText(resident->id);
    UserData card = before[id] = Card(id);
    // insert gives false in its second part when the name is already in the set.
    EXPECT_TRUE(names.insert(card.nickName).second) << card.nickName << " lives here twice";
    EXPECT_TRUE(card.userDress.hair && card.userDress.upper) << card.nickName;
    for (int kind : resident->trade) EXPECT_TRUE(kind >= 1 && kind <= 23) << card.nickName;
  }
  Clock::SetWall((kNow + 60 * kDay) * 1000);
  play.Restart();
  guest.LogIn();
  int grown = 0;
  for (auto& [id, old] : before) {
    UserData card = Card(id);
    EXPECT_EQ(card.nickName, old.nickName);
    EXPECT_EQ(card.userDress.hair, old.userDress.hair);
    EXPECT_GE(card.level, old.level);
    EXPECT_GE(card.worth, old.worth);
    EXPECT_GE(card.masterCount, old.masterCount);
    EXPECT_LE(card.level, 50);
    // The comparison adds 1 for each resident who rose and 0 for the others. With 25 residents, 25
    // / 2 is 12, so at least 13 must have risen.
    grown += card.level > old.level;
  }
  EXPECT_GT(grown, int(before.size()) / 2);
}

TEST_F(People, LiveInShopsOfTheirOwn) {
  const server::Rules& rules = play.game->rules;
  Clock::SetWall((kNow + 60 * kDay) * 1000);
  size_t fewest = 1000, most = 0;
  for (const server::Resident* resident : rules.townspeople.All()) {
    Request_User_Detail request;
    request.userId = ToText(resident->id);
    auto shop = guest.Ask<Response_User_Detail>(request);
    EXPECT_EQ(shop.userId, request.userId);
    EXPECT_EQ(shop.userData.nickName, Card(request.userId).nickName);
    // A bare player with just the shop and furniture from the reply is enough to build a floor
    // plan.
    server::Player home;
    home.shop = shop.shopData;
    home.furniture = shop.furnitureList;
    size_t counters = 0;
    for (const OneFurniture& piece : home.furniture) {
      const FurnitureConfig& kind = *rules.furniture.Find(piece.furnitureId);
      counters += kind.type_1 == server::kCounter;
      // The piece already stands in home.furniture, so the plan is made with its own uid and then
      // asked about the very place it has.
      EXPECT_TRUE(
          server::FloorPlan(home, rules, piece.furnitureUid).Fits(kind, piece.x, piece.y, piece.rotate))
          << kind.icon << " of " << request.userId;
    }
    EXPECT_EQ(counters, 1u);
    fewest = std::min(fewest, home.furniture.size());
    most = std::max(most, home.furniture.size());
    // Asking twice must give the same number of pieces; a visit does not furnish the shop anew.
    EXPECT_EQ(guest.Ask<Response_User_Detail>(request).furnitureList.size(), home.furniture.size())
        << "as before";
  }
  EXPECT_GT(most, fewest + 10) << "the old ones have more";
}

TEST_F(People, DealInEverything) {
  for (int kind = 1; kind <= 23; ++kind) {
    auto dealsInIt = [&](const server::Resident& one) { return std::ranges::count(one.trade, kind) > 0; };
    EXPECT_GE(play.game->rules.townspeople.Where(dealsInIt).size(), 3u) << kind;
  }
}

TEST(Clockwork, CountsWhatHasHappened) {
  // TimesSince moves since on by whole periods. From 100 to 125 there are two periods of 10, so
  // since becomes 120 and the remaining 5 count towards the next. From 120 to 1000 there would be
  // 88, but the last argument caps the answer at 5.
  int since = 100;
  EXPECT_EQ(server::TimesSince(since, 109, 10, 5), 0);
  EXPECT_EQ(server::TimesSince(since, 125, 10, 5), 2);
  EXPECT_EQ(since, 120) << "the next one has begun";
  EXPECT_EQ(server::TimesSince(since, 1000, 10, 5), 5);
  EXPECT_EQ(server::TimesSince(since, 50, 10, 5), 0) << "it never runs back";
}

int64_t gNewest = 0;
const server::News kNews{&Response_Heartbeat::newDesignEvent, [](server::Turn&) { return gNewest; }};

TEST_F(People, NewsStandsUntilItsListWasFetched) {
  auto flag = [&] { return guest.Ask<Response_Heartbeat>(Request_Heartbeat()).newDesignEvent; };
  auto fetch = [&] {
    server::Turn turn(*play.game, play.game->accounts.FindSession(guest.session));
    kNews.Fetched(turn);
  };
  gNewest = 0;
  EXPECT_EQ(flag(), 0);
  // The flag goes up when the newest is later than what was fetched, and asking for it does not
  // take it down; that is why it is read twice here.
  gNewest = 7;
  EXPECT_EQ(flag(), 1);
  EXPECT_EQ(flag(), 1);
  fetch();
  EXPECT_EQ(flag(), 0);
  gNewest = 8;
  EXPECT_EQ(flag(), 1);
  gNewest = 0;
  EXPECT_EQ(flag(), 0) << "there is nothing to be seen any more";
}

}  // namespace
