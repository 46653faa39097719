/*
 * Plays purchases against a test server, from the order through the receipt to the goods. An order
 * request gives a gameOrderId, and a receipt of "test:" and that id then hands in the payment; Buy
 * does both in one go. The tests look at gems, pushed messages and the stored record to see what
 * has arrived. They share a wall clock that starts at a Monday midnight and is moved by days, and
 * a server.json that opens or closes the till.
 */
#include "server/Till.h"

#include "client/config/OfferRules.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/PayMessages.h"
#include "client/messages/SevenDayMessages.h"
#include "engine/base/Clock.h"
#include "server/Now.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int kDay = 24 * 3600, kCard = 6, kVipPurchase = int(EPayActivityType::VipPurchase);

class TillOfServer : public testing::Test {
 protected:
  // The members are built before this body runs, so play.saved is there for the file. The clock is
  // set before the guest logs in, so his account begins with the week.
  TillOfServer() {
    Clock::SetWall(kMonday * 1000);
    SetSells(true);
    guest.LogIn();
  }
  // The clock is static and outlives the test, so it is put back for the next one.
  ~TillOfServer() override { Clock::Reset(); }
  void SetSells(bool sells) { WriteFile(play.saved / "server.json", sells ? "{\"sells\": true}" : "{  }"); }
  // Days may be fractions: 6.9 is the evening of Sunday, and 7 is the first second of the next
  // Monday.
  void SetDay(float day) { Clock::SetWall((kMonday + int64_t(day * kDay)) * 1000); }

  Request_Pay_Order OrderOf(int price, int kind = 1) {
    Request_Pay_Order order;
    order.priceId = order.payActivityId = price;
    order.payActivityType = kind;
    return order;
  }
  Response_Pay_Balance HandIn(const std::string& receipt) {
    Request_Pay_Balance request;
    request.purchase = Concat("{\"OriginalJson\":\"", receipt, "\",\"productSign\":\"sss\"}");
    return guest.Ask<Response_Pay_Balance>(request);
  }
  Response_Pay_Balance Buy(int price, int kind = 1) {
    return HandIn("test:" + guest.Ask<Response_Pay_Order>(OrderOf(price, kind)).gameOrderId);
  }
  int Gems() { return guest.Record().data.gem; }

  // 1'800'000'000 % kDay is 28'800, which is eight hours. Taking them off leads back to midnight,
  // and three days more give 1'800'230'400.
  static constexpr int64_t kMonday =
      1'800'000'000 - 1'800'000'000 % kDay + 3 * kDay;  // a Friday, and three days
  // Guest holds on to play, so play has to be declared first; it is then also destroyed last.
  Play play;
  Guest guest{play};
};

TEST_F(TillOfServer, WhatWasPaidComesOnceAndIsConfirmedAsOftenAsAsked) {
  auto order = guest.Ask<Response_Pay_Order>(OrderOf(1));
  EXPECT_EQ(order.amount, 99);
  EXPECT_EQ(order.productId, "cragholm.gems_small");
  EXPECT_EQ(guest.Ask<Response_Pay_Order>(OrderOf(1)).gameOrderId, order.gameOrderId) << "tapped twice";
  int gems = Gems();
  // None of these names an order that was made: the prefix is missing, or the id is missing or
  // unknown.
  for (const char* receipt : {"", "test:", "test:another-1", "paid"})
    EXPECT_EQ(HandIn(receipt).productId, "") << receipt;
  EXPECT_EQ(guest.Try(Request_Pay_Balance()), Guest::kGood) << "clients ask before anybody has paid";
  EXPECT_EQ(Gems(), gems);
  // The first round brings the gems. The second repeats it on the same server and the third after
  // a restart, so what is settled must outlast the running server.
  for (int i = 0; i < 3; ++i) {
    auto confirmed = HandIn("test:" + order.gameOrderId);
    EXPECT_EQ(confirmed.purchase, order.gameOrderId);
    ASSERT_THAT(confirmed.itemList, SizeIs(1));
    EXPECT_EQ(Gems(), gems + confirmed.itemList[0].count);
    if (i == 1) play.Restart(), guest.LogIn();
  }
}

TEST_F(TillOfServer, EachPackIsSoldOnceAWeek) {
  // Joins the price ids in the order of the list. A pack that is sold keeps its place with price
  // 0, so "123" becomes "103".
  auto offered = [&] {
    std::string prices;
    for (auto& pack : guest.Ask<Response_Pay_GeneralPurchase>(Request_Pay_GeneralPurchase())
                          .generalPurchaseList.purchaseList)
      prices += ToText(pack.payProduct.priceId);
    return prices;
  };
  EXPECT_EQ(offered(), "123");
  Buy(2);
  EXPECT_EQ(offered(), "103");
  EXPECT_EQ(guest.Try(OrderOf(2)), Refused::kNotNow);
  SetDay(6.9f);
  EXPECT_EQ(guest.Try(OrderOf(2)), Refused::kNotNow);
  SetDay(7);
  EXPECT_EQ(offered(), "123");
  EXPECT_EQ(guest.Try(OrderOf(2)), Guest::kGood);
  EXPECT_EQ(guest.Try(OrderOf(4)), Refused::kNotYours);
  EXPECT_EQ(guest.Try(OrderOf(kCard)), Refused::kNotYours) << "that is no pack";
}

