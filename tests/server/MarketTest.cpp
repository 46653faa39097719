/*
 * Trades on the market as two logged-in guests and as the residents, who buy and deliver while the
 * clock is stepped forward. Goods or money leave the owner when a booth is filled, what comes in
 * waits in the booth, and a further request collects it. Tests prepare players through Change, and
 * some put altered listings straight into the market to reach large sums quickly. Limits for a day
 * depend on the wall clock, so the fixture fixes it at the start and gives it back at the end.
 */
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/MarketMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Heroes.h"
#include "server/Traders.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::Each;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int64_t kNow = 1'800'000'000;
// The market names a piece by its base id and a quality, the bag by one id for both: 201020 in
// quality 1 is 201021, in quality 5 it is 201025.
constexpr int kSword = 201020, kPlainSword = 201021, kSwordPrice = 70, kFang = 40101, kFangPrice = 60;
constexpr int kHour = 3600;
enum { kOffer, kRequest };
// A buyer meets offers and a seller meets requests, so kBuying belongs to kOffer and kSelling to
// kRequest.
enum { kBuying, kSelling };

class MarketTest : public testing::Test {
 protected:
  // The members exist before this body runs, so the clock is set after the game has started but
  // before anybody logs in. SetWall takes milliseconds, while Clock::Step and the times of booths
  // are in seconds.
  MarketTest() {
    Clock::SetWall(kNow * 1000);
    for (Guest* guest : {&seller, &buyer}) {
      guest->LogIn();
      Change(*guest, [](server::Player& player) {
        player.data.level = 10;
        player.data.gold = 100'000;
        player.data.gem = 1000;
        player.data.bagLimit = player.data.pileLimit = 200;
      });
    }
  }
  // The clock is shared by the whole program, and a later test would otherwise start at this one's
  // time.
  ~MarketTest() override { Clock::Reset(); }

  // Works on a copy of the record and hands it back with Save and Replace, so whatever the
  // function changes is in force for the next request.
  void Change(Guest& guest, const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Counts plain swords in the bag. One that a hero wears or that stands in a booth is not among
  // them.
  int Swords(Guest& guest) {
    server::Player player = guest.Record();
    BagEquip* stack = server::FindEquip(player, ToText(kPlainSword));
    return stack ? stack->count : 0;
  }
  int Fangs(Guest& guest) {
    auto held = guest.Record().items.find(kFang);
    return held == guest.Record().items.end() ? 0 : held->second;
  }
  // The braces follow the order of the fields, not that of the parameters: the kind comes fifth.
  // Quality is 1 here, and a test that wants another sets itemQuality afterwards.
  static Request_Market_ListedItems List(int kind, int type, int id, int count, int price, int money = 0) {
    Request_Market_ListedItems request;
    request.listedItems = {type, id, 1, count, kind, money, price, 0};
    return request;
  }
  static Request_Market_BuyOrSellOne Deal(int side, int type, int id, int price, int money = 0) {
    Request_Market_BuyOrSellOne request;
    request.buyOrSell = side;
    request.itemType = type;
    request.itemId = id;
    request.itemQuality = 1;
    request.costMoney = price;
    request.moneyType = money;
    return request;
  }
  // The pointer to a member picks which field gets the number of the booth, so one helper serves
  // collecting, renewing and taking down. Booths count from 1, although the list from Booths()
  // counts from 0.
  template <class Request>
  static Request At(int Request::*field, int booth) {
    Request request;
    request.*field = booth;
    return request;
  }
  // Asking for the booths is also what puts out the news that Flag reports, so the order of the
  // two matters in a test.
  std::vector<BoothItemData> Booths(Guest& guest) {
    return guest.Ask<Response_Market_BoothData>(Request_Market_BoothData()).saleList;
  }
  // A heartbeat reports news without putting it out; two in a row give the same answer.
  int Flag(Guest& guest) { return guest.Ask<Response_Heartbeat>(Request_Heartbeat()).newMarketEvent; }
  // The answer depends on who asks, because a player is not shown his own offers and requests.
  SellOneItem Figures(Guest& guest, int side, int type, int id) {
    Request_Market_OneItemRef request;
    request.buyOrSell = side;
    request.itemType = type;
    request.itemId = id;
    request.itemQuality = 1;
    return guest.Ask<Response_Market_OneItemRef>(request).sellOneItem;
  }

  // The guests are built with a reference to the game, so it has to be declared before them.
  Play play;
  Guest seller{play, "one"}, buyer{play, "another"};
};

TEST_F(MarketTest, ResidentsBuyWhatHasAFairPrice) {
  Change(seller,
         [&](server::Player& player) { server::GiveEquip(player, kPlainSword, 5, 0, play.game->rules); });
  int swords = Swords(seller);
  // The five swords leave the bag at once and stand in the booth for twelve hours.
  auto booths = seller.Ask<Response_Market_BoothData>(List(kOffer, kMarketEquipment, kSword, 5, kSwordPrice));
  ASSERT_THAT(booths.saleList, SizeIs(1));
  EXPECT_EQ(booths.saleList[0].remainNum, 5);
  EXPECT_EQ(booths.saleList[0].remainTime, 12 * kHour);
  EXPECT_EQ(Swords(seller), swords - 5);
  EXPECT_EQ(Flag(seller), 0);

  Clock::Step(11 * 60);
  EXPECT_EQ(Flag(seller), 1);
  // The news has to survive a restart, so it cannot live in memory alone.
  play.Restart();
  EXPECT_EQ(Flag(seller), 1) << "until he looks";
  booths.saleList = Booths(seller);
  EXPECT_EQ(booths.saleList[0].remainNum, 3);
  // Of 70 gold the seller gets 63, so two swords sold leave 126 waiting in the booth.
  EXPECT_EQ(booths.saleList[0].exchangeNum, 2 * 63) << "a tenth less";
  EXPECT_EQ(Flag(seller), 0);

  int64_t gold = seller.Record().data.gold;
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_DealWith::dealLocation, 1));
  EXPECT_EQ(seller.Record().data.gold, gold + 2 * 63);
  // The two sales were paid out a moment ago and nothing new has come in, so there is nothing to
  // collect.
  EXPECT_EQ(seller.Try(At(&Request_Market_DealWith::dealLocation, 1)), Refused::kNotNow) << "once";
  Clock::Step(kHour);
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_DealWith::dealLocation, 1));
  EXPECT_EQ(seller.Record().data.gold, gold + 5 * 63);
  // A booth that is sold out and collected disappears by itself.
  EXPECT_THAT(Booths(seller), IsEmpty());
}

