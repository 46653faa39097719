/*
 * Puts a shopkeeper and a pet into a small furnished shop and checks how events, server replies
 * and moved furniture take them from state to state. The fixture builds the shop and sets the
 * shopkeeper on the counter's working cell, so a test begins with him in place. What follows from
 * an event directly is checked at once; what needs walking or loading is awaited frame by frame.
 * The last tests turn to pet records, feeding times and the tips shown when a request fails.
 */
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/Shopkeeper.h"
#include "client/game/ManagerBinder.h"
#include "client/pets/PetSystem.h"
#include "client/shop/OwnShopSystem.h"
#include "client/shop/VisitShopSystem.h"
#include "client/stores/UserDetailDataProy.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

using State = MachineShopkeeperState;
using Keeper = GameEventType::ShopkeeperComEvent;
using Pets = GameEventType::PetCompEvent;

// A shop with its shopkeeper behind the counter.
class ShopkeeperTest : public ShopTest {
 protected:
  // The tables come first because later steps read them: the player's dress is row 10001 of the
  // character models. The shopkeeper is made last, since his cell is asked of the finished map.
  ShopkeeperTest() {
    AddAtlases("build/art");
    for (IConfigManager* table : std::initializer_list<IConfigManager*>{
             dressconfigManager::inst(), IndoorRoleActionConfigManager::inst(),
             CharacterModelConfigManager::inst(), AITalkConfigManager::inst(),
             AITalkProbConfigManager::inst(), PetConfigManager::inst()})
      table->InitCSVConfig();
    ManagerBinder::inst()->mGameState = kGameState::Shop;
    people = Make<IndoorRoleSystem>();
    people->EnterSystem();
    PetDataProxy::inst()->Init();
    user->playerData->gender = 1;
    user->playerData->userDress = CharacterModelConfigManager::inst()->GetConfig(10001)->ToRoleDress();
    // The first number of a piece is its uid, by which tests find it again: 1 is the counter,
    // 110001 the pet house that Tell names.
    Load(1, {Piece(1, kCounter, 4, 20), Piece(2, kShelf, 1, 24), Piece(110001, kPetHouse, 1, 17)});
    BuildScene("IndoorScene");
    map = IndoorMap::inst();
    design.OnEnter();
    shop.OnEnter();
    for (int i = 0; i < 200 && !map->isInit; ++i) World::Frame(0.02);
    Wait(1);
    keeper = design.shopKeeper = map->CreateShopkeeper();
    keeper->SetCellPos(map->GetCounterOperationPos());
  }
  // The pet records and the game state live in singletons that outlast the test, so they are put
  // back by hand for the next one.
  ~ShopkeeperTest() override {
    shop.OnExit();
    design.OnExit();
    people->ExitSystem();
    PetDataProxy::inst()->Clear();
    ManagerBinder::inst()->mGameState = kGameState::Update;
  }
  // Asks before each wait of 0.2 seconds, so a condition that already holds costs no time, and
  // gives up after 100 waits or 20 seconds. A failure is noted but the test runs on.
  void WaitFor(const std::function<bool()>& isDone) {
    for (int i = 0; i < 100 && !isDone(); ++i) Wait(0.2f);
    EXPECT_TRUE(isDone());
  }
  // What the server says of the pet.
  void Tell(int petId, int state, int hungryIn = 100) {
    Response_User_PetInfoUpdate reply;
    reply.petInfo = {.petUid = 1,
                     .furnitureUid = 110001,
                     .petId = petId,
                     .petName = "Bruno",
                     .petLevel = 2,
                     .petState = state,
                     .petNextFeedTime = hungryIn};
    Answer(reply);
  }
  // SetCellPos, move and currCellPos use map cells, while the grid flags take indoor cells, which
  // is why some tests convert currCellPos back first.
  static MapCell Cell(int x, int y) { return MapUtils::IndoorCellposToMapCellPos({x, y, 0}); }

  IndoorMapEditSys design;
  OwnShopSystem shop;
  std::shared_ptr<IndoorRoleSystem> people;
  IndoorMap* map = nullptr;
  Shopkeeper* keeper = nullptr;
};