TEST_F(TillOfServer, ThePassOfTheFirstDaysIsBoughtOnce) {
  constexpr int kPass = 7, kSevenDayPurchase = int(EPayActivityType::SevenDayPurchase);
  auto check = [&] { return guest.Ask<Response_Activity_SevenDayCheck>(Request_Activity_SevenDayCheck()); };
  EXPECT_EQ(check().payProduct.priceId, kPass);
  // It pays for what was taken without it; what still waits is taken with it.
  constexpr int kTaken = int(ESevenDayTaskState::Rewarded), kWaits = int(ESevenDayTaskState::CanReward),
                kOver = int(ESevenDayTaskState::VIPRewarded);
  server::Player player = guest.Record();
  player.sevenDays.goals = {{101, kTaken}, {102, kTaken}, {103, kWaits}};
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  const auto& goals = play.game->rules.sevenDayGoals;
  // Read before the purchase. Goals 101 and 102 are already taken, so each owes its
  // reward3_number; 103 still waits and adds nothing yet.
  int gems = Gems(), owed = goals.Find(101)->reward3_number + goals.Find(102)->reward3_number;
  Buy(kPass, kSevenDayPurchase);
  EXPECT_EQ(Gems(), gems + owed);
  EXPECT_THAT(guest.Pushed<Response_Activity_SevenDayChange>(), SizeIs(3)) << "the pass and two goals";
  EXPECT_EQ(guest.Record().sevenDays.goals, (std::map<int, int>{{101, kOver}, {102, kOver}, {103, kWaits}}));
  EXPECT_EQ(check().sevenDayFlag, 1);
  EXPECT_EQ(check().payProduct.priceId, 0);
  EXPECT_EQ(guest.Try(OrderOf(kPass, kSevenDayPurchase)), Refused::kNotNow);
}

TEST_F(TillOfServer, WhoHasPaidHasHisGoodsWhenACancellationArrivesLate) {
  Request_Pay_OrderCancel cancel;
  cancel.gameOrderId = guest.Ask<Response_Pay_Order>(OrderOf(1)).gameOrderId;
  EXPECT_EQ(guest.Ask<Response_Pay_Order>(OrderOf(1)).gameOrderId, cancel.gameOrderId) << "at the till again";
  // The first round cancels an order that is still open, the second one that is already settled.
  // The receipt must bring its product both times.
  for (const char* when : {"before he pays", "afterwards"}) {
    EXPECT_EQ(guest.Try(cancel), Guest::kGood);
    EXPECT_NE(HandIn("test:" + cancel.gameOrderId).productId, "") << when;
  }
}

// The client knows the receipts that it has handled by their orders.
TEST_F(TillOfServer, AnOlderCopyOfTheAccountsRepeatsNoOrder) {
  server::Player older = guest.Record();
  std::string order = Buy(1).gameOrderId;
  // Sets the account back to before the purchase. Day 1 lies in the same week, so pack 1 can be
  // bought again only because its sale is forgotten too.
  play.game->accounts.Save(older);
  play.game->accounts.Replace(older);
  SetDay(1);
  EXPECT_NE(Buy(1).gameOrderId, order);
}

TEST_F(TillOfServer, OnlyServersOfTheirPlayersBelieveThem) {
  auto order = guest.Ask<Response_Pay_Order>(OrderOf(1));
  int gems = Gems();
  // The order was made while the till was open. Closing it needs no restart, and it also holds
  // back receipts for orders that exist already.
  SetSells(false);
  EXPECT_EQ(guest.Try(OrderOf(2)), kTillClosed);
  Request_Pay_Balance balance;
  balance.purchase = "{\"OriginalJson\":\"test:" + order.gameOrderId + "\"}";
  EXPECT_EQ(guest.Try(balance), kTillClosed);
  EXPECT_EQ(Gems(), gems);
}

TEST_F(TillOfServer, ACardRunsForThirtyDaysAndRisesWithEachRenewal) {
  auto beat = [&] {
    guest.Ask<Response_Heartbeat>(Request_Heartbeat());
    return guest.Pushed<Response_Pay_VIPChange>();
  };
  Buy(kCard, kVipPurchase);
  auto told = guest.Pushed<Response_Pay_VIPChange>();
  ASSERT_THAT(told, SizeIs(1));
  EXPECT_EQ(told[0].vipInfo.level, 1);
  EXPECT_EQ(told[0].vipInfo.remainTime, 30 * kDay);
  EXPECT_EQ(guest.Try(OrderOf(kCard, kVipPurchase)), Refused::kNotNow);
  // On day 26.9 the card has 3.1 days left and cannot be renewed; on day 27.5 it has 2.5 left and
  // can. The rest is added to the new thirty days, which gives 32.5 and moves the end to day 60.
  SetDay(26.9f);
  EXPECT_EQ(guest.Try(OrderOf(kCard, kVipPurchase)), Refused::kNotNow);
  SetDay(27.5f);
  Buy(kCard, kVipPurchase);
  EXPECT_EQ(guest.Record().vip.level, 2);
  EXPECT_EQ(server::Dated(guest.Record().vip, int(server::Now())).remainTime, int(32.5 * kDay));
  SetDay(59.9f);
  EXPECT_THAT(beat(), IsEmpty());
  SetDay(60.1f);
  auto over = beat();
  ASSERT_THAT(over, SizeIs(1)) << "by itself";
  EXPECT_EQ(over[0].vipInfo.state, int(EVIPState::Done));
  EXPECT_THAT(beat(), IsEmpty());
  // The card has run out, so this is no renewal that would lead to level 3, nor does he start
  // again at 1.
  Buy(kCard, kVipPurchase);
  EXPECT_EQ(guest.Record().vip.level, 2) << "who comes late keeps his level";
}

}  // namespace
