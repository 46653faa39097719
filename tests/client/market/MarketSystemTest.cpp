/*
 * Drives the market system through events and counts the requests it sends, by command. No answer
 * is ever delivered, so a request stays on its way until the system is reset, and a repeated event
 * shows whether it is held back. The hall test works on the system's cache directly and needs the
 * equipment tables first.
 */
#include "client/market/MarketSystem.h"

#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

class MarketSystemTest : public StoreTest {
 protected:
  MarketSystemTest() {
    AccountDataProxy::inst()->isLogined = true;
    // Joined before OnEnter, so that requests sent on entering are counted as well.
    network->onSendRequest.Add(
        system.get(), [this](const std::shared_ptr<HttpMsgRqstBase>& request) { ++sent[request->GetCMD()]; });
    system->OnEnter();
  }
  ~MarketSystemTest() override {
    AccountDataProxy::inst()->isLogined = false;
    MarketDataProxy::inst()->Clear();
  }

  NetworkEvent* network = NetworkEvent::inst();
  std::map<int, int> sent;  // by command
  // Declared after sent and so destroyed before it: the counter outlives the system that its
  // listener is registered for.
  std::shared_ptr<MarketSystem> system = Make<MarketSystem>();
};

TEST_F(MarketSystemTest, EachLoginAsksForTheBooths) {
  // Looking the command up creates its entry with zero, and references into a std::map stay valid
  // when other commands are added.
  int& asked = sent[Request_Market_BoothData::wCmd];
  User().onLogin.Fire();
  EXPECT_EQ(asked, 1);
  Trigger(Events::MARKETBOOTH_REQUEST_DATA);
  EXPECT_EQ(asked, 1) << "the answer is on its way";
  // The player leaves before it has come.
  system->ReInitSystem();
  // ReInitSystem has to forget the open request; otherwise the next login would wait for an answer
  // meant for the previous player.
  User().onLogin.Fire();
  EXPECT_EQ(asked, 2);
}

// What a page says counts, and what it does not speak of stays.
TEST_F(MarketSystemTest, RemembersTheHallPageByPage) {
  tablefixture::Tables tables{{"equip_property", "id,level,sub_type\n10,1,5\n20,2,3\n30,2,3\n"},
                              {"equipment_classification", "id\n"},
                              {"equip", "id,quality,equip_id\n11,1,10\n21,1,20\n31,1,30\n"}};
  EquipConfigManager::inst()->InitCSVConfig();
  auto offer = [](int drawing, int count, int gold = 1) {
    SellOneItem one;
    one.itemId = drawing;
    one.itemQuality = 1;
    one.marketNum = count;
    one.goldPrice = gold;
    return MarketItem(one);
  };
  // The first page covers classes 3 and 5. Drawing 30 has nothing on offer and is not kept.
  system->updateMarketHallCache({offer(10, 4), offer(20, 5), offer(30, 0)}, 0, 0, {3, 5});
  // The second page covers class 3 only. Drawing 20 is replaced by 7 pieces at 90, and 30 stays
  // out. Drawing 10 is of class 5, so its kept entry of 4 pieces is left alone and the new one is
  // put behind it, even with a count of zero.
  system->updateMarketHallCache({offer(20, 7, 90), offer(30, 0), offer(10, 0)}, 0, 0, {3});
  std::vector<std::array<int, 3>> kept;
  for (const MarketItem& item : system->buyHallEquipList)
    kept.push_back({item.itemId, item.marketNum, item.goldPrice});
  EXPECT_EQ(kept, (std::vector<std::array<int, 3>>{{10, 4, 1}, {20, 7, 90}, {10, 0, 1}}))
      << "the last one is of a class that was not asked for";
  EXPECT_EQ(system->getCurMarketItemList(0, 0, {3, 5}, {1}, {1}).size(), 2u);
  // What was stored under 0 must not show up under 1.
  EXPECT_TRUE(system->getCurMarketItemList(1, 0, {3, 5}, {1, 2}, {1}).empty()) << "the other side";
}

TEST_F(MarketSystemTest, TwoThingsCanBeListedAtOnce) {
  Request_submitBoothItemData sword{.itemId = 201020, .itemQuality = 1, .itemNum = 1};
  Request_submitBoothItemData axe{.itemId = 202020, .itemQuality = 1, .itemNum = 1};
  // What waits is remembered for each thing. A single flag for all would send 1 request here, and
  // no check at all would send 3.
  for (auto& thing : {sword, sword, axe}) Trigger(Events::MARKET_BOOTHITEMSUBMIT, thing);
  EXPECT_EQ(sent[Request_Market_ListedItems::wCmd], 2) << "a second tap lists nothing twice";
}

TEST_F(MarketSystemTest, NothingThatIsBoughtWaitsForAnotherDeal) {
  // The same rule for deals: the repeated drawing is held back while its first request is open,
  // the other one goes through.
  for (int drawing : {201020, 201020, 202020}) {
    Request_marketItemData wanted;
    wanted.itemId = drawing;
    Trigger(Events::MARKET_MARKETITEM_DEALWITH, wanted, int(kMarketGold), 50);
  }
  EXPECT_EQ(sent[Request_Market_BuyOrSellOne::wCmd], 2) << "a second tap buys nothing twice";
}

}  // namespace
}  // namespace game
