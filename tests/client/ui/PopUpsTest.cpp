/*
 * Plays message boxes, tips, award pop-ups, prices, countdowns and reward windows through events
 * and button presses, and checks what is shown, bought or heard afterwards. Time passes only in
 * simulated frames, so the waits decide whether a box has opened, a tip has gone or a press
 * counts. Award pop-ups are announced in C++ but get their turn from a Lua function, which the
 * tests call through the global giveTurn. Stores, events and the guide are singletons: the fixture
 * puts them into a known state before each test and clears what tests leave behind.
 */
#include <gmock/gmock.h>

#include "client/combat/CombatSystem.h"
#include "client/core/StaticConstants.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonSystem.h"
#include "client/ui/FGUI.h"
#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/ReceiveAwardUIView.h"
#include "client/ui/ViewParts.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using Kind = ReceiveInfoUIType;

// Adds to the scripted windows a player, a finished tutorial and a record of the events that reach
// Lua.
class PopUpsTest : public WindowsWithScripts {
 protected:
  PopUpsTest() {
    UserDataProxy::inst()->Init();
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    // This flag is static, so a pop-up left open by an earlier test would otherwise still count as
    // showing.
    ReceiveAwardUIMediator::ismsguishow = false;
    // As often as in the seconds that it lets pass after news.
    Script::Run("local turn = require('PopUps'); giveTurn = function() for _ = 1, 1000 do turn() end end",
                "test");
  }
  // Tests add listeners that capture their locals and mostly leave them there. They are dropped
  // here, before the base class closes the scripts and clears the world.
  ~PopUpsTest() override {
    GuideDataProxy::inst()->CurInfo().Clear();
    EventController::inst()->Cleanup();
  }
  // The caller must keep the returned pointer for the whole test, since the system lives only as
  // long as it does.
  template <class System>
  std::unique_ptr<System> Enter() {
    std::unique_ptr<System> system(New<System>());
    system->OnEnter();
    return system;
  }
  // What scripts hear, by name.
  void Hear(const char* event) {
    // Builds a Lua handler that appends the event's name, a space, its value and a semicolon to
    // the global heard: value 9 gives "ShowUI_SystemUnlock 9;", and no value leaves the space
    // before the semicolon. The name is pasted between single quotes, so it must not contain one.
    Script::Run(
        Concat("heard = heard or ''; require('Events').On('", event, "', function(value) heard = heard .. '",
               event, " ' .. tostring(value or '') .. ';' end)"),
        "test");
  }
  // Before the first Hear the global does not exist, which reads as an empty string.
  static std::string Heard() { return Script::Global("heard").As<std::string>().value_or(""); }
};

