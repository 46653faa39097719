/*
 * Plays a shop from the client's side and checks how customers arrive, choose a wish, wait,
 * bargain, pay and leave. The fixture logs a guest in at a set time, with two swords on the shelf
 * and one customer at the counter. From there a test bends the stored player record with Change,
 * moves the clock with Wait and sends requests through the guest. It then compares the reply, the
 * pushed news and the record. Timed tests wait first and poll afterwards, and read the outcome
 * only then.
 */
#include "client/messages/DesignMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/PetMessages.h"
#include "client/messages/ShopperMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Customers.h"
#include "server/Drawings.h"
#include "server/Shop.h"
#include "server/Workers.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int64_t kNow = 1'800'000'000;
// 201021 and 201022 are a plain and a better piece of the same drawing, 201020. Wishes and the
// store go by the number of the piece, making slots and the count of sales by that of the drawing.
constexpr int kSword = 201021, kSwordPrice = 60, kFineSword = 201022, kHelmet = 212021;

// A shop with its first customer at the counter.
class CustomersTest : public testing::Test {
 protected:
  // The order matters: the clock is set and server.json written before the login, and the shelf is
  // arranged before the shopper data is asked for, because that answer already holds a customer
  // who wants what he sees there. The workers go as well; tests about pieces that could be made
  // put one back.
  CustomersTest() {
    Clock::SetWall(kNow * 1000);
    WriteFile(play.saved / "server.json", R"({"takesCommands": true})");
    guest.LogIn();
    Change([this](server::Player& player) {  // nothing but two swords on the shelf
      player.workers.clear();
      server::Display(player, kSword, play.game->rules);
    });
    list = guest.Ask<Response_Shopper_Data>(Request_Shopper_Data()).shopperList;
  }
  // The clock is static and outlives the fixture, so the time set here must not reach the next
  // test.
  ~CustomersTest() override { Clock::Reset(); }

