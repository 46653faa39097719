/*
 * Plays through the life of a pet: buying its place, moving in, being fed, going into the shop
 * with its house and back into store, and outliving a restart. Further tests win a house at the
 * wheel and load records in an older state, to see that they are put right. Requests go through
 * the guest, while levels, money and wheel prizes are written straight into the player's record.
 * Pushed messages matter as much as answers, so the order of requests and looks at the pushes has
 * to be kept.
 */
#include "client/messages/DesignMessages.h"
#include "client/messages/PetMessages.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Shop.h"
#include "server/Wheel.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::SizeIs;

namespace {

// Works on a copy of the record, so nothing is changed until the copy goes to both Save and
// Replace. The test of older shops below restarts at once and calls Save alone.
void Change(Play& play, Guest& guest, const std::function<void(server::Player&)>& change) {
  server::Player player = guest.Record();
  change(player);
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
}

template <class Request>
Request Of(int petUid) {
  Request request;
  request.petUid = petUid;
  return request;
}

TEST(Pets, MoveInGetMealsAndAreSeen) {
  // These are milliseconds, so they go to SetWall as they are.
  constexpr int64_t kNow = 1'800'000'000'000, kHour = 3'600'000;
  Clock::SetWall(kNow);
  Play play;
  Guest guest(play);
  guest.LogIn();
  Request_User_BuyPetSlot place;
  place.costType = 1;
  EXPECT_EQ(guest.Try(place), Refused::kLowLevel);
  // Level 8 is enough for the first place but not for the second, which is refused further down
  // for the same reason as the first was before.
  Change(play, guest, [](server::Player& player) { player.data.level = 8; });
  int64_t gold = guest.Record().data.gold;
  auto bought = guest.Ask<Response_User_BuyPetSlot>(place);
  EXPECT_EQ(bought.petCount, 1);
  // The place costs what its house, furniture 22001, costs in the rules.
  EXPECT_EQ(guest.Record().data.gold, gold - play.game->rules.furniture.Find(22001)->cost_num);
  ASSERT_THAT(guest.Pushed<Response_Design_FurnitureChange>(), SizeIs(1));
  EXPECT_EQ(guest.Try(place), Refused::kLowLevel) << "the second one";
  EXPECT_EQ(guest.Try(Of<Request_User_PetFeed>(1)), Refused::kNotNow) << "nobody lives there";

  auto set = Of<Request_User_SetPetSlot>(1);
  set.petId = 4;
  set.petName = "  ";
  EXPECT_EQ(guest.Try(set), Refused::kWrongName);
  set.petName = "Funke";
  auto lives = guest.Ask<Response_User_SetPetSlot>(set);
  EXPECT_EQ(lives.createFlag, 1);
  // A pet can move in while its house is still in store; only the move below puts the house into
  // the shop.
  EXPECT_EQ(lives.furnitureInfo.state, server::kStored);
  EXPECT_THAT(guest.Pushed<Response_User_PetInfoUpdate>(), SizeIs(1));

  // It goes into the shop with its house, and out again.
  Request_Design_Move move;
  move.designType = server::kPetHouse;
  move.uid = bought.petInfo.furnitureUid;
  move.x = 1;
  move.y = 20;
  guest.Ask<Response_Design_Move>(move);
  auto news = guest.Pushed<Response_User_PetInfoUpdate>();
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].petInfo.petState, 2);

  auto fed = guest.Ask<Response_User_PetFeed>(Of<Request_User_PetFeed>(1)).petInfo;
  EXPECT_EQ(fed.petLevel, 2);
  // The time is a wait in seconds: 4 * 3600 is 14,400. The clock below moves by 4 * kHour, the
  // same span in milliseconds, and at exactly that moment the next meal is allowed.
  EXPECT_EQ(fed.petNextFeedTime, 4 * 3600);
  EXPECT_THAT(guest.Pushed<Response_User_PetInfoUpdate>(), SizeIs(0)) << "or nobody would see the new level";
  EXPECT_EQ(guest.Try(Of<Request_User_PetFeed>(1)), Refused::kNotNow);
  Clock::SetWall(kNow + 4 * kHour);
  EXPECT_EQ(guest.Try(Of<Request_User_PetFeed>(1)), Guest::kGood);

  // A restart ends the session, so the guest logs in again; the name must then come from what was
  // saved.
  play.Restart();
  EXPECT_EQ(guest.LogIn().errorCode, 0);
  EXPECT_EQ(guest.Ask<Response_User_Data>(Request_User_Data()).petInfo.petName, "Funke");
  // petInfoList has four entries although one pet lives here; the petList that a visitor gets
  // holds just that one.
  EXPECT_THAT(guest.Ask<Response_User_PetInfo>(Request_User_PetInfo()).petInfoList, SizeIs(4));
  Request_User_Detail visit;
  visit.userId = guest.Record().userId;
  EXPECT_THAT(guest.Ask<Response_User_Detail>(visit).petList, SizeIs(1));

  Request_Design_InStore store;
  store.designType = server::kPetHouse;
  store.uid = move.uid;
  guest.Ask<Response_Design_InStore>(store);
  EXPECT_EQ(guest.Pushed<Response_User_PetInfoUpdate>().at(0).petInfo.petState, 3);
  Clock::Reset();
}