TEST_F(PopUpsTest, EachMessageBoxHasItsOwnAction) {
  auto system = Enter<GameMsgTipSystem>();
  EventController* events = EventController::inst();
  std::string done;
  // This action must never run: the box is cancelled, and if its action stayed behind, a later OK
  // would put "first " into done.
  events->TriggerEvent(GameEventType::SHOWUI_OKCANCLE_MSGBOX, "first", [&] { done += "first "; });
  Wait(0.6f);
  // The same view serves all later messages, so this pointer stays in use after the box has
  // closed.
  auto* box = GUIManager::Shown<MsgBoxUIView>();
  ASSERT_TRUE(box);
  EXPECT_EQ(box->contentPane->okBtn->GetNode()->GetBox()->Position().x, 210);
  Press(box->contentPane->cancleBtn);
  Wait(0.6f);
  events->TriggerEvent(GameEventType::SHOWUI_MSGBOX, "news");
  Wait(0.6f);
  EXPECT_EQ(box->contentPane->msgText->text, "news");
  Press(box->contentPane->okBtn);
  Wait(0.6f);
  EXPECT_FALSE(box->isShowing);
  // An action may ask the next question.
  events->TriggerEvent(GameEventType::SHOWUI_OK_MSGBOX, "second", [&] {
    // The question is asked while the box is still handling the press. Closing for "second" must
    // therefore not take "third" away with it.
    done += "second ";
    events->TriggerEvent(GameEventType::SHOWUI_MSGBOX, "third");
  });
  Wait(0.6f);
  Press(box->contentPane->okBtn);
  Wait(0.6f);
  EXPECT_EQ(done, "second ");
  EXPECT_TRUE(box->isShowing);
  EXPECT_EQ(box->contentPane->msgText->text, "third");
  // Whoever waits for an answer hears that another message has taken his place.
  box->otherwise = [&] { done += "unanswered "; };
  // The replacement itself calls otherwise; the OK that follows belongs to "fourth" and adds
  // nothing to done.
  events->TriggerEvent(GameEventType::SHOWUI_MSGBOX, "fourth");
  Wait(0.6f);
  Press(box->contentPane->okBtn);
  Wait(0.6f);
  EXPECT_EQ(done, "second unanswered ");
  // A script has the box at once, and it is filled later.
  GUIManager::OpenView<MsgBoxUIView>([](MsgBoxUIView* view) {
    // This runs after okBtnOnclick has been set below, so filling in the text must leave the
    // action alone.
    view->setMsgText("fifth", "确认");
  })->okBtnOnclick = [&] { done += "fifth "; };
  Wait(0.6f);
  Press(box->contentPane->okBtn);
  EXPECT_EQ(done, "second unanswered fifth ");
}

TEST_F(PopUpsTest, TipsLieOnEachOtherAndGoOneAfterTheOther) {
  auto system = Enter<GameMsgTipSystem>();
  auto tell = [](const char* text) {
    EventController::inst()->TriggerEvent(GameEventType::SHOWUI_TEXTMSGTIP, text, Color{1, 0, 0, 1});
  };
  tell("a");
  tell("b");
  Wait(1);
  // Tips a and b are now 1 s old and still there. At 2.7 s they are gone while c, 1.7 s old,
  // remains; one second later c has gone too. Each tip thus lasts longer than 1.7 s and at most
  // 2.7 s.
  tell("c");
  Node* view = GUIManager::Shown<GameTextTipView>()->contentObject;
  ASSERT_EQ(view->ChildCount(), 4) << "the tips and their template";
  // Child 0 is the template, so the tips begin at 1. A later child is drawn over an earlier one,
  // which puts c on top.
  for (int i = 1; i < 4; ++i) {
    Text* text = view->Child(i)->Find("Text")->Get<Text>();
    EXPECT_EQ(text->text, std::string(1, char('a' + i - 1))) << "the newest on top";
    // The event asked for red, and the tip must ignore it.
    EXPECT_EQ(text->color, Color{}) << "white can be read everywhere";
    EXPECT_EQ(view->Child(i)->GetBox()->Position(), view->Child(1)->GetBox()->Position());
  }
  EXPECT_EQ(GUIManager::CurrWindow(), nullptr) << "a tip is no window";
  Wait(1.7f);
  EXPECT_EQ(view->ChildCount(), 2);
  Wait(1);
  EXPECT_EQ(view->ChildCount(), 1);
}

TEST_F(PopUpsTest, ATipMakesRoomForWhatIsReadAndPressed) {
  auto system = Enter<GameMsgTipSystem>();
  EventController* events = EventController::inst();
  events->TriggerEvent(GameEventType::SHOWUI_TEXTMSGTIP, "a", Color());
  events->TriggerEvent(GameEventType::SHOWUI_MSGBOX, "A message that a tip must not hide");
  Wait(1);
  Node* tip = GUIManager::Shown<GameTextTipView>()->contentObject->Child(1);
  auto* box = GUIManager::Shown<MsgBoxUIView>();
  // Both the text and the button are checked, as a tip over either one would get in the way while
  // the two are open together.
  for (Node* node : {box->contentPane->msgText->GetNode(), box->contentPane->okBtn->GetNode()})
    EXPECT_FALSE(ScreenArea(tip).Overlaps(ScreenArea(node))) << node->Name();
}