TEST_F(MarketTest, WhatIsTooDearStaysUntilItRunsOut) {
  int swords = Swords(seller);
  // At 140 gold, twice the fair price, no resident buys, and only the time runs on.
  seller.Ask<Response_Market_BoothData>(List(kOffer, kMarketEquipment, kSword, 2, 2 * kSwordPrice));
  Clock::Step(13 * kHour);
  auto booths = Booths(seller);
  ASSERT_THAT(booths, SizeIs(1));
  EXPECT_EQ(booths[0].remainNum, 2);
  // One hour past the twelve the time stands at 0, not below it, and the two swords are still in
  // the booth.
  EXPECT_EQ(booths[0].remainTime, 0);
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_UpdatePut::boothFileId, 1));
  EXPECT_EQ(Booths(seller)[0].remainTime, 12 * kHour);
  // Time can be renewed only after it has run out, and the line above has just given a full twelve
  // hours.
  EXPECT_EQ(seller.Try(At(&Request_Market_UpdatePut::boothFileId, 1)), Refused::kNotNow);
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_OffShelf::offShelf, 1));
  EXPECT_EQ(Swords(seller), swords);
  EXPECT_THAT(Booths(seller), IsEmpty());
}

TEST_F(MarketTest, ManyBoothsTellTheirNewsToo) {
  constexpr int kBooths = 8;
  Change(seller, [](server::Player& player) { player.booths = kBooths; });
  for (int booth = 0; booth < kBooths; ++booth)
    ASSERT_EQ(seller.Try(List(kRequest, kMarketItem, kFang, 1, kFangPrice)), Guest::kGood);
  // One step passes far more than the twelve hours a booth stands. A single look must then put out
  // the news of all eight.
  Clock::Step(1000 * kHour);
  EXPECT_EQ(Flag(seller), 1);
  Booths(seller);
  EXPECT_EQ(Flag(seller), 0);
}

