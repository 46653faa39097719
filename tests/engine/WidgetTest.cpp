/*
 * Plays fingers on a screen and checks which callbacks fire and where the widgets end up. A test
 * reports a touch and runs a frame, in which the touches are stepped, the pointers dispatched and
 * the world advanced; the callbacks then note names in calls, which the test compares. Touches,
 * pointers, clock and world are global, so the fixture puts them back after each test. WidgetLists
 * adds a list of fifty rows, five of which fit its window.
 */
#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/StrayTap.h"
#include "tests/engine/SceneFixture.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Everything is done with fingers on a screen of 1080 x 1920, whose middle is the origin of the widgets.
class Widgets : public testing::Test {
 protected:
  Widgets() { SetScreenSize({1080, 1920}); }
  // The world goes first, so that the tap in the corner can press no widget of the finished test.
  // A block or a changed clock would otherwise reach into the next one.
  ~Widgets() override {
    World::Clear();
    Tap({-540, -960});  // so that the next test does not begin with the second of two quick taps
    Clock::Reset();
    Pointers::Block(0);
  }

  // The order matters: Step takes up what was reported, Dispatch hands it to the widgets, and then
  // the world moves on. Thirty frames are half a second.
  static void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) {
      Touches::Step();
      Pointers::Dispatch();
      World::Frame(1 / 60.0);
    }
  }
  // Touches counts from a corner of the screen, so {-540, -960} is reported as {0, 0}. The frame
  // is included, so two calls never share one.
  static void Touch(TouchPhase phase, Vec2 at, int finger = 0) {
    Touches::Report(finger, phase, at + Vec2{540, 960});
    Frames();
  }
  static void Down(Vec2 at, int finger = 0) { Touch(TouchPhase::kBegan, at, finger); }
  static void Move(Vec2 at, int finger = 0) { Touch(TouchPhase::kMoved, at, finger); }
  static void Up(Vec2 at, int finger = 0) { Touch(TouchPhase::kEnded, at, finger); }
  static void Tap(Vec2 at) {
    Down(at);
    Up(at);
  }
  static void Drag(Vec2 from, Vec2 to) {
    Down(from);
    for (int i = 1; i <= 5; ++i) Move(Lerp(from, to, float(i) / 5));
    // The finger rests before it leaves: nothing is flung.
    Frames(20);
    Up(to);
  }

  static Node* Area(const std::string& name, Vec2 at, Vec2 size, Node* parent = UiRoot()) {
    Node* node = Node::CreateBox(name, parent);
    node->GetBox()->SetPosition(at);
    node->GetBox()->SetSizeDelta(size);
    node->Add<Image>();
    return node;
  }
  Button* AddButton(const std::string& name, Vec2 at, Node* parent = UiRoot()) {
    auto* button = Area(name, at, {100, 100}, parent)->Add<Button>();
    // The name is captured by value, because the button lives on after this call.
    button->clicked.Add([this, name] { calls.push_back(name); });
    return button;
  }

  std::vector<std::string> calls;
};

TEST_F(Widgets, ClickWhatLiesOnTopAndCanBeUsed) {
  AddButton("below", {});
  Button* above = AddButton("above", {30, 0});
  Node* window = Area("window", {0, 500}, {400, 400});
  AddButton("inside", {0, 0}, window);
  Area("picture", {0, 0}, {50, 50}, window->Find("inside"));
  Tap({0, 0});
  Tap({-40, 0});
  Tap({0, 500});
  EXPECT_THAT(calls, ElementsAre("above", "below", "inside")) << "a picture on a button passes on";
  calls.clear();
  // A button that cannot be used still keeps the touch from what lies below, so this tap notes
  // nothing. With touchable off, the next one falls through to "below".
  above->interactable = false;
  Tap({0, 0});
  above->GetNode()->GetOrAdd<CanvasGroup>()->SetTouchable(false);
  Tap({0, 0});
  window->Add<CanvasGroup>()->SetInteractable(false);
  Tap({0, 500});
  window->Get<CanvasGroup>()->SetInteractable(true);
  Pointers::Block(0.5f);
  Tap({0, 500});
  Frames(40);
  Tap({0, 500});
  EXPECT_THAT(calls, ElementsAre("below", "inside"));
}