// A change of place closes them too, and other windows push their layout out of memory while one opens.
TEST_F(PopUpsTest, TipsThatAreForgottenKeepNoWindowFromOpening) {
  auto system = Enter<GameMsgTipSystem>();
  EventController::inst()->TriggerEvent(GameEventType::SHOWUI_TEXTMSGTIP, "a", Color());
  Wait(0.6f);
  ASSERT_TRUE(GUIManager::Shown<GameTextTipView>());
  // The tip is still alive at 0.6 s, so its view is closed from outside and not by its own end.
  GUIManager::ClearAll();
  Wait(0.6f);
  Script::Run("require('Windows').Forget()", "test");
  // This is what goes out when a window shows. Whoever answers it must cope with a tip view that
  // is closed and whose layout has been forgotten.
  EXPECT_NO_THROW(Trigger(GameEventType::UIUnlock::VIEW_ONSHOW, std::string("mainUI")));
}

TEST_F(PopUpsTest, ALongTipStaysOnItsPlate) {
  auto system = Enter<GameMsgTipSystem>();
  Wait(0.1f);
  // The screen turns from upright to wide while the system is already running. It need not be
  // turned back, because the base fixture sets 1080 by 1920 for each test.
  SetScreenSize({1920, 1080});
  Wait(0.5f);
  EventController::inst()->TriggerEvent(GameEventType::SHOWUI_TEXTMSGTIP,
                                        "One of your heroes has reached the highest level of all. Invest in "
                                        "the house of heroes, and he will grow!",
                                        Color());
  Wait(0.1f);
  auto* view = GUIManager::Shown<GameTextTipView>();
  ASSERT_TRUE(view);
  ASSERT_EQ(view->contentObject->ChildCount(), 2);
  Node* tip = view->contentObject->Child(1);
  Rect text = ScreenArea(tip->Find("Text")), plate = ScreenArea(tip->Find("plate"));
  // Only the width is checked: the text must begin right of the plate's left edge and end before
  // its right one.
  EXPECT_GT(text.x, plate.x);
  EXPECT_LT(text.x + text.w, plate.x + plate.w);
}

// A higher extend goes first, so 9 is shown before the others. Between the two that leave extend
// alone the kind decides: LuxuryUp 3 comes before UnlockSystem 5, although it was announced later.
TEST_F(PopUpsTest, PopUpsComeOneByOneAndTheMostUrgentFirst) {
  auto system = Enter<ReceiveAwardUIMediator>();
  for (const char* event : {"ShowUI_LuxuryLevelUp", "ShowUI_SystemUnlock", "EventSystem_EventEnd"})
    Hear(event);
  AnnouncePopUp(std::make_shared<Award_AboutVal>(Kind::UnlockSystem, 5));
  AnnouncePopUp(std::make_shared<Award_AboutVal>(Kind::LuxuryUp, 3));
  auto urgent = std::make_shared<Award_AboutVal>(Kind::UnlockSystem, 9);
  urgent->extend = 1;
  AnnouncePopUp(urgent);
  // No script listens for this kind here, so it must step aside without a GO_ON and without
  // holding up the other three.
  auto unheard = std::make_shared<Award_AboutVal>(Kind::WorkerUp, 101);
  unheard->extend = 2;
  AnnouncePopUp(unheard);
  EXPECT_EQ(Heard(), "") << "the scripts give the turn";
  // More turns than needed must still bring only one pop-up, because the next one waits for GO_ON.
  for (int i = 0; i < 4; ++i) Script::Global("giveTurn")();
  Wait(0.6f);
  EXPECT_EQ(Heard(), "ShowUI_SystemUnlock 9;");
  auto goOn = [] { EventController::inst()->TriggerEvent(GameEventType::ReceiveEvent::GO_ON); };
  goOn();
  Wait(0.3f);
  goOn();
  Wait(0.3f);
  EXPECT_TRUE(ReceiveAwardUIMediator::ismsguishow);
  // The first two GO_ON brought 3 and 5. This third one finds the queue empty, so the flag falls
  // and EventSystem_EventEnd goes out at once, without a frame in between.
  goOn();
  EXPECT_FALSE(ReceiveAwardUIMediator::ismsguishow);
  EXPECT_EQ(Heard(),
            "ShowUI_SystemUnlock 9;ShowUI_LuxuryLevelUp 3;ShowUI_SystemUnlock 5;EventSystem_EventEnd ;");
}

