/*
 * Checks the store of customer records: how it follows the server's lists and single changes, whom
 * it offers for a deal, when it sends warriors away and which equipment it shows. Push and Answer
 * bring messages in, the store changes its records and raises events, and the fixture writes these
 * into heard in the order they come. The store asks findFigure for the state of the figure on the
 * screen, so a test can decide who has one and what it is doing.
 */
#include <gmock/gmock.h>

#include "client/core/GameTimer.h"
#include "client/stores/ShopperDataProxy.h"
#include "tests/client/shop/ShopFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using Events = GameEventType::ShopperEvent;

OneShopper Customer(int uid, int state, EShopperType type = EShopperType::Buy, int leaveTime = 0) {
  OneShopper shopper;
  shopper.shopperUid = uid;
  shopper.shopperState = state;
  shopper.shopperType = int(type);
  shopper.leaveTime = leaveTime;
  return shopper;
}

// A figure without a scene. Its state is what the tests set; it stands in the queue unless told
// otherwise.
struct Figure : IShopperFigure {
  MachineShopperState state = MachineShopperState::queuing;
  MachineShopperState GetCurState() override { return state; }
  Vec3 GetPosition() override { return {}; }
  bool isTalking() override { return false; }
  void HidePopupCheckout() override {}
  void TakeBackDeal() override {}
  void ByRefuseBehavior() override {}
  void Say(TalkConditionType) override {}
};

class ShopperDataTest : public shopfixture::ShopTest {
 protected:
  ShopperDataTest() {
    customers->Init();
    for (auto name : {Events::SHOPPER_COMING_NEW, Events::SHOPPER_COMING_REPECT, Events::SHOPPER_REMOVE,
                      Events::SHOPPER_SHOPPERDATACHANGE, Events::SHOPPER_ReShowPopupCheckOut})
      EventController::inst()->AddListener(
          name, customers, [this, name](int uid) { heard.push_back(Concat(name, " ", uid)); });
    // This event carries a second argument, so it can't share the listener above.
    EventController::inst()->AddListener(Events::SHOPPER_REFUSE, customers, [this](int uid, bool isAuto) {
      heard.push_back(Concat("refused ", uid, isAuto ? " by itself" : ""));
    });
  }
  ~ShopperDataTest() override {
    // A test may have set a function that refers to its own local figures. They are gone by now,
    // so it is replaced before the store is cleared.
    customers->findFigure = [](int) { return nullptr; };
    customers->Clear();
  }
  void Push(const OneShopper& shopper, int flag = 0) {
    Response_Shopper_Change change;
    change.shopper = shopper;
    change.flag = flag;
    Answer(change);
  }
  // Reading empties the list, so each check sees what was raised since the one before.
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  ShopperDataProxy* customers = ShopperDataProxy::inst();
  std::vector<std::string> heard;
};

TEST_F(ShopperDataTest, FollowsTheServer) {
  Response_Shopper_Data all;
  all.shopperList = {Customer(7, 3), Customer(9, kShopperFinished), Customer(11, kShopperAtCounter)};
  Answer(all);
  EXPECT_EQ(customers->GetNotLeaveShopperUidList(), "7|11");
  Push(Customer(12, 1));
  Push(Customer(13, kShopperFinished));
  EXPECT_THAT(Heard(), ElementsAre("SHOPPER_COMING_NEW 12", "SHOPPER_COMING_REPECT 13"));
  // Customer 13 was finished when he came and is announced but not kept. 7, 9, 11 and 12 remain; 9
  // is finished too, but came with the list.
  EXPECT_EQ(customers->ShopperCount(), 4);

  auto wish = Customer(7, kShopperAtCounter);
  Push(wish);
  EXPECT_THAT(Heard(), ElementsAre("SHOPPER_SHOPPERDATACHANGE 7"));
  // A new wish with the flag set shows the popup again, and that event comes before the one for
  // the change.
  wish.targetEquipId = 5;
  Push(wish, 1);
  EXPECT_THAT(Heard(), ElementsAre("SHOPPER_ReShowPopupCheckOut 7", "SHOPPER_SHOPPERDATACHANGE 7"));
  EXPECT_EQ(customers->GetShopperData(7)->leaveFlag, 1);
  Push(Customer(7, kShopperFinished));
  EXPECT_THAT(Heard(), ElementsAre("SHOPPER_SHOPPERDATACHANGE 7")) << "he wants nothing more";

  customers->RemoveShopper(9);
  // Removing somebody who is gone raises no second event.
  customers->RemoveShopper(9);
  EXPECT_THAT(Heard(), ElementsAre("SHOPPER_REMOVE 9"));
  // A whole list replaces what was there, without an event for those who drop out.
  Answer(Response_Shopper_Data());
  EXPECT_EQ(customers->ShopperCount(), 0);
  EXPECT_TRUE(Heard().empty());
}

