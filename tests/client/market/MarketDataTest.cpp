/*
 * Checks the market's arithmetic, the orders of its offers and the life of the player's booths.
 * The rule tests call plain functions and need no fixture. The others build on small equipment
 * tables, which must be read with InitCSVConfig before an offer is made or booths are set, because
 * level and class come from there. Time passes only through World::Frame.
 */
#include <gmock/gmock.h>

#include "client/stores/MarketDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using Kind = kMarketItemType;
using Sort = EmarketItemSortType;

TEST(MarketRules, TheMarketKeepsItsShare) {
  struct Case {
    Kind kind;
    int money, time;
    // Wide enough for the last case: a step such as 2,000,000,000 times 90 would not fit into 32
    // bits.
    int64_t price, each;
  };
  // The market takes its share from both sides: at a price of 100 the seller gets 90 and the buyer
  // pays 118.
  for (auto [kind, money, time, price, each] :
       {Case{Kind::selfSell, kMarketGold, 0, 100, 90},
        {Kind::selfBuy, kMarketGold, 2, 100, 118},
        {Kind::selfSell, kMarketGold, 1, 10, 8},
        {Kind::selfBuy, kMarketGold, 1, 10, 12},
        {Kind::selfSell, kMarketGems, 0, 5, 4},
        {Kind::selfSell, kMarketGold, 0, 2'000'000'000, 1'800'000'000}})
    EXPECT_EQ(AfterTax(kind, money, time, price), each) << price;
  // The most is ten times the usual price, 7 giving 70; the least does not scale evenly, 100
  // giving 21 and 7 giving 3.
  for (auto [usual, least, most] : {std::array{100, 21, 1000}, {7, 3, 70}}) {
    EXPECT_EQ(PricesInGold(usual).least, least);
    EXPECT_EQ(PricesInGold(usual).most, most);
  }
  // Quality raises the limit, from 50 to 87 at the same price of 150. The price alone does so
  // slowly: 5000 instead of 150 only doubles it.
  for (auto [price, quality, gems] : {std::array{150, 1, 50}, {150, 2, 87}, {150, 101, 150}, {5000, 1, 100}})
    EXPECT_EQ(MostGemsFor(price, quality), gems) << price << " of quality " << quality;
}

TEST(MarketRules, MaterialsLieInTheStore) {
  // Box and key are copies of fang, so only the type set below tells them apart.
  itemConfig fang{.type = int(ItemType::TaskMaterial), .low_price_m = 60}, box = fang, key = fang;
  box.type = int(ItemType::Box);
  key.type = int(ItemType::Key);
  EXPECT_EQ(RoomFor(fang, 40, 40), 0);
  EXPECT_GT(RoomFor(box, 40, 40), 0) << "boxes do not";
  EXPECT_TRUE(IsTraded(fang) && IsTraded(box));
  EXPECT_FALSE(IsTraded(key));
  // The same material was traded at 60; a low price of zero takes it off the market.
  fang.low_price_m = 0;
  EXPECT_FALSE(IsTraded(fang));
}

class MarketData : public StoreTest {
 protected:
  // By level, quality, price, day, class and number.
  MarketItem Offer(int drawing, int quality, int gold, int day, int count) {
    SellOneItem one;
    one.itemId = drawing;
    one.itemQuality = quality;
    one.goldPrice = gold;
    one.putAwayTime = day;
    one.marketNum = count;
    return MarketItem(one);
  }
  // Drawing 10 is of level 1 and class 5, 20 of level 2 and class 3, 30 of level 2 and class 9.
  // Drawing 77, used by a booth below, is left out on purpose.
  tablefixture::Tables tables{
      {"equip_property", "id,level,sub_type\n10,1,5\n20,2,3\n30,2,9\n"},
      {"equipment_classification", "id\n"},
      {"equip", "id,quality,equip_id\n11,1,10\n12,2,10\n21,1,20\n22,2,20\n31,1,30\n"}};
};