TEST_F(MarketTest, RequestsArePaidForAndFilled) {
  int64_t gold = seller.Record().data.gold;
  // The wish offers 90 for each fang and costs 100, since the tax comes on top. For ten of them
  // 1000 gold is taken in advance.
  seller.Ask<Response_Market_BoothData>(List(kRequest, kMarketItem, kFang, 10, kFangPrice * 3 / 2));
  EXPECT_EQ(seller.Record().data.gold, gold - 10 * 100) << "90 each, and the tax";
  Clock::Step(61 * 60);
  EXPECT_EQ(Booths(seller)[0].exchangeNum, 3);
  int fangs = Fangs(seller);
  // With the pile filled to its limit there is no room for three more. The refusal must leave them
  // in the booth, and afterwards the old number is put back so that the count below holds.
  Change(seller, [](server::Player& player) { player.items[kFang] = player.data.pileLimit; });
  EXPECT_EQ(seller.Try(At(&Request_Market_DealWith::dealLocation, 1)), Refused::kNoRoom);
  EXPECT_EQ(Booths(seller)[0].exchangeNum, 3) << "they wait";
  Change(seller, [&](server::Player& player) { player.items[kFang] = fangs; });
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_DealWith::dealLocation, 1));
  EXPECT_EQ(Fangs(seller), fangs + 3);
  seller.Ask<Response_Market_BoothData>(At(&Request_Market_OffShelf::offShelf, 1));
  // Seven fangs never came, and their 700 gold returns with the tax. Three at 100 remain paid.
  EXPECT_EQ(seller.Record().data.gold, gold - 3 * 100);
}

TEST_F(MarketTest, ResidentsBringWhatTheyWouldSellAtItsPrice) {
  struct Case {
    int quality, share;
    bool comes;
  };
  for (auto [quality, share, comes] : std::initializer_list<Case>{
           {1, 100, true}, {1, 95, false}, {3, 100, true}, {4, 300, false}, {105, 300, false}}) {
    // The share is a percentage and multiplied before dividing, so 95 of a price of 70 gives 66.
    auto wish = List(kRequest, kMarketEquipment, kSword, 1,
                     play.game->rules.PieceOf(kSword, quality)->auction_price * share / 100);
    wish.listedItems.itemQuality = quality;
    ASSERT_EQ(seller.Try(wish), Guest::kGood);
    Clock::Step(11 * kHour);
    EXPECT_EQ(Booths(seller)[0].exchangeNum, comes) << quality << " at " << share;
    // Takes the wish down so that the first booth belongs to the next case.
    seller.Ask<Response_Market_BoothData>(At(&Request_Market_OffShelf::offShelf, 1));
  }
}

// They have ten a day, and those of a week at most.
TEST_F(MarketTest, ResidentsSaveTheirGemsForTheNextOffer) {
  constexpr int kGemPrice = 14, kDays = 28;  // nearly twice what it is worth
  Change(seller, [&](server::Player& player) {
    // Without these sales on record an offer for gems is refused with kNotNow.
    server::Did(player, server::Deed::kSell, 0, 1000);
    server::GiveEquip(player, kPlainSword, 100, 0, play.game->rules);
  });
  int before = Swords(seller);
  auto offer = [&] {
    for (int booth = 1; booth <= 2; ++booth)
      ASSERT_EQ(seller.Try(List(kOffer, kMarketEquipment, kSword, 10, kGemPrice, kMarketGems)), Guest::kGood);
  };
  // Gives the number sold since "before" was last read, not since the last offer.
  auto takeBack = [&] {
    for (int booth = 1; booth <= 2; ++booth)
      seller.Ask<Response_Market_BoothData>(At(&Request_Market_OffShelf::offShelf, booth));
    return before - Swords(seller);
  };
  offer();
  EXPECT_EQ(takeBack(), 0) << "nobody has come yet";
  offer();
  Clock::Step(10 * kHour);
  // A week's savings are 70 gems, which at 14 apiece pay for five swords, although twenty were on
  // offer in two booths.
  EXPECT_EQ(takeBack(), 5);
  for (int night = 1; night < 2 * kDays; ++night) {
    offer();
    Clock::Step(12 * kHour);
    takeBack();
  }
  // Savings of 70 and 28 days at 10 make 350 gems, enough for 25 swords. Two fewer are allowed for
  // gems still being saved at the end.
  int all = (70 + 10 * kDays) / kGemPrice, sold = before - Swords(seller);
  EXPECT_LE(sold, all);
  EXPECT_GE(sold, all - 2) << "what one night leaves is there in the next";
  // A hundred days without an offer must not pile up a thousand gems: again five swords are sold,
  // the worth of one week.
  Clock::Step(100 * 24 * kHour);
  before = Swords(seller);
  offer();
  Clock::Step(10 * kHour);
  EXPECT_EQ(takeBack(), 5);
}

