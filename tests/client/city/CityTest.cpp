/*
 * Feeds the town's building store with hand-made server replies and checks what it then holds and
 * which events it sets off, first without and then with the invest window. The base fixture writes
 * small tables, reloads the config managers and notes the events it hears as strings, so tests can
 * compare both content and order. Helpers build a record, send a whole list or send one change.
 * The window tests start from a fixed town and purse, turn pages, choose clicks and pay. The store
 * and the login flag are singletons, so the destructors reset them.
 */
#include "client/city/CityBuildingInvestUI.h"
#include "client/city/CityBuildingSystem.h"
#include "client/city/ScienceLabUI.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "tests/client/crafting/CraftingFixture.h"

namespace fixture {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Events = GameEventType::CityBuildingEvent;

// The ids must match rows of the architecture table below. Its architecture_type decides who
// belongs together: sawmill, mine and tannery are pages of one window, smithy and tailors are
// schools.
enum { kSawmill = 1200, kMine = 1300, kTannery = 1400, kHall = 2100, kSmithy = 3000, kTailors = 3010 };

// Three workshops, the market, two schools and the guilds; the smith can be hired.
class CityTest : public Crafting {
 protected:
  CityTest() {
    tables.texts["architecture"] =
        "id,name,architecture_type,icon,atlas,unlock_type,unlock_id,unlock_val,cost_grade\n\n\n"
        "1200,sawmill,1,saw,icons,0,0,0,1\n1300,mine,1,cart,icons,0,0,0,1\n1400,tannery,1,hide,icons,2,0,3,"
        "1\n"
        "2100,market,2,stall,icons,0,0,0,1\n3000,smithy,3,anvil,icons,3,101,1,1\n"
        "3010,tailors,3,yarn,icons,3,102,1,1\n3700,guides,3,map,icons,2,0,5,1\n"
        "3800,gatherers,3,basket,icons,2,0,5,1\n";
    // click_num is a running total over the levels. Sawmill level 1 ends at 5 and level 2 at 12,
    // so level 2 itself takes 7 clicks.
    tables.texts["architecture_update"] =
        "id,architecture_id,architecture_lv,click_num,effect_id,effect_val\n\n\n"
        "1,1200,1,5,0,180\n2,1200,2,12,0,200\n3,1200,3,22,0,225\n4,1300,1,5,0,180\n5,1300,2,12,0,200\n"
        "6,1400,1,5,0,1\n7,2100,1,5,0,1\n8,3000,1,5,0,5\n9,3010,1,5,0,5\n10,3700,1,5,1,0.05\n"
        "11,3800,1,5,7,0.1\n12,3800,2,12,8,0.1\n13,3800,3,22,7,0.2\n";
    // A click costs 60 gold, so the 150 gold of the window tests pay for two (120) but not for
    // three (180).
    tables.texts["architecture_cost"] =
        "id,click_interval_min,click_interval_max,grade_A_gold,grade_A_diamond\n\n\n1,0,10,60,2\n";
    // Texts have to be set before these calls; a test that changes a table later must reload its
    // manager again.
    BuildingCostConfigManager::inst()->ReLoadCSVConfig();
    BuildingConfigManager::inst()->ReLoadCSVConfig();
    BuildingUpgradeConfigManager::inst()->ReLoadCSVConfig();
    town->Init();
    for (std::string_view name :
         {Events::HUD_ALLBUILDINGUPREFRESH, Events::SCIENCELABUI_REFRESH, Events::HIDEUI_CITYBUILDINGINVEST})
      EventController::inst()->AddListener(name, listener, [this, name] { news.emplace_back(name); });
    for (std::string_view name : {Events::SHOWUI_BUILDINGUPFINISH, Events::INVESTUI_SETDATA})
      EventController::inst()->AddListener(name, listener, [this, name](const CityBuildingData& data) {
        news.push_back(Concat(name, " ", data.buildingId, " ", data.level));
      });
    EventController::inst()->AddListener(Events::HUD_BUILDINGUPREFRESH, listener,
                                         [this](int id) { news.push_back(Concat("plate ", id)); });
  }
  ~CityTest() override { town->Clear(); }

