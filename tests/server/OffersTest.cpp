// What a shop game offers besides playing: adverts, the money box, the gifts of the day.
#include "client/messages/ActivityMessages.h"
#include "client/messages/AdMessages.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/PiggyBankMessages.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/RewardMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/MoneyBox.h"
#include "server/Now.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::SizeIs;

namespace {

// Cut down to the start of a day, so that the hours given to SetHour are hours of the day.
constexpr int64_t kNow = 1'800'000'000 - 1'800'000'000 % server::kDaySeconds;

class OffersOfServer : public testing::Test {
 protected:
  // Sets the hour before logging in, then gives enough experience to have a money box, which
  // players at level 6 do not get.
  OffersOfServer() {
    SetHour(1);
    guest.LogIn();
    Change([this](server::Player& player) {
      server::GiveExperience(player, rules.levels.Find(12)->experience * 50, rules);
    });
    guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  }
  ~OffersOfServer() override { Clock::Reset(); }
  // Hours may go past 23: 25 is one o'clock on the second day, and 49 the same hour on the third.
  void SetHour(int hour) { Clock::SetWall((kNow + hour * 3600) * 1000); }
  // The record is copied, and Save and Replace bring the change back into the game.
  void Change(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }

  // ---- Adverts
  void Watch(EAdType type) {
    Request_AD_Start start;
    start.adType = int(type);
    Request_AD_End end;
    end.adType = start.adType;
    end.adId = guest.Ask<Response_AD_Start>(start).adId;
    EXPECT_EQ(guest.Try(end), Guest::kGood);
    EXPECT_EQ(guest.Try(end), Refused::kNotYours) << "it ends once";
  }
  // The list is ordered by type and types start at 1, hence the index one lower.
  OneAdInfo Told(EAdType type) {
    return guest.Ask<Response_AD_UserData>(Request_AD_UserData()).adList.at(size_t(type) - 1);
  }
  int Left(EAdType type) { return Told(type).adDayRemain; }
  Refused TurnWheel(EWheelPay way) {
    Request_User_Lottery turn;
    turn.money = int(way);
    return guest.Try(turn);
  }

  // ---- The money box
  PiggyBankData Box() {
    return guest.Ask<Response_PiggyBank_BaseData>(Request_PiggyBank_ClickData()).piggyBankData;
  }
  // Books gold as if from sales at the present hour. The box takes a twentieth of it.
  void Sell(int64_t gold) {
    Change([&](server::Player& player) { server::LayIn(player, gold, int(server::Now()), rules); });
  }

  // The rules are a reference into this game and the guest talks to it, so it has to come first.
  Play play;
  const server::Rules& rules = play.game->rules;
  Guest guest{play};
};

TEST_F(OffersOfServer, AnAdvertIsUsedUpByWhatItPaysFor) {
  EXPECT_EQ(TurnWheel(EWheelPay::Advert), Refused::kNotNow) << "none was watched";
  EXPECT_EQ(TurnWheel(EWheelPay::Card), Refused::kNotNow) << "he has no card";
  Watch(EAdType::Prize);
  // Still two, since turns are counted and not adverts watched. An unused advert costs nothing of
  // the day's share.
  EXPECT_EQ(Left(EAdType::Prize), 2);
  Request_Jackpot_Refresh refresh;
  refresh.useType = int(EWheelPay::Advert);
  EXPECT_EQ(guest.Try(refresh), Refused::kNotNow) << "it was for a turn";
  SetHour(25);
  EXPECT_EQ(Told(EAdType::Prize).adCount, 1);
  EXPECT_EQ(TurnWheel(EWheelPay::Advert), Guest::kGood) << "what was watched stays good";
  EXPECT_EQ(Told(EAdType::Prize).adCount, 0);
  EXPECT_EQ(TurnWheel(EWheelPay::Advert), Refused::kNotNow);
  Watch(EAdType::Prize);
  EXPECT_EQ(TurnWheel(EWheelPay::Advert), Guest::kGood);
  // The advert kept from yesterday and the one watched today paid for two turns, which is the
  // share of a day.
  EXPECT_EQ(Left(EAdType::Prize), 0);
  Request_AD_Start start;
  start.adType = int(EAdType::Prize);
  EXPECT_EQ(guest.Try(start), Refused::kNotNow) << "two a day";
  auto wheel = guest.Ask<Response_Prize_Free>(Request_Prize_Free());
  EXPECT_EQ(wheel.freeState, 0);
  EXPECT_EQ(wheel.prizePoolStatus, 1) << "other prizes were not asked for";
  // Moves to exactly the second that freeTime promised, counted from hour 25, when the wheel was
  // asked.
  Clock::SetWall((kNow + 25 * 3600 + wheel.freeTime) * 1000);
  EXPECT_EQ(guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data()).freeState, 1) << "when it was promised";
  start.adType = 9;
  EXPECT_EQ(guest.Try(start), Refused::kNotYours);
  SetHour(49);
  Change([](server::Player& player) {
    player.vip = {.level = 1, .state = 1, .endTime = int(kNow + 100 * 3600)};
  });
  EXPECT_EQ(TurnWheel(EWheelPay::Card), Guest::kGood);
  refresh.useType = int(EWheelPay::Card);
  EXPECT_EQ(guest.Try(refresh), Guest::kGood);
  EXPECT_EQ(guest.Try(refresh), Refused::kNotNow);
  // A turn paid with the card takes one of the day's two as well, although no advert was watched.
  EXPECT_EQ(Left(EAdType::Prize), 1);
}