TEST_F(MarketTest, PlayersTradeWithEachOtherWhileOneIsAway) {
  constexpr int kPrice = 90, kWish = 85;  // between what residents pay and what they ask
  seller.Ask<Response_Market_BoothData>(List(kOffer, kMarketEquipment, kSword, 2, kPrice));
  auto shown = Figures(buyer, kBuying, kMarketEquipment, kSword);
  EXPECT_EQ(shown.goldPrice, kPrice) << "residents ask more";
  EXPECT_NE(Figures(seller, kBuying, kMarketEquipment, kSword).goldPrice, kPrice) << "not his own";

  int64_t gold = buyer.Record().data.gold;
  int swords = Swords(buyer);
  auto deal = buyer.Ask<Response_Market_BuyOrSellOne>(Deal(kBuying, kMarketEquipment, kSword, kPrice - 1));
  // A price below the offer is not an error but an answer with reason -1, and it carries the price
  // that holds now.
  EXPECT_EQ(deal.reason, -1);
  EXPECT_EQ(deal.sellOneItem.goldPrice, kPrice);
  deal = buyer.Ask<Response_Market_BuyOrSellOne>(Deal(kBuying, kMarketEquipment, kSword, kPrice));
  EXPECT_EQ(deal.reason, 1);
  EXPECT_EQ(buyer.Record().data.gold, gold - kPrice);
  EXPECT_EQ(Swords(buyer), swords + 1);
  auto booths = Booths(seller);
  EXPECT_EQ(booths[0].remainNum, 1);
  // The buyer paid 90, and 81 of it waits for the seller once the tenth is taken off.
  EXPECT_EQ(booths[0].exchangeNum, kPrice * 9 / 10);

  // Somebody offers one for less meanwhile.
  seller.Ask<Response_Market_BoothData>(List(kOffer, kMarketEquipment, kSword, 1, kPrice - 5));
  gold = buyer.Record().data.gold;
  EXPECT_EQ(buyer.Ask<Response_Market_BuyOrSellOne>(Deal(kBuying, kMarketEquipment, kSword, kPrice)).reason,
            1);
  // The buyer named 90 but is given the cheaper sword at 85, and pays no more than that.
  EXPECT_EQ(buyer.Record().data.gold, gold - kPrice + 5);

  // The other way round.
  buyer.Ask<Response_Market_BoothData>(List(kRequest, kMarketEquipment, kSword, 1, kWish));
  EXPECT_EQ(Figures(seller, kSelling, kMarketEquipment, kSword).goldPrice, kWish);
  gold = seller.Record().data.gold;
  EXPECT_EQ(seller.Ask<Response_Market_BuyOrSellOne>(Deal(kSelling, kMarketEquipment, kSword, kWish)).reason,
            1);
  // Whoever fills a request gets the full 85, because the one who asked has already paid the tax.
  EXPECT_EQ(seller.Record().data.gold, gold + kWish);
  EXPECT_EQ(Booths(buyer)[0].exchangeNum, 1);
}

// One piece for ten times its price, or a wish for next to nothing, would be all that others find.
TEST_F(MarketTest, WhoAsksTooMuchKeepsNobodyFromResidents) {
  // Ten times the price is the highest a booth accepts: 700 passes here, while 701 is refused in
  // another test.
  seller.Ask<Response_Market_BoothData>(List(kOffer, kMarketEquipment, kSword, 1, 10 * kSwordPrice));
  buyer.Ask<Response_Market_BoothData>(List(kRequest, kMarketItem, kFang, 1, 13));
  int wanted = 0;
  for (int round = 0; round < 3; ++round) {
    SellOneItem offer = Figures(buyer, kBuying, kMarketEquipment, kSword);
    // The seller's 700 must not be what the buyer is shown, so the figure has to come from
    // residents, at twice the fair price or less.
    EXPECT_LE(offer.goldPrice, 2 * kSwordPrice);
    auto deal =
        buyer.Ask<Response_Market_BuyOrSellOne>(Deal(kBuying, kMarketEquipment, kSword, offer.goldPrice));
    EXPECT_EQ(deal.reason, 1);
    // The owner of a wish sees what others want.
    int residents = Figures(buyer, kSelling, kMarketItem, kFang).goldPrice;
    wanted += residents > 0;
    // The seller sees the residents' price while they want fangs. With none of them asking, the
    // buyer's 13 is what remains.
    EXPECT_EQ(Figures(seller, kSelling, kMarketItem, kFang).goldPrice, residents ? residents : 13);
    Clock::Step(3 * kHour);
  }
  // In at least one round residents must want fangs, or the rule that they come before the poor
  // wish would go untested.
  EXPECT_GT(wanted, 0);
  EXPECT_EQ(Booths(seller)[0].remainNum, 1);
}

