/*
 * Builds houses, the town screen and walking people as real nodes and checks what the player sees
 * and can click. Most tests put building records straight into the store, build a house and read
 * the plate it made for itself; a later change to a record shows once setHouseInfo is called
 * again. Clicks on buildings arrive as events and are collected in a list. The game's own tables
 * are used, so expected values are computed from the config and not written down. Store, player,
 * tutorial state and events are shared between tests and reset by the fixture.
 */
#include "client/city/CityMainView.h"
#include "client/city/CityMap.h"
#include "client/city/MapAIManager.h"
#include "client/config/GameFacts.h"
#include "client/config/WorldParConfig.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/UIUnlockManager.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

class TownTest : public WindowsWithScripts {
 protected:
  enum { kLumber = 1200, kMarket = 2100, kLab = 2300, kSchool = 3000, kOtherSchool = 3010 };

  TownTest() {
    tablefixture::UseGameTables();
    BuildingConfigManager::inst()->InitCSVConfig();
    BuildingUpgradeConfigManager::inst()->InitCSVConfig();
    BuildingCostConfigManager::inst()->InitCSVConfig();
    WorldParConfigManager::inst()->InitCSVConfig();
    CityDataProxy::inst()->cityBuildings.clear();
    // Houses refuse clicks while the tutorial runs, so it has to count as finished before a test
    // can press anything.
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    // The level is kept in two places that tests change separately: the unlock check of the screen
    // follows this function, the hint on a plate follows playerData->level.
    gameFacts.playerLevel = [] { return 1; };
    UserDataProxy::inst()->playerData = std::make_shared<PlayerData>();
    UserDataProxy::inst()->playerData->level = 1;
    UserDataProxy::inst()->playerData->gold = 1'000'000;
    EventController::inst()->AddListener(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, services,
                                         [this](int id) { clicked.push_back(id); });
  }
  ~TownTest() override {
    gameFacts.playerLevel = [] { return 1; };
    CityDataProxy::inst()->cityBuildings.clear();
    UserDataProxy::inst()->playerData = nullptr;
    GuideDataProxy::inst()->CurInfo().Clear();
    EventController::inst()->Cleanup();
  }

  // Goes round the server replies and adds to the store directly. The caller gets the same object
  // that the store holds, so changing it later changes what plates read.
  static CityDataProxy::Building Knows(int id, int level, int state, int clicks = 0) {
    auto building = std::make_shared<CityBuildingData>();
    building->SetInfo(id, level, state, 0, clicks);
    CityDataProxy::inst()->cityBuildings.push_back(building);
    return building;
  }
  // The id and the parts have to be set before the wait, because the house starts up in that time
  // and makes its plate. Tests use hud right after this returns.
  CityHouse* Build(int id) {
    Node* node = Node::Create("house");
    CityHouse* house = node->Add<CityHouse>();
    house->houseID = id;
    for (Ref<Node>* part : {&house->more, &house->most}) *part = Node::Create("part", node);
    house->cfxs = {Node::Create("smoke", node)};
    Wait(0.1f);
    return house;
  }
  static bool IsSeen(const Component* part) { return part->GetNode()->IsActive(); }

  Node* services = Node::Create("services");
  std::vector<int> clicked;
};

TEST_F(TownTest, APlateTellsWhatIsOpenAndHowFarItIs) {
  // Integer division can land a little below one half, hence the wide tolerance for the bar.
  int half = BuildingUpgradeConfigManager::inst()->GetConfig(kLumber, 1)->click_num / 2;
  Knows(kLumber, 1, 1, half);
  Knows(kMarket, 1, 1);
  HouseComp& lumber = *Build(kLumber)->hud;
  EXPECT_NEAR(lumber.lvProgress->Value(), 0.5, 0.1);
  EXPECT_TRUE(IsSeen(lumber.lvImg) && IsSeen(lumber.canInvestText));
  HouseComp& market = *Build(kMarket)->hud;
  EXPECT_FALSE(IsSeen(market.lvImg) || IsSeen(market.lvProgress) || IsSeen(market.canInvestText))
      << "it has no level";

  UserDataProxy::inst()->playerData->gold = 0;
  lumber.setHouseInfo(kLumber);
  EXPECT_FALSE(IsSeen(lumber.canInvestText)) << "too poor";
  // The gold is given back before the level rises, so that only the level can be the reason why
  // the hint is gone.
  UserDataProxy::inst()->playerData->gold = 1'000'000;
  UserDataProxy::inst()->playerData->level = 60;
  lumber.setHouseInfo(kLumber);
  EXPECT_FALSE(IsSeen(lumber.canInvestText)) << "he knows by now";
}

TEST_F(TownTest, ALockedHouseIsDarkAndIdle) {
  auto building = Knows(kLumber, 1, 0);
  CityHouse* house = Build(kLumber);
  auto light = [&] { return Scope::Of(house->GetNode()).tint.r; };
  EXPECT_TRUE(house->hud->lockTF->IsActive() && !house->hud->unLockTF->IsActive());
  EXPECT_FLOAT_EQ(light(), 0.66f);
  EXPECT_FALSE(house->cfxs[0]->IsActive());

  // Level 6 is enough for the first extra part but not for the second. The bar has to stay above
  // zero even with no clicks, or it would look missing.
  building->SetInfo(kLumber, 6, 1, 0, 0);
  house->hud->setHouseInfo(kLumber);
  EXPECT_FLOAT_EQ(light(), 1);
  EXPECT_TRUE(house->cfxs[0]->IsActive() && house->more->IsActive());
  EXPECT_FALSE(house->most->IsActive());
  EXPECT_TRUE(IsSeen(house->hud->lvProgress) && house->hud->lvProgress->Value() > 0)
      << "nobody has invested yet";
}