TEST_F(OffersOfServer, TheMoneyBoxIsEmptiedSevenTimesADay) {
  PiggyBankData box = Box();
  ASSERT_GT(box.targetGoldCount, 0);
  EXPECT_EQ(box.piggyBankState, int(EPiggyBankState::Processing));
  Sell(200);
  EXPECT_EQ(Box().hasBeenStored, 10) << "a twentieth";
  Request_PiggyBank_Props empty;
  EXPECT_EQ(guest.Try(empty), Refused::kNotNow);
  for (int stage = 1; stage <= 7; ++stage) {
    // Far more than fits: the box must stop at its target and not carry the rest into the next
    // stage.
    Sell(1'000'000'000);
    box = Box();
    EXPECT_EQ(box.currOrderIndex, stage);
    EXPECT_EQ(box.piggyBankState, int(EPiggyBankState::Pending));
    EXPECT_EQ(box.hasBeenStored, box.targetGoldCount);
    int64_t gold = guest.Record().data.gold;
    if (stage == 7)
      Change([](server::Player& player) {
        // Only the seventh stage is emptied with a card, which adds a tenth: 1000 in the box would
        // pay 1100.
        player.vip = {.level = 2, .state = 1, .endTime = std::numeric_limits<int>::max()};
      });
    int reward = guest.Ask<Response_PiggyBank_Props>(empty).rewardNum;
    EXPECT_EQ(guest.Record().data.gold, gold + reward);
    EXPECT_EQ(reward, stage < 7 ? box.targetGoldCount : box.targetGoldCount * 110 / 100) << "with a card";
  }
  Sell(1'000'000);
  EXPECT_EQ(guest.Try(empty), Refused::kNotNow);
  EXPECT_EQ(Box().piggyBankState, int(EPiggyBankState::hasNotStarted));
  // It is one o'clock, and after the seventh stage the box rests until midnight, 23 hours away.
  EXPECT_EQ(Box().stateCoolTime, 23 * 3600);
  SetHour(24);
  EXPECT_EQ(Box().piggyBankState, int(EPiggyBankState::Processing));
  // Fills the first box of the second day and leaves it. On the third day it must still be full
  // and first in line, not replaced by an empty one.
  Sell(1'000'000);
  SetHour(50);
  EXPECT_EQ(Box().piggyBankState, int(EPiggyBankState::Pending)) << "what is full waits for him";
  EXPECT_EQ(Box().currOrderIndex, 1);
}

TEST_F(OffersOfServer, BeginnersHaveNoMoneyBox) {
  Change([](server::Player& player) { player.data.level = 6; });
  Sell(1'000'000);
  // A target of 0 is how the answer says that there is no box, and what was sold before does not
  // fill one.
  EXPECT_EQ(Box().targetGoldCount, 0);
  EXPECT_EQ(guest.Try(Request_PiggyBank_Props()), Refused::kNotNow);
}

TEST_F(OffersOfServer, EachDayBringsAGiftAndABox) {
  auto gift = [&] { return guest.Ask<Response_Activity_List>(Request_Activity_List()).dailyGift; };
  for (int day = 0; day < 9; ++day) {
    SetHour(day * 24 + 2);
    DailyGift shown = gift();
    EXPECT_EQ(shown.opening, 1);
    // At two o'clock 22 hours are left of the day, before the gift is taken as well as after.
    EXPECT_EQ(shown.nextTime, 22 * 3600) << "the box has a next day too";
    auto taken = guest.Ask<Response_Activity_DailyGiftReward>(Request_Activity_DailyGiftReward());
    ASSERT_THAT(taken.itemList, SizeIs(1));
    EXPECT_EQ(taken.itemList[0].itemId, shown.itemId);
    // The answer to taking a gift already shows the next one, so its id has to be the nextId seen
    // before.
    EXPECT_EQ(taken.dailyGift.id, shown.nextId);
    EXPECT_EQ(taken.dailyGift.nextTime, 22 * 3600);
    EXPECT_EQ(guest.Try(Request_Activity_DailyGiftReward()), Refused::kNotNow);
  }
  Request_User_DailyBoxReward open;
  EXPECT_EQ(guest.Try(open), Refused::kNotNow) << "only for an advert";
  Watch(EAdType::DailyBox);
  EXPECT_GT(guest.Ask<Response_User_DailyBoxReward>(open).rewardItem.count, 0);
  // One advert opens the box once, and the state of 0 below shows the same.
  EXPECT_EQ(guest.Try(open), Refused::kNotNow);
  EXPECT_EQ(guest.Ask<Response_User_DailyBoxInfo>(Request_User_DailyBoxInfo()).dailyBoxState, 0);
}

}  // namespace
