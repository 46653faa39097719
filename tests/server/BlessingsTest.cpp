/*
 * Moves the wall clock through the weekly blessings and checks which one runs, what it does to a
 * price and when clients are told. The first test asks the rules directly. The second sends
 * heartbeats, handing back the version from the last answer, so that the same news comes once. The
 * clock is global and is reset after each test.
 */
#include "client/messages/BuffMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "engine/base/Clock.h"
#include "server/Customers.h"
#include "server/Favours.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::BlessingAt;
using testing::SizeIs;

namespace {

constexpr int kMonday = 1'799'625'600, kHour = 3600, kDay = 24 * kHour;  // 11 January 2027
// Both begin at noon, and the thirty hours of the market end on Saturday at six in the evening.
constexpr int kWind = kMonday + 12 * kHour, kMarket = kMonday + 4 * kDay + 12 * kHour, kMarketHours = 30;

class Blessings : public testing::Test {
 protected:
  Blessings() { Set(kMarket - 10); }
  ~Blessings() override { Clock::Reset(); }
  // Widened before multiplying, because these seconds times 1000 do not fit an int.
  static void Set(int seconds) { Clock::SetWall(int64_t(seconds) * 1000); }

  Play play;
  const server::Rules& rules = play.game->rules;
};

TEST_F(Blessings, OneAtATimeAllWeek) {
  auto wind = [&](int now) { return BlessingAt(now, GlobalBuffType::explore_speedUp, rules); };
  EXPECT_EQ(wind(kWind - 1), 0);
  EXPECT_EQ(wind(kWind), 15);
  EXPECT_EQ(wind(kWind + kDay - 1), 15);
  EXPECT_EQ(wind(kWind + kDay), 0);
  EXPECT_EQ(wind(kWind + 7 * kDay), 15) << "it comes again";
  int last = 0;
  for (int now = kMonday; now < kMonday + 14 * kDay; now += kHour) {
    server::Blessing latest = server::LatestBlessing(now, rules);
    ASSERT_TRUE(latest.row);
    EXPECT_GE(latest.id, last) << "clients would not hear of it";
    last = latest.id;
    auto running = std::ranges::count_if(rules.blessings.All(), [&](auto* row) {
      return BlessingAt(now, GlobalBuffType(row->type), rules) > 0;
    });
    EXPECT_LE(running, 1);
    // The comparison counts as 1 or 0: one blessing runs until the latest has ended, and none
    // after that.
    EXPECT_EQ(running, now < latest.end);
  }
}

TEST_F(Blessings, ClientsHearOfEachOnceTheyHaveFoundTheirWay) {
  Guest guest{play};
  guest.LogIn();
  Request_Heartbeat request;
  auto beat = [&] {
    request.activityBuffVersion = guest.Ask<Response_Heartbeat>(request).activityBuffVersion;
    return guest.Pushed<Response_Activity_Buff_Info>();
  };
  auto rise = [&](int level) {
    server::Player player = guest.Record();
    player.data.level = level;
    play.game->accounts.Replace(player);
  };
  const EquipQualityConfig& sword = *rules.pieces.Find(201021);
  auto price = [&] { return server::SellPriceOf(guest.Record(), sword, rules); };
  rise(6);
  int usual = price();
  EXPECT_THAT(beat(), SizeIs(0));
  Set(kMarket);
  // The beat at level 5 must not use the news up: after the rise to 6 it still comes.
  rise(5);
  EXPECT_THAT(beat(), SizeIs(0));
  EXPECT_EQ(price(), usual);
  rise(6);
  auto news = beat();
  ASSERT_THAT(news, SizeIs(1));
  ASSERT_THAT(news[0].activityBuffList, SizeIs(1));
  const ActivityBuff& buff = news[0].activityBuffList[0];
  EXPECT_EQ(buff.activityTime, kMarketHours * kHour);
  EXPECT_EQ(buff.textList[int(LanguageType::ENGLISH)].buffTitle2, "Price +10%");
  // The tenth is rounded up: a price of 105 would rise by 11, not by 10.5.
  EXPECT_EQ(price(), usual + int(std::ceil(0.1 * usual)));
  EXPECT_THAT(beat(), SizeIs(0)) << "it knows that one";

  Request_Activity_Buff_Update update;
  update.buffId = buff.buffId;
  EXPECT_EQ(guest.Ask<Response_Activity_Buff_Update>(update).activityBuff.buffState, 1);
  // The end itself lies outside: at this very second the state is 2 and the price usual.
  Set(kMarket + kMarketHours * kHour);
  EXPECT_EQ(guest.Ask<Response_Activity_Buff_Update>(update).activityBuff.buffState, 2);
  EXPECT_EQ(price(), usual);
}

}  // namespace
