/*
 * Sends buff news from the server into the store and checks which buffs it keeps, what percentage
 * the price calculation sees and which events go out. Tell() delivers a list and Pass() lets game
 * time run, so that a buff can end by the server's word or by its own clock. The three listeners
 * of the fixture record refreshes, deletions and requests for an update.
 */
#include <gmock/gmock.h>

#include "client/config/SellPrice.h"
#include "client/stores/GlobalBuffDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Events = GameEventType::GlobalBuffEvent;

enum State { kRuns = 1, kEnded };
constexpr int kPrice = int(GlobalBuffType::sell_priceUp), kEnergy = int(GlobalBuffType::sell_energyUp);

class GlobalBuffTest : public StoreTest {
 protected:
  GlobalBuffTest() {
    store->Init();
    EventController* events = EventController::inst();
    events->AddListener(Events::GLOBALBUFF_REFRESHUI_BUFFITEM, store, [this] { ++refreshed; });
    events->AddListener(Events::GLOBALBUFF_DELBUFFITEM, store, [this](int id) { deleted.push_back(id); });
    events->AddListener(Events::REQEST_GLOBALBUFF_UPDATE, store, [this](int id) { asked.push_back(id); });
  }
  ~GlobalBuffTest() override { store->Clear(); }

  static ActivityBuff Buff(int id, int type, int percent, int seconds, State state = kRuns) {
    ActivityBuff buff;
    buff.buffId = id;
    buff.buffType = type;
    buff.buffParam = percent;
    buff.activityTime = seconds;
    buff.buffState = state;
    return buff;
  }
  void Tell(std::vector<ActivityBuff> list) {
    Response_Activity_Buff_Info news;
    news.activityBuffList = std::move(list);
    Answer(news);
  }
  // Keeps the store's own order, which the tests compare as well.
  std::vector<int> Ids() const {
    std::vector<int> ids;
    for (auto& buff : store->GetAllGlobalBuffData()) ids.push_back(buff->buffuId);
    return ids;
  }
  static void Pass(int seconds) {
    // Ten frames of 0.1 make a second, so Pass(4) runs 40 frames.
    for (int i = 0; i < seconds * 10; ++i) World::Frame(0.1);
  }

  GlobalBuffDataProxy* store = GlobalBuffDataProxy::inst();
  int refreshed = 0;
  std::vector<int> deleted, asked;
};

TEST_F(GlobalBuffTest, NewsAreAddedToWhatRuns) {
  // Buff 6 comes twice in one list and is kept once, with 20 instead of 25. Buff 9 has already
  // ended and is not taken in, so there is nothing to delete for it either.
  Tell({Buff(5, kPrice, 10, 60), Buff(6, kEnergy, 25, 60), Buff(6, kEnergy, 20, 60),
        Buff(9, kPrice, 30, 60, kEnded)});
  EXPECT_THAT(Ids(), ElementsAre(5, 6));
  EXPECT_EQ(priceFacts.globalBuff(kPrice), 10);
  EXPECT_EQ(priceFacts.globalBuff(kEnergy), 20) << "the later record counts";
  EXPECT_EQ(priceFacts.globalBuff(int(GlobalBuffType::explore_dropUp)), 0);
  EXPECT_THAT(deleted, IsEmpty());
  // An empty list takes nothing away, but it still counts as one of the three refreshes.
  Tell({});
  Tell({Buff(5, kPrice, 15, 60)});
  EXPECT_THAT(Ids(), ElementsAre(5, 6));
  EXPECT_EQ(refreshed, 3);
  Tell({Buff(5, kPrice, 0, 0, kEnded)});
  EXPECT_THAT(Ids(), ElementsAre(6));
  EXPECT_THAT(deleted, ElementsAre(5));
  EXPECT_THAT(asked, IsEmpty());
}

TEST_F(GlobalBuffTest, WhatIsOverHelpsNobodyAndIsAskedForOnce) {
  // Both raise the same price. Buff 5 ends after 3 seconds, so after 4 the 20 percent of buff 7
  // remain.
  Tell({Buff(5, kPrice, 10, 3), Buff(7, kPrice, 20, 60)});
  auto held = store->GetGlobalBuffData(GlobalBuffType::sell_priceUp);
  Pass(4);
  EXPECT_EQ(priceFacts.globalBuff(kPrice), 20);
  EXPECT_THAT(Ids(), ElementsAre(7));
  EXPECT_THAT(deleted, ElementsAre(5));
  EXPECT_THAT(asked, ElementsAre(5));
  // This must be buff 5, as buff 7 would still have 56 seconds. The time stops at zero and does
  // not become negative.
  EXPECT_EQ(held->remainTime(), 0) << "a window may still show it";
  // More frames after the end must not repeat the request.
  Pass(6);
  EXPECT_THAT(asked, ElementsAre(5));

  Response_Activity_Buff_Update again;
  again.activityBuff = Buff(5, kPrice, 10, 30);
  Answer(again);
  // Buff 7 has 50 seconds left, and the renewed buff 5 is put behind it.
  EXPECT_THAT(Ids(), ElementsAre(7, 5));
  Answer(Response_Activity_Buff_Update());
  // One refresh came from Tell() and one from the renewed buff.
  EXPECT_EQ(refreshed, 2) << "an empty answer is an error";

  // The player has left while a window still held one.
  held = store->GetGlobalBuffData(GlobalBuffType::sell_priceUp);
  store->Clear();
  // Longer than the 60 and 30 seconds that the buffs were given, so a clock still running after
  // Clear() would show up as another request.
  Pass(70);
  EXPECT_THAT(asked, ElementsAre(5));
}

}  // namespace
}  // namespace game