TEST_F(Widgets, AClickNeedsDownAndUpOnTheSameButton) {
  AddButton("a", {});
  AddButton("b", {200, 0});
  Drag({0, 0}, {200, 0});
  Drag({0, 0}, {400, 0});
  EXPECT_THAT(calls, ElementsAre());
  Drag({-40, 0}, {40, 0});
  EXPECT_THAT(calls, ElementsAre("a"));
  // Each finger keeps its own button, so the clicks come in the order of lifting: b, then a.
  Down({0, 0}, 1);
  Down({200, 0}, 2);
  Up({200, 0}, 2);
  Up({0, 0}, 1);
  EXPECT_THAT(calls, ElementsAre("a", "b", "a"));
  Down({0, 0});
  Touches::CancelAll();
  Frames(2);
  EXPECT_EQ(calls.size(), 3u);
  // Reported directly, without a frame, so that the beginning and the cancelling meet in one Step.
  Touches::Report(0, TouchPhase::kBegan, {540, 960});
  Touches::CancelAll();
  Frames(3);
  EXPECT_FALSE(Touches::Find(0)) << "it began in the frame in which the window lost the focus";
}

TEST_F(Widgets, TheSecondOfTwoQuickTapsPressesNothingInAnotherWindow) {
  Button* open = AddButton("open", {});
  Node* window = Area("window", {}, {600, 600});
  window->Add<Canvas>();
  window->Add<fixture::Thing>()->calls = &calls;
  window->SetActive(false);
  open->clicked.Add([window] { window->SetActive(true); });
  AddButton("close", {}, window)->clicked.Add([window] { window->SetActive(false); });
  AddButton("more", {200, 0}, window);
  // This tap opens the window, which puts "close" under the finger. The next tap follows at once
  // and must not press it.
  Tap({0, 0});
  Tap({10, 0});
  for (int i = 0; i < 3; ++i) Tap({200, 0});
  EXPECT_THAT(calls, ElementsAre("open", "more", "more", "more"))
      << "elsewhere, and within one window, all count";
  calls.clear();
  Frames(30);
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_THAT(calls, ElementsAre("close")) << "what lay below it is not meant either";
  calls.clear();
  Frames(30);
  Tap({0, 0});
  // A second touch that turns into a drag is no stray tap, so the window still gets it.
  Drag({0, 0}, {0, 100});
  EXPECT_THAT(calls, ElementsAre("open", "drag"));
  Frames(30);
  window->GetOrAdd<CanvasGroup>()->SetInteractable(false);
  Tap({0, 0});
  Down({0, 0});
  EXPECT_TRUE(IsStray(0)) << "the window is on its way out";
  Up({0, 0});
}

TEST_F(Widgets, ATapThatOnlyAMaskHasTakenIsNoFirstOne) {
  AddButton("button", {});
  Node* mask = Area("mask", {}, {600, 600});
  mask->Add<Canvas>();
  // The mask takes this tap and nothing on it reacts. If it counted as a first one, the quick tap
  // after it would be dropped.
  Tap({0, 0});
  mask->SetActive(false);
  Tap({0, 0});
  EXPECT_THAT(calls, ElementsAre("button"));
}

TEST_F(Widgets, AHeldButtonRepeatsUntilTheFingerLeavesOrDrags) {
  Node* window = Area("window", {}, {400, 400});
  auto* scroll = window->Add<ScrollView>();
  // The content is 800 high in a window of 400; at -200 its upper edge meets the window's at 200.
  // The button at 200 inside it therefore lies at 0, under the finger.
  scroll->content = Area("content", {0, -200}, {400, 800}, window);
  AddButton("more", {0, 200}, scroll->content)->repeatAfter = 0.5f;
  Down({0, 0});
  // Twenty frames are a third of a second, less than repeatAfter. Sixty more leave about 0.85
  // seconds for the repeats.
  Frames(20);
  EXPECT_EQ(calls.size(), 0u);
  Frames(60);
  EXPECT_GE(calls.size(), 4u);
  Move({0, 60});
  size_t before = calls.size();
  Frames(60);
  Up({0, 60});
  EXPECT_EQ(calls.size(), before);
}