TEST_F(MarketData, OffersComeInTheChosenOrder) {
  EquipConfigManager::inst()->InitCSVConfig();
  std::vector<MarketItem> offers{Offer(10, 2, 500, 3, 1), Offer(20, 1, 100, 1, 7), Offer(20, 2, 90, 5, 2),
                                 Offer(30, 1, 300, 4, 7)};
  // Sorts the same vector again and again, so each order starts from the one before and must not
  // depend on it. Before Type, 90 stands ahead of 100; both are of class 3, and the higher price
  // has to move to the front. The prices are all different and so name the offers.
  auto sorted = [&](Sort sort) {
    MarketDataProxy::MarketItemListSort(offers, sort);
    std::vector<int> prices;
    for (const MarketItem& offer : offers) prices.push_back(offer.goldPrice);
    return prices;
  };
  // Equal levels go by quality and then by price, highest first: 90 has quality 2, and 300 beats
  // 100 within quality 1.
  EXPECT_THAT(sorted(Sort::LevelDescending), ElementsAre(90, 300, 100, 500));
  EXPECT_THAT(sorted(Sort::LevelAscending), ElementsAre(500, 90, 300, 100)) << "only the level turns round";
  EXPECT_THAT(sorted(Sort::ValueDescending), ElementsAre(500, 300, 100, 90));
  EXPECT_THAT(sorted(Sort::ValueAscending), ElementsAre(90, 100, 300, 500));
  EXPECT_THAT(sorted(Sort::Quality), ElementsAre(500, 90, 300, 100));
  EXPECT_THAT(sorted(Sort::Near), ElementsAre(90, 300, 500, 100));
  EXPECT_THAT(sorted(Sort::Type), ElementsAre(100, 90, 500, 300));
  EXPECT_THAT(sorted(Sort::Num), ElementsAre(300, 100, 90, 500));
}

// SetBooths says whether there is news for the player. SetRedPoint marks it as told, and the mark
// has to survive the next reply, which builds the list anew.
TEST_F(MarketData, ABoothThatRunsOutIsAskedFor) {
  EquipConfigManager::inst()->InitCSVConfig();
  int asked = 0;
  EventController::inst()->AddListener(GameEventType::MarketCompEvent::MARKETBOOTH_REQUEST_DATA,
                                       MarketDataProxy::inst(), [&] { ++asked; });
  Response_Market_BoothData data;
  data.Count = 3;
  // The first booth runs out in 3 seconds, the second has no time left, and the third holds a
  // drawing that no table knows.
  data.saleList = {{.boothFileId = 1, .itemId = 10, .itemQuality = 1, .remainNum = 2, .remainTime = 3},
                   {.boothFileId = 2, .itemId = 10, .itemQuality = 1, .remainNum = 2},
                   {.boothFileId = 3, .itemId = 77, .itemQuality = 1, .remainNum = 2}};
  MarketDataProxy& market = *MarketDataProxy::inst();
  EXPECT_TRUE(market.SetBooths(data)) << "one has run out";
  EXPECT_FALSE(market.boothList[1]->redPoint) << "nobody has told the player yet";
  market.SetRedPoint(true);
  EXPECT_FALSE(market.SetBooths(data)) << "he knows of that one";
  ASSERT_EQ(market.boothList.size(), 2u) << "nobody knows the third";
  EXPECT_FALSE(market.boothList[0]->redPoint);
  EXPECT_TRUE(market.boothList[1]->redPoint);
  EXPECT_EQ(asked, 0);
  // A window may still hold a booth of the previous list. Only the booth of the new list may ask
  // when its time is up, so 4 seconds of frames give one request, not two.
  auto heldByWindow = market.boothList[0];
  market.SetBooths(data);
  for (int i = 0; i < 40; ++i) World::Frame(0.1);
  EXPECT_EQ(asked, 1);
  EXPECT_FALSE(market.SetBooths(data)) << "the player knows";
  // Something was sold, which is news again although the booths are the same.
  data.saleList[0].exchangeNum = 90;
  EXPECT_TRUE(market.SetBooths(data));
  market.Clear();
  // Ten seconds would be enough for the 3-second booth to ask, had Clear not ended its countdown.
  for (int i = 0; i < 100; ++i) World::Frame(0.1);
  EXPECT_EQ(asked, 1) << "the next player has no booths";
  EXPECT_TRUE(market.boothList.empty());
}

}  // namespace
}  // namespace game
