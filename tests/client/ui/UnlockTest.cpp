/*
 * Locks three buttons by a small table and checks how each looks below and at the level it needs;
 * another test places a tip beside a widget. The table and the player's level are put in through
 * global hooks, which the fixture sets before the manager enters and resets afterwards. Looks
 * sends the event of a shown window, which makes the manager apply the table to the hall.
 */
#include "client/config/GameFacts.h"
#include "client/ui/CommonSystem.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/UIUnlockManager.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

class UnlockTest : public WindowsWithScripts {
 protected:
  UnlockTest() {
    CSVParser::SetSource([](const std::string& name) -> const std::string* {
      // Static, because the parser gets a pointer to it. All rows need level 5 and differ in
      // showtype: 1 hides the button, 2 greys it and 0 only locks it.
      static const std::string table =
          "id,type,unlock_num,showtype,ui_prefab,ui_btn\n,,,,,\nint,int,int,int,string,string\n"
          "1,2,5,1,Hall,hidden\n2,2,5,2,Hall,grey\n3,2,5,0,Hall,still\n";
      return name == UIUnLockConfigMrg::CONFIG_NAME ? &table : nullptr;
    });
    UIUnLockConfigMrg::inst()->InitCSVConfig();
    gameFacts.playerLevel = [this] { return level; };
    hall = BuildLayoutText(
        R"({"name": "Hall", "children": [{"name": "hidden", "Button": {}}, {"name": "grey", "Button": {}},
                              {"name": "still", "Button": {}}]})",
        "test", FGUI::inst()->uiRootTF);
    manager->OnEnter();
  }
  ~UnlockTest() override {
    // The hook held this fixture's address, so it is replaced before the fixture goes.
    gameFacts.playerLevel = [] { return 1; };
    EventController::inst()->Cleanup();
    CSVParser::SetSource({});
    // Read again without a source, so that these rows do not stay in the singleton.
    UIUnLockConfigMrg::inst()->InitCSVConfig();
  }
  // Describes each button in turn, such as "seen grey locked; ". One without a Tint counts as not
  // grey.
  std::string Looks() {
    EventController::inst()->TriggerEvent(GameEventType::UIUnlock::VIEW_ONSHOW, "Hall");
    World::Frame(0.02);
    std::string looks;
    for (const char* name : {"hidden", "grey", "still"}) {
      Node* node = hall->Find(name);
      auto* tint = node->Get<Tint>();
      looks += Concat(node->ActiveSelf() ? "seen" : "gone", tint && tint->Grey() ? " grey" : "",
                      node->Get<Button>()->interactable ? "; " : " locked; ");
    }
    return looks;
  }

  int level = 4;
  Node* hall;
  std::unique_ptr<UIUnlockManager> manager{New<UIUnlockManager>()};
};

TEST_F(UnlockTest, EachPartLooksAsTheTableSaysUntilItsLevel) {
  EXPECT_EQ(Looks(), "gone locked; seen grey locked; seen locked; ");
  // Reaching the level is enough; it need not be passed.
  level = 5;
  EXPECT_EQ(Looks(), "seen; seen; seen; ");
}

TEST_F(WindowsWithScripts, ATipStaysOnTheScreenAndPointsAtItsWidget) {
  Node* root = BuildLayoutText(
      R"({"size": [1000, 1000], "children": [{"name": "tip", "size": [400, 200], "Image": {}}, {"name": "thing", "size": [100, 100]}]})",
      "test");
  Node *tip = root->Find("tip"), *thing = root->Find("thing");
  auto* bubble = tip->Get<Image>();
  struct Case {
    Vec2 thing;
    Vec2 corner;
    bool flipX, flipY;
  };
  // The tip stands on the thing's upper edge at 50, its left side 42 left of the thing's middle.
  // At 400 it would reach 758, past the edge at 500, so it is mirrored and ends at 442. At (-490,
  // 400) its top would be at 650, so it hangs below from 350 down to 150, and its left side moves
  // from -532 to -500.
  for (const Case& c : {Case{{0, 0}, {-42, 50}, false, false}, Case{{400, 0}, {42, 50}, true, false},
                        Case{{-490, 400}, {-500, 150}, false, true}}) {
    thing->GetBox()->SetPosition(c.thing);
    GUIHelper::PlaceBeside(tip, bubble, thing);
    Rect area = AreaIn(root, tip);
    EXPECT_EQ(area.Min(), c.corner);
    EXPECT_EQ(std::pair(bubble->flipX, bubble->flipY), std::pair(c.flipX, c.flipY));
  }
}

}  // namespace
}  // namespace game