TEST_F(PopUpsTest, NothingComesBetweenTheBlowsOfAFight) {
  auto system = Enter<ReceiveAwardUIMediator>();
  Hear("ShowUI_LuxuryLevelUp");
  // The state belongs to a singleton, so the old one is kept and put back at the end.
  auto state = std::exchange(ManagerBinder::inst()->mGameState, kGameState::Battle);
  CombatSystem::isPlaying = true;
  AnnouncePopUp(std::make_shared<Award_AboutVal>(Kind::LuxuryUp, 3));
  Script::Global("giveTurn")();
  Wait(0.6f);
  EXPECT_EQ(Heard(), "");
  // The game state remains Battle, and yet the pop-up now comes: what holds the queue is the
  // playing of the fight, not being in one. The announcement was kept meanwhile and is not made
  // again.
  CombatSystem::isPlaying = false;
  Script::Global("giveTurn")();
  Wait(0.6f);
  EXPECT_EQ(Heard(), "ShowUI_LuxuryLevelUp 3;");
  ManagerBinder::inst()->mGameState = state;
}

TEST_F(PopUpsTest, WhatNobodyShowsKeepsNobodyWaiting) {
  // Without this hook there is nobody to open the window for ExploreAward.
  ReceiveAwardUIMediator::OpenExploreEndUI = {};
  auto system = Enter<ReceiveAwardUIMediator>();
  Hear("ShowUI_SystemUnlock");
  for (Kind kind : {Kind::LuxuryUp, Kind::WorkerUp, Kind::StarUpEffectTrigger_double, Kind::ExploreAward})
    AnnouncePopUp(std::make_shared<Award_AboutVal>(kind, 1));
  AnnouncePopUp(std::make_shared<Award_AboutVal>(Kind::UnlockSystem, 5));
  // One turn and no GO_ON: the queue has to pass all four unshown kinds by itself and reach the
  // unlock within 1.5 s.
  Script::Global("giveTurn")();
  Wait(1.5f);
  EXPECT_EQ(Heard(), "ShowUI_SystemUnlock 5;");
}

TEST_F(PopUpsTest, TheQueueGoesOnWhenAnImprovementFails) {
  auto system = Enter<ReceiveAwardUIMediator>();
  Hear("ShowUI_LuxuryLevelUp");
  AnnouncePopUp(std::make_shared<Award_AboutVal>(Kind::LuxuryUp, 3));
  system->EquipImprovingQuality("piece");
  // The test gives no turn, so the failed request itself must let the queue go on.
  NetworkEvent::inst()->OnFailed(Response_Equip_MakeImprove::wCmd);
  Wait(0.3f);
  EXPECT_EQ(Heard(), "ShowUI_LuxuryLevelUp 3;");
}