  // Waits add up: two calls with 12 leave the clock 24 seconds after kNow. Server functions that
  // take the time get the same counter as int(now), which still fits, as 1'800'000'000 is below
  // the int limit of 2'147'483'647.
  void Wait(int seconds) { Clock::SetWall((now += seconds) * 1000); }
  // Works on a copy of the record, so nothing counts until the copy has gone to both Save and
  // Replace. Inside the callback, guest.Record() is still the old state; only the player passed in
  // has the changes.
  void Change(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Adds to the store only. A test that needs the piece shown has to raise onShelfCount or fill a
  // shelf itself.
  void Give(int equipId, int count) {
    Change([&](server::Player& player) { server::GiveEquip(player, equipId, count, 0, play.game->rules); });
  }
  void EmptyStore() {
    // Leaves just the pieces that are on the shelf. The shop starts with four swords, two of them
    // shown, so two remain and nothing is left to refill a place.
    Change([](server::Player& player) { player.equips[0].count = player.equips[0].onShelfCount; });
  }
  // Fills in only who is meant; requests that also name a piece or a furniture get that from the
  // caller.
  template <class Request>
  static Request Of(int uid) {
    Request request;
    request.shopperUid = uid;
    return request;
  }
  // Lets somebody in and gives what the client hears of him.
  OneShopper LetIn(EShopperType type) {
    // The type travels as its number behind the word "customer". If nobody comes, no news is
    // pushed and the result is an empty OneShopper, whose shopperUid is 0; tests use that to see
    // that the shop let nobody in.
    Request_Gm_Command request;
    request.command = Concat("customer ", int(type));
    guest.Ask<Response_Gm_Command>(request);
    auto news = guest.Pushed<Response_Shopper_Change>();
    return news.empty() ? OneShopper() : news.back().shopper;
  }
  // A poll of the client that knows these.
  std::vector<Response_Shopper_Change> Poll(const std::string& uids) {
    // The uids are joined with "|". Whom the list names matters as much as the call itself: the
    // server compares it with its own customers, so a uid left out or one it does not know changes
    // what happens. The reply is dropped, as the outcome is in the pushed news.
    Request_Shopper_Coming request;
    request.shopperUidList = uids;
    guest.Ask<Response_Shopper_Coming>(request);
    return guest.Pushed<Response_Shopper_Change>();
  }
  // Tests copy single numbers out of this before they act, to have the old value for the
  // comparison.
  const UserData& Purse() { return guest.Record().data; }
  int CountOf(int equipId) {
    // The uid of a stack is its equipId as text. The pointer leads into this local copy, so the
    // count has to be read before returning. No stack at all counts as 0.
    server::Player player = guest.Record();
    const BagEquip* stack = server::FindEquip(player, ToText(equipId));
    return stack ? stack->count : 0;
  }

  // Members are built in the order they are declared, and guest takes play, so play has to stay
  // first.
  Play play;
  Guest guest{play};
  int64_t now = kNow;
  // What the client was told at the start. It is not refreshed, so later on only the uid is good
  // for finding the customer; his present state has to come from the record or the news.
  std::vector<OneShopper> list;
};

TEST_F(CustomersTest, TheFirstOneWantsTheSwordOnTheShelf) {
  ASSERT_THAT(list, SizeIs(1));
  const OneShopper& first = list[0];
  EXPECT_EQ(first.shopperState, kShopperAtCounter);
  EXPECT_EQ(first.targetEquipId, kSword);
  EXPECT_EQ(first.price, kSwordPrice);
  EXPECT_FALSE(first.equips.empty());
  EXPECT_THAT(guest.Pushed<Response_Shopper_Change>(), IsEmpty()) << "the list has him";

  // The sale moves several things at once: 60 gold and 2 energy come in, and of the four swords
  // three are left.
  int64_t gold = Purse().gold, energy = Purse().energy;
  auto deal = guest.Ask<Response_Shopper_Checkout>(Of<Request_Shopper_Checkout>(first.shopperUid));
  EXPECT_EQ(deal.shopperEquipId, kSword);
  EXPECT_EQ(Purse().gold, gold + kSwordPrice);
  EXPECT_EQ(Purse().energy, energy + 2);
  EXPECT_EQ(Purse().exp, 5);
  EXPECT_EQ(CountOf(kSword), 3);
  // It flies from the shelf to him, and another one takes its place.
  auto shelf = guest.Pushed<Response_Design_ShelfEquipChange>();
  ASSERT_THAT(shelf, SizeIs(2));
  // The first change takes the sword off and carries the customer's uid as the place it goes to;
  // the second puts a new one into the very same field. A client that got them the other way round
  // would clear the place just filled.
  EXPECT_EQ(shelf[0].isAuto, 1);
  EXPECT_EQ(shelf[0].onOrOff, 0);
  EXPECT_EQ(shelf[0].isFromSlotOrBox, first.shopperUid);
  EXPECT_EQ(shelf[1].onOrOff, 1);
  EXPECT_NE(shelf[1].isFromSlotOrBox, 0) << "not from a making slot";
  EXPECT_EQ(shelf[1].shelfEquip.fieldId, shelf[0].shelfEquip.fieldId);
  auto news = guest.Pushed<Response_Shopper_Change>();
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].shopper.shopperState, kShopperFinished);
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Checkout>(first.shopperUid)), Refused::kNotNow) << "not twice";
  // The sale is counted under the drawing, 201020, and not under the piece 201021 that was sold.
  // Earnings are counted in gold, so one sale makes 60.
  EXPECT_EQ(guest.Times(server::Deed::kSell, 201020), 1);
  EXPECT_EQ(guest.Times(server::Deed::kEarn), kSwordPrice);
}