TEST_F(ShopkeeperTest, CustomersCallHimToTheCounter) {
  EXPECT_EQ(keeper->GetCurState(), State::none);
  Trigger(Keeper::SHOPPEALLNEW);
  EXPECT_EQ(keeper->GetCurState(), State::ramble);
  keeper->SetCellPos(Cell(1, 22));
  Trigger(Keeper::ADDROUNDCOUNTERNUM);
  EXPECT_EQ(keeper->GetCurState(), State::toCounter);
  Trigger(Keeper::ADDROUNDCOUNTERNUM);
  EXPECT_TRUE(keeper->isCanMoveToCounter && keeper->isMoving()) << "a second one does not disturb him";
  WaitFor([&] { return keeper->GetCurState() == State::onCounterRound; });
  EXPECT_TRUE(keeper->CheckIsRoundCounter());
  EXPECT_EQ(keeper->Figure()->direction, RoleDirectionType::Right);

  Trigger(Keeper::SUBTRACTROUNDCOUNTERNUM);
  EXPECT_EQ(keeper->GetCurState(), State::onCounterRound);
  // Two came and one has left, so one remains. Two more departures would make the count -1, but it
  // stops at 0 and he strolls again.
  for (int i = 0; i < 2; ++i) Trigger(Keeper::SUBTRACTROUNDCOUNTERNUM);
  EXPECT_EQ(keeper->GetCurState(), State::ramble);
  EXPECT_EQ(keeper->roundCounterShopperNum(), 0);
}

// No frame passes between setting out and the call, so he is still at the counter and gets
// onCounterRound without toCounter in between. His body may still be moving then, hence the
// separate wait for place and rest.
TEST_F(ShopkeeperTest, TurnsBackForWhoComesWhenHeHasJustSetOut) {
  while (!keeper->isMoving()) keeper->MoveToRandomPos();
  Trigger(Keeper::ADDROUNDCOUNTERNUM);
  EXPECT_EQ(keeper->GetCurState(), State::onCounterRound);
  Wait(2);
  WaitFor([&] { return keeper->CheckIsRoundCounter() && !keeper->isMoving(); });
  EXPECT_TRUE(keeper->CheckIsRoundCounter());
}

TEST_F(ShopkeeperTest, WhoIsAtTheCounterCanGoThere) {
  auto isReady = [&] {
    return keeper->GetCurState() == State::onCounterRound && keeper->CheckIsRoundCounter() &&
           !keeper->isMoving();
  };
  keeper->SetState(State::toCounter);
  WaitFor(isReady);
  EXPECT_TRUE(keeper->isCanMoveToCounter) << "customers are served";

  while (!keeper->isMoving()) keeper->MoveToRandomPos();
  keeper->SetState(State::toCounter);
  WaitFor(isReady);
  EXPECT_TRUE(keeper->isCanMoveToCounter) << "he had just set out";
}

TEST_F(ShopkeeperTest, IsSeenBehindAPieceAndBeforeIt) {
  Response_Design_FurnitureChange news;
  news.furniture = Piece(3, kPlant, 3, 23);
  Answer(news);
  Wait(0.5f);
  auto check = [&] {
    constexpr float kNear = 0.3f;  // cells within which either is right
    Vec3 feet = keeper->GetNode()->WorldPosition();
    // Turns the world position into cell units measured from the plant's cell, undoing the slanted
    // view: x + 2y runs along one cell axis, 2y - x along the other.
    float x = feet.x + 2 * feet.y - float(Cell(3, 23).x), y = 2 * feet.y - feet.x - float(Cell(3, 23).y);
    // With kNear at 0.3, the spot -0.5, 0.5 is before the plant and 1.5, 0.5 behind it. At 0.5,
    // 0.5 or, off to the side, at -0.5, 1.5 neither holds and nothing is checked.
    bool isBefore = (x < -kNear && y < 1 - kNear) || (y < -kNear && x < 1 - kNear);
    bool isBehind = (x > 1 + kNear && y > kNear) || (y > 1 + kNear && x > kNear);
    if (!isBefore && !isBehind) return;
    int plant = map->GetFunitures(3)->renderObjs[0]->Order();
    EXPECT_EQ(keeper->Figure()->system_front->Skeleton()->Order() > plant, isBefore) << x << " " << y;
  };
  std::vector around{Cell(3, 24), Cell(4, 24), Cell(4, 23), Cell(4, 22),
                     Cell(3, 22), Cell(2, 22), Cell(2, 23)};
  for (const MapCell& cell : around) {
    keeper->SetCellPos(cell);
    keeper->UpdateSortingOrder();
    check();
  }
  for (int round = 0; round < 2; ++round) {
    keeper->move(around);
    for (; keeper->isMoving(); World::Frame(0.01)) check();
    std::ranges::reverse(around);
  }
}