// Nobody fills one purse out of many.
TEST_F(MarketTest, ADayBringsOnlySoManyGemsFromOthers) {
  constexpr int kGemPrice = 14;
  for (Guest* guest : {&seller, &buyer})
    Change(*guest, [](server::Player& player) { server::Did(player, server::Deed::kSell, 0, 1000); });
  int64_t before = seller.Record().data.gem;
  ASSERT_EQ(seller.Try(List(kOffer, kMarketEquipment, kSword, 1, kGemPrice, kMarketGems)), Guest::kGood);
  // The listing is a copy and counts only after Put. In it, waits is what can still be collected
  // and paid is the part of it that came from other players, here the full 280.
  server::Listing paid = play.game->market.Of(seller.Record().userId).at(0);
  paid.waits = paid.paid = 280;
  play.game->market.Put(paid);
  auto collect = [&] { return seller.Try(At(&Request_Market_DealWith::dealLocation, 1)); };
  EXPECT_EQ(collect(), Guest::kGood);
  // Of the 280 gems 200 are paid out today, and the other 80 have to wait for the next day.
  EXPECT_EQ(seller.Record().data.gem, before + 200);
  EXPECT_EQ(collect(), Refused::kPaidTomorrow);
  // Taking the booth down gives back the sword, but the gems of which today's share is spent stay
  // behind.
  EXPECT_EQ(seller.Try(At(&Request_Market_OffShelf::offShelf, 1)), Guest::kGood);
  EXPECT_EQ(Booths(seller).at(0).exchangeNum, 80) << "the rest waits";
  Clock::Step(24 * kHour);
  EXPECT_EQ(collect(), Guest::kGood);
  EXPECT_EQ(seller.Record().data.gem, before + 280);
  EXPECT_THAT(Booths(seller), IsEmpty());
}

TEST_F(MarketTest, MoneyThatComesLaterTakesNoBooth) {
  constexpr int kDear = 450;
  Change(seller, [&](server::Player& player) {
    player.booths = 2;
    server::GiveEquip(player, kPlainSword, 10, 0, play.game->rules);
  });
  auto offer = List(kOffer, kMarketEquipment, kSword, 1, 10 * kSwordPrice);
  auto collect = [&](int booth) { return seller.Try(At(&Request_Market_DealWith::dealLocation, booth)); };
  for (int booth : {1, 2}) {
    ASSERT_EQ(seller.Try(offer), Guest::kGood);
    server::Listing sold = play.game->market.Of(seller.Record().userId).at(size_t(booth - 1));
    // Makes the listing look sold out to other players, with 450 gems waiting, more than two days
    // can pay.
    sold.left = 0;
    sold.money = kMarketGems;
    sold.waits = sold.paid = kDear;
    play.game->market.Put(sold);
  }
  EXPECT_EQ(seller.Try(offer), Refused::kTooMany) << "he has not come for it yet";
  // This pays 200 and uses up the day. What is left in both listings can no longer be collected
  // today, so it stops holding booths.
  EXPECT_EQ(collect(1), Guest::kGood);
  EXPECT_THAT(Booths(seller), SizeIs(1)) << "one is free";
  ASSERT_EQ(seller.Try(offer), Guest::kGood);
  ASSERT_EQ(seller.Try(offer), Guest::kGood);
  EXPECT_EQ(seller.Try(offer), Refused::kTooMany);
  EXPECT_THAT(Booths(seller), Each(Field(&BoothItemData::exchangeNum, 0)));
  auto listings = play.game->market.Of(seller.Record().userId);
  // Keeps the unsold listing twice: one copy is altered and put in, the other restores it
  // afterwards.
  server::Listing open = *std::ranges::find(listings, 1, &server::Listing::left), sold = open;
  sold.left = 0;
  sold.money = kMarketGems;
  sold.waits = sold.paid = kDear;
  play.game->market.Put(sold);
  EXPECT_THAT(Booths(seller), SizeIs(2)) << "no booth seems free that would take nothing";
  play.game->market.Put(open);
  auto all = seller.Ask<Response_Market_BoothData>(Request_Market_BoothData());
  // What is shown and what is paid later must add up to the listings the market holds, so none
  // gets lost from sight.
  EXPECT_EQ(all.saleList.size() + size_t(all.paidLater), play.game->market.Of(seller.Record().userId).size());
  EXPECT_GT(all.paidLater, 0) << "he can be told of what he does not see";
  // Money that cannot be collected today is no news. It becomes news when the day changes.
  EXPECT_EQ(Flag(seller), 0);

  int64_t before = seller.Record().data.gem;
  for (int day = 0; day < 10; ++day) {
    Clock::Step(24 * kHour);
    if (!day) EXPECT_EQ(Flag(seller), 1) << "there is something for him again";
    // The shown booth may have any number, so its boothFileId is used rather than 1.
    if (int waits = Booths(seller)[0].exchangeNum; waits > 0)
      EXPECT_EQ(collect(Booths(seller)[0].boothFileId), Guest::kGood) << "it comes first: " << waits;
  }
  // Both listings held 900 gems and 200 came before the loop. The remaining 250 and 450 take two
  // and three collections, so ten days are plenty.
  EXPECT_EQ(seller.Record().data.gem, before + 2 * kDear - 200);
}

