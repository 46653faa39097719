/*
 * Feeds server answers built by hand to the exploration store and checks what it then holds, which
 * requests it raises and what it tells its windows. Answer hands a message over, and Wait runs
 * frames so that the store's own countdowns move. Requests are caught by listeners that only note
 * them, so no reply comes unless a test gives one. The store and the proxies are singletons, so
 * the destructor clears what the next test would otherwise find.
 */
#include <gmock/gmock.h>

#include "client/stores/ExploreDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "tests/client/heroes/HeroTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMercenary = 1001, kWoods = 111;

// The store with the game's own tables.
class ExploreStoreTest : public StoreTest {
 protected:
  ExploreStoreTest() {
    tablefixture::ReadHeroTables();
    ExploreInstanceConfigManager::inst()->InitCSVConfig();
    ExploreInstanceLvConfigManager::inst()->InitCSVConfig();
    UserDataProxy::inst()->Init();
    ItemBagProxy::inst()->Init();
    RoleDataProxy::inst()->Init();
    store->Init();
    EventController::inst()->AddListener(Events::REQUEST_EXPLORESLOTREFRESH, store,
                                         [this](int slot) { asked.push_back(slot); });
  }
  ~ExploreStoreTest() override {
    store->Clear();
    ReceiveAwardUIMediator::OpenExploreEndUI = {};
    RoleDataProxy::inst()->Clear();
    ItemBagProxy::inst()->Clear();
  }
  void Areas(std::vector<ExploreGroupData> areas) {
    Response_Explore_Data reply;
    reply.exploreGroupData = std::move(areas);
    Answer(reply);
  }
  void Slots(std::vector<ExploreSlot> slots) {
    Response_ExploreSlot_Data reply;
    reply.exploreSlotList = std::move(slots);
    Answer(reply);
  }
  // groupState 2 is an area the player has; States() also meets 1, ready to be bought, and 0, seen
  // but still locked.
  static ExploreGroupData Open(int group, int level) {
    return {.groupId = group, .level = level, .bossExploreState = 1, .groupState = 2};
  }
  static ExploreSlot Out(int slot, int seconds, std::vector<int> party = {}) {
    return {.slotId = slot,
            .exploreId = kWoods,
            .exploringRemainTime = seconds,
            .exploreTotalTime = 60,
            .exploreState = 1,
            .exploreType = 1,
            .heroInfoUIds = std::move(party)};
  }
  std::vector<int> States() {
    std::vector<int> states;
    for (auto& area : store->ExploreList()) states.push_back(area->groupData.groupState);
    return states;
  }
  static void Wait(int seconds) {
    for (int i = 0; i < seconds * 4; ++i) World::Frame(0.25);
  }

  ExploreDataProxy* store = ExploreDataProxy::inst();
  std::vector<int> asked;
};

TEST_F(ExploreStoreTest, BehindTheLastAreaOneMoreIsSeen) {
  Areas({Open(1, 1)});
  EXPECT_THAT(States(), ElementsAre(2, 0));
  EXPECT_EQ(store->GetGroupDataByGroupId(2)->unlockNextExploreLevel, 7);
  // Area 2 wants level 7 in the area before it, so this level turns its state from 0 to 1.
  Areas({Open(1, 7)});
  EXPECT_THAT(States(), ElementsAre(2, 1)) << "it can be bought";
  Response_Explore_Unlock bought;
  bought.exploreGroupData = Open(2, 1);
  Answer(bought);
  EXPECT_THAT(States(), ElementsAre(2, 2, 0));
  // Areas 1 and 2 are absent from this answer and yet stay: an answer updates areas, it does not
  // replace the list.
  Areas({Open(99, 1)});
  EXPECT_THAT(States(), ElementsAre(2, 2, 0)) << "nobody knows it";
}

TEST_F(ExploreStoreTest, LevelsOpenWhatTheTablesSay) {
  Areas({Open(1, 1)});
  auto area = store->GetGroupDataByGroupId(1);
  auto open = [&] {
    std::vector<int> states;
    for (auto& target : area->explores) states.push_back(target.unlockState);
    return states;
  };
  EXPECT_THAT(open(), ElementsAre(1, 0, 0, 0));
  EXPECT_EQ(area->explores[3].unlockLevel, 4);
  EXPECT_THAT(area->explores[3].awards, ElementsAre(40101, 40102, 40103));
  // area was fetched before this answer, so the store has to change the same object in place for
  // the checks below to see it.
  Areas({Open(1, 12)});
  EXPECT_THAT(open(), ElementsAre(1, 1, 1, 1));
  EXPECT_EQ(area->difficult, 3);
  EXPECT_FLOAT_EQ(area->exploreTimePercent, 0.9f);
  EXPECT_THAT(area->dropCount, ElementsAre(1, 2, 3));
}