  // clicks is the total over the levels, like click_num, and own is the player's part of it. State
  // 1 is open, 0 is locked.
  static BuildData Record(int id, int level, int clicks = 0, int state = 1, int own = 0) {
    return {.buildId = id,
            .buildState = state,
            .buildLevel = level,
            .buildCostCount = clicks,
            .oneSelfCostCount = own};
  }
  void List(const std::vector<BuildData>& records) {
    Response_City_BuildData reply;
    reply.buildData = records;
    Answer(reply);
  }
  // Clearing first means that the notes returned are those of this change alone. The tests rely on
  // the reply being handled before Answer returns.
  std::vector<std::string> Change(const BuildData& record) {
    news.clear();
    Response_City_BuildDataChanged reply;
    reply.buildData = record;
    Answer(reply);
    return news;
  }

  CityDataProxy* town = CityDataProxy::inst();
  std::vector<std::string> news;
};

TEST_F(CityTest, OnlyAGoodListCounts) {
  Refuse<Response_City_BuildData>(1);
  EXPECT_FALSE(town->cityIsInit);
  EXPECT_THAT(news, IsEmpty());
  List({Record(kSawmill, 2, 8, 1, 3), Record(kHall, 1, 4)});
  EXPECT_TRUE(town->cityIsInit);
  auto sawmill = town->GetBuildingData(kSawmill);
  // Of the 8 clicks, 5 went into level 1, so 3 count towards the 12 - 5 = 7 of level 2.
  EXPECT_EQ(sawmill->costCount(), 3);
  EXPECT_EQ(sawmill->needClickCount(), 7);
  EXPECT_EQ(sawmill->effectVal(), 200);
  EXPECT_EQ(town->GetBuildingData(kHall)->unionAllShareCostCount, 0) << "nobody invests there";
  town->Clear();
  EXPECT_FALSE(town->cityIsInit);
  EXPECT_EQ(town->GetBuildingData(kSawmill), nullptr);
}

TEST_F(CityTest, TellsWhatAChangeMeans) {
  const std::string all(Events::HUD_ALLBUILDINGUPREFRESH), lab(Events::SCIENCELABUI_REFRESH);
  std::unique_ptr<CityBuildingSystem> city{New<CityBuildingSystem>()};
  city->OnEnter();
  List({Record(kSawmill, 1, 2), Record(kSmithy, 1, 0, 0)});
  EXPECT_THAT(Change(Record(kSawmill, 1, 3)),
              ElementsAre(Concat(Events::INVESTUI_SETDATA, " 1200 1"), all, lab));
  // The window is told to close before the finish is announced, and the announcement already
  // carries the new level.
  EXPECT_THAT(Change(Record(kSawmill, 2, 5)),
              ElementsAre(std::string(Events::HIDEUI_CITYBUILDINGINVEST),
                          Concat(Events::SHOWUI_BUILDINGUPFINISH, " 1200 2"), all, lab));
  // State and level change in one reply. The opening wins: no finish is announced, and the plate
  // to redraw is 2300, not the smithy's own id.
  EXPECT_THAT(Change(Record(kSmithy, 2, 5)), ElementsAre("plate 2300", all, lab))
      << "opened, whatever its level";
  EXPECT_TRUE(town->GetBuildingData(kSmithy)->isNew);
  EXPECT_THAT(Change(Record(kHall, 1)), IsEmpty()) << "never heard of";
  news.clear();
  Refuse<Response_City_BuildDataChanged>(1);
  EXPECT_THAT(news, IsEmpty());
}

TEST_F(CityTest, SchoolsTakeInvestmentsOnceTheirTeacherCanBeHired) {
  auto shown = [&] {
    std::vector<int> ids;
    for (auto& school : town->GetAllCanShowScienceBuildingData()) ids.push_back(school->buildingId);
    return ids;
  };
  List({Record(kSawmill, 1), Record(kTailors, 1), Record(kSmithy, 1, 0, 0), Record(3700, 1, 0, 0)});
  struct Case {
    EWorkerState smith;
    std::vector<int> schools;
  };
  // The smithy's record stays locked throughout, so it appears only while its smith can be hired.
  // Once he is hired, only an open record would show it. The tailors are open and appear in each
  // case.
  for (const Case& c : {Case{EWorkerState::Locked, {kTailors}},
                        {EWorkerState::CanUnlock, {kTailors, kSmithy}},
                        {EWorkerState::Unlock, {kTailors}}}) {
    RoleDataProxy::inst()->SetWorkerInfo({.workerId = kSmith, .workerState = int(c.smith), .workerLevel = 1},
                                         true, -1);
    EXPECT_EQ(shown(), c.schools) << int(c.smith);
  }
}

TEST_F(CityTest, AGuildKeepsWhatItHasDoneForOthers) {
  List({Record(3800, 3)});
  struct Case {
    int item;
    bool before;
    float more;
  };
  // With before set, the answer is that of one level earlier. At level 3, item 7 has 0.2; at level
  // 2, which is about item 8, it still had the 0.1 of level 1. No row mentions item 9.
  for (Case c : {Case{7, false, 0.2f}, {8, false, 0.1f}, {7, true, 0.1f}, {9, false, 0}})
    EXPECT_FLOAT_EQ(town->GetExploreDropMaterialOutputUp(c.item, c.before), c.more) << c.item << c.before;
  List({Record(3800, 1)});
  // No level comes before the first, so this is 0 and not the 0.1 of level 1.
  EXPECT_EQ(town->GetExploreDropMaterialOutputUp(7, true), 0);
  List({Record(3800, 3, 0, 0)});
  EXPECT_EQ(town->GetExploreDropMaterialOutputUp(7, false), 0) << "locked";
  EXPECT_EQ(town->GetExploreGroupRestTimeSpeedUp(1, false), 0) << "not there";
}

TEST_F(CityTest, AGuildsCardSpeaksOfOneThingOnly) {
  // Its next level is about iron.
  tables.texts["architecture_update"] =
      "id,architecture_id,architecture_lv,click_num,effect_id,effect_val,effect_dec\n\n\n"
      "1,3800,1,5,6,0.1,+{0}\n2,3800,2,12,5,0.2,+{0}\n";
  BuildingUpgradeConfigManager::inst()->ReLoadCSVConfig();
  List({Record(3800, 1)});
  auto* card = BuildLayout("city/School", FGUI::inst()->uiRootTF)->Get<WorkerInvestItem>();
  card->SetData(town->GetBuildingData(3800));
  EXPECT_EQ(card->professionLvTips->text, "+iron");
  // Level 1 gives 10% to something other than iron, and next to a line about iron that must read
  // as 0%.
  EXPECT_EQ(card->curLvTx->text, "0%");
  EXPECT_EQ(card->nextLvTx->text, "20%");
}

// ---- The window in which the player invests

class InvestTest : public CityTest {
 protected:
  InvestTest() {
    AccountDataProxy::inst()->isLogined = true;
    city->OnEnter();
    List({Record(kSawmill, 1, 2), Record(kMine, 1, 2), Record(kTannery, 1, 0, 0), Record(kSmithy, 1, 0, 0)});
    UserDataProxy::inst()->playerData->gold = 150;
  }
  // This body runs before the base destructor, so the system leaves while the town still has its
  // buildings.
  ~InvestTest() override {
    city->OnExit();
    AccountDataProxy::inst()->isLogined = false;
  }
  // Half a second lets the window open, close or turn its page. The result is null when it is not
  // shown, which tests use to see that it has closed.
  CityBuildingInvestUI* Window() {
    Wait(0.5f);
    return GUIManager::Shown<CityBuildingInvestUI>();
  }
  int Turn(bool isLeft) {
    Window()->onTurnPageBtnClick(isLeft);
    return Window()->ShownBuilding();
  }
  void Rank(int lines) {
    Response_City_BuildingRankData reply;
    for (int i = 0; i < lines; ++i) reply.buildTopList.push_back({"somebody", i + 1});
    Answer(reply);
  }