TEST_F(MarketTest, ADayBringsNoMoreGoldFromOthersThanAnybodyMakes) {
  constexpr int kFineSword = 201025, kDear = 2500, kADay = 100'000, kTogether = 20;
  Change(seller, [&](server::Player& player) {
    player.data.level = 9;
    server::GiveEquip(player, kFineSword, 3 * kTogether, 0, play.game->rules);
  });
  auto offer = List(kOffer, kMarketEquipment, kSword, kTogether, kDear);
  auto deal = Deal(kBuying, kMarketEquipment, kSword, kDear);
  // Offer and deal must name the same quality, and 5 is that of the piece 201025 put into the bag.
  offer.listedItems.itemQuality = deal.itemQuality = 5;
  int64_t before = seller.Record().data.gold;
  auto sell = [&] {
    EXPECT_EQ(seller.Try(offer), Guest::kGood);
    // The buyer gets just enough gold for this round and an empty bag, so neither money nor room
    // can stop the twenty deals.
    Change(buyer, [](server::Player& player) {
      player.data.gold = kTogether * kDear;
      player.equips.clear();
    });
    for (int i = 0; i < kTogether; ++i) EXPECT_EQ(buyer.Try(deal), Guest::kGood);
    return seller.Try(At(&Request_Market_DealWith::dealLocation, 1));
  };
  // Each round brings 20 times 2500 less a tenth, 45,000 gold. The third collection still succeeds
  // but pays only 10,000, which fills the day's 100,000.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(sell(), Guest::kGood);
  EXPECT_EQ(seller.Record().data.gold, before + kADay);
  // What residents pay does not count.
  server::Listing sold = play.game->market.Of(seller.Record().userId).at(0);
  EXPECT_EQ(sold.waits, sold.paid);
  // Raises waits but not paid, which makes the 500 count as coming from residents. They are paid
  // out although the day's share is spent.
  sold.waits += 500;
  play.game->market.Put(sold);
  auto collect = [&] { return seller.Try(At(&Request_Market_DealWith::dealLocation, 1)); };
  EXPECT_EQ(collect(), Guest::kGood);
  EXPECT_EQ(seller.Record().data.gold, before + kADay + 500);
  EXPECT_EQ(collect(), Refused::kPaidTomorrow);
  Clock::Step(24 * kHour);
  EXPECT_EQ(collect(), Guest::kGood);
  // Three rounds make 135,000 after the tenth, so the last 35,000 come on the second day, besides
  // the 500 from residents.
  EXPECT_EQ(seller.Record().data.gold, before + 500 + 3 * kTogether * kDear * 9 / 10);
}