TEST_F(ShopkeeperTest, FindsACounterThatWasMovedMeanwhile) {
  keeper->SetCellPos(Cell(6, 17));
  keeper->SetRoundCounterShopperNum(1);
  Wait(0.2f);
  ASSERT_TRUE(keeper->isMoving());
  // The counter changes place while he is on his way to it. His goal has to be worked out anew,
  // which leads him to cell 3, 19.
  ShopDataProxy::inst()->setFurniturePos(1, 2, 18, 1);
  map->GetFunitures(1)->ResetState();
  Answer(Response_Design_Move());
  WaitFor([&] { return keeper->GetCurState() == State::onCounterRound; });
  EXPECT_EQ(keeper->currCellPos, Cell(3, 19));
  EXPECT_EQ(keeper->Figure()->direction, RoleDirectionType::Negative) << "customers see his face";

  // Walled in: he says so, and nothing more.
  for (int x = 1; x <= 6; ++x) map->SetGridFlags(true, x, 21, 5, 5);
  keeper->SetCellPos(Cell(3, 23));
  for (int y = 17; y <= 21; ++y)
    for (int x : {1, 5, 6}) map->SetGridFlags(true, x, y, 5, 5);
  WaitFor([&] { return !keeper->isTalking(); });
  keeper->SetState(State::toCounter);
  Wait(0.1f);
  EXPECT_FALSE(keeper->isCanMoveToCounter);
  EXPECT_EQ(keeper->Attacher()->talkTx->text, "我走不到柜台啊");
}

TEST_F(ShopkeeperTest, StepsAsideForFurniture) {
  keeper->SetState(State::inGuide);
  keeper->SetCellPos(Cell(6, 18));
  keeper->RefreshCurCellPos();
  EXPECT_EQ(map->GetIndoorGridFlags(6, 18), kShopkeeperMark);
  // Furniture now takes his cell and replaces his mark with 5. The next refresh has to find him
  // another cell and mark that one instead.
  map->SetGridFlags(true, 6, 18, 5, 5);
  keeper->RefreshCurCellPos();
  MapCell at = MapUtils::MapCellPosToIndoorCellpos(keeper->currCellPos);
  EXPECT_NE(at, (MapCell{6, 18}));
  EXPECT_EQ(map->GetIndoorGridFlags(at.x, at.y), kShopkeeperMark);
  EXPECT_TRUE(keeper->moveToCounter());
  WaitFor([&] { return !keeper->isMoving(); });
  // Walking off clears his own mark to 0 but leaves the furniture's 5 alone.
  EXPECT_EQ(map->GetIndoorGridFlags(at.x, at.y), 0) << "he leaves nothing behind";
  EXPECT_EQ(map->GetIndoorGridFlags(6, 18), 5);
}

TEST_F(ShopkeeperTest, StrollsRoundWhatHasJustBeenPutThere) {
  keeper->SetState(State::ramble);
  keeper->SetCellPos(Cell(2, 18));
  // The way is laid through 4, 18 and 5, 18 before these are closed, so the refresh has to lead
  // him off it.
  keeper->move({Cell(3, 18), Cell(4, 18), Cell(5, 18), Cell(6, 18)});
  Wait(0.1f);
  for (int x : {4, 5}) map->SetGridFlags(true, x, 18, 5, 5);
  keeper->RefreshCurCellPos();
  for (int i = 0; i < 50; ++i) {
    Wait(0.1f);
    MapCell at = MapUtils::MapCellPosToIndoorCellpos(keeper->currCellPos);
    ASSERT_NE(map->GetIndoorGridFlags(at.x, at.y), 5);
  }
}

TEST_F(ShopkeeperTest, WearsTheNewestLook) {
  RoleDress& look = user->playerData->userDress;
  look.hair = 1021;
  keeper->ChangeClothing();  // before there is a figure
  WaitFor([&] { return keeper->Figure() && !keeper->Figure()->isInDressing(); });
  Wait(0.5f);
  EXPECT_EQ(keeper->Figure()->system_front->curDress.hair, 1021);
  EXPECT_EQ(keeper->Attacher()->actorParent->Children().size(), 1u);
}