TEST_F(CustomersTest, ComeAsLongAsThereIsSomethingForThem) {
  // With two swords left and the first customer wanting one, there is room for exactly one more
  // wish.
  EmptyStore();
  std::string known = ToText(list[0].shopperUid);
  EXPECT_THAT(Poll(known), IsEmpty()) << "too early";
  Wait(12);
  auto news = Poll(known);
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].shopper.shopperState, 1) << "he looks around first";
  EXPECT_EQ(news[0].shopper.targetEquipId, kSword) << "the other one";
  // Both uids have to be in the list now, or the server would take the newcomer or the first one
  // for somebody the client does not show.
  known += Concat("|", news[0].shopper.shopperUid);
  Wait(12);
  EXPECT_THAT(Poll(known), IsEmpty()) << "both are spoken for";

  // Who has walked out is gone, but not one of whom the client may not have heard yet.
  Wait(1);
  // The first customer is left out of this poll and of the one 20 seconds later, and after the
  // second he is gone from the record. The other one is named both times and stays.
  Poll(ToText(news[0].shopper.shopperUid));
  Wait(20);
  int gone = list[0].shopperUid;
  Poll(ToText(news[0].shopper.shopperUid));
  server::Player player = guest.Record();
  EXPECT_EQ(server::FindCustomer(player, gone), nullptr);
  EXPECT_NE(server::FindCustomer(player, news[0].shopper.shopperUid), nullptr);
  // The client still shows somebody whose end it has not heard of.
  auto lost = Poll("77");
  // 77 belongs to no customer of the shop. The answer is a finished shopper with that uid, which
  // lets the client take him away.
  ASSERT_FALSE(lost.empty());
  EXPECT_EQ(lost[0].shopper.shopperUid, 77);
  EXPECT_EQ(lost[0].shopper.shopperState, kShopperFinished);
}

TEST_F(CustomersTest, OneOfThemWaitsForWhatCanBeMade) {
  // A worker is there and the drawings are reckoned anew, but shelves, store and customers are
  // empty. A wish can then only be for something still to be made.
  Change([&](server::Player& player) {
    player.workers.push_back({101, 101, 2, 0, 1});
    server::ReckonDrawings(player, int(now), play.game->rules);
    for (auto& piece : player.furniture) piece.equipList.clear();
    player.equips.clear();
    player.customers.clear();
  });
  OneShopper patient = LetIn(EShopperType::Buy);
  EXPECT_NE(patient.targetEquipId, 0);
  // The wish is a piece, while drawings are kept by their own number, so the rules have to
  // translate it through equip_id first.
  const EquipInfo* drawing =
      server::FindDrawing(guest.Record(), play.game->rules.pieces.Find(patient.targetEquipId)->equip_id);
  ASSERT_TRUE(drawing);
  EXPECT_EQ(drawing->equipState, EquipInfo::kActive);
  EXPECT_EQ(LetIn(EShopperType::Buy).shopperUid, 0) << "one is enough";
}

TEST_F(CustomersTest, NobodyWaitsForeverForWhatIsGone) {
  // The store has no fine sword, so the wish cannot be met from the start. The next poll replaces
  // it by a plain sword and sets the price to 60.
  Change([](server::Player& player) { player.customers[0].shown.targetEquipId = kFineSword; });
  std::string known = ToText(list[0].shopperUid);
  auto news = Poll(known);
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].shopper.targetEquipId, kSword) << "a plain one will do";
  EXPECT_EQ(news[0].shopper.price, kSwordPrice);

  Change([](server::Player& player) {
    for (auto& piece : player.furniture) piece.equipList.clear();
    player.equips.clear();
  });
  // The limit lies between these polls: after 180 seconds with nothing to sell he still stands
  // there, one second later he has gone. The state is read from the record, so the news of these
  // polls does not matter.
  Wait(180);
  Poll(known);
  EXPECT_EQ(guest.Record().customers[0].shown.shopperState, kShopperAtCounter)
      << "something may still be made";
  Wait(1);
  Poll(known);
  EXPECT_EQ(guest.Record().customers[0].shown.shopperState, kShopperFinished);
}

