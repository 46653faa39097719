/*
 * Asks for the ranking lists as one player sees them, with a second player and the residents as
 * company. Both players log in first, and their figures are then written straight into their
 * records, so a list must follow a changed record at once. The tests look at the order, at the
 * asking player's own line, and at lists the server does not know.
 */
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

// The numbers go into rankListType as they are; 4 is the first that is refused.
enum { kWorth = 1, kInvest, kMasters };

class Ranking : public testing::Test {
 protected:
  Ranking() {
    Clock::SetWall(1'800'000'000'000);
    guest.LogIn();
    other.LogIn();
    for (Guest* one : {&guest, &other})
      Set(*one, [](server::Player& player) { player.awaitsCharacter = false; });
  }
  ~Ranking() override { Clock::Reset(); }

  void Set(Guest& who, const std::function<void(server::Player&)>& change) {
    server::Player player = who.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  Response_User_RankList Ask(int list) {
    Request_User_RankList request;
    request.rankListType = list;
    return guest.Ask<Response_User_RankList>(request);
  }

  Play play;
  Guest guest{play}, other{play, "another phone"};
};

TEST_F(Ranking, MixesPlayersAndResidents) {
  // Both sums are above 2,147,483,647, the most a 32-bit number holds. The lines may be cut down
  // to fit, but the order must still follow the full sums.
  Set(guest, [](server::Player& player) { player.data.invest = 5'000'000'000; });
  Set(other, [](server::Player& player) {
    player.data.invest = 6'000'000'000;
    player.data.nickName = "铁匠";
  });
  // The second round runs after the table was dropped and the server restarted, so the same list
  // must be built again from the accounts.
  for (int i = 0; i < 2; ++i) {
    auto reply = Ask(kInvest);
    ASSERT_EQ(reply.rankList.size(), 50u);
    EXPECT_EQ(reply.rankList[0].userId, other.Record().userId) << "both are beyond what a line can say";
    EXPECT_EQ(reply.rankList[0].name, "铁匠");
    EXPECT_GE(reply.rankList[0].number, 2'000'000'000);
    EXPECT_EQ(reply.rankList[1].userId, guest.Record().userId);
    EXPECT_EQ(reply.userRank.rank, 2);
    for (size_t place = 1; place < 50; ++place) {
      // Equal numbers may stand next to each other, yet the ranks still count on by one.
      EXPECT_LE(reply.rankList[place].number, reply.rankList[place - 1].number);
      EXPECT_EQ(reply.rankList[place].rank, int(place) + 1);
    }
    // An older server had no such table.
    play.game->accounts.Storage().Run("DROP TABLE ranking");
    play.Restart();
    guest.LogIn();
  }
}

TEST_F(Ranking, KnowsWhoIsFarBehind) {
  auto reply = Ask(kMasters);
  EXPECT_GT(reply.userRank.rank, 1);
  EXPECT_EQ(reply.userRank.userId, guest.Record().userId);
  Set(other, [](server::Player& player) { player.data.masterCount = 1; });
  // One master is enough for the other player to pass this one, who falls back by exactly one
  // place.
  EXPECT_EQ(Ask(kMasters).userRank.rank, reply.userRank.rank + 1);
  Request_User_RankList unknown;
  unknown.rankListType = 4;
  EXPECT_EQ(guest.Try(unknown), Refused::kNotUnderstood);
}

}  // namespace
