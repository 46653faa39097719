#include "client/market/MarketSystem.h"

#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

class MarketSystemTest : public StoreTest {
 protected:
  MarketSystemTest() {
    AccountDataProxy::inst()->isLogined = true;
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
  std::shared_ptr<MarketSystem> system = Make<MarketSystem>();
};

TEST_F(MarketSystemTest, EachLoginAsksForTheBooths) {
  int& asked = sent[Request_Market_BoothData::wCmd];
  User().onLogin.Fire();
  EXPECT_EQ(asked, 1);
  Trigger(Events::MARKETBOOTH_REQUEST_DATA);
  EXPECT_EQ(asked, 1) << "the answer is on its way";
  // The player leaves before it has come.
  system->ReInitSystem();
  User().onLogin.Fire();
  EXPECT_EQ(asked, 2);
}

TEST_F(MarketSystemTest, TwoThingsCanBeListedAtOnce) {
  Request_submitBoothItemData sword{.itemId = 201020, .itemQuality = 1, .itemNum = 1};
  Request_submitBoothItemData axe{.itemId = 202020, .itemQuality = 1, .itemNum = 1};
  for (auto& thing : {sword, sword, axe}) Trigger(Events::MARKET_BOOTHITEMSUBMIT, thing);
  EXPECT_EQ(sent[Request_Market_ListedItems::wCmd], 2) << "a second tap lists nothing twice";
}

}  // namespace
}  // namespace game
