/*
 * Takes GamePay through purchases: Pay asks for an order, the order's reply gives its id,
 * OnPayFinish on the platform brings the receipt, and the balance reply brings the goods. The
 * fixture plays both platform and server, counts the order and balance requests, and writes down
 * the types of the news shown. Receipts are kept on disk for the user who ordered until they are
 * confirmed, and are handed in again meanwhile. The tests mix up this order with late, repeated,
 * refused and missing replies and with a change of user.
 */
#include "client/purchases/GamePay.h"

#include "client/config/SaveManager.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/PopUIInfo.h"
#include "tests/client/ui/ScriptsFixture.h"
#include "tests/Scratch.h"

namespace game {
namespace {

// Answers the question for the platform's type and gives an empty value for the rest, so no
// receipt arrives until a test calls Receive.
struct QuietLayer : PlatformLayer {
  Value Call(const std::string& method, const std::vector<Value>&) override {
    if (method == "PlatformType") return int(PlatformType::tolvixandroid);
    return {};
  }
};

class GamePayTest : public WindowsWithScripts {
 protected:
  GamePayTest() {
    // The folder is emptied and set before LoadOrderData runs, or orders left by an earlier test
    // would be loaded as open ones.
    std::filesystem::remove_all(folder);
    SetPersistentFolder(folder);
    FGUI::inst();
    PlatformManager::layer = std::make_shared<QuietLayer>();
    platform = Node::Create("platform")->Add<PlatformManager>();
    sent = NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
      orders += request->GetCMD() == Request_Pay_Order::wCmd;
      balances += request->GetCMD() == Request_Pay_Balance::wCmd;
    });
    EventController::inst()->AddListener(
        GameEventType::ReceiveEvent::NEWITEM_MSG, platform,
        [this](const std::shared_ptr<PopUIInfoBase>& news) { told += ToText(int(news->type)) + " "; });
    AccountDataProxy::inst()->isLogined = true;
    pay->LoadOrderData();
  }
  ~GamePayTest() override {
    AccountDataProxy::inst()->Clear();
    // The network singleton outlives the fixture and the listener captures this, so it has to go
    // before the fixture does.
    NetworkEvent::inst()->onSendRequest.Remove(sent);
    NetworkEvent::inst()->clear();
    PlatformManager::layer = nullptr;
  }
  // The order is answered within the call, so on return it has its id and waits for the receipt.
  // An empty callback is allowed.
  void Buy(const std::string& order, const std::function<void(bool)>& callback) {
    pay->Pay(1, "gems", 1, 1, callback);
    Response_Pay_Order reply;
    reply.gameOrderId = order;
    reply.productId = "gems";
    NetworkEvent::inst()->OnSuccess(12001, std::make_shared<Response_Pay_Order>(reply));
  }
  void Confirm(const std::string& order) {
    Response_Pay_Balance reply;
    reply.gameOrderId = reply.purchase = order;
    reply.productId = "gems";
    // One item among the goods brings the second piece of news, so a confirmed purchase reads "2
    // 12 ".
    reply.itemList.resize(1);
    NetworkEvent::inst()->OnSuccess(12003, std::make_shared<Response_Pay_Balance>(reply));
  }

  Path folder = Scratch("purchases");
  GamePay* pay = GamePay::inst();
  PlatformManager* platform;
  ListenerId sent;
  int orders = 0, balances = 0;
  std::string told, done;
};

TEST_F(GamePayTest, WhatIsPaidIsKeptAtOnceAndToldOnce) {
  Buy("a", [&](bool success) {
    done += success ? "yes" : "no";
    // Pay is called again from inside the callback, so GamePay has to be ready for a new order by
    // then. This is the second of the two orders counted below.
    pay->Pay(2, "more", 1, 2, {});  // whoever hears of it may buy on
  });
  platform->Receive("OnPayFinish", "receipt");
  ASSERT_EQ(pay->orderData->dataList.size(), 1u);
  // Read back from disk before any confirmation, since a receipt that lived in memory alone would
  // be lost with the program.
  GamePaySaveData kept;
  for (auto& file : std::filesystem::directory_iterator(folder / "gamedata"))
    SaveManager::Load(file.path(), kept);
  ASSERT_EQ(kept.dataList.size(), 1u) << "on the disk";
  EXPECT_EQ(kept.dataList[0].purchaseTokenKey, "a");
  EXPECT_NE(kept.dataList[0].purchaseJson.find("receipt"), std::string::npos);
  Confirm("a");
  // A repeated confirmation finds the order gone: no second callback and no second news.
  Confirm("a");
  EXPECT_EQ(done, "yes");
  EXPECT_EQ(told, "2 12 ") << "the purchase and what it brought, once";
  EXPECT_FALSE(FGUI::inst()->golbalAwaitMask->ActiveSelf());
  EXPECT_EQ(orders, 2);
}