// What comes out better than they want it they take gladly.
TEST_F(CustomersTest, WaitWhileTheirWishIsMade) {
  constexpr int kSwordDrawing = 201020, kPrecious = 201023;
  // Moves the clock, polls as a client that knows the first customer, and gives his state from the
  // record. With 0 seconds it shows what a poll does without any time passing.
  auto after = [&](int seconds) {
    Wait(seconds);
    Poll(ToText(list[0].shopperUid));
    return guest.Record().customers[0].shown;
  };
  Change([&](server::Player& player) {
    for (auto& piece : player.furniture) piece.equipList.clear();
    player.equips.clear();
    player.slots[0].equipDrawingId = kSwordDrawing;
    // The slot ends 1500 seconds from now. At 1400 it is still at work, and the customer is there
    // although the 180 seconds he would wait for nothing are long over.
    player.slots[0].endTime = int(now) + 1500;
  });
  EXPECT_EQ(after(1400).shopperState, kShopperAtCounter);
  int energy = Purse().energy;
  Change([&](server::Player& player) {
    player.slots[0].equipDrawingId = 0;
    // Only better pieces are in the store, none of the plain kind he asked for. He takes the fine
    // sword, the lower of the two, at 75, and the change of wish neither costs nor brings energy.
    // As the piece is there, another hour does not drive him away.
    for (int equipId : {kPrecious, kFineSword})
      server::GiveEquip(player, equipId, 1, int(now), play.game->rules);
  });
  OneShopper glad = after(0);
  EXPECT_EQ(glad.targetEquipId, kFineSword);
  EXPECT_EQ(glad.price, 75);
  EXPECT_EQ(Purse().energy, energy);
  EXPECT_EQ(after(3600).shopperState, kShopperAtCounter);
}

// The others take what is there, or go.
TEST_F(CustomersTest, OnlyOneWaitsForWhatIsMissing) {
  Change([&](server::Player& player) {
    player.workers.push_back({101, 101, 2, 0, 1});
    server::ReckonDrawings(player, int(now), play.game->rules);
    for (auto& piece : player.furniture) piece.equipList.clear();
    player.equips.clear();
  });
  // The list was taken before the shelves were cleared, so the first customer already waits for a
  // missing sword when the second one is brought for the same piece.
  ASSERT_EQ(list[0].targetEquipId, kSword);
  Change([&](server::Player& player) {
    server::BringCustomerFor(player, *play.game->rules.pieces.Find(kSword), int(now), play.game->rules);
    player.customers.back().shown.shopperState = 1;
  });
  // Uids are given in sequence, so the second customer has the next one.
  auto request = Of<Request_Shopper_Queue>(list[0].shopperUid + 1);
  request.equipId = kSword;
  guest.Ask<Response_Shopper_Queue>(request);
  EXPECT_EQ(guest.Record().customers[1].shown.shopperState, kShopperFinished);
}

TEST_F(CustomersTest, WhatNoShelfShowsIsSoldToo) {
  Give(kHelmet, 1);
  Change([](server::Player& player) { player.drawings.push_back({.equipDrawingId = 212020}); });
  // Also while somebody waits for another piece.
  server::Customer patient;
  // Somebody whose wish the store cannot meet. He is put in on odd rounds only, so forIt[0] counts
  // helmet buyers in an empty shop and forIt[1] those who come while he waits.
  patient.shown.shopperUid = 900;
  patient.shown.targetEquipId = kFineSword;
  int forIt[2] = {};
  for (int i = 0; i < 120; ++i) {
    // Shelves and customers are cleared before each arrival, or earlier visitors would hold pieces
    // and change what the next one can want. The store itself keeps its swords and the helmet.
    Change([&](server::Player& player) {
      for (auto& piece : player.furniture) piece.equipList.clear();
      player.customers.clear();
      if (i % 2) player.customers.push_back(patient);
    });
    OneShopper buyer = LetIn(EShopperType::Buy);
    if (buyer.targetEquipId != kHelmet) continue;
    ++forIt[i % 2];
    auto request = Of<Request_Shopper_Queue>(buyer.shopperUid);
    request.equipId = kHelmet;
    EXPECT_EQ(guest.Ask<Response_Shopper_Queue>(request).equipId, kHelmet)
        << "he still wants it at the counter";
  }
  // The wish varies from one arrival to the next, so only a loose bound holds: at least nine of
  // the 60 rounds of each kind.
  EXPECT_GT(forIt[0], 8);
  EXPECT_GT(forIt[1], 8);
}

