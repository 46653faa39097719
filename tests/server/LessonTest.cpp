/*
 * Plays the lesson for new players step by step and checks what each step gives, whom it brings in
 * and where it goes on. The tests send the client's requests through a guest and then look at the
 * answers or at the player's record on the server. Where a state is hard to reach by playing, a
 * copy of the record is changed and put back with Replace. Much of it is about repetition: naming
 * a step again must not pay twice or pile up goods, yet must not leave a player stuck either.
 */
#include "client/messages/DesignMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/ShopperMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Shop.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

// Steps of the lesson, but for kSword, which is a piece of equipment. Its number as text also
// serves as its equipUid.
constexpr int kSword = 201021, kCard = 207, kAfterCard = 504, kFirstGuest = 1701, kOwnSales = 1901;

class LessonTest : public testing::Test {
 protected:
  LessonTest() { guest.LogIn(); }

  // Returns the step the server answers with, which need not be the one asked for: once the lesson
  // is over it stays kTutorialOver.
  int Reach(int step) {
    Request_User_SetGuide request;
    request.guideId = step;
    return guest.Ask<Response_User_SetGuide>(request).guideId;
  }
  int Skip() { return guest.Ask<Response_User_SkipGuide>(Request_User_SkipGuide()).guideId; }
  // Where the next login goes on.
  int Next() { return guest.Ask<Response_User_Data>(Request_User_Data()).userData.guideId; }
  std::vector<OneShopper> Guests() {
    return guest.Ask<Response_Shopper_Data>(Request_Shopper_Data()).shopperList;
  }
  // Sells to the first customer. One must be waiting, as at(0) throws on an empty list.
  void Sell() {
    Request_Shopper_Checkout request;
    request.shopperUid = Guests().at(0).shopperUid;
    guest.Ask<Response_Shopper_Checkout>(request);
  }

  Play play{server::HouseRules{}};
  Guest guest{play};
};

// A card pays when it is left behind, not when it is reached: 50 on the way from 207 to 504, and
// nothing the second time. Skipping pays the 100 still open, 150 together, and a second skip adds
// nothing.
TEST_F(LessonTest, ItsCardsPayOnceAlsoWhoSkipsThem) {
  auto gold = [&] { return guest.Record().data.gold; };
  int64_t before = gold();
  Reach(kCard);
  EXPECT_EQ(gold(), before);
  Reach(kAfterCard);
  EXPECT_EQ(gold(), before + 50);
  Reach(kCard);
  Reach(kAfterCard);
  EXPECT_EQ(gold(), before + 50);
  EXPECT_EQ(Skip(), server::kTutorialOver);
  EXPECT_EQ(gold(), before + 150);
  Skip();
  EXPECT_EQ(Reach(kCard), server::kTutorialOver) << "who has had it does not begin anew";
  EXPECT_EQ(gold(), before + 150);
}

TEST_F(LessonTest, OnlyThoseComeWhomItNeeds) {
  EXPECT_TRUE(Guests().empty());
  Reach(kFirstGuest);
  auto guests = Guests();
  ASSERT_EQ(guests.size(), 1u);
  EXPECT_EQ(guests[0].targetEquipId, kSword);
  // Naming the step again while its guest waits must not bring a second one.
  Reach(kFirstGuest);
  EXPECT_EQ(Guests().size(), 1u);
  Sell();
  EXPECT_TRUE(Guests().empty());
  Skip();
  EXPECT_GE(guest.Record().customers.size(), 2u);
}

// Whoever names a step again and again, and takes apart what it brings.
TEST_F(LessonTest, ItsSwordsAreForCustomersOnly) {
  Request_Bag_Del breaking;
  breaking.delType = 2;
  breaking.equipUid = ToText(kSword);
  breaking.delCount = 1;
  Request_Equip_MakeImprove improving;
  improving.equipUid = breaking.equipUid;
  auto swords = [&] {
    auto* stack = FindIn(guest.Record().equips, ToText(kSword), &BagEquip::equipUid);
    return stack ? stack->count : 0;
  };
  Clock::SetWall(1'800'000'000'000);
  guest.LogIn();
  auto materials = guest.Record().items;
  int begun = swords();
  // Takes away all equipment through a copy of the record, as if it had been used up outside the
  // lesson.
  auto useUp = [&] {
    server::Player player = guest.Record();
    player.equips.clear();
    play.game->accounts.Replace(player);
  };
  // If either request went through, each round could turn a lesson sword into materials. Items and
  // swords are compared with the start afterwards.
  for (int i = 0; i < 100; ++i) {
    Reach(kFirstGuest);
    EXPECT_EQ(guest.Try(breaking), Refused::kNotNow);
    EXPECT_EQ(guest.Try(improving), Refused::kNotNow);
  }
  EXPECT_EQ(guest.Record().items, materials);
  EXPECT_EQ(swords(), begun);
  useUp();
  // With no sword left, the step brings one again, since its guest wants just that piece.
  Reach(kFirstGuest);
  EXPECT_EQ(swords(), 1) << "nobody gets stuck";
  Sell();
  Reach(kOwnSales);
  EXPECT_EQ(swords(), 1) << "the last one was sold";
  // After the sale the step replaced the sword. Naming it once more without another sale brings
  // none.
  useUp();
  Reach(kOwnSales);
  EXPECT_EQ(swords(), 0);
  Skip();
  server::Player player = guest.Record();
  // The same kind of sword may be taken apart once the lesson is over, so the refusal belongs to
  // the lesson and not to the piece.
  server::GiveEquip(player, kSword, 1, 0, play.game->rules);
  play.game->accounts.Replace(player);
  EXPECT_EQ(guest.Try(breaking), Guest::kGood);
  Clock::Reset();
}

