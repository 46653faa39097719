/*
 * Runs customers as figures in a real indoor scene, from the door to the counter and out again,
 * with the test as their server. Say sends a record or a whole list, the role system makes and
 * moves the figures, and their events fill asked and refused, to which a test may reply with
 * another Say. Time passes only in Wait, WaitFor and World::Frame, so the tests wait for a state
 * and do not count on exact moments. Cells where customers stand at the counter are marked in the
 * map's grid, and many tests end by checking that marks, records and figures are gone.
 */
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/HeroConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/Pick.h"
#include "client/config/SaveManager.h"
#include "client/config/WorkerConfig.h"
#include "client/core/ScriptList.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "engine/script/Script.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

using State = MachineShopperState;
using Events = GameEventType::ShopperEvent;

constexpr int kSword = 201021, kSwordsman = 1001;

// A shop whose server is played by the test.
class ShopperFigureTest : public ShopTest {
 protected:
  ShopperFigureTest() {
    AddAtlases("build/art");
    for (IConfigManager* table : std::initializer_list<IConfigManager*>{
             dressconfigManager::inst(), IndoorRoleActionConfigManager::inst(),
             CharacterModelConfigManager::inst(), AITalkConfigManager::inst(),
             AITalkProbConfigManager::inst(), PetConfigManager::inst(), HeroProfessionConfigManager::inst(),
             ArtisanNPCConfigManager::inst(), MarketEquipLvManager::inst(), ItemconfigManager::inst(),
             StreetRolePosConfigManager::inst()})
      table->InitCSVConfig();
    // A lost list of customers is asked for again only while the player is in the shop.
    ManagerBinder::inst()->mGameState = kGameState::Shop;
    ShopperDataProxy::inst()->Init();
    ItemBagProxy::inst()->Init();
    // High enough that a buyer looks around before he asks; at level 1 he may ask at the door.
    user->playerData->level = 5;
    people = Make<IndoorRoleSystem>();
    Load(1, {Piece(1, kCounter, 4, 20), Piece(2, kShelf, 1, 24), Piece(3, kPlant, 6, 16)});
    Enter();
    auto hear = [this](std::string_view event, auto& list) {
      EventController::inst()->AddListener(event, user, [&list](int uid, bool) { list.push_back(uid); });
    };
    hear(Events::SHOPPER_REFUSE, refused);
    // This event means that a buyer wants an answer from the server. Nothing answers by itself; a
    // test does so with Say.
    EventController::inst()->AddListener(Events::SHOPPER_BUY_CONFIRM, user,
                                         [this](int uid, const std::string&, int) { asked.push_back(uid); });
  }
  ~ShopperFigureTest() override {
    // The figures leave while the stores still have their records. The stores and the game state
    // are shared by all tests, so they are put back here.
    people->ExitSystem();
    ItemBagProxy::inst()->Clear();
    ShopperDataProxy::inst()->Clear();
    ManagerBinder::inst()->mGameState = kGameState::Update;
  }

  // Called by the constructor and again when a test lets the player come back, so it must set map
  // anew each time.
  void Enter() {
    people->EnterSystem();
    BuildScene("IndoorScene");
    map = IndoorMap::inst();
    map->CreateIndoorRoom(AccountDataProxy::inst()->userId(), store->shopData, false);
    WaitFor([&] { return map->isInit; });
    // The type is written out because bare braces would fit the overload for one record as well.
    Say(std::vector<OneShopper>());
  }
  // Passes game time in steps of a tenth of a second until the condition holds. When the time runs
  // out the test is marked as failed but goes on, so a figure looked up afterwards may be null.
  static void WaitFor(const std::function<bool()>& isDone, float seconds = 40) {
    for (; seconds > 0 && !isDone(); seconds -= 0.1f) Wait(0.1f);
    EXPECT_TRUE(isDone());
  }
  static OneShopper Record(int uid, int state = 1, EShopperType type = EShopperType::Buy) {
    OneShopper record;
    record.shopperUid = uid;
    record.shopperType = int(type);
    record.shopperState = state;
    record.shopperId = kSwordsman;
    record.shopperLevel = 1;
    record.gender = 1;
    record.targetEquipId = kSword;
    record.targetCount = 1;
    record.equips.resize(1);
    record.equips[0].equipId = kSword;
    record.roleDress = CharacterModelConfigManager::inst()->GetConfig(10001)->ToRoleDress();
    return record;
  }
  void Say(const OneShopper& record, int flag = 0) {
    Response_Shopper_Change change;
    change.shopper = record;
    change.flag = flag;
    Answer(change);
  }
  void Say(std::vector<OneShopper> all) {
    Response_Shopper_Data list;
    list.shopperList = std::move(all);
    Answer(list);
  }
  // The pointer is good only while the figure is in the shop. After a wait in which he may leave,
  // look him up again.
  Shopper* Come(const OneShopper& record) {
    Say(record);
    WaitFor([&] { return people->GetShopperByUid(record.shopperUid); });
    return people->GetShopperByUid(record.shopperUid);
  }
  // Also false when there is no such figure, so a negative check does not prove that he is still
  // there.
  bool IsIn(int uid, State state) {
    Shopper* shopper = people->GetShopperByUid(uid);
    return shopper && shopper->GetCurState() == state;
  }
  // Counts the cells whose flags are exactly the customer mark, which should equal the number of
  // those standing at the counter.
  int Marks() const {
    int count = 0;
    for (int x = 0; x < StaticConstants::IndoorMaxX; ++x)
      for (int y = 0; y < StaticConstants::IndoorMaxY; ++y)
        count += map->GetIndoorGridFlags(x, y) == kCustomerMark;
    return count;
  }