TEST_F(GamePayTest, AnEarlierPurchaseDoesNotEndTheOneUnderWay) {
  pay->AddPurchaseOrderToCheckList("old", "{}", "");
  Buy("new", [&](bool success) { done += success ? "yes" : "no"; });
  // The old receipt brings its own news, but neither ends the wait nor calls the callback, which
  // belong to "new".
  Confirm("old");
  EXPECT_EQ(told, "2 12 ");
  EXPECT_EQ(done, "");
  EXPECT_TRUE(FGUI::inst()->golbalAwaitMask->ActiveSelf()) << "the till is still open";
  platform->Receive("OnPayFinish", "receipt");
  Confirm("new");
  EXPECT_EQ(done, "yes");
}

TEST_F(GamePayTest, WhoeverOrderedItHasTheReceipt) {
  auto logIn = [&](const std::string& userId) {
    AccountDataProxy::inst()->accountData.userID = userId;
    pay->LoadOrderData();
  };
  logIn("1");
  Buy("a", {});
  logIn("2");
  // The receipt arrives while user 2 is logged in, but the order was made by user 1. It is filed
  // for user 1, whose next load finds it.
  platform->Receive("OnPayFinish", "receipt");
  EXPECT_TRUE(pay->orderData->dataList.empty());
  EXPECT_FALSE(FGUI::inst()->golbalAwaitMask->ActiveSelf()) << "somebody else waits for it";
  logIn("1");
  ASSERT_EQ(pay->orderData->dataList.size(), 1u);
  EXPECT_EQ(pay->orderData->dataList[0].purchaseTokenKey, "a");
}

TEST_F(GamePayTest, ALoginWhileTheTillIsOpenLosesNothing) {
  Buy("a", {});
  // Loading replaces the list between order and receipt; the order under way has to survive that.
  pay->LoadOrderData();
  platform->Receive("OnPayFinish", "receipt");
  Confirm("a");
  EXPECT_EQ(told, "2 12 ");
  EXPECT_FALSE(FGUI::inst()->golbalAwaitMask->ActiveSelf()) << "nothing is lost";
}

TEST_F(GamePayTest, ARefusedOrderEndsIt) {
  pay->Pay(1, "gems", 1, 1, [&](bool success) { done += success ? "yes" : "no"; });
  Response_Pay_Order reply;
  reply.errorCode = 1008;
  NetworkEvent::inst()->OnSuccess(12001, std::make_shared<Response_Pay_Order>(reply));
  EXPECT_EQ(done, "no");
  // An order that was refused has nothing to ask the server about, so no balance request follows.
  Wait(5);
  EXPECT_EQ(balances, 0);
}

TEST_F(GamePayTest, AReceiptIsHandedInUntilItIsConfirmed) {
  pay->AddPurchaseOrderToCheckList("old", "{}", "");
  pay->checkorder();
  Wait(2);
  EXPECT_EQ(balances, 1);
  Buy("new", {});  // earlier ones wait meanwhile, and go on by themselves
  platform->Receive("OnPayFinish", "receipt");
  Confirm("new");
  balances = 0;
  // The old receipt goes on without another checkorder. The bounds of 3 and 8 leave the exact
  // times open but demand growing pauses.
  Wait(200);
  EXPECT_GE(balances, 3);
  EXPECT_LE(balances, 8) << "ever more rarely";
  Confirm("old");
  // Requests in the first 700 are not counted; from then on there must be silence.
  Wait(700);
  balances = 0;
  Wait(1300);
  EXPECT_EQ(balances, 0);
}

TEST_F(GamePayTest, NobodyAsksForEver) {
  Buy("a", {});
  Wait(60);
  // No receipt ever came for "a", yet the order is asked about, 11 times within 60.
  EXPECT_EQ(balances, 11);
  Buy("b", {});
  balances = 0;
  AccountDataProxy::inst()->OnLogOut();
  Wait(60);
  EXPECT_EQ(balances, 0) << "between two logins";
}

}  // namespace
}  // namespace game