  std::unique_ptr<CityBuildingSystem> city{New<CityBuildingSystem>()};
};

TEST_F(InvestTest, PagesShowOpenBuildingsOfTheSameKind) {
  city->onBuildingClick(kSawmill);
  // The tannery is of the same kind but locked. That leaves two pages, so turning either way leads
  // to the other one.
  EXPECT_EQ(Turn(false), kMine);
  EXPECT_EQ(Turn(false), kSawmill) << "round and round, past what is locked";
  EXPECT_EQ(Turn(true), kMine);

  RoleDataProxy::inst()->SetWorkerInfo({.workerId = kSmith, .workerState = 0, .workerLevel = 1}, true, -1);
  city->onBuildingClick(kSmithy);
  EXPECT_EQ(Turn(true), kSmithy) << "there are no pages";
  // Now there is one page, and the building on show is not it. The turn has no position to count
  // from and must still arrive there.
  List({Record(kTailors, 1)});
  EXPECT_EQ(Turn(true), kTailors) << "it is no page itself";
}

TEST_F(InvestTest, LateAnswersLeaveAnotherPageAlone) {
  city->onBuildingClick(kSawmill);
  Window()->contentPane->toggleGroup->Select(1);
  Turn(false);
  ASSERT_EQ(Sent<Request_City_BuildingRankData>(), 2);
  // The replies carry no building here. The first answers the request made before the page was
  // turned, so its three lines must be dropped.
  Rank(3);
  EXPECT_EQ(Window()->contentPane->superList->Count(), 0) << "that of the sawmill";
  Rank(2);
  EXPECT_EQ(Window()->contentPane->superList->Count(), 2);
  Change(Record(kSawmill, 1, 3));
  EXPECT_EQ(Window()->ShownBuilding(), kMine);
  Change(Record(kSawmill, 2, 5));
  ASSERT_TRUE(Window());
  Change(Record(kMine, 2, 5));
  EXPECT_FALSE(Window());
}

TEST_F(InvestTest, ClicksAreChosenAndPaidOnce) {
  city->onBuildingClick(kSawmill);
  CityBuildingInvestUIComp& pane = *Window()->contentPane;
  // The window opens with one click chosen. The first press makes it two, and the second would
  // need 180 of 150 gold.
  Press(pane.addBtn);
  Press(pane.addBtn);
  EXPECT_EQ(pane.invest_sliderChgTx->text, "2(+2)/<color=#54f942>5</color>") << "a third one is too dear";
  // Buying again before the answer has come must not send a second request, or the clicks would be
  // paid twice.
  pane.goldBtn->onBuy();
  pane.goldBtn->onBuy();
  ASSERT_EQ(Sent<Request_City_BuildCost>(), 1);
  auto request = std::dynamic_pointer_cast<Request_City_BuildCost>(sent.back());
  EXPECT_EQ(request->buildCostCount, 2);
  Change(Record(kSawmill, 1, 4, 1, 2));
  EXPECT_EQ(pane.invest_sliderChgTx->text, "4(+1)/<color=#54f942>5</color>");
  Refuse<Response_City_BuildDataChanged>(int(Refused::kNoMoney));
  EXPECT_EQ(Sent<Request_City_BuildData>(), 1) << "asks what is true";
}

TEST_F(InvestTest, ChosenClicksStayWhileOthersPay) {
  city->onBuildingClick(kSawmill);
  CityBuildingInvestUIComp& pane = *Window()->contentPane;
  Press(pane.addBtn);
  // Another player's click moves the count from 2 to 3 and leaves the two chosen clicks alone. At
  // 4 of 5 there is room for one, so the choice shrinks.
  List({Record(kSawmill, 1, 3)});
  EXPECT_EQ(pane.invest_sliderChgTx->text, "3(+2)/<color=#54f942>5</color>");
  List({Record(kSawmill, 1, 4)});
  EXPECT_EQ(pane.invest_sliderChgTx->text, "4(+1)/<color=#54f942>5</color>") << "no more is needed";
}

TEST_F(InvestTest, AHighestLevelTakesNoMoney) {
  List({Record(kSawmill, 3, 22)});
  city->onBuildingClick(kSawmill);
  BuyButton& price = *Window()->contentPane->goldBtn;
  price.onBuy();
  EXPECT_EQ(Sent<Request_City_BuildCost>(), 0);
  // Switching the button off and on makes it set itself up again, which must not replace the words
  // for the highest level with a price.
  price.GetNode()->SetActive(false);
  price.GetNode()->SetActive(true);
  EXPECT_THAT(price.priceTxt->text, testing::HasSubstr("已满级"));
}

}  // namespace
}  // namespace fixture