TEST_F(Widgets, OneToggleOfAGroupIsOn) {
  Node* tabs = Area("tabs", {}, {600, 100});
  auto* group = tabs->Add<ToggleGroup>();
  std::vector<int> chosen;
  group->chosen.Add([&](int index) { chosen.push_back(index); });
  for (int i = 0; i < 3; ++i) {
    auto* toggle = Area("tab", {float(i) * 200 - 200, 0}, {100, 100}, tabs)->Add<Toggle>();
    toggle->changed.Add([this, i](bool on) { calls.push_back(std::to_string(i) + (on ? " on" : " off")); });
  }
  group->Select(0, true);
  Tap({0, 0});
  // The toggle that is on stays on, since allowNone is still off, and this second tap adds nothing
  // to either list.
  Tap({0, 0});
  EXPECT_THAT(calls, ElementsAre("0 off", "1 on"));
  Tap({200, 0});
  EXPECT_THAT(chosen, ElementsAre(1, 2));
  group->allowNone = true;
  Tap({200, 0});
  EXPECT_EQ(group->Selected(), -1);
}

TEST_F(Widgets, ACopiedGroupHasItsOwnToggles) {
  Node* tabs = Area("tabs", {}, {600, 100});
  tabs->Add<ToggleGroup>();
  for (int i = 0; i < 2; ++i) Area("tab", {}, {100, 100}, tabs)->Add<Toggle>();
  auto* copy = tabs->Copy(UiRoot())->Get<ToggleGroup>();
  ASSERT_EQ(copy->Toggles().size(), 2u);
  copy->Select(1);
  EXPECT_EQ(tabs->Get<ToggleGroup>()->Selected(), -1);
}

TEST_F(Widgets, ASliderFollowsTheFinger) {
  auto* slider = Area("slider", {}, {400, 50})->Add<Slider>();
  slider->maximum = 10;
  slider->whole = true;
  slider->bar = Area("bar", {}, {0, 50}, slider->GetNode());
  // The bar has no width of its own and takes it from its share of the slider: 7 of 10 gives 280
  // of 400.
  slider->bar->GetBox()->SetAnchors({0, 0}, {1, 1});
  std::vector<float> values;
  slider->changed.Add([&](float value) { values.push_back(value); });
  Tap({0, 0});
  // The slider reaches from -200 to 200, so 0 means 5 and 90 means 7.25, rounded to 7. The height
  // of the finger does not count, and a value that stays the same is not reported again.
  Drag({0, 0}, {90, 200});
  EXPECT_EQ(slider->Value(), 7);
  EXPECT_EQ(slider->bar->GetBox()->Size().x, 280);
  slider->SetValue(99);
  slider->SetValue(3, true);
  EXPECT_THAT(values, ElementsAre(5, 6, 7, 10));
  // The value is 3 already, yet the bar has to be drawn anew: 3 of 6 is 200 of 400.
  slider->maximum = 6;
  slider->SetValue(3);
  EXPECT_EQ(slider->bar->GetBox()->Size().x, 200);
  slider->interactable = false;
  Tap({0, 0});
  EXPECT_EQ(slider->Value(), 3);
}

TEST_F(Widgets, AnInputFieldWritesAtItsCaret) {
  auto* field = Area("field", {}, {400, 60})->Add<InputField>();
  Node* label = Area("label", {}, {400, 60}, field->GetNode());
  label->Get<Image>()->touchable = false;
  field->label = label->Add<Text>();
  field->limit = 6;
  field->changed.Add([&](const std::string& text) {
    calls.push_back(text);
    if (text == "bad") field->SetValue("good");
  });
  field->ended.Add([&](const std::string& text) { calls.push_back("end " + text); });
  auto type = [](const char* text) { Keyboard::OnText().Fire(text); };
  auto press = [](Key key) { Keyboard::OnKey().Fire(key, ""); };
  type("lost");
  Tap({0, 0});
  type("铁斧");
  press(Key::kLeft);
  type("a");
  press(Key::kBackspace);
  press(Key::kHome);
  // The limit counts characters, not bytes: two of six are taken, so four of the eight digits go
  // in.
  type("12345678");
  EXPECT_EQ(field->Value(), "1234铁斧") << "the old text keeps its place";
  EXPECT_EQ(field->label->text, "1234铁斧");
  field->SetValue("", true);
  type("bad");
  EXPECT_EQ(field->Value(), "good");
  calls.clear();
  Tap({0, 500});
  Tap({0, 0});
  type("new");
  EXPECT_EQ(field->Value(), "new") << "the first tap selects what stands there";
  Tap({0, 0});
  type("er");
  EXPECT_THAT(field->Value(), testing::SizeIs(5)) << "the next one puts the caret into it";
  field->SetValue("good", true);
  Tap({0, 500});
  EXPECT_EQ(calls.front(), "end good");
  EXPECT_EQ(calls.back(), "end good");
  field->whole = true;
  field->SetValue("-1x2-3");
  EXPECT_EQ(field->Value(), "-123");
}