TEST_F(MarketTest, AFinePieceMayCostMoreThanADayBrings) {
  constexpr int kFineSword = 201024, kDear = 300;
  for (Guest* guest : {&seller, &buyer})
    Change(*guest, [](server::Player& player) {
      server::Did(player, server::Deed::kSell, 0, 1000);
      player.data.level = 30;
    });
  Change(seller,
         [&](server::Player& player) { server::GiveEquip(player, kFineSword, 2, 0, play.game->rules); });
  auto wish = List(kRequest, kMarketEquipment, kSword, 2, kDear, kMarketGems);
  // The second sword is sold 47 hours later, when a wish with the usual twelve hours would have
  // run out.
  wish.listedItems.timeIndex = 2;
  auto deal = Deal(kSelling, kMarketEquipment, kSword, kDear, kMarketGems);
  wish.listedItems.itemQuality = deal.itemQuality = 4;
  ASSERT_EQ(buyer.Try(wish), Guest::kGood);
  EXPECT_EQ(seller.Ask<Response_Market_BuyOrSellOne>(deal).yesOrNo, 1);
  // The price of 300 is paid in one sum although a day brings 200. The 100 above it count against
  // the next day.
  EXPECT_EQ(seller.Record().data.gem, 1000 + kDear);
  Clock::Step(24 * kHour);
  EXPECT_EQ(seller.Try(deal), Refused::kPaidTomorrow) << "a part of it counts for today";
  // The clock started at eight in the morning UTC, so 47 hours later it is seven on the second day
  // after. Days follow the calendar and not the time since the last sale.
  Clock::Step(23 * kHour);
  EXPECT_EQ(seller.Ask<Response_Market_BuyOrSellOne>(deal).yesOrNo, 1);
}

// Whoever has gold finds something too when players want gems.
TEST_F(MarketTest, AnOfferForGemsLeavesOneForGold) {
  Change(seller, [](server::Player& player) { server::Did(player, server::Deed::kSell, 0, 1000); });
  ASSERT_EQ(seller.Try(List(kOffer, kMarketEquipment, kSword, 1, 10, 1)), Guest::kGood);
  EXPECT_GT(Figures(buyer, kBuying, kMarketEquipment, kSword).goldPrice, 0);
}

TEST_F(MarketTest, ARefusedChangeLeavesNothing) {
  int swords = Swords(seller);
  // With one in one refused, each change fails, and the sword check below shows that the goods
  // were not taken.
  WriteFile(play.saved / "server.json", R"({"refusedOneIn": 1})");
  EXPECT_EQ(seller.Try(List(kOffer, kMarketEquipment, kSword, 2, kSwordPrice)), Refused::kServerFault);
  std::filesystem::remove(play.saved / "server.json");
  EXPECT_EQ(Swords(seller), swords);
  EXPECT_THAT(Booths(seller), IsEmpty());
  // The counts show the order of the checks: 100 swords already fail as too many, while 19 get
  // past that and fail with kNoMoney.
  for (auto [request, why] :
       {std::pair{List(kOffer, kMarketEquipment, kSword, 100, kSwordPrice), Refused::kTooMany},
        {List(kOffer, kMarketEquipment, kSword, 19, kSwordPrice), Refused::kNoMoney},
        {List(kOffer, kMarketEquipment, kSword, 0, kSwordPrice), Refused::kTooMany},
        {List(kOffer, kMarketEquipment, kSword, -1, kSwordPrice), Refused::kTooMany},
        {List(kOffer, kMarketEquipment, kSword, 1, 10), Refused::kNotUnderstood},
        {List(kOffer, kMarketEquipment, kSword, 1, 701), Refused::kNotUnderstood},
        {List(kOffer, kMarketItem, 10001, 1, 1), Refused::kNotYours},
        {List(kOffer, 7, kSword, 1, kSwordPrice), Refused::kNotYours},
        {List(kRequest, kMarketEquipment, 221100, 1, 56000), Refused::kLowLevel},
        {List(3, kMarketEquipment, kSword, 1, kSwordPrice), Refused::kNotUnderstood},
        {List(kOffer, kMarketEquipment, kSword, 1, 10, 1), Refused::kNotNow}})
    EXPECT_EQ(seller.Try(request), why)
        << request.listedItems.itemNum << " for " << request.listedItems.unitPrice;
  EXPECT_EQ(Swords(seller), swords);
  constexpr int kForUnion = 2;
  // A wish meant for the union is kept as an ordinary request, so both kinds come back as
  // kRequest. Together they fill the two booths.
  for (int kind : {int(kRequest), kForUnion})
    EXPECT_EQ(seller.Ask<Response_Market_BoothData>(List(kind, kMarketItem, kFang, 1, kFangPrice))
                  .saleList.back()
                  .marketType,
              kRequest);
  EXPECT_EQ(seller.Try(List(kRequest, kMarketItem, kFang, 1, kFangPrice)), Refused::kTooMany) << "two booths";
}

