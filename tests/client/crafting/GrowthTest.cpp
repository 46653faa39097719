/*
 * Tests what grows by itself: material in a production bin as time passes, and a worker's
 * experience and readiness to be hired as the server reports them. Both fixtures build on
 * Crafting, feed replies in through Answer and then look at the bag, the sent requests or the
 * worker.
 */
#include "client/crafting/ResProductionSystem.h"
#include "client/stores/ProductionDataProxy.h"
#include "tests/client/crafting/CraftingFixture.h"

namespace fixture {
namespace {

using testing::ElementsAre;
using testing::Pair;

// ---- Materials

class GrowthTest : public Crafting {
 protected:
  GrowthTest() {
    ProductionDataProxy::inst()->Init();
    bins->OnEnter();
  }
  ~GrowthTest() override {
    // Runs before Crafting's destructor, so the system leaves while NetworkEvent and the proxies
    // are still set up.
    bins->OnExit();
    ProductionDataProxy::inst()->Clear();
  }
  // Ten seconds a piece.
  void Tell(int count, int limit, double since) {
    Response_Resource_ProductionChange news;
    int now = int(GameTimer::inst()->serverNow());
    news.production = {.itemId = kIron,
                       .count = count,
                       .lastCollectTime = since < 0 ? 0 : now - int(since),
                       .collectSpeedTime = 10,
                       .countLimit = limit};
    Answer(news);
  }
  std::unique_ptr<ResProductionSystem> bins{New<ResProductionSystem>()};
};

TEST_F(GrowthTest, MaterialsGrowUntilTheBinIsFull) {
  struct Case {
    int count, limit, since;
    int then, asked;
  };
  // At ten seconds a piece, 35 seconds turn 2 into 5. 9 would become 13 but stops at the limit of
  // 10, and the full bin asks the server once although it is updated twice. Nine seconds make no
  // piece, and 12 over a limit of 10 isn't cut down.
  for (Case c : {Case{2, 10, 35, 5, 0},
                 {9, 10, 40, 10, 1},
                 {9, 10, 9, 9, 0},
                 {12, 10, 40, 12, 0},
                 {3, 10, -1, 3, 0}}) {
    sent.clear();
    Tell(c.count, c.limit, c.since);
    bins->UpdateProductionTime();
    bins->UpdateProductionTime();
    EXPECT_EQ(bag->resItemCount(kIron), c.then) << c.count << " after " << c.since;
    EXPECT_EQ(Sent<Request_Resource_ProductionRefresh>(), c.asked) << c.count << " after " << c.since;
  }
  // Builds on the last case, which must stay last: its 3 pieces had no start time, so the update
  // began the count and ten seconds add one.
  GameTimer::inst()->setServerTime(GameTimer::inst()->serverNow() + 10);
  bins->UpdateProductionTime();
  EXPECT_EQ(bag->resItemCount(kIron), 4) << "the clock that stood runs since the last look";
}

// ---- Workers

class WorkersTest : public Crafting {
 protected:
  WorkersTest() {
    EventController::inst()->AddListener(GameEventType::WorkerCompEvent::Worker_ExpChange, listener,
                                         [this](const std::vector<WorkerExpData>& changes) {
                                           for (auto& change : changes)
                                             gains.emplace_back(change.id, change.changeExp);
                                         });
  }
  void Made(int exp, int level) {
    Response_Worker_MakeExp news;
    news.workerMakeExpList = {{.makeExpCount = exp, .makeLevelWorker = level, .makeWorkerId = kSmith},
                              {.makeExpCount = 1, .makeLevelWorker = 1, .makeWorkerId = 999}};
    Answer(news);
  }
  std::vector<std::pair<int, int>> gains;
};

TEST_F(WorkersTest, LearnByWorking) {
  Made(30, 3);
  Made(30, 3);   // nothing new, and there is more to learn
  Made(120, 3);  // all that he can learn
  Made(120, 3);
  Made(0, 4);
  // A report gives the total, so 120 after 30 is a gain of 90. Repeats add no entry, but the new
  // level does, with a gain of 0.
  EXPECT_THAT(gains, ElementsAre(Pair(kSmith, 30), Pair(kSmith, 90), Pair(kSmith, 0)));
  auto smith = RoleDataProxy::inst()->GetWorker(kSmith);
  EXPECT_EQ(smith->level, 4);
  // The table's bonus of 400 at level 4 arrives as 4.
  EXPECT_EQ(smith->addSpeed, 4);
}

TEST_F(WorkersTest, WhoCanBeHiredIsNewsOnce) {
  struct Case {
    int state;
    bool isNews;
  };
  RoleDataProxy* people = RoleDataProxy::inst();
  people->SetWorkerInfo({.workerId = 7, .workerState = 0}, true, -1);
  // The order counts, as each state follows on the one before: the mark appears when the worker
  // goes from 0 to 1 and is gone at 2.
  for (Case c : {Case{0, false}, {1, true}, {2, false}}) {
    Response_Hero_WorkerChange news;
    news.worker = {.workerId = 7, .workerState = c.state, .workerLevel = 1};
    Answer(news);
    EXPECT_EQ(people->workerRedPointShow(), c.isNews) << c.state;
  }
}

}  // namespace
}  // namespace fixture