TEST_F(CustomersTest, QueueUntilTheCounterIsFull) {
  Give(kSword, 20);
  Change([](server::Player& player) {
    // The test for the furniture sits in the inner loop's condition, so other pieces run it zero
    // times. Furniture 16001 gets swords on places 3 to 9, seven in all.
    for (auto& piece : player.furniture)
      for (int place = 3; piece.furnitureId == 16001 && place < 10; ++place)
        piece.equipList.push_back({place, ToText(kSword), kSword, 1});
  });
  for (int i = 0; i < 6; ++i) {
    OneShopper buyer = LetIn(EShopperType::Buy);
    auto request = Of<Request_Shopper_Queue>(buyer.shopperUid);
    request.equipId = i % 2 ? kSword : kHelmet;  // he cannot have the one: then the other
    auto reply = guest.Ask<Response_Shopper_Queue>(request);
    EXPECT_EQ(reply.equipId, kSword);
    auto news = guest.Pushed<Response_Shopper_Change>();
    ASSERT_THAT(news, SizeIs(1));
    // The first customer of the fixture is already at the counter. Rounds 0 to 4 bring it to six,
    // and the one of round 5 is sent off with the flag set.
    bool isFull = i == 5;
    EXPECT_EQ(news[0].shopper.shopperState, isFull ? kShopperFinished : kShopperAtCounter) << i;
    EXPECT_EQ(news[0].flag, isFull);
  }
}

// Sellers stay until the player has decided.
TEST_F(CustomersTest, SellersLeaveRoomForBuyers) {
  Change([&](server::Player& player) {
    player.data.level = 9;
    int most = 0;
    // Whoever is not a seller is removed after each arrival, so only sellers pile up, and nobody
    // serves them. A highest count of exactly 2 shows both that a second one may come and that a
    // third never does.
    for (int i = 0; i < 400; ++i) {
      server::BringCustomer(player, int(now), play.game->rules);
      std::erase_if(player.customers, [](const server::Customer& customer) {
        return customer.shown.shopperType != int(EShopperType::Sell);
      });
      most = std::max(most, int(player.customers.size()));
    }
    EXPECT_EQ(most, 2);
  });
}

TEST_F(CustomersTest, TalkAndPricesMoveEnergy) {
  int uid = list[0].shopperUid;
  int energy = Purse().energy;
  auto chat = guest.Ask<Response_Shopper_Chat>(Of<Request_Shopper_Chat>(uid));
  // The chat may go either way, so the reply decides whether 7 is added or 3 taken. Whatever the
  // outcome, he talks only once.
  EXPECT_EQ(Purse().energy, energy + (chat.chatSuccess ? 7 : -3));
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Chat>(uid)), Refused::kNotNow);

  // Taken anew after the chat, so the 13 for doubling stand alone. Refusing him gives those 13
  // back, and the total is again what it was after the chat.
  energy = Purse().energy;
  guest.Ask<Response_Shopper_Double>(Of<Request_Shopper_Double>(uid));
  EXPECT_EQ(Purse().energy, energy - 13);
  EXPECT_EQ(guest.Pushed<Response_Shopper_Change>().at(0).shopper.price, 2 * kSwordPrice);
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Discount>(uid)), Refused::kNotNow);
  // Nobody gains by sending customers away.
  guest.Ask<Response_Shopper_Refuse>(Of<Request_Shopper_Refuse>(uid));
  EXPECT_EQ(Purse().energy, energy);
  EXPECT_EQ(guest.Times(server::Deed::kSurcharge), 0) << "he has not paid it";

  OneShopper seller = LetIn(EShopperType::Sell);
  Change([](server::Player& player) { player.data.energy = 5; });
  guest.Ask<Response_Shopper_Discount>(Of<Request_Shopper_Discount>(seller.shopperUid));
  // With a seller the discount works the other way: the player pays half as much again and gains
  // energy. The division is whole, so a price of 25 would become 37.
  EXPECT_EQ(guest.Pushed<Response_Shopper_Change>().at(0).shopper.price, seller.price * 3 / 2);
  energy = Purse().energy;
  EXPECT_GT(energy, 5);
  // Refusing a seller takes back the energy his discount brought. At 0 that is impossible and the
  // request is refused; with the old amount restored it succeeds and leaves the 5 from before the
  // discount.
  Change([](server::Player& player) { player.data.energy = 0; });
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Refuse>(seller.shopperUid)), Refused::kNoMoney)
      << "what he brought is spent: he cannot be sent away";
  Change([&](server::Player& player) { player.data.energy = energy; });
  guest.Ask<Response_Shopper_Refuse>(Of<Request_Shopper_Refuse>(seller.shopperUid));
  EXPECT_EQ(Purse().energy, 5);
  Change([](server::Player& player) { player.data.energy = 0; });
  seller = LetIn(EShopperType::Sell);
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Double>(seller.shopperUid)), Refused::kNoMoney);
}

