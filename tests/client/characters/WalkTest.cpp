/*
 * Checks walking, facing and talking on single objects first, then life on the street before a
 * shop: passers-by, things they lose and workers who look for a place. Time passes only when a
 * test runs frames or waits, so whatever is expected right after a call has to happen within that
 * call. Callbacks write into strings, counters or lists, which shows their order and also that
 * none came twice or too early.
 */
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/MarketConfig.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "engine/scene/World.h"
#include "tests/client/shop/ShopFixture.h"

namespace game {
namespace {

class WalkTest : public testing::Test {
 protected:
  ~WalkTest() override { World::Clear(); }
  static void Frames(int count, double seconds = 0.02) {
    for (int i = 0; i < count; ++i) World::Frame(seconds);
  }
};

TEST_F(WalkTest, GoesFromCellToCell) {
  auto* mover = Node::Create("walker")->Add<RoleMoveByAStar>();
  mover->GetNode()->SetWorldPosition(MapUtils::CellPosToCenterPos({3, 4}));
  std::string calls;
  mover->setOnStartHandler([&] { calls += "start "; });
  // The step handler fires as a step begins, not when it ends: further down 7,5 is logged though
  // no frame runs between moveTo and stopMove.
  mover->setOnStepCompleteHandler([&](const Vec3&, const Vec3& to) {
    MapCell cell = MapUtils::WorldPosToCellPos(to);
    calls += Concat(cell.x, ",", cell.y, " ");
  });
  mover->setOnMoveEndCompleteHandler([&] { calls += "end "; });
  auto at = [&] { return MapUtils::WorldPosToCellPos(mover->GetNode()->WorldPosition()); };

  mover->moveTo({});
  EXPECT_EQ(calls, "");
  mover->moveTo({{4, 4}, {5, 4}, {5, 5}});
  // Ten seconds would cover the whole way, yet one frame finishes one step at most: the walker
  // stands on 4,4 and has just set out for 5,4.
  Frames(1, 10);  // however long a frame is, no cell is left out
  EXPECT_EQ(calls, "start 4,4 5,4 ");
  EXPECT_EQ(at(), (MapCell{4, 4}));
  Frames(40);
  EXPECT_EQ(calls, "start 4,4 5,4 5,5 end ");
  EXPECT_EQ(at(), (MapCell{5, 5}));

  // A new way begins where the old one was left; one without cells ends with the step under way.
  calls.clear();
  mover->moveTo({{6, 5}, {7, 5}});
  Frames(2);
  mover->moveTo({});
  Frames(40);
  EXPECT_EQ(calls, "start 6,5 end ");
  mover->moveTo({{7, 5}});
  mover->stopMove();
  Frames(40);
  EXPECT_EQ(calls, "start 6,5 end start 7,5 ") << "nobody hears of a walk that was stopped";
  // A speed of 0 is not kept; the default takes its place.
  mover->SetMoveSpeed(0);
  EXPECT_EQ(mover->MoveSpeed(), StaticConstants::moveSpeed);
}

TEST_F(WalkTest, LooksWhereItGoes) {
  IndoorRole role;
  MapCell from{3, 4};
  EXPECT_EQ(role.getDir(from, {4, 4}), RoleDirectionType::Positive);
  EXPECT_EQ(role.getDir(from, {2, 4}), RoleDirectionType::Negative);
  EXPECT_EQ(role.getDir(from, {3, 5}), RoleDirectionType::Left);
  EXPECT_EQ(role.getDir(from, {3, 3}), RoleDirectionType::Right);
  // On a slanting step the x axis decides: from 3,4 to 4,5 both numbers grow, and the answer is
  // the one for x.
  EXPECT_EQ(role.getDir(from, {4, 5}), RoleDirectionType::Positive);
}

TEST_F(WalkTest, TalksLineByLine) {
  auto* head = BuildScene("shop/Passerby")->Get<CharacterAttacher>();
  std::string calls;
  head->Talk("", [&] { calls += "never "; });
  EXPECT_FALSE(head->isTalking);
  head->Talk(
      std::vector<std::string>{"a", "b", "c"}, [&] { calls += "first "; }, [&] { calls += "end "; });
  std::string seen;
  // A round lasts 100 x 0.0201 = 2.01 seconds, enough for one line to give way to the next, so
  // four looks see three lines and then silence.
  for (int i = 0; i < 4; ++i) {
    seen += head->isTalking ? head->talkTx->text : "-";
    Frames(100, 0.0201);
  }
  EXPECT_EQ(seen, "abc-");
  EXPECT_EQ(calls, "first end ");
  EXPECT_FALSE(head->talkRoot->ActiveSelf());

  // A new line takes the place of one that is shown or just goes.
  head->Talk("one", [&] { calls += "never "; });
  head->Talk("two", [&] { calls += "two"; });
  // After 2.02 seconds "two" is over and its callback has run. "three" comes in while the box may
  // still be closing, and that closing must not take the new line along.
  Frames(101);
  head->Talk("three");
  Frames(20);
  EXPECT_EQ(calls, "first end two");
  EXPECT_TRUE(head->talkRoot->ActiveSelf());

  int hidden = 0;
  head->ShowSpIcon(nullptr, 12, true, false, {}, true, 0.5f);
  EXPECT_FALSE(head->talkRoot->ActiveSelf());
  EXPECT_EQ(head->countText->text, "x12");
  head->ShowSpIcon(nullptr, 1, true, false, {}, true, 0.5f);
  EXPECT_FALSE(head->countText->Enabled());
  head->HidePopup([&] { ++hidden; });
  EXPECT_EQ(hidden, 0);
  Frames(20);
  // Nothing is left to hide now, so this callback runs at once, where the first one had to wait
  // for frames.
  head->HidePopup([&] { ++hidden; });
  EXPECT_EQ(hidden, 2);
  EXPECT_FALSE(head->spRoot->ActiveSelf());
}

// The street before a shop of level 1.
class StreetTest : public shopfixture::ShopTest {
 protected:
  // The street is made but not entered here, because tests set the player's level and fill the
  // stores first. One test does not enter it at all, so ExitSystem in the destructor must also
  // bear that.
  StreetTest() {
    for (IConfigManager* table : std::initializer_list<IConfigManager*>{
             dressconfigManager::inst(), IndoorRoleActionConfigManager::inst(),
             StreetRolePosConfigManager::inst(), HeroProfessionConfigManager::inst(),
             MarketEquipLvManager::inst()})
      table->InitCSVConfig();
    ManagerBinder::inst()->mGameState = kGameState::Shop;
    street = Make<IndoorRoleSystem>();
    Load(1, {});
    BuildScene("IndoorScene");
    IndoorMap::inst()->CreateIndoorRoom(AccountDataProxy::inst()->userId(), store->shopData, false);
    Wait(1);
  }
  ~StreetTest() override {
    street->ExitSystem();
    ManagerBinder::inst()->mGameState = kGameState::Update;
  }
  // The pool's node also holds people who are not walking, so those at rest are dropped from the
  // list before it is counted.
  static std::vector<Passerby*> Walking() {
    auto all = PasserByPoolMgr::inst()->GetNode()->GetAll<Passerby>();
    std::erase_if(all, [](Passerby* one) { return !one->isMoving(); });
    return all;
  }