// Talk with customers brings energy; who is sent away is not there again at once.
TEST_F(LessonTest, ItsCustomersTakeTheirTime) {
  Clock::SetWall(1'800'000'000'000);
  int came = 0;
  // The clock is not moved in these 100 rounds, so the one guest sent away must stay the only one.
  for (int i = 0; i < 100; ++i) {
    Reach(kFirstGuest);
    auto guests = Guests();
    if (guests.empty()) continue;
    ++came;
    Request_Shopper_Refuse request;
    request.shopperUid = guests[0].shopperUid;
    EXPECT_EQ(guest.Try(request), Guest::kGood);
  }
  EXPECT_EQ(came, 1);
  Clock::Step(60);
  Reach(kFirstGuest);
  ASSERT_EQ(Guests().size(), 1u);
  // Here the clock stands still again: a sale, unlike a refusal, lets the next customer come
  // without a wait.
  Sell();
  Reach(kOwnSales);
  EXPECT_EQ(Guests().size(), 1u) << "after a sale the next one is there";
  Clock::Reset();
}

TEST_F(LessonTest, GoesOnWhereSomethingIsStillToDo) {
  EXPECT_EQ(Next(), 101);
  Reach(kCard);
  EXPECT_EQ(Next(), 206) << "a scene begins anew";
  Reach(kFirstGuest);
  Sell();
  EXPECT_EQ(Next(), 1801) << "the sale has been made";
  Reach(kOwnSales);
  Sell();
  // Depends on what the two sales did for the level: above 1 the lesson goes on at 2001, otherwise
  // there is still selling to do at 1901.
  EXPECT_EQ(Next(), guest.Record().data.level > 1 ? 2001 : kOwnSales);
}

TEST_F(LessonTest, TheFirstShelfThatAPieceLacksIsAPresent) {
  constexpr int kOpensWheel = 1, kLacksCabinet = 7, kLacksStand = 8;
  // Returns the free purchases left after the hint was seen. The count goes from 0 to 1 with the
  // stand and stays there, for the same hint again as for the cabinet.
  auto see = [&](int group) {
    Request_User_CheckTriggerGuide request;
    request.groupId = group;
    guest.Ask<Response_User_CheckTriggerGuide>(request);
    return guest.Record().freeUses.freeDesignBuyCount;
  };
  EXPECT_EQ(see(kOpensWheel), 0);
  EXPECT_EQ(see(kLacksStand), 1);
  EXPECT_EQ(see(kLacksStand), 1);
  EXPECT_EQ(see(kLacksCabinet), 1) << "the others cost what they cost";
}

TEST_F(LessonTest, WhoAsksMoreByHimselfNeedsNoGuideToIt) {
  constexpr int kAskMore = 11;
  auto isSeen = [&] {
    auto list = guest.Ask<Response_User_TriggerGuide>(Request_User_TriggerGuide()).triggerGuideList;
    // Exactly one entry is asked for, so a hint listed twice would fail as well.
    return std::ranges::count(list, kAskMore, &OneTriggerGuide::groupId) == 1;
  };
  EXPECT_FALSE(isSeen());
  server::Player player = guest.Record();
  // The deed is noted on a copy, so it has to be put back before the server can see it.
  server::Did(player, server::Deed::kSurcharge);
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  EXPECT_TRUE(isSeen());
}

TEST_F(LessonTest, ThePresentPaysForNothingElse) {
  constexpr int kLacksStand = 8, kStand = 16021, kRack = 16001;
  Skip();
  Request_User_CheckTriggerGuide lacks;
  lacks.groupId = kLacksStand;
  guest.Ask<Response_User_CheckTriggerGuide>(lacks);
  // Returns the gold a shelf has cost, 0 for a present.
  auto pay = [&](int shelf, int y) {
    Request_Design_Buy request;
    request.designType = server::kShelf;
    request.furnitureId = shelf;
    request.y = y;
    int64_t before = guest.Record().data.gold;
    guest.Ask<Response_Design_Buy>(request);
    return before - guest.Record().data.gold;
  };
  // The rack is bought first, while the present is still open. It must cost gold and leave the
  // present for the stand.
  EXPECT_GT(pay(kRack, 17), 0);
  EXPECT_EQ(pay(kStand, 20), 0) << "it has waited for him";
}

}  // namespace