TEST_F(Widgets, ADropdownChoosesAndCloses) {
  Node* node = Area("dropdown", {}, {200, 50});
  auto* dropdown = node->Add<Dropdown>();
  dropdown->options = {"Common", "Rare", "Epic"};
  dropdown->list = Area("list", {0, -200}, {200, 300}, node);
  dropdown->list->Add<Column>();
  dropdown->entry = Area("entry", {}, {200, 100}, dropdown->list);
  dropdown->entry->Add<Button>();
  dropdown->changed.Add([&](int index) { calls.push_back(dropdown->options[index]); });
  dropdown->Awake();
  Tap({0, 0});
  // Gives the column a frame to place the entries. Three of 100 fill the list from -50 down to
  // -350, so -200 is the middle of the second.
  Frames();
  Tap({0, -200});
  EXPECT_THAT(calls, ElementsAre("Rare"));
  EXPECT_FALSE(dropdown->list->IsActive());
  Tap({0, 0});
  Tap({0, 600});
  EXPECT_FALSE(dropdown->list->IsActive()) << "a touch elsewhere closes it";
  EXPECT_EQ(calls.size(), 1u);
}

class WidgetLists : public Widgets {
 protected:
  WidgetLists() {
    Node* window = Area("window", {}, {400, 500});
    window->Add<Mask>();
    list = window->Add<ListView>();
    list->content = Area("content", {}, {400, 500}, window);
    Node* row = Area("row", {}, {400, 100}, list->content);
    // Three cells a row.
    for (int i = 0; i < 3; ++i) Area("cell", {float(i) * 130 - 130, 0}, {100, 100}, row)->Add<Button>();
    // A row is made once and then serves different indices, so the click reads its name when it
    // happens. "1.2" is the third cell of row 1.
    list->onMade = [this](Node* made) {
      ++rowsMade;
      for (auto* button : made->GetAll<Button>(true))
        button->clicked.Add(
            [this, button, made] { calls.push_back(Concat(made->Name(), ".", button->GetNode()->Index())); });
    };
    list->onRow = [this](Node* node, int index) {
      node->SetName(Concat(index));
      rows.push_back(index);
    };
    // Comes last, because it fills the window at once and needs the template and both callbacks
    // for that.
    list->SetCount(50);
  }
  // The row at a height of the window.
  std::string At(float y) {
    calls.clear();
    Tap({-130, y});
    return calls.empty() ? "" : calls[0];
  }

  ListView* list;
  int rowsMade = 0;
  std::vector<int> rows;
};

TEST_F(WidgetLists, MakeOnlyTheRowsThatAreSeen) {
  EXPECT_THAT(rows, ElementsAre(0, 1, 2, 3, 4));
  EXPECT_EQ(At(200), "0.0");
  Tap({130, 100});
  EXPECT_EQ(calls.back(), "1.2");
  // Twenty drags of 400 make 8000, more than the 4500 by which fifty rows exceed the window.
  for (int i = 0; i < 20; ++i) Drag({0, -200}, {0, 200});
  Frames(60);  // it swings back to its end
  EXPECT_EQ(At(-200), "49.0");
  EXPECT_LE(rowsMade, 7);
  EXPECT_EQ(At(300), "") << "outside its window";
}

TEST_F(WidgetLists, ScrollToARowAndKeepThePlace) {
  list->ScrollTo(20);
  EXPECT_EQ(At(200), "20.0");
  rows.clear();
  list->SetCount(45);
  EXPECT_EQ(At(200), "20.0");
  EXPECT_EQ(rows.size(), 5u) << "all rows are drawn anew";
  // Five of ten rows fit, so row 5 is the furthest that can stand on top, and the list moves back
  // to it.
  list->SetCount(10);
  EXPECT_EQ(At(200), "5.0");
  list->SetCount(2);
  EXPECT_EQ(At(200), "0.0");
  EXPECT_EQ(At(0), "");
  list->SetCount(0);
  EXPECT_EQ(At(200), "");
}