TEST_F(CustomersTest, ARaisedPriceEndsWithTheWish) {
  Give(kFineSword, 1);
  // Only the wish is changed, and the piece has to be in the store first, or the next poll would
  // replace the wish before the price is raised.
  Change([](server::Player& player) { player.customers[0].shown.targetEquipId = kFineSword; });
  int uid = list[0].shopperUid, energy = Purse().energy;
  guest.Ask<Response_Shopper_Double>(Of<Request_Shopper_Double>(uid));
  ASSERT_LT(Purse().energy, energy);
  // Somebody else gets it.
  Change([](server::Player& player) { server::FindEquip(player, ToText(kFineSword))->count = 0; });
  auto news = Poll(ToText(uid));
  ASSERT_THAT(news, SizeIs(1));
  // The doubled price belonged to the fine sword. With the new wish the price is the plain 60, the
  // mark is taken off and the energy spent comes back.
  EXPECT_EQ(news[0].shopper.targetEquipId, kSword);
  EXPECT_EQ(news[0].shopper.price, kSwordPrice);
  EXPECT_EQ(news[0].shopper.hasDouble, 0) << "the player can raise it again";
  EXPECT_EQ(Purse().energy, energy);
}

TEST_F(CustomersTest, TakeWhatIsRecommended) {
  Give(kFineSword, 1);
  Give(kHelmet, 1);
  auto request = Of<Request_Shopper_Recommend>(list[0].shopperUid);
  request.equipUid = ToText(kHelmet);
  EXPECT_EQ(guest.Try(request), Refused::kNotYours) << "no shelf shows it";
  request.equipUid = ToText(kSword);
  EXPECT_EQ(guest.Try(request), Refused::kNotNow) << "he wants that already";
  request.equipUid = ToText(kFineSword);
  // Being shown is judged by the stack's onShelfCount; no furniture has to list the piece for the
  // recommendation to pass.
  Change([](server::Player& player) { server::FindEquip(player, ToText(kFineSword))->onShelfCount = 1; });
  int energy = Purse().energy;
  guest.Ask<Response_Shopper_Recommend>(request);
  EXPECT_EQ(Purse().energy, energy - play.game->rules.pieces.Find(kFineSword)->recommend_energy);
  EXPECT_EQ(guest.Pushed<Response_Shopper_Change>().at(0).shopper.price, 75);
}

// The deal window offers all that his profession wears.
TEST_F(CustomersTest, BeginnersBuyForLater) {
  const server::Rules& rules = play.game->rules;
  const HeroProfessionConfigData& knight = *rules.professions.Find(list[0].shopperId);
  // Finds the first drawing above level 5 that his profession can or cannot wear, and gives its
  // plain piece. The level is what makes it something for later.
  auto pieceFor = [&](bool isForHim) {
    auto* drawing = rules.drawings.First([&](const EquipDrawingsConfig& row) {
      return row.level > 5 && knight.ContainsEquipSubType(row.sub_type) == isForHim;
    });
    return rules.PieceOf(drawing->id, 1)->id;
  };
  auto request = Of<Request_Shopper_Recommend>(list[0].shopperUid);
  // The unsuitable piece comes first and is refused, so he still has his old wish when the
  // suitable one is offered. Energy is filled up each time, so that the cost cannot be the reason
  // for a refusal.
  for (auto [equipId, why] : {std::pair(pieceFor(false), Refused::kNotNow), {pieceFor(true), Guest::kGood}}) {
    Give(equipId, 1);
    Change([id = equipId](server::Player& player) {
      player.data.energy = 500;
      server::FindEquip(player, ToText(id))->onShelfCount = 1;
    });
    request.equipUid = ToText(equipId);
    EXPECT_EQ(guest.Try(request), why) << equipId;
  }
}