  std::shared_ptr<IndoorRoleSystem> street;
};

TEST_F(StreetTest, PeopleComeAndGo) {
  const int known = int(WorldPar(Par::StreetFindsLevel));
  user->playerData->level = known - 1;
  street->EnterSystem();
  EventController::inst()->TriggerEvent(GameEventType::StreetDropEvent::PASSBY_INITCREATE);
  Wait(4);
  EXPECT_EQ(Walking().size(), 0u) << "nobody knows the shop yet";

  user->playerData->level = known;
  street->StreetDropInit();
  EventController::inst()->TriggerEvent(GameEventType::StreetDropEvent::PASSBY_INITCREATE);
  Wait(3);
  auto group = Walking();
  ASSERT_EQ(group.size(), size_t(WorldPar(Par::FirstPassersby)));
  Passerby* one = group[0];
  EXPECT_TRUE(one->Figure()->IsRunning());
  EXPECT_EQ(one->Figure()->skeletonAlpha(), 1);

  // Who leaves the shop finds everybody where they were, but for the cell that stands for nowhere.
  Wait(1);
  while (one->currCellPos == MapCell()) Wait(0.1f);
  MapCell left = one->currCellPos;
  street->StreetDropInit();
  EXPECT_EQ(one->currCellPos, left) << "a new level of the player sends nobody back";
  street->ExitSystem();
  Wait(5);
  EXPECT_EQ(Walking().size(), 0u);
  // The 5 seconds outside do not count: people go on from the cell they were left on.
  street->EnterSystem();
  EXPECT_EQ(one->currCellPos, left);
  Wait(0.1f);
  EXPECT_TRUE(one->isMoving());

  // Who was at the end of the street by then does not stand there for ever.
  Passerby* last = group[1];
  last->SetCellPos({last->data.config->pos_x, last->data.config->direction ? 38 : -10});
  street->ExitSystem();
  street->EnterSystem();
  Wait(1);
  // An x beyond 500 is off the street, where those who wait for their next turn are kept.
  EXPECT_GT(last->GetNode()->WorldPosition().x, 500);

  // At the end of the street they go, and come again as somebody else.
  auto isGone = [&] { return one->GetNode()->WorldPosition().x > 500; };
  for (int i = 0; i < 200 && !isGone(); ++i) Wait(0.5f);
  EXPECT_TRUE(isGone()) << "waits for the next turn";
  // The first group has uids below its size, so a higher one means the same object was sent out
  // again as a new person.
  auto isBack = [&](Passerby* person) { return person->passerbyUid >= int(group.size()); };
  for (int i = 0; i < 100 && std::ranges::none_of(group, isBack); ++i) {
    Wait(2);
    EXPECT_LE(Walking().size(), 3u);
  }
  EXPECT_TRUE(std::ranges::any_of(group, isBack));
}

TEST_F(StreetTest, SomebodyLosesSomething) {
  for (IConfigManager* table :
       std::initializer_list<IConfigManager*>{StreetDropPosConfigManager::inst(), ItemconfigManager::inst()})
    table->InitCSVConfig();
  StreetDropDataProxy::inst()->Init();
  user->playerData->level = int(WorldPar(Par::StreetFindsLevel));
  street->EnterSystem();
  auto lying = [] { return IndoorMap::inst()->streetDropRoot->GetAll<StreetDrop>().size(); };
  auto lose = [&](int id) {
    Response_Rubbish_Refresh fresh;
    fresh.nextRefreshTime = 1000;
    fresh.oneRubbish.rubbishId = id;
    fresh.oneRubbish.item.itemId = StaticConstants::glodID;
    Answer(fresh);
  };
  lose(5);
  Wait(1);
  ASSERT_EQ(Walking().size(), 1u);
  Passerby* one = Walking()[0];
  EXPECT_EQ(lying(), 0u) << "he still has it";
  for (int i = 0; i < 300 && !lying(); ++i) Wait(0.1f);
  EXPECT_EQ(lying(), 1u);
  EXPECT_EQ(one->GetCurState(), int(MachinePasserbyState::toLeave));

  // What somebody still carries when the player leaves lies there when he comes back.
  lose(6);
  Wait(0.5f);
  street->ExitSystem();
  Wait(0.1f);
  EXPECT_EQ(lying(), 0u);
  street->EnterSystem();
  EXPECT_EQ(lying(), 2u);
  Trigger(GameEventType::StreetDropEvent::STREETDROP_DEAL, 5);
  Wait(2);
  EXPECT_EQ(lying(), 1u);
  StreetDropDataProxy::inst()->Clear();
}

// A row that cannot be reached would leave whoever carries the thing without a way to go. The
// search therefore starts from the drop row of the street positions, and a failure names the row.
TEST_F(StreetTest, ThingsAreLostWherePeopleWalk) {
  StreetDropPosConfigManager::inst()->InitCSVConfig();
  const StreetRoleOriPosConfig* from = StreetRolePosConfigManager::inst()->GetDropConfig();
  for (const StreetDropPosConfig* row : StreetDropPosConfigManager::inst()->GetAllConfig())
    EXPECT_FALSE(IndoorMap::inst()->FindPath({from->pos_x, from->pos_y}, {row->pos_x, row->pos_y}).empty())
        << row->id;
}

TEST_F(StreetTest, SomebodyLooksForWork) {
  enum { kMartha = 104, kOtto = 103, kBruno = 105 };
  for (IConfigManager* table : std::initializer_list<IConfigManager*>{
           WorkerConfigManager::inst(), WorkerUpConfigManager::inst(), CharacterModelConfigManager::inst(),
           AITalkConfigManager::inst()})
    table->InitCSVConfig();
  auto know = [](int id, EWorkerState state) {
    WorkerInfo worker;
    worker.workerId = id;
    worker.workerState = int(state);
    RoleDataProxy::inst()->SetWorkerInfo(worker, true, 0);
  };
  auto looking = [] { return IndoorMap::inst()->workerCanLockRoot->GetAll<IndoorCanLockWorker>(); };
  std::vector<int> offers;
  EventController::inst()->AddListener(
      GameEventType::WorkerCompEvent::Worker_ClickToRecruit, user,
      [&](int id, bool, const std::function<void()>&) { offers.push_back(id); });
  user->playerData->level = 2;
  street->EnterSystem();
  know(kBruno, EWorkerState::CanUnlock);
  know(kMartha, EWorkerState::CanUnlock);
  know(kOtto, EWorkerState::Locked);
  Wait(2);
  // Of three workers one shows up. Otto has the lowest id but is Locked, so the choice lies
  // between 104 and 105, and 104 wins although 105 was reported first.
  ASSERT_EQ(looking().size(), 1u);
  IndoorCanLockWorker* one = looking()[0];
  EXPECT_EQ(one->GetNode()->Name(), "canlockWorker_104") << "asks for the least";
  EXPECT_FALSE(one->Attacher()->talkTx->text.empty());
  one->Attacher()->onClickHandler();
  EXPECT_EQ(offers, std::vector<int>{kMartha});

  know(kMartha, EWorkerState::Unlock);
  know(kBruno, EWorkerState::Unlock);
  Wait(2);
  // With 104 and 105 unlocked, Otto gets his turn even though he is still Locked. The same object
  // takes the new name, so the pointer is used on.
  EXPECT_EQ(one->GetNode()->Name(), "canlockWorker_103") << "the next one takes the place";
  know(kOtto, EWorkerState::Unlock);
  // Nobody is left to offer, and the figure goes out of sight without a frame passing.
  EXPECT_FALSE(one->isVisible);
  RoleDataProxy::inst()->Clear();
}

}  // namespace
}  // namespace game