TEST_F(ShopperDataTest, OnlyWhoQueuesAtTheCounterCanBeDealtWith) {
  std::map<int, Figure> figures;
  customers->findFigure = [&](int uid) { return figures.count(uid) ? &figures[uid] : nullptr; };
  // Naming the key creates the figure. Customer 6 gets none.
  for (int uid : {1, 2, 3, 4, 5}) figures[uid];
  figures[3].state = MachineShopperState::toCounter;
  Response_Shopper_Data all;
  all.shopperList = {Customer(5, kShopperAtCounter),
                     Customer(1, kShopperAtCounter, EShopperType::Sell),
                     Customer(2, 1),
                     Customer(3, kShopperAtCounter),
                     Customer(4, kShopperAtCounter, EShopperType::Warrior),
                     Customer(6, kShopperAtCounter)};
  Answer(all);
  // Left out are 2, who is not at the counter, 3, who still walks there, 4, a warrior, and 6, who
  // has no figure. The others keep the order of the server's list, not that of their ids.
  EXPECT_THAT(customers->GetShopperIdList(), ElementsAre(5, 1));
}

TEST_F(ShopperDataTest, WarriorsLeaveWhenTheirTimeIsOver) {
  Push(Customer(1, kShopperAtCounter, EShopperType::Warrior, 3));
  Push(Customer(2, kShopperAtCounter, EShopperType::Warrior, 0));
  Push(Customer(3, kShopperAtCounter, EShopperType::Warrior, 2));
  Push(Customer(4, kShopperAtCounter, EShopperType::Warrior, 2));
  // Customer 3 is finished and 4 is removed below, so neither may be refused when his two seconds
  // are over.
  Push(Customer(3, kShopperFinished, EShopperType::Warrior, 2));
  // Customer 2 came without a leave time; one that is sent later does not make him leave.
  Push(Customer(2, kShopperAtCounter, EShopperType::Warrior, 1));
  customers->RemoveShopper(4);
  Heard();
  Wait(2.5f);
  EXPECT_TRUE(Heard().empty());
  Wait(3);
  EXPECT_TRUE(Heard().empty()) << "only the device's clock says that he has waited so long";
  // This does what a fresh message from the server would: it confirms that the time has really
  // passed.
  HttpMsgRspdBase::LastServerTime = int(ServerNow());
  Wait(5);
  EXPECT_THAT(Heard(), ElementsAre("refused 1 by itself"));
  // The record keeps the last second instead of running down to 0.
  EXPECT_EQ(customers->GetShopperData(1)->data.leaveTime, 1);
}

TEST_F(ShopperDataTest, KnowsWhatCanBeSeenOnACustomer) {
  auto rows = EquipConfigManager::inst();
  int sword = 0, shield = 0;
  for (const EquipDrawingsConfig* row : rows->GetAllEquipConfigs()) {
    if (row->type == int(EquipType::Weapon)) sword = rows->GetEquipQualityConfig(row->id, 1)->id;
    if (row->sub_type == int(EquipSubType::shield)) shield = rows->GetEquipQualityConfig(row->id, 1)->id;
  }
  OneShopper shopper = Customer(1, 1);
  // An empty place and an id that the tables lack are passed over, and the rest keep their order.
  shopper.equips = {{.equipId = 0}, {.equipId = sword}, {.equipId = 999999999}, {.equipId = shield}};
  Push(shopper);
  auto record = customers->GetShopperData(1);
  EXPECT_THAT(record->GetEquips(), ElementsAre(sword, shield));
  EXPECT_EQ(record->GetInitWeaponEquipType_2(), rows->GetEquipDrawingsCfgByEquipId(sword)->sub_type);
  EXPECT_EQ(record->GetInitShieldEquipCfg(), rows->GetEquipInfoConfig(shield));
}

}  // namespace
}  // namespace game