TEST_F(CustomersTest, SpecialOnesBuyAndSellMore) {
  Change([](server::Player& player) {
    player.data.level = 6;
    player.data.gold = 100000;
  });
  // A warrior takes better pieces too, when there are not enough of the plain ones.
  OneShopper warrior = LetIn(EShopperType::Warrior);
  EXPECT_EQ(warrior.targetEquipId, kSword);
  EXPECT_EQ(warrior.targetCount, 3);
  EXPECT_EQ(warrior.price, 3 * kSwordPrice);
  EXPECT_EQ(warrior.leaveTime, 3600);
  Give(kFineSword, 2);
  // Two plain swords are too few for the three he wants. The checkout takes both and one of the
  // two fine ones, which leaves 0 and 1.
  Change([](server::Player& player) { server::FindEquip(player, ToText(kSword))->count = 2; });
  int64_t fragments = Purse().drawing;
  auto deal = guest.Ask<Response_Shopper_Checkout>(Of<Request_Shopper_Checkout>(warrior.shopperUid));
  EXPECT_EQ(CountOf(kSword), 0);
  EXPECT_EQ(CountOf(kFineSword), 1);
  EXPECT_EQ(Purse().drawing, fragments + 5);
  EXPECT_THAT(deal.rewardList, SizeIs(2));
  EXPECT_EQ(guest.Times(server::Deed::kSell), 3);
  EXPECT_EQ(guest.Times(server::Deed::kServe), 1);

  Change([](server::Player& player) { server::Hire(player, 101); });  // who will bring material
  for (EShopperType type :
       {EShopperType::Sell, EShopperType::Worker, EShopperType::SellCopyItem, EShopperType::SellMultiple}) {
    OneShopper seller = LetIn(type);
    int64_t gold = Purse().gold;
    // Sellers bring either a piece or an item, and targetEquipId tells which: 0 means an item. An
    // item the player has never had is missing from the map and counts as 0.
    auto held = [&] {
      auto& items = guest.Record().items;
      auto item = items.find(seller.targetItemId);
      return seller.targetEquipId ? CountOf(seller.targetEquipId) : item == items.end() ? 0 : item->second;
    };
    int before = held();
    auto bought = guest.Ask<Response_Shopper_Checkout>(Of<Request_Shopper_Checkout>(seller.shopperUid));
    EXPECT_EQ(bought.shopperEquipId, 0);
    EXPECT_EQ(Purse().gold, gold - seller.price) << int(type);
    EXPECT_EQ(held(), before + seller.targetCount);
    EXPECT_EQ(bought.rewardList.at(0).count, seller.targetCount);
  }

  // A full store and an empty purse change nothing.
  OneShopper seller = LetIn(EShopperType::SellMultiple);
  Give(kFineSword, 500);
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Checkout>(seller.shopperUid)), Refused::kNoRoom);
  // The store is still full here, yet the refusal is now for the money: the purse is looked at
  // before the room.
  Change([](server::Player& player) { player.data.gold = 0; });
  EXPECT_EQ(guest.Try(Of<Request_Shopper_Checkout>(seller.shopperUid)), Refused::kNoMoney);
}

TEST_F(CustomersTest, SomebodyPaysTheMostForTheBestThoughOthersWantAll) {
  Change([](server::Player& player) {
    player.data.level = 6;
    player.customers.clear();
    // Five buyers want swords and the store has four, so none is free. She wants one all the same
    // and pays three times 60.
    for (int uid = 900; uid < 905; ++uid) {
      server::Customer buyer;
      buyer.shown.shopperUid = uid;
      buyer.shown.targetEquipId = kSword;
      player.customers.push_back(buyer);
    }
  });
  OneShopper lady = LetIn(EShopperType::HighPriceBuy);
  EXPECT_EQ(lady.targetEquipId, kSword);
  EXPECT_EQ(lady.price, 3 * kSwordPrice);
}