// He does not count as an offer: the last piece of those is the last one.
TEST_F(MarketTest, ThereIsAlwaysSomebodyWhoSellsWhatIsNeeded) {
  int offered = 0;
  for (int id : {kFang, 40102, 40103, 50001}) {
    SellOneItem shown = Figures(buyer, kBuying, kMarketItem, id);
    // Keeps the figures that come with the deal, so the next purchase names the price that holds
    // by then.
    auto buy = [&] {
      auto deal = buyer.Ask<Response_Market_BuyOrSellOne>(Deal(kBuying, kMarketItem, id, shown.goldPrice));
      EXPECT_EQ(deal.reason, 1) << id;
      shown = deal.sellOneItem;
    };
    // The limit of 100 is shared by the four wares and ends the loop even if the offers should not
    // run out.
    for (; shown.marketNum > 0 && offered < 100; ++offered) buy();
    // With no offer left the figures show 0 pieces at twice low_price_m, and buying still works,
    // more than once.
    for (int more = 0; more < 2; ++more) {
      EXPECT_EQ(shown.marketNum, 0) << id;
      EXPECT_EQ(shown.goldPrice, 2 * play.game->rules.items.Find(id)->low_price_m) << id;
      buy();
    }
  }
  EXPECT_GT(offered, 0);
}

TEST_F(MarketTest, AnOfferIsTakenOnceAndComesBackWithTheClock) {
  auto page = [&] {
    Request_Market_OneItemList request;
    request.subTypesList = {1, 2, 3, 9, 10, 12};
    // The same id can be on sale in several qualities, so the key needs both.
    std::map<std::pair<int, int>, SellOneItem> all;
    for (auto& one : buyer.Ask<Response_Market_OneItemList>(request).sellOneItemList)
      all[{one.itemId, one.itemQuality}] = one;
    return all;
  };
  auto before = page();
  ASSERT_GT(before.size(), 5u);
  auto [ware, offer] = *before.begin();
  // Buys the ware until none is left, at the price first shown. After that it has to be gone from
  // the page.
  for (int left = offer.marketNum; left > 0; --left) {
    auto request = Deal(kBuying, kMarketEquipment, ware.first, offer.goldPrice);
    request.itemQuality = ware.second;
    ASSERT_EQ(buyer.Ask<Response_Market_BuyOrSellOne>(request).reason, 1);
  }
  EXPECT_EQ(page().count(ware), 0u);
  Clock::Step(24 * kHour);
  EXPECT_NE(page().size(), 0u);
  for (auto& [key, one] : page()) {
    EXPECT_GE(one.marketNum, 1);
    EXPECT_LE(one.marketNum, 3);
    EXPECT_GT(one.goldPrice, 0);
  }
}

TEST_F(MarketTest, APieceForAHeroIsPutOn) {
  HeroInfo hero = server::AnyHero(play.game->rules.professions.All()[0]->id, 50, play.game->rules);
  hero.heroUid = 10101;
  // The place starts empty, so the sword found there later must be the one bought.
  hero.equip1 = {};
  Change(buyer, [&](server::Player& player) { player.heroes = {hero}; });
  auto request =
      Deal(kBuying, kMarketEquipment, kSword, Figures(buyer, kBuying, kMarketEquipment, kSword).goldPrice);
  // The payload names the hero by his heroUid and ends with the place, here the first.
  request.payload = "1|10101|1";
  int swords = Swords(buyer);
  EXPECT_EQ(buyer.Ask<Response_Market_BuyOrSellOne>(request).reason, 1);
  ASSERT_THAT(buyer.Pushed<Response_Hero_Equip>(), SizeIs(1));
  EXPECT_EQ(buyer.Record().heroes[0].equip1.equipId, kPlainSword);
  EXPECT_EQ(Swords(buyer), swords);
  // A place, a hero or a first number that does not fit must not spoil the purchase. The sword is
  // paid for and stays in the bag.
  for (const char* nonsense : {"1|10101|9", "1|7|1", "1||", "||||", "2|10101|1"}) {
    request.payload = nonsense;
    // Each purchase can change what is on offer, so the price is asked for anew.
    request.costMoney = Figures(buyer, kBuying, kMarketEquipment, kSword).goldPrice;
    EXPECT_EQ(buyer.Ask<Response_Market_BuyOrSellOne>(request).reason, 1) << nonsense;
  }
  EXPECT_EQ(Swords(buyer), swords + 5) << "they stay in the bag";
}

}  // namespace