  std::shared_ptr<IndoorRoleSystem> people;
  IndoorMap* map = nullptr;
  std::vector<int> refused, asked;
};

TEST_F(ShopperFigureTest, ABuyerComesLooksAroundBuysAndLeaves) {
  Come(Record(7));
  WaitFor([&] { return IsIn(7, State::ramble); });
  WaitFor([&] { return !asked.empty(); });
  Say(Record(7, kShopperAtCounter));
  EXPECT_TRUE(IsIn(7, State::toCounter));
  // He is on his way, and the store offers nobody before he has arrived.
  EXPECT_EQ(ShopperDataProxy::inst()->GetShopperIdList(), std::vector<int>());
  WaitFor([&] { return IsIn(7, State::queuing); });
  EXPECT_EQ(ShopperDataProxy::inst()->GetShopperIdList(), std::vector{7});
  Wait(0.5f);
  Shopper* shopper = people->GetShopperByUid(7);
  EXPECT_TRUE(shopper->Attacher()->headBubbleIsShow) << "the player sees what he wants";
  EXPECT_EQ(Marks(), 1);

  // The deal is refused: he waits as before. Then it is done, and his record says so before the answer.
  shopper->HidePopupCheckout();
  Wait(0.5f);
  EXPECT_FALSE(shopper->Attacher()->headBubbleIsShow);
  shopper->TakeBackDeal();
  Wait(0.5f);
  EXPECT_TRUE(shopper->Attacher()->headBubbleIsShow);
  shopper->HidePopupCheckout();
  // With the popup hidden a deal is under way, so the finished record alone does not send him off.
  // The event below does, when he gets his piece.
  Say(Record(7, kShopperFinished));
  EXPECT_TRUE(IsIn(7, State::queuing)) << "his piece is on its way";
  Trigger(Events::SHOPPER_ChangeEquip, 7, kSword);
  EXPECT_TRUE(IsIn(7, State::readyToLeave));
  WaitFor([&] { return IsIn(7, State::leave); });
  WaitFor([&] { return !people->GetShopperByUid(7); });
  // The leaving figure takes its record out of the store as well as its mark and its saved cell.
  EXPECT_EQ(ShopperDataProxy::inst()->ShopperCount(), 0);
  EXPECT_EQ(Marks(), 0);
  EXPECT_FALSE(Shopper::SavedCell(7));
  EXPECT_TRUE(refused.empty());
}

TEST_F(ShopperFigureTest, WhoGetsNoAnswerLeavesAndComesBackForALateOne) {
  // Below this level one asks at the door already when nothing on the shelves is for him.
  for (int level : {5, 1}) {
    user->playerData->level = level;
    // This gives 15 and 11, so the second round can't meet the customer of the first.
    int uid = 10 + level;
    Come(Record(uid));
    WaitFor([&] { return std::ranges::count(asked, uid) > 0; });
    // After 1.5 seconds without an answer he still waits; within about one more he gives up.
    Wait(1.5f);
    EXPECT_FALSE(IsIn(uid, State::leave));
    WaitFor([&] { return IsIn(uid, State::leave); }, 1);
    // The answer comes when he is already leaving, and he must turn round.
    Say(Record(uid, kShopperAtCounter));
    EXPECT_TRUE(IsIn(uid, State::toCounter));
    WaitFor([&] { return IsIn(uid, State::queuing); });
    Wait(0.5f);
    CharacterAttacher* head = people->GetShopperByUid(uid)->Attacher();
    EXPECT_TRUE(head->headBubbleIsShow && head->nodeRoot->IsActive()) << "the player sees what he wants";
  }
  // Without a late answer he goes all the way out.
  Come(Record(3));
  WaitFor([&] { return IsIn(3, State::leave); });
  WaitFor([&] { return !people->GetShopperByUid(3); });
}