TEST_F(ExploreStoreTest, AsksForPartiesThatShouldBeHome) {
  // Slot 1 is idle by its default state. In the party of slot 2 the places with 0 or -1 are empty
  // and get dropped, leaving 101 and 102, so a lookup of hero 0 finds no slot.
  Slots({{.slotId = 1}, Out(2, 3, {101, 0, -1, 102, 0})});
  EXPECT_THAT(store->GetSlotDataById(2)->heroInfoUIds, ElementsAre(101, 102));
  EXPECT_EQ(store->GetSlotIdByHeroUid(102), 2);
  EXPECT_EQ(store->GetSlotIdByHeroUid(0), -1);
  EXPECT_EQ(store->SlotIdleCount(), 1);
  Wait(2);
  EXPECT_THAT(asked, IsEmpty());
  Wait(2);
  EXPECT_THAT(asked, ElementsAre(2));
  // Three seconds were left: nothing is asked after two, one request is out after four.
  // Unanswered, it is repeated once in these five seconds.
  Wait(5);
  EXPECT_THAT(asked, ElementsAre(2, 2)) << "the answer was lost";
  Response_Explore_Refresh home;
  home.exploreSlotList = Out(2, 0);
  home.exploreSlotList.exploreState = 2;
  Answer(home);
  EXPECT_TRUE(store->HasFinishExplore());
  Wait(12);
  EXPECT_EQ(asked.size(), 2u);
  Slots({Out(2, 3)});
  // The slot is still referred to, as by an open window, and has three seconds to run; after Clear
  // its countdown must no longer ask.
  auto heldByWindow = store->GetSlotDataById(2);
  store->Clear();
  Wait(12);
  EXPECT_EQ(asked.size(), 2u) << "another player has logged in";
}

TEST_F(ExploreStoreTest, ABossWhoIsFoughtIsAskedAbout) {
  // The 0 marks this event in the list shared with slot requests; no frames run here, so no
  // countdown can add to it.
  EventController::inst()->AddListener(Events::REQUEST_EXPLOREGROUPDATA, store,
                                       [this] { asked.push_back(0); });
  Response_Explore_Start left;
  left.exploreSlot = Out(1, 60);
  Answer(left);
  EXPECT_THAT(asked, IsEmpty());
  left.exploreSlot.exploreType = int(kExploreTarget::Boss);
  Answer(left);
  EXPECT_THAT(asked, ElementsAre(0));
}

TEST_F(ExploreStoreTest, RemembersWhoLeftUntilTheResultIsSeen) {
  std::vector<std::string> shown;
  Object windows;
  store->onHome.Add(&windows, [&](const Response_Explore_End& party) {
    shown.push_back(Concat("fight ", party.exploreId));
  });
  store->onResult.Add(&windows, [&](const Response_Explore_End& party) {
    shown.push_back(Concat(party.resultState ? "lost " : "won ", party.rewardList.size()));
  });
  HeroInfo hero;
  hero.heroUid = 101;
  hero.heroId = kMercenary;
  hero.level = 3;
  RoleDataProxy::inst()->AddHeroData(hero);
  Areas({Open(1, 1)});
  Slots({Out(1, 5, {101})});

  Response_Explore_End home;
  home.exploreSlot.slotId = 1;
  home.exploreId = kWoods;
  home.exploreGroupData = Open(1, 2);
  home.rewardList.resize(2);
  hero.level = 4;
  hero.brokenEquip = {101, 201021, 1};
  // The hero left at level 3 and comes back at 4; the store must still give the level 3 record.
  // Hero 999 was never in the role data, so there is no earlier record of it.
  home.heroInfo = {hero, HeroInfo{.heroUid = 999}};
  Response_Explore_End refused;
  refused.errorCode = int(Refused::kNotNow);
  Answer(refused);
  EXPECT_THAT(shown, IsEmpty());
  Answer(home);
  EXPECT_THAT(shown, ElementsAre("fight 111"));
  EXPECT_EQ(store->GetLastHeroDataByUid(101)->level, 3);
  EXPECT_EQ(store->GetLastHeroDataByUid(999), nullptr);
  EXPECT_EQ(store->exploreGroupData.level, 1);
  EXPECT_EQ(store->GetGroupDataByGroupId(1)->groupData.level, 2);
  EXPECT_TRUE(store->HasDamagedEquip());
  // Coming home fires onHome alone; onResult waits for this call, after which currExploreData is
  // null.
  store->OpenExploreEndUI();
  EXPECT_EQ(shown.back(), "won 2");
  EXPECT_EQ(store->currExploreData, nullptr);
  home.resultState = 1;
  Answer(home);
  store->OpenExploreEndUI();
  EXPECT_EQ(shown.back(), "lost 2");
}

}  // namespace
}  // namespace game