TEST_F(PopUpsTest, ADrawingCanBeLeftWhenItsStudyFails) {
  tablefixture::UseGameTables();
  EquipConfigManager::inst()->InitCSVConfig();
  int drawing = EquipConfigManager::inst()->GetAllEquipConfigs().front()->id, left = 0, asked = 0;
  // A stock this large lets both presses on the study button get as far as the request.
  UserDataProxy::inst()->playerData->drawing = 1000000;
  using Equip = GameEventType::EquipEvent;
  auto system = Enter<ReceiveAwardUIMediator>();
  EventController* events = EventController::inst();
  // Requests are only counted and never answered, so the button must work again without a reply.
  events->AddListener(Equip::EQUIP_UNLOCKEQUIP, FGUI::inst(), [&](int) { ++asked; });
  auto* view = GUIManager::OpenView<ReceiveAwardUIView>([&](ReceiveAwardUIView* opened) {
    opened->SetShowInfo(std::make_shared<queueItem>(Kind::UnLockDrawing, "", drawing, 0, 1));
  });
  Wait(0.1f);
  // The view is open but did not cause this GO_ON, and must not take it as its own end.
  events->TriggerEvent(GameEventType::ReceiveEvent::GO_ON);
  Wait(0.5f);
  ASSERT_TRUE(view->isShowing) << "it was another window that has closed";
  // Added only now, so that the GO_ON above is not counted.
  events->AddListener(GameEventType::ReceiveEvent::GO_ON, [&] { ++left; });
  for (int i = 0; i < 2; ++i) {
    Press(view->contentPane->newBlueprint->studyBtn);
    Wait(0.6f);
  }
  EXPECT_EQ(std::pair(asked, left), std::pair(2, 0));
  Press(view->contentPane->newBlueprint->okBtn);
  // A refresh that arrives after the player has left must not send a second GO_ON.
  events->TriggerEvent(Equip::EQUIP_SHOWREFRESH);
  EXPECT_EQ(left, 1);
}

// Which press tells who has too little, and which one buys.
TEST_F(PopUpsTest, GoldBuysAtOnceAndGemsAskBefore) {
  Hear("ShowUI_GameHintUI");
  PlayerData& player = *UserDataProxy::inst()->playerData;
  int tips = 0;
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, FGUI::inst(),
                                       [&](const std::string&, Color) { ++tips; });
  struct Case {
    int currency;
    // True leaves out the question before gems are spent, so the first press already buys.
    bool once;
    TooFewGems tooFew;
    int richBuys, poorHears, poorBuys;  // at which press; 0 for never
  };
  constexpr auto kGold = StaticConstants::glodID, kGems = StaticConstants::gemID;
  using enum TooFewGems;
  // With kToldByOwner the button calls onBuy even for a poor player and leaves the refusal to its
  // owner, which is why poorBuys equals richBuys there.
  for (const Case& one : {Case{kGold, false, kToldBySecond, 1, 1, 0},
                          {kGems, false, kToldBySecond, 2, 2, 0},
                          {kGems, false, kToldByFirst, 2, 1, 0},
                          {kGems, false, kOff, 2, 0, 0},
                          {kGems, false, kToldByOwner, 2, 0, 2},
                          {kGems, true, kToldBySecond, 1, 1, 0},
                          {kGold, false, kToldByOwner, 1, 0, 1}}) {
    SCOPED_TRACE(Concat(one.currency, " ", one.once, " ", int(one.tooFew)));
    for (bool isRich : {true, false}) {
      Node* node = BuildLayout("theme/BuyButton", FGUI::inst()->uiRootTF);
      auto* price = node->Get<BuyButton>();
      price->once = one.once;
      price->tooFewGems = one.tooFew;
      int presses = 0, bought = 0, heard = 0;
      // Keeps the number of the press that bought, not how often it happened.
      price->onBuy = [&] { bought = presses; };
      // The price is 30, so these two amounts lie on either side of the limit.
      player.gem = player.gold = isRich ? 30 : 29;
      price->SetPrice(one.currency, 30);
      tips = 0;
      // The string heard grows through all cases and is never emptied, so only a change from this
      // length counts.
      size_t told = Heard().size();
      while (presses < 2 && !bought && !heard) {
        ++presses;
        // A press soon after a price has appeared is ignored, so each one waits long enough to
        // count.
        Wait(0.6f);
        Press(price->button);
        // Being told may come as a hint event in Lua or as a text tip; tips was set to 0, so
        // either one makes the sum differ.
        if (Heard().size() + size_t(tips) != told) heard = presses;
      }
      EXPECT_EQ(std::pair(bought, heard),
                isRich ? std::pair(one.richBuys, 0) : std::pair(one.poorBuys, one.poorHears));
      node->Destroy();
    }
  }
}