// The purple house is the third one, which only gems buy.
TEST(Pets, LiveInHousesThatWereWon) {
  // The prize is the house's id plus 100,000: 122003 stands for 22003.
  constexpr int kRed = 22001, kBlue = 22002, kPurple = 22003, kPurplePrize = 122003;
  Play play;
  Guest guest(play);
  guest.LogIn();
  // Goes from the pet at this index, counted from 0, to its house by uid, and gives the kind of
  // furniture. The house must be among the player's furniture.
  auto houseOf = [&](size_t place) {
    server::Player player = guest.Record();
    int uid = player.pets.at(place).furnitureUid;
    return std::ranges::find(player.furniture, uid, &OneFurniture::furnitureUid)->furnitureId;
  };
  // With a single prize on the wheel the outcome of a turn is certain. The far-off endTime keeps
  // the wheel from being filled anew, and level and money are high enough for the turns and
  // purchases that follow.
  auto offer = [&](int prize) {
    Change(play, guest, [&](server::Player& player) {
      player.data.level = 45;
      player.data.gold = player.data.gem = 10000;
      player.wheel.prizes = {
          {.id = 1, .prizeId = prize, .prizeCount = 1, .type = 40, .rarity = JackpotData::kVeryRare}};
      player.wheel.endTime = std::numeric_limits<int>::max();
    });
  };
  auto turn = [&] {
    Request_User_Lottery request;
    request.money = 2;
    return guest.Ask<Response_User_Lottery>(request).prizeBaseData.at(0).prizeId;
  };
  offer(kPurplePrize);
  EXPECT_EQ(turn(), kPurplePrize);
  ASSERT_THAT(guest.Pushed<Response_User_PetInfo>(), SizeIs(1));
  EXPECT_EQ(houseOf(0), kPurple);
  EXPECT_EQ(turn(), StaticConstants::drawingID) << "one is enough";
  ASSERT_THAT(guest.Record().pets, SizeIs(1));

  // The first two are still to be had, and none that he has.
  Request_User_BuyPetSlot place;
  place.costType = FurnitureConfig::kGold;
  // The house won came first, so the one bought now gets uid 2 and stands at index 1.
  EXPECT_EQ(guest.Ask<Response_User_BuyPetSlot>(place).petInfo.petUid, 2);
  EXPECT_EQ(houseOf(1), kRed);
  offer(kPurplePrize);
  guest.Ask<Response_User_BuyPetSlot>(place);
  EXPECT_EQ(houseOf(2), kBlue);
  // The purple house was offered again although he has it. Buying another place has replaced it
  // with the drawing in the record, without any turn.
  EXPECT_EQ(guest.Record().wheel.prizes.at(0).prizeId, StaticConstants::drawingID);
  EXPECT_EQ(guest.Try(place), Refused::kTooMany);

  // Those that were won before had none.
  Change(play, guest, [](server::Player& player) {
    // Leaves only the pet of the red house. The blue and purple houses stay in the furniture, and
    // from them the missing two must be back after the restart and login.
    std::erase_if(player.pets, [](auto& pet) { return pet.petUid != 2; });
  });
  play.Restart();
  guest.LogIn();
  EXPECT_THAT(guest.Ask<Response_User_PetInfo>(Request_User_PetInfo()).petList, SizeIs(3));
}

// The counter of older shops was one cell deep, and nobody stood inside it.
TEST(Shops, OlderOnesMakeRoomForTheShopkeeper) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  constexpr int kCounterUid = 60001, kShelfUid = 70001, kPlantUid = 50001;
  auto piece = [](server::Player& player, int uid) -> OneFurniture& {
    return *std::ranges::find(player.furniture, uid, &OneFurniture::furnitureUid);
  };
  server::Player player = guest.Record();
  // Puts the counter where older shops had it and a shelf in the way of its new place, so that
  // loading has to move the one and store the other.
  piece(player, kCounterUid).x = 7;
  piece(player, kShelfUid).x = 5;
  piece(player, kShelfUid).y = 21;
  player.data.userDress.headHat = 0;
  play.game->accounts.Save(player);
  play.Restart();
  player = guest.Record();
  EXPECT_EQ(piece(player, kCounterUid).x, 5) << "he can come in from behind";
  EXPECT_EQ(piece(player, kShelfUid).state, server::kStored);
  // What lay on the stored shelf must no longer count as shown, while the plant, which is in
  // nobody's way, stays where it is.
  EXPECT_EQ(player.equips[0].onShelfCount, 0);
  EXPECT_EQ(piece(player, kPlantUid).state, server::kIdle);
  EXPECT_NE(player.data.userDress.headHat, 0);
}

}  // namespace