TEST_F(ShopperFigureTest, WishesSayWhatIsMissingAndCallForThePlayerWhenItIsThere) {
  CharacterAttacher* head = Come(Record(7, kShopperAtCounter))->Attacher();
  auto look = [&] {
    // Long enough for the bubble to notice a change in the bag.
    Wait(1.2f);
    return std::pair(head->missing->IsActive(), head->spRoot->Scale().x);
  };
  auto [isMissing, small] = look();
  EXPECT_TRUE(isMissing);
  // The bag now holds the one sword he wants, so the mark for what is missing goes and the bubble
  // grows.
  ItemBagProxy::inst()->updateEquipNum("sword", kSword, 1, 0, false, 0);
  auto [isStillMissing, large] = look();
  EXPECT_FALSE(isStillMissing);
  EXPECT_GT(large, small);
}

TEST_F(ShopperFigureTest, ALostListIsAskedForAgain) {
  auto lose = [&] {
    sent.clear();
    NetworkEvent::inst()->OnFailed(Response_Shopper_Data::wCmd);
    // The request is repeated after a pause, not in the same moment, or a dead connection would be
    // asked without end.
    EXPECT_TRUE(Sent<Request_Shopper_Data>().empty());
    Wait(3);
    return Sent<Request_Shopper_Data>().size();
  };
  EXPECT_EQ(lose(), 1u);
  Response_Shopper_Data refusal;
  // A refusal of this kind is treated like a lost answer: one more request within three seconds.
  refusal.errorCode = int(Refused::kServerFault);
  sent.clear();
  Answer(refusal);
  Wait(3);
  EXPECT_EQ(Sent<Request_Shopper_Data>().size(), 1u) << "a refused one too";
  ManagerBinder::inst()->mGameState = kGameState::Town;
  EXPECT_EQ(lose(), 0u) << "the player has left";
}

TEST_F(ShopperFigureTest, StandBesideEachOtherAtTheCounter) {
  std::vector<OneShopper> all;
  for (int uid = 1; uid <= 6; ++uid) all.push_back(Record(uid, kShopperAtCounter));
  Say(all);
  WaitFor([&] { return ShopperDataProxy::inst()->GetShopperIdList().size() == 6; });
  auto places = [&] {
    std::set<std::pair<int, int>> cells;
    for (Shopper* shopper : people->GetAllShopperList()) {
      MapCell cell = MapUtils::MapCellPosToIndoorCellpos(shopper->currCellPos);
      // Each figure must stand on a marked cell. The set drops equal cells, so a size of 6 proves
      // that no two share one.
      EXPECT_EQ(map->GetIndoorGridFlags(cell.x, cell.y), kCustomerMark);
      cells.emplace(cell.x, cell.y);
    }
    return cells;
  };
  auto before = places();
  EXPECT_EQ(before.size(), 6u);
  EXPECT_EQ(Marks(), 6);

  // A plant is put where one of them stands.
  auto [x, y] = *before.begin();
  map->SetGridFlags(true, x, y, 5, 5);
  // Whoever stands on a blocked cell looks for another. The number of marks stays 6, so the old
  // place is given up as the new one is taken.
  people->AllMovedShopperRefreshPos();
  auto after = places();
  EXPECT_EQ(after.size(), 6u);
  EXPECT_FALSE(after.contains({x, y}));
  EXPECT_EQ(Marks(), 6);

  // They stand there when the player comes back; who is gone by then has left nothing behind.
  people->ExitSystem();
  EXPECT_EQ(Marks(), 0);
  // The old room has to go first, since Enter builds a new one and points map to it.
  map->GetNode()->DestroyNow();
  Enter();
  all.pop_back();
  Say(all);
  WaitFor([&] { return ShopperDataProxy::inst()->GetShopperIdList().size() == 5; });
  EXPECT_EQ(places().size(), 5u);
  // Customer 6 is missing from the new list, so the cell that was remembered for him is given
  // free.
  EXPECT_FALSE(Shopper::SavedCell(6));
}