TEST_F(PopUpsTest, APriceTellsAtOnceThatTheLevelIsTooLow) {
  Node* node = BuildLayout("theme/BuyButton", FGUI::inst()->uiRootTF);
  auto* price = node->Get<BuyButton>();
  int bought = 0;
  price->onBuy = [&] { ++bought; };
  UserDataProxy::inst()->playerData->gem = 40;
  price->SetPrice(StaticConstants::gemID, 30);
  // 40 gems would pay for 30, so only the level stands in the way. The press must neither buy nor
  // open the question.
  price->SetLevel(43);
  Wait(0.6f);
  Press(price->button);
  EXPECT_TRUE(price->levelTxt->GetNode()->ActiveSelf() && !price->asking->ActiveSelf())
      << "one lies on the other";
  EXPECT_EQ(bought, 0);
}

TEST_F(PopUpsTest, APriceAsksAnewWhenItIsAnotherOne) {
  Node* node = BuildLayout("theme/BuyButton", FGUI::inst()->uiRootTF);
  auto* price = node->Get<BuyButton>();
  int bought = 0;
  price->onBuy = [&] { ++bought; };
  UserDataProxy::inst()->playerData->gem = 40;
  price->SetPrice(StaticConstants::gemID, 30);
  // Press lets only one frame pass after SetPrice, which is too soon to count.
  Press(price->button);
  EXPECT_FALSE(price->asking->ActiveSelf()) << "the finger was meant for what stood there before";
  Wait(0.6f);
  // The first press asks. The second follows 0.02 s later and must not be taken for the answer.
  for (int i = 0; i < 2; ++i) Press(price->button);
  EXPECT_TRUE(bought == 0 && price->asking->ActiveSelf()) << "nobody has read the question yet";
  Wait(0.4f);
  // A lower price keeps the question open and does not start its delay again: 0.4 s before and 0.2
  // s after are enough for the next press to buy.
  price->SetPrice(StaticConstants::gemID, 29);  // as time goes by
  Wait(0.2f);
  Press(price->button);
  EXPECT_TRUE(bought == 1 && !price->asking->ActiveSelf());
  Wait(0.6f);
  Press(price->button);
  // 50 is more than the old price and more than the 40 gems he has, so the question is withdrawn
  // and the text carries colour markup around the number.
  price->SetPrice(StaticConstants::gemID, 50);
  EXPECT_FALSE(price->asking->ActiveSelf());
  EXPECT_NE(price->priceTxt->text, "50") << "too dear is red";
  UserDataProxy::inst()->playerData->gem = 60;
  // Going out of sight and back makes the button look at the player's gems again, and with 60 the
  // markup goes.
  for (bool seen : {false, true}) node->SetActive(seen);  // covered by the window in which he bought some
  EXPECT_EQ(price->priceTxt->text, "50");
  price->priceTxt->text = "sold out";
  // The same refresh must not overwrite a text that the button did not write itself.
  for (bool seen : {false, true}) node->SetActive(seen);
  EXPECT_EQ(price->priceTxt->text, "sold out") << "its window has written something else";

  GuideConfigData step;
  step.guide_type = int(K_Guide_Type::RestrictClick);
  step.btn_name = node->Name();
  GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  // The guide will point at step, a local of this test, so the copy is put back before step is
  // gone.
  auto before = guide;
  guide.isAllOver = false;
  guide.m_curCfg = &step;
  Wait(0.6f);
  // A single press buys here, without the question that gems otherwise need, because the guide
  // step names this button.
  Press(price->button);
  EXPECT_EQ(bought, 2) << "the tutorial wants it";
  guide = before;
}

