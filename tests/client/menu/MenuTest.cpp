/*
 * Opens the real shop window with its scripts and presses, fills and hides it as a player would.
 * The fixture enters the mediator, triggers the scene and waits until the window stands before it
 * fetches the view. Making slots are put into EquipDataProxy and announced by an event, after
 * which the strip is read back as text. Stores, guide and event controller are shared, so the
 * fixture cleans them up and a test that changes a setting puts it back.
 */
#include <gmock/gmock.h>

#include "client/config/GameSettingManager.h"
#include "client/config/WorldParConfig.h"
#include "client/menu/GameShopUIMediator.h"
#include "client/menu/MakeSlot.h"
#include "client/shop/EquipFlight.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using enum MakingSlot::State;

class MenuTest : public WindowsWithScripts {
 protected:
  MenuTest() {
    WorldParConfigManager::inst()->InitCSVConfig();
    // With the lessons over, no guide step holds a button back; one test turns this off again.
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, services,
                                         [this](const std::string& text, Color) { tips.push_back(text); });
    mediator->OnEnter();
    Trigger(GameEventType::SHOWUI_SHOPSCENE);
    // Gives the window time to load and move in; only then can the view be fetched.
    Wait(2);
    menu = GUIManager::Shown<MenuUIView>();
  }
  ~MenuTest() override {
    EquipDataProxy::inst()->ClearMakeSlots();
    GuideDataProxy::inst()->CurInfo().Clear();
    EventController::inst()->Cleanup();
  }
  // Replaces all slots with the given pairs of id and state, each with 60 seconds to go, and waits
  // for the strip to settle. The type tells the strip how to move to the new state.
  void Make(std::vector<std::pair<int, int>> slots, ESlotAnimType type = ESlotAnimType::Normal) {
    EquipDataProxy::inst()->ClearMakeSlots();
    for (auto [id, state] : slots) {
      auto slot = EquipDataProxy::inst()->AddMakeSlot(id);
      slot->makeState = state;
      slot->totalTime = 60;
      slot->end.Set(60);
    }
    Trigger(GameEventType::ProductionEvent::UPDATEUI_EQUIP_MAKESLOT, type);
    Wait(0.5f);
  }
  // Writes each slot shown as its node's name and its place in the strip, such as 13@0.
  std::vector<std::string> Seen() const {
    std::vector<std::string> names;
    for (StripSlot* slot : menu->contentPane->makeSlots->getCurWorkingSlots())
      names.push_back(Concat(slot->GetNode()->Name(), "@", slot->slotGroup));
    return names;
  }

  // The levels of tasks and chat.
  tablefixture::Tables tables{{WorldParConfigManager::CONFIG_NAME, "id,parameters\n133,2\n137,4\n"}};
  Node* services = Node::Create("listener");
  std::vector<std::string> tips;
  std::unique_ptr<GameShopUIMediator> mediator{New<GameShopUIMediator>()};
  MenuUIView* menu;
};

TEST_F(MenuTest, AButtonThatOpensNothingSaysWhy) {
  // Levels 2 and 4 in the first two tips are read from rows 133 and 137 of the fixture's table.
  // The hero button has a message without a level.
  Press(menu->contentPane->taskBtn);
  Press(menu->contentPane->btn_Chat);
  Press(menu->contentPane->heroBtn);
  EXPECT_THAT(tips, ElementsAre("店主达到2级可解锁，可以通过售卖装备升级",
                                "店主达到4级可解锁，可以通过售卖装备升级", "尚未开放，敬请期待！"));
}

TEST_F(MenuTest, ShowsWhatIsMadeAndHowManySlotsAreFree) {
  Make({{11, kIdle}, {12, kMaking}, {13, kDone}, {14, kIdle}});
  // The finished slot comes before the one still being made, whatever their ids, and idle ones are
  // only counted.
  EXPECT_THAT(Seen(), ElementsAre("13@0", "12@1"));
  EXPECT_EQ(menu->contentPane->idleSlotNumTx->text, "2");
  EXPECT_FALSE(menu->contentPane->addImg->ActiveSelf());
  // None of the old ids returns, so the strip has to drop all its slots. With no idle one left,
  // the plus appears.
  Make({{21, kMaking}});  // another player
  EXPECT_THAT(Seen(), ElementsAre("21@0"));
  EXPECT_TRUE(menu->contentPane->addImg->ActiveSelf());
}

TEST_F(MenuTest, WithoutAFreeSlotThePlusOffersOneAsSoonAsTheLessonLeavesThePlayerFree) {
  constexpr int kLastCard = 1802, kSellsAlone = 1901;
  int offers = 0;
  EventController::inst()->AddListener(GameEventType::SHOWUI_BuyMakingSlot, services, [&] { ++offers; });
  // The guide steps exist only in the game's own tables, which must be in place before the guide
  // config is read.
  tablefixture::UseGameTables();
  GuideConfigManager::inst()->InitCSVConfig();
  GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  guide.isAllOver = false;
  // A finished slot is not a free one until it is emptied, so the plus has to offer a new slot.
  Make({{1, kMaking}, {2, kDone}});
  // The count runs on over both steps: nothing is offered at the first, and the single offer comes
  // at the second.
  for (auto [step, offered] : {std::pair(kLastCard, 0), {kSellsAlone, 1}}) {
    guide.setGuideData(step);
    Press(menu->contentPane->makeBtn);
    EXPECT_EQ(offers, offered) << step;
  }
}