TEST_F(ShopperFigureTest, NobodyWaitsWhereSomebodyLooksAround) {
  Shopper *visitor = Come(Record(1)), *buyer = Come(Record(2));
  WaitFor([&] { return IsIn(2, State::ramble); });
  // The visitor is given a goal right at the counter, the place the buyer would otherwise be free
  // to choose.
  visitor->goal = map->GetCounterFrontPos();
  // Asserted, because the next line reads the goal that this call sets.
  ASSERT_TRUE(buyer->MoveToCounter(false));
  EXPECT_NE(*buyer->goal, *visitor->goal);
}

TEST_F(ShopperFigureTest, SomebodyInAHurryKeepsNobodyOut) {
  Say({Record(1, kShopperAtCounter), Record(2, kShopperAtCounter), Record(3, kShopperAtCounter), Record(4)});
  OneShopper hurried = Record(5);
  hurried.shopperComeType = 1;
  // The hurried one follows so closely that his coming falls together with that of the four before
  // him.
  Wait(0.04f);
  Say(hurried);
  WaitFor([&] { return people->GetAllShopperList().size() == 5; });
}

TEST_F(ShopperFigureTest, WhoCannotReachTheCounterIsTurnedAway) {
  Come(Record(2, 1, EShopperType::Warrior));
  Shopper* buyer = Come(Record(1));  // the last, as he soon has seen all
  // He must stand still inside before the cells are blocked, so that he has to find his way with
  // the blocks in place.
  WaitFor([&] { return !buyer->isMoving() && buyer->isInDoor(); });
  // Closes the area around the counter. Cells that already have a flag are left alone, so
  // furniture and marks stay as they are.
  for (int x = 0; x <= 8; ++x)
    for (int y = 16; y <= 24; ++y)
      if (map->GetIndoorGridFlags(x, y) == 0) map->SetGridFlags(true, x, y, 5, 5);
  Say(Record(1, kShopperAtCounter));
  WaitFor([&] { return !refused.empty(); }, 5);
  EXPECT_EQ(refused, std::vector{1});
  WaitFor([&] { return !people->GetShopperByUid(1); });
  // A warrior goes through all that.
  Say(Record(2, kShopperAtCounter, EShopperType::Warrior));
  WaitFor([&] { return IsIn(2, State::queuing); });
  // The list is unchanged, so the warrior was not refused.
  EXPECT_EQ(refused, std::vector{1});
}

TEST_F(ShopperFigureTest, AWarriorWithLittleTimeTakesHisPiece) {
  OneShopper warrior = Record(3, kShopperAtCounter, EShopperType::Warrior);
  warrior.leaveTime = 300;
  Shopper* shopper = Come(warrior);
  WaitFor([&] { return IsIn(3, State::queuing); });
  MapCell place = shopper->currCellPos;
  // A changed record for somebody who already queues must update him where he stands.
  warrior.price = 5;
  Say(warrior);
  Wait(0.2f);
  EXPECT_EQ(shopper->currCellPos, place) << "he does not walk off for another price";
  warrior.shopperState = kShopperFinished;
  // As with a buyer, the popup is hidden first, so the finished record finds a deal under way and
  // he waits for his piece.
  shopper->HidePopupCheckout();
  Say(warrior);
  EXPECT_TRUE(IsIn(3, State::queuing));
  Trigger(Events::SHOPPER_ChangeEquip, 3, kSword);
  WaitFor([&] { return IsIn(3, State::leave); });
  EXPECT_FALSE(shopper->isTalking()) << "nothing was in his way";
}

TEST_F(ShopperFigureTest, ScriptsLeadThemAndChangeWhatTheyDo) {
  Script::Open();
  Script::SetList(IsOpenToScripts);
  Come(Record(7, kShopperAtCounter));
  WaitFor([&] { return IsIn(7, State::queuing); });
  // Furniture 2 and 3 were loaded by the fixture and 99 was not. The walk must leave out 99,
  // report the other two in order and then call the last function once. The script also replaces
  // what happens on entering the leave state.
  Script::Run(R"(
    local shopper, sights = IndoorRoleSystem.inst():GetShopperByUid(7), {}
    for i, uid in ipairs{99, 2, 3} do
      sights[i] = Shopper_PathData()
      sights[i].id_param = uid
    end
    seen = ''
    shopper:EstablishedLine(sights, 0, function(sight) seen = seen .. sight.id_param .. ' ' end,
                            function() seen = seen .. 'over' end)
    Replace(ShopperLeaveState, 'onEnter', function(state) state._shopper:DestroySelf() end))",
              "test");
  auto seen = [] { return Script::Run("return seen", "test").As<std::string>().value_or(""); };
  WaitFor([&] { return seen().ends_with("over"); });
  EXPECT_EQ(seen(), "2 3 over") << "what is not there is left out";
  // The replaced function destroys the figure at once, so he is gone without walking to the door.
  people->GetShopperByUid(7)->SetState(State::leave);
  Wait(0.1f);
  EXPECT_FALSE(people->GetShopperByUid(7));
  // Takes the replacement back before scripts are closed, so that later tests get the usual
  // behavior.
  Script::Run("Replace(ShopperLeaveState, 'onEnter', nil)", "test");
  Script::Close();
}