TEST_F(ShopkeeperTest, PetsComeAndGoWithTheirRecords) {
  Tell(1, 2);
  Pet* pet = people->GetPetByUid(1);
  ASSERT_TRUE(pet);
  WaitFor([&] { return pet->GetCurState() == MachinePetState::ramble; });
  EXPECT_EQ(people->GetOnePetUid(), 1);

  // The call adds to a count instead of setting it: 2 is too few to hold the pet, 2 + 1 = 3 makes
  // it stay, and 3 - 3 = 0 lets it go.
  pet->SetStayBySeeCount(2);
  EXPECT_EQ(pet->GetCurState(), MachinePetState::ramble);
  pet->SetStayBySeeCount(1);
  EXPECT_EQ(pet->GetCurState(), MachinePetState::stayBySee);
  EXPECT_FALSE(pet->isMoving());
  pet->SetStayBySeeCount(-3);
  EXPECT_EQ(pet->GetCurState(), MachinePetState::ramble);
  EXPECT_EQ(pet->StayBySeeCount(), 0);

  pet->SetCellPos(Cell(4, 17));
  Trigger(Pets::PET_GOTODOORWAY);
  EXPECT_EQ(pet->GetCurState(), MachinePetState::stayDoorway);
  EXPECT_EQ(people->GetOnePetUid(), -1);
  Trigger(Pets::PET_LEAVEDOORWAY);
  EXPECT_EQ(pet->GetCurState(), MachinePetState::ramble);

  auto body = [&] {
    return pet->Attacher()->actorParent->Children()[0]->Get<DressUpSystem>()->SkeletonDataAsset();
  };
  auto before = body();
  Tell(2, 2);
  EXPECT_EQ(people->GetPetByUid(1), pet) << "it only looks different";
  // The new body takes time to load and there may be none meanwhile, so null is ruled out before
  // comparing.
  WaitFor([&] { return body() && body() != before; });
  Tell(2, 3);
  EXPECT_FALSE(people->GetPetByUid(1));
  // Who looks at the houses turns only to pets that live there.
  auto count = [] { return PetDataProxy::inst()->GetHasPetDatas().size(); };
  // State 3 took the pet out of the shop, but its record is still kept and counted.
  EXPECT_EQ(count(), 1u);
  design.lookPetHouse(ShopDataProxy::inst()->GetFuriture(110001));
  EXPECT_EQ(count(), 0u);
  design.exitLookPetHouse();
  EXPECT_EQ(count(), 1u);
}

TEST_F(ShopkeeperTest, HungryPetsAskTheServerOnce) {
  PetSystem system;
  system.OnEnter();
  PetDataProxy& pets = *PetDataProxy::inst();
  Tell(1, 2, 0);
  EXPECT_TRUE(pets.GetPethouseNeedFeedTips(1));
  pets.SetPethouseNeedFeedTipsFlag(1, false);
  pets.SetPethouseNeedFeedTipsFlag(7, true);
  EXPECT_FALSE(pets.GetPethouseNeedFeedTips(1) || pets.GetPethouseNeedFeedTips(7));

  double now = 1'800'000'000;
  // The clock is set before the record arrives, so its 30 seconds run from now. After 1 second
  // nothing is asked; at 31 the pet is due, and 3 more seconds without a reply must not bring a
  // second request.
  GameTimer::inst()->setServerTime(now);
  Tell(1, 2, 30);
  Wait(1);
  EXPECT_TRUE(Sent<Request_User_PetInfoUpdate>().empty());
  GameTimer::inst()->setServerTime(now + 31);
  Wait(3);
  EXPECT_EQ(Sent<Request_User_PetInfoUpdate>().size(), 1u);
  system.OnExit();
}

TEST_F(ShopkeeperTest, ThePlayerHearsWhatIsRefused) {
  PetSystem pets;
  VisitShopSystem visits;
  UserDetailDataProy::inst()->Init();
  pets.OnEnter();
  visits.OnEnter();
  int tips = 0;
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, &visits,
                                       [&](const std::string&, Color) { ++tips; });
  // A request can fail in two ways: the server says no, or the reply is lost and OnFailed is given
  // its wCmd. Either must show exactly one tip; std::exchange sets the counter back to 0 between
  // the checks.
  auto refuse = [&](auto reply) {
    reply.errorCode = int(Refused::kNotNow);
    Answer(reply);
    EXPECT_EQ(std::exchange(tips, 0), 1) << reply.wCmd;
    NetworkEvent::inst()->OnFailed(reply.wCmd);
    EXPECT_EQ(std::exchange(tips, 0), 1) << reply.wCmd << ", which was lost";
  };
  refuse(Response_User_Detail());
  EXPECT_TRUE(Sent<Request_User_PetInfo>().empty());
  refuse(Response_User_PetFeed());
  EXPECT_EQ(Sent<Request_User_PetInfo>().size(), 1u) << "it may have eaten";
  refuse(Response_User_PetChangeName());
  refuse(Response_User_BuyPetSlot());
  refuse(Response_User_SetPetSlot());
  refuse(Response_User_SetMainPet());
  pets.OnExit();
  visits.OnExit();
}

}  // namespace
}  // namespace shopfixture