TEST_F(TownTest, TheLabSumsUpItsSchools) {
  auto clicksOf = [](int id) { return BuildingUpgradeConfigManager::inst()->GetConfig(id, 1)->click_num; };
  Knows(kLab, 1, 1);
  // The lab's bar is the clicks of the known schools divided by the clicks they need. One full
  // school gives 1; a second one without clicks adds only to the divisor, so two schools of 5
  // clicks would give 5 / 10 = 0.5.
  Knows(kSchool, 1, 1, clicksOf(kSchool));
  HouseComp& plate = *Build(kLab)->hud;
  EXPECT_FLOAT_EQ(plate.lvProgress->Value(), 1);
  EXPECT_FALSE(plate.redPointObj->IsActive());
  Knows(kOtherSchool, 1, 1)->isNew = true;
  plate.setHouseInfo(kLab);
  EXPECT_FLOAT_EQ(plate.lvProgress->Value(),
                  float(clicksOf(kSchool)) / float(clicksOf(kSchool) + clicksOf(kOtherSchool)));
  EXPECT_TRUE(plate.redPointObj->IsActive());
}

TEST_F(TownTest, NobodyEntersDuringTheTutorial) {
  CityHouse* house = Build(kLumber);
  GuideDataProxy::inst()->CurInfo().isAllOver = false;
  EXPECT_FALSE(house->TOnClick({}));
  EXPECT_TRUE(clicked.empty());
  GuideDataProxy::inst()->CurInfo().isAllOver = true;
  EXPECT_TRUE(house->TOnClick({}));
  house->hud->eventListener->TOnClick({});
  EXPECT_EQ(clicked, (std::vector<int>{kLumber, kLumber})) << "the plate counts too";
  // A Ref turns false once its object is destroyed, so it can still be asked after the house is
  // gone, when a plain pointer could not.
  Ref<HouseComp> plate = house->hud;
  house->GetNode()->Destroy();
  Wait(0.1f);
  EXPECT_FALSE(plate) << "it ends with its house";
}

TEST_F(TownTest, TheScreenSaysWhatIsNotOpenAndStepsAside) {
  std::vector<std::string> tips;
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, services,
                                       [&](const std::string& text, Color) { tips.push_back(text); });
  int asked = 0;
  EventController::inst()->AddListener(GameEventType::ExploreEvent::REQUEST_EXPLORESLOTDATA, services,
                                       [&] { ++asked; });
  // The unlock table and its manager must be ready before the screen opens, because its buttons
  // are checked against them.
  UIUnLockConfigMrg::inst()->InitCSVConfig();
  std::unique_ptr<UIUnlockManager> locks{New<UIUnlockManager>()};
  locks->OnEnter();
  GUIManager::OpenView<CityMainView>();
  Wait(2);
  auto* screen = GUIManager::Shown<CityMainView>();
  ASSERT_TRUE(screen);
  CityUIComp& pane = *screen->contentPane;
  // At level 1 the market button gives a tip and no click. The explore button gives no tip but
  // asks for the slot data, so one tip and one request are expected.
  Press(pane.marketBtn);
  Press(pane.exploreBtn);
  EXPECT_EQ(tips, std::vector<std::string>{"店主达到6级可解锁，可以通过售卖装备升级"});
  EXPECT_EQ(asked, 1) << "nobody has said yet how many parties can leave";
  EXPECT_TRUE(clicked.empty());
  gameFacts.playerLevel = [] { return 6; };
  Press(pane.marketBtn);
  EXPECT_EQ(clicked, std::vector<int>{kMarket});

  // The bar rests at 0 and slides down out of sight. A second is enough for either movement to
  // end.
  auto height = [&] { return pane.bottomAniTf->GetBox()->Position().y; };
  EXPECT_FLOAT_EQ(height(), 0);
  screen->shiftOut();
  Wait(1);
  EXPECT_LT(height(), -400);
  screen->shiftIn();
  Wait(1);
  EXPECT_FLOAT_EQ(height(), 0);
}

TEST_F(TownTest, PeopleBeginWhereNobodyElseHasBegun) {
  Node* routes = Node::Create("routes");
  auto* town = routes->Add<MapAIManager>();
  // The node's name is the number of the route and later becomes part of the number of a starting
  // point.
  auto route = [&](int name, int points) {
    Node* way = Node::Create(ToText(name), routes);
    for (int i = 0; i < points; ++i) Node::Create("point", way)->SetPosition({float(i), 0});
    return way;
  };
  Node *small = route(4, 5), *six = route(7, 6);
  auto send = [&](Node* way, bool fromAnywhere) {
    auto* actor = Node::Create("actor")->Add<MapAICtrl>();
    actor->Init(way, fromAnywhere);
    return actor;
  };
  send(small, true);
  EXPECT_EQ(town->actorPool.size(), 1u) << "too short to begin in its middle";
  // Route 7 has points 0 to 5. Starting at point 3 gives 7 * 1000 + 3 = 7003 and leaves points 3,
  // 4 and 5 to walk. It is the only start in the middle of this route, so the next actor finds it
  // taken and goes to the pool.
  MapAICtrl* first = send(six, true);
  EXPECT_EQ(first->ranPathNumber, 7003);
  EXPECT_EQ(first->paths.size(), 3u);
  send(six, true);
  EXPECT_EQ(town->actorPool.size(), 2u) << "somebody is there";
  EXPECT_EQ(town->randPool, std::vector<int>{7003});
  // An actor that does not start from anywhere takes the whole route, however short, and needs no
  // free starting point.
  EXPECT_EQ(send(small, false)->paths.size(), 5u);
}

}  // namespace
}  // namespace game