TEST_F(WidgetLists, LeaveTheRowsOfTheirTemplateAlone) {
  auto* copy = list->GetNode()->Copy(UiRoot())->Get<ListView>();
  copy->SetCount(2);
  EXPECT_TRUE(list->RowAt(4)->IsActive());
  EXPECT_TRUE(copy->RowAt(1)->IsBelow(copy->GetNode()));
  EXPECT_EQ(copy->RowAt(4), nullptr);
  // Names compare as text: "0" and "1" have to be active, while "2" to "4", or a row still called
  // "row", must not be.
  for (Node* row : copy->content->Children()) EXPECT_EQ(row->IsActive(), row->Name() <= "1") << row->Name();
}

TEST_F(WidgetLists, AreFlungAndCaughtAgain) {
  // Position().y is 1 at the top and falls towards the end. Unlike in Drag, the finger leaves
  // while moving, so the list runs on.
  Down({0, -200});
  for (int i = 1; i < 6; ++i) Move({0, float(i) * 40 - 200});
  Up({0, 40});
  float let = list->Position().y;
  Frames(10);
  float flung = list->Position().y;
  EXPECT_LT(flung, let);
  // A finger on a cell stops the list too.
  Down({-130, 0});
  Frames(10);
  // The list may still move a little as the finger comes down: 0.02 of the range of 4500 is 90.
  // After that it has to stand exactly still.
  EXPECT_NEAR(list->Position().y, flung, 0.02f);
  float held = list->Position().y;
  Frames(10);
  EXPECT_EQ(list->Position().y, held);
  Up({-130, 0});
}

TEST_F(WidgetLists, ARowThatScrollsSidewaysLeavesTheOtherWay) {
  Node* row = list->RowAt(2);
  auto* inner = row->Add<ScrollView>();
  inner->horizontal = true;
  inner->vertical = false;
  inner->content = Area("pictures", {200, 0}, {800, 100}, row);
  // The main direction decides who follows: 100 sideways and 5 up move the pictures in the row,
  // and the list stays at its top.
  Drag({0, 0}, {-100, 5});
  float moved = inner->content->GetBox()->Position().x;
  EXPECT_LT(moved, 150);
  EXPECT_EQ(list->Position().y, 1);
  Drag({0, 0}, {5, 100});
  EXPECT_EQ(inner->content->GetBox()->Position().x, moved);
  EXPECT_LT(list->Position().y, 1);
}

TEST_F(WidgetLists, FollowOneFingerAtATime) {
  list->ScrollTo(20);
  Down({0, 0}, 1);
  Move({0, 50}, 1);
  float before = list->Position().y;
  Down({0, -200}, 2);
  Move({0, -150}, 2);
  // This one unit is 0.0002 of the range of 4500. The 50 of the second finger would be 0.011 and
  // break the tolerance.
  Move({0, 51}, 1);
  EXPECT_NEAR(list->Position().y, before, 0.001f);
  Up({0, -150}, 2);
  Up({0, 51}, 1);
}

TEST_F(Widgets, FingersThatMissAllWidgetsReachTheWorld) {
  Node::Create("eye")->Add<Camera>()->size = 9.6f;
  Node* node = Node::Create("thing");
  node->Add<Collider>()->area = {-1, -1, 2, 2};
  node->Add<fixture::Thing>()->calls = &calls;
  AddButton("button", {80, 0});
  ListenerId listener =
      Pointers::OnNothing().Add([this](const PointerEvent&) { calls.push_back("nothing"); });
  Tap({0, 0});
  Tap({60, 0});
  Tap({0, 400});
  Drag({0, 0}, {-90, 0});
  // The listener holds this fixture while Pointers is global, so it has to go before the test
  // ends.
  Pointers::OnNothing().Remove(listener);
  EXPECT_THAT(calls, ElementsAre("thing", "button", "nothing", "drag"));
}

}  // namespace
}  // namespace engine