TEST_F(MenuTest, TheGapIsClosedFromTheSideThatHasMore) {
  Make({{1, kMaking}, {2, kMaking}, {3, kMaking}, {4, kMaking}, {5, kMaking}, {6, kMaking}});
  Make({{1, kMaking}, {2, kIdle}, {3, kMaking}, {4, kMaking}, {5, kMaking}, {6, kMaking}},
       ESlotAnimType::MakeEnd);
  // One slot stands before the gap and four behind it, so those behind close it: 3 takes place 1,
  // 4 takes 2, 5 takes 3, and 6 shares place 3 with it.
  EXPECT_THAT(Seen(), ElementsAre("1@0", "3@1", "4@2", "5@3", "6@3"));
}

TEST_F(MenuTest, ASlotIsDoneByItselfAndCanBeTaken) {
  int taken = 0;
  EventController::inst()->AddListener(GameEventType::ProductionEvent::EQUIP_PRODUCTIONLIST_MAKED, services,
                                       [&](int slotId) { taken = slotId; });
  Make({{7, kMaking}});
  auto* slot = static_cast<MakeSlot*>(menu->contentPane->makeSlots->GetSlot(7));
  Press(slot->getBtn());
  // Pressing a slot that is still being made must not take it.
  EXPECT_EQ(taken, 0);
  // Moves the clock one second past the 60 of the slot instead of waiting. The short wait after it
  // lets the slot notice by itself, with no event from the store.
  GameTimer::inst()->setServerTime(GameTimer::inst()->serverNow() + 61);
  Wait(0.1f);
  EXPECT_EQ(slot->makeState, kDone);
  Press(slot->getBtn());
  EXPECT_EQ(taken, 7);
}

// The player switches the movements of windows off while another screen is shown.
TEST_F(MenuTest, TheScreenComesBackWholeHoweverItLeft) {
  mainUIComp& pane = *menu->contentPane;
  // One coordinate for each moving part: the height of the bottom bar and the sideways place of
  // the two sides.
  auto places = [&] {
    return std::array{pane.bottomAniTf->GetBox()->Position().y, pane.leftAnimTf->GetBox()->Position().x,
                      pane.rightAnimTf->GetBox()->Position().x};
  };
  const std::array in{0.0f, 0.0f, 0.0f}, out{-500.0f, -3000.0f, 3000.0f};
  Trigger(GameEventType::HIDEUI_SHOPSCENE);
  Wait(1);
  GameSettingManager::inst()->SetNeedShowUIAnim(false);
  Trigger(GameEventType::SHOWUI_SHOPSCENE);
  // The window left with movement and returns without it, so everything must be at rest at once,
  // with no wait in between.
  EXPECT_EQ(places(), in);
  EXPECT_TRUE(pane.makeBtn->GetNode()->IsActive() && pane.makeSlots->GetNode()->IsActive());
  // Now the parts are pushed out while movements are off; the next showing must bring them back
  // from there too.
  menu->shiftOut();
  Wait(0.1f);
  EXPECT_EQ(places(), out);
  Trigger(GameEventType::HIDEUI_SHOPSCENE);
  Trigger(GameEventType::SHOWUI_SHOPSCENE);
  EXPECT_EQ(places(), in);
  // The setting is shared and would otherwise reach the following tests.
  GameSettingManager::inst()->SetNeedShowUIAnim(true);
}

TEST_F(MenuTest, EachFlightEndsOnce) {
  auto* piece = Node::Create("piece")->Add<SpriteRenderer>();
  Canvas* screen = menu->contentObject->Get<Canvas>();
  std::string ends;
  // The name is copied into the callback, which runs long after this call has returned; ends is
  // only referred to and must outlive each flight.
  auto fly = [&](char name) {
    EquipFlight::PlayerEquipFlyAnimBySlot(piece, *screen,
                                          {{5, 5}, {1, 2}, {1, 1, 1}, false, [&, name] { ends += name; }});
  };
  fly('a');
  Wait(0.3f);
  // In flight the picture is drawn on the window's layer, and it returns to its own on landing.
  EXPECT_EQ(piece->GetSortingLayer(), SortingLayer("window"));
  EXPECT_EQ(ends, "");
  fly('b');  // the same picture again
  // A new flight of the same picture ends the old one at once, callback included. The final "ab"
  // shows that a is not reported a second time.
  EXPECT_EQ(ends, "a");
  Wait(2);
  EXPECT_EQ(ends, "ab");
  EXPECT_EQ(piece->GetNode()->Position(), Vec3(1, 2));
  EXPECT_EQ(piece->GetSortingLayer(), SortingLayer("Default"));
  fly('c');
  Wait(0.3f);
  // The picture is gone in mid-flight, yet its callback still has to run, and only once, for
  // whoever waits for it.
  piece->GetNode()->DestroyNow();  // the shop is left
  Wait(2);
  EXPECT_EQ(ends, "abc");
}

}  // namespace
}  // namespace game