// Ten minutes in which customers of all kinds come, and furniture is put in their way again and again.
TEST_F(ShopperFigureTest, NobodyIsStuckForEver) {
  // Customers come for 600 seconds. In the 90 after that nobody new comes and the rest must find
  // their way out.
  constexpr float kFrame = 0.1f, kTime = 600, kRest = 90;
  std::vector<MapCell> blocks;
  int last = 0, served = 0;
  auto at = [&](State state) {
    int count = 0;
    for (Shopper* shopper : people->GetAllShopperList()) count += shopper->GetCurState() == state;
    return count;
  };
  for (float time = 0; time < kTime + kRest; time += kFrame) {
    World::Frame(kFrame);
    bool isOpen = time < kTime;
    // With ten frames a second somebody comes about every four seconds, as long as fewer than 12
    // are there.
    if (isOpen && RandomBelow(40) == 0 && ShopperDataProxy::inst()->ShopperCount() < 12) {
      OneShopper one = Record(++last, 1, EShopperType(RandomBelow(7)));
      one.energyTimes = 1;
      // The other kinds do not ask first; they come with their place at the counter already given.
      if (!IsCommon(one.shopperType)) one.shopperState = kShopperAtCounter;
      Say(one);
    }
    // The list is emptied before it is worked through, so each question gets one answer and new
    // ones wait for the next frame.
    for (int uid : std::exchange(asked, {})) {
      // Six may be at the counter or on the way to it. Anybody beyond that is told that he is
      // finished.
      bool hasRoom = at(State::toCounter) + at(State::queuing) < 6;
      Say(Record(uid, hasRoom ? kShopperAtCounter : kShopperFinished), !hasRoom);
    }
    for (Shopper* shopper : people->GetAllShopperList()) {
      // One in 100 frames ends a customer's wait, about ten seconds on average; in the closing
      // time it is one in 10, so that the queue empties.
      if (shopper->GetCurState() != State::queuing || RandomBelow(isOpen ? 100 : 10)) continue;
      // With 3 no event follows the finished record, and he has to leave on that alone.
      int uid = shopper->shopperUid, end = RandomBelow(4);
      ++served;
      Say(Record(uid, kShopperFinished));
      if (end == 0) shopper->ByRefuseBehavior();
      if (end == 1) Trigger(Events::SHOPPER_SellItem, uid);
      if (end == 2) Trigger(Events::SHOPPER_ChangeEquip, uid, kSword);
    }
    // About every 15 seconds the old blocks are taken away and up to 12 new ones are set. After
    // closing none are set, so the ways are free in the end.
    if (RandomBelow(150)) continue;
    for (MapCell cell : std::exchange(blocks, {})) map->SetGridFlags(true, cell.x, cell.y, 5, 0);
    for (int i = 0; i < 12 && isOpen; ++i)
      if (MapCell cell = map->GetFreeGridPos(); map->GetIndoorGridFlags(cell.x, cell.y) == 0) {
        map->SetGridFlags(true, cell.x, cell.y, 5, 5);
        blocks.push_back(cell);
      }
    people->AllMovedShopperRefreshPos();
  }
  // Guards against a run that passes because hardly anybody reached the counter.
  EXPECT_GT(served, 50);
  EXPECT_EQ(ShopperDataProxy::inst()->ShopperCount(), 0);
  // Names each one who is stuck and his state, which the bare count would not tell.
  for (Shopper* shopper : people->GetAllShopperList())
    ADD_FAILURE() << "customer " << shopper->shopperUid << " in state " << int(shopper->GetCurState());
  EXPECT_EQ(Marks(), 0);
  EXPECT_EQ(map->actorRoot->Children().size(), 0u);
}

}  // namespace
}  // namespace shopfixture