TEST_F(CustomersTest, WhatIsBoughtIsShown) {
  auto shown = [&](int equipId) {
    int count = 0;
    for (const OneFurniture& piece : guest.Record().furniture)
      count += int(std::ranges::count(piece.equipList, equipId, &ShelfEquip::equipId));
    return count;
  };
  // One place is free, as the player has taken a sword away.
  Change([](server::Player& player) {
    player.data.gold = 100000;
    // Only one piece of furniture holds swords, so a single one is taken off, and onShelfCount
    // goes down by one to match.
    for (OneFurniture& piece : player.furniture)
      if (!piece.equipList.empty()) piece.equipList.pop_back();
    --server::FindEquip(player, ToText(kSword))->onShelfCount;
  });
  ASSERT_EQ(shown(kSword), 1);
  // Lets a seller in and overwrites what he brings, since LetIn cannot choose it. He is also put
  // at the counter at once, because a newcomer may still be looking around.
  auto buy = [&](int equipId) {
    OneShopper seller = LetIn(EShopperType::Sell);
    Change([&](server::Player& player) {
      OneShopper& shopper = server::FindCustomer(player, seller.shopperUid)->shown;
      shopper.targetEquipId = equipId;
      shopper.shopperState = kShopperAtCounter;
    });
    guest.Ask<Response_Shopper_Checkout>(Of<Request_Shopper_Checkout>(seller.shopperUid));
    return guest.Pushed<Response_Design_ShelfEquipChange>();
  };
  EXPECT_THAT(buy(kHelmet), IsEmpty()) << "no shelf is for helmets";
  auto news = buy(kFineSword);
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].shelfEquip.equipId, kFineSword);
  EXPECT_NE(news[0].isFromSlotOrBox, 0) << "not from a making slot";
  // The free place goes to the piece just bought and not to the sword lying in the store. With it
  // the two places are taken, so the next fine sword stays off the shelf.
  EXPECT_EQ(shown(kSword), 1) << "what he has taken away stays in the store";
  EXPECT_EQ(shown(kFineSword), 1);
  EXPECT_THAT(buy(kFineSword), IsEmpty()) << "the shelf is full";
}

// Energy comes with those who like something, and not with the time or a new level.
TEST_F(CustomersTest, WhoLikesSomethingBringsEnergyOnce) {
  Change([this](server::Player& player) {
    player.data.energy = 3;
    // Energy is set to 3 before the level rises, so anything the new level added would show in the
    // sum at the end.
    server::GiveExperience(player, play.game->rules.levels.Find(2)->experience, play.game->rules);
  });
  EXPECT_EQ(Purse().level, 2);
  OneShopper buyer = LetIn(EShopperType::Buy);
  auto request = Of<Request_Shopper_Energy>(buyer.shopperUid);
  request.furnitureUid = 50001;
  std::vector<int> energies;
  // The same customer is asked twice: the first time he brings 8, the second time nothing.
  for (int i = 0; i < 2; ++i) energies.push_back(guest.Ask<Response_Shopper_Energy>(request).energy);
  EXPECT_THAT(energies, ElementsAre(8, 0));
  request.furnitureUid = 12345;
  EXPECT_EQ(guest.Try(request), Refused::kNotYours);
  Wait(3600);
  guest.Ask<Response_Shopper_Data>(Request_Shopper_Data());
  EXPECT_EQ(Purse().energy, 3 + 8);
}

TEST_F(CustomersTest, SomeComeInWithThePlayer) {
  EmptyStore();
  // Eight hours would be time enough for many, but there are two swords, one of them already
  // wished for, so only one more has come.
  Wait(8 * 3600);
  play.Restart();
  guest.LogIn();
  auto come = guest.Ask<Response_Shopper_Data>(Request_Shopper_Data()).shopperList;
  ASSERT_THAT(come, SizeIs(2)) << "there are two swords";
  EXPECT_EQ(come[0].shopperState, kShopperAtCounter) << "he has waited";
  EXPECT_EQ(come[1].shopperState, 1) << "he looks around first";
  // The uid goes on from the one given before the restart, so the count is part of what is saved.
  EXPECT_EQ(come[1].shopperUid, list[0].shopperUid + 1);
}

}  // namespace