// Agreed both asks and answers: it returns false when it opens the question and true when called
// while the question is open. The usual words are hidden as long as it is.
TEST_F(PopUpsTest, AQuestionEndsByItself) {
  Node* node = BuildLayout("theme/BuyButton", FGUI::inst()->uiRootTF);
  Node* question = node->Find("asking");
  auto* words = node->Find("verbTxt")->Get<Text>();
  EXPECT_FALSE(Agreed(question) || words->Enabled());
  Wait(16);
  EXPECT_TRUE(words->Enabled());
  // The old question has run out within 16 s, so this call asks anew. The next one agrees at once:
  // the delay against hasty presses is not part of Agreed.
  EXPECT_FALSE(Agreed(question)) << "he has long forgotten what he was asked";
  EXPECT_TRUE(Agreed(question));
  EXPECT_TRUE(words->Enabled());
}

TEST_F(PopUpsTest, ACountdownEndsOnTheServersClock) {
  GameTimer::inst()->setServerTime(1000);
  Node* node = BuildLayoutText(R"({"Text": {}, "CountdownText": {"pattern": "in:{0}"}})", "test");
  auto* countdown = node->Get<CountdownText>();
  auto* text = node->Get<Text>();
  countdown->format = [](int seconds) { return ToText(seconds); };
  int over = 0;
  // The first text is written here and needs no frame: 1003 - 1000 gives "in:3".
  countdown->CountTo(1003, [&] { ++over; });
  EXPECT_EQ(text->text, "in:3");
  GameTimer::inst()->setServerTime(1002);
  World::Frame(0.02);
  EXPECT_EQ(text->text, "in:1");
  // The clock jumps 7 s past the end. Two frames follow, and the action must still run only once.
  GameTimer::inst()->setServerTime(1010);
  World::Frame(0.02);
  World::Frame(0.02);
  EXPECT_EQ(over, 1);
}

TEST_F(PopUpsTest, RewardsFlyToTheBagBeforeTheWindowCloses) {
  auto system = Enter<CommonSystem>();
  int closed = 0;
  EventController::inst()->AddListener(GameEventType::ReceiveEvent::GO_ON, [&] { ++closed; });
  // Two rewards, of which only the first goes to the bag. The slot at index 2 therefore stays
  // hidden.
  system->setCommonRewardInfo({{1, 5, 2, CommonRewardData::kToBag}, {2, 1, 0, 0}});
  Wait(0.2f);
  auto* view = GUIManager::Shown<CommonGetRewardView>();
  ASSERT_TRUE(view);
  EXPECT_EQ(view->contentPane->allItems[0]->numText->text, "5");
  EXPECT_FALSE(view->contentPane->allItems[2]->GetNode()->ActiveSelf());
  // This early press must not close the window while a reward has yet to fly. After 2.3 s the
  // second one may, and the end is told once.
  Press(view->contentPane->confirmBtn);
  EXPECT_EQ(closed, 0);
  Wait(2.3f);
  Press(view->contentPane->confirmBtn);
  Wait(0.3f);
  EXPECT_EQ(closed, 1);
}

// The second batch must wait in the award queue, so both systems are entered. Neither batch flies
// to the bag, and one press is enough to close the window.
TEST_F(PopUpsTest, RewardsThatAreReadDoNotGiveWayToOthers) {
  auto queue = Enter<ReceiveAwardUIMediator>();
  auto system = Enter<CommonSystem>();
  auto amount = [] {
    auto* view = GUIManager::Shown<CommonGetRewardView>();
    return view ? view->contentPane->allItems[0]->numText->text : "";
  };
  for (int count : {5, 7}) {
    system->setCommonRewardInfo({{1, count, 2, 0}, {2, 1, 0, 0}});
    Wait(0.2f);
  }
  // Even a turn given by the scripts must not replace the 5 that is being read; only the
  // confirmation brings the 7.
  Script::Global("giveTurn")();
  Wait(0.6f);
  EXPECT_EQ(amount(), "5");
  Press(GUIManager::Shown<CommonGetRewardView>()->contentPane->confirmBtn);
  Wait(0.6f);
  EXPECT_EQ(amount(), "7");
}

}  // namespace
}  // namespace game
