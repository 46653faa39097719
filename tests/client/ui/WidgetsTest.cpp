/*
 * Builds small node trees from JSON text and works one widget or helper at a time. Input is mostly
 * given by calling handlers such as OnPress or OnClick directly, and time passes through
 * World::Frame or Wait. Callbacks write into counters and vectors of the test, which show what was
 * called, in which order and how often. The world is cleared after each test, so a test must build
 * every node it needs, even the timer behind a held button.
 */
#include <gmock/gmock.h>

#include "client/core/GameTimer.h"
#include "client/ui/Buttons.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/EventTriggerListener.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/Pager.h"
#include "client/ui/PassingSign.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/ui/UIAnimatorManger.h"
#include "client/ui/ViewParts.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

using testing::ElementsAre;

class WidgetsTest : public testing::Test {
 protected:
  ~WidgetsTest() override { World::Clear(); }
  // Runs whole frames of 0.02 s until the time is used up. Rounding in the subtraction can add a
  // frame, so the tests keep their checks some way off from the moment at which something changes.
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }
  // One frame has already passed when the caller gets the node, so its components have had a first
  // update. The world owns the node, and the destructor's World::Clear removes it.
  Node* Build(const std::string& layout) {
    Node* node = BuildLayoutText(layout, "test");
    World::Frame(0.02);
    return node;
  }
};

TEST_F(WidgetsTest, ColoursAsTexts) {
  struct Case {
    std::string text;
    Color color;
  };
  // The # may be left out, and a fourth pair of digits is the alpha: 80 is 128 of 255. Channels
  // that are missing count as full, so "#FF00" has blue 1 and an empty text gives white.
  for (const Case& c : {Case{"#FF0000", {1, 0, 0, 1}}, Case{"FF000080", {1, 0, 0, 128 / 255.0f}},
                        Case{"#FF00", {1, 0, 1, 1}}, Case{"", {}}})
    EXPECT_EQ(GUIHelper::GetColorByColorHex(c.text), c.color) << c.text;
  // Half of 255 is 127.5 and is rounded up to 128, which is 80 in hex. The alpha is written even
  // when it is full.
  EXPECT_EQ(GUIHelper::GetHexColorByColor({1, 0.5f, 0, 1}), "#FF8000FF");
}

// How much lighter one colour is than the other, as guidelines for readable texts count it.
float Contrast(const Color& a, const Color& b) {
  // The channels are made linear before they are weighted, because the eye does not take stored
  // values evenly. The 0.05 keeps the division below from ending at zero: white on black gives
  // 1.05 / 0.05 = 21.
  auto light = [](const Color& c) {
    return 0.2126f * std::pow(c.r, 2.2f) + 0.7152f * std::pow(c.g, 2.2f) + 0.0722f * std::pow(c.b, 2.2f) +
           0.05f;
  };
  // The lighter one is always on top, so the order of the arguments does not matter and the result
  // is at least 1.
  return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

TEST_F(WidgetsTest, ColoursCanBeReadOnWoodAndPaper) {
  auto colour = GUIHelper::GetColorByColorHex;
  const Color wood = colour("#4a2410"), paper = colour("#f6e6c4");
  for (const char* text : {"#ffffff", "#5eff44", "#46c4ff", "#e95aff", "#ff9626", "#ff0000", "#cc2201",
                           "#f10dff", "#ffd200", "#f66060", "#fb1470", "#4cf0ff"})
    for (const Color& around : {wood, paper}) {
      // The half alpha is there to see that it comes back unchanged. Contrast itself looks only at
      // red, green and blue.
      Color seen = GUIHelper::GetReadableColor(colour(text).WithAlpha(0.5f), around);
      EXPECT_GT(Contrast(seen, around), 3) << text << (around == wood ? " on wood" : " on paper");
      EXPECT_EQ(seen.a, 0.5f);
    }
  // What can be read stays as it is.
  EXPECT_EQ(GUIHelper::GetReadableColor(colour("#fff7e3"), wood), colour("#fff7e3"));
  EXPECT_EQ(GUIHelper::GetReadableColor(colour("#5a3217"), paper), colour("#5a3217"));
}

TEST_F(WidgetsTest, BrightnessKeepsTheTone) {
  Node* node =
      Build(R"({"Image": {"color": "#804020"}, "children": [{"name": "t", "Text": {"color": "#ffffff"}}]})");
  // #804020 is 128, 64, 32. Raising the strongest channel to 1 doubles the others by the same
  // factor, so green becomes 64 / 128 = 0.5. The 0.5 passed in is the new alpha, and with false
  // the text below the node keeps its colour.
  GUIHelper::SetUIGrayColor(node, 1, 0.5f, false);
  Color color = node->Get<Image>()->color;
  EXPECT_NEAR(color.r, 1, 1e-3);
  EXPECT_NEAR(color.g, 0.5, 1e-3);
  EXPECT_EQ(color.a, 0.5f);
  EXPECT_EQ(node->Find("t")->Get<Text>()->color, Color{});
}

// On any upright screen there is room for a head between the top bar and the window, which stays whole.
TEST_F(WidgetsTest, WindowsLeaveRoomForWhoLooksOverTheirFrame) {
  constexpr float kTopBar = 110, kHeader = 70, kHead = 130;
  Node* screen =
      Build(R"({"children": [{"name": "all", "anchor": "fill", "FitsScreen": {"panel": "panel", "head": 130},
    "children": [{"name": "panel", "size": [1060, 1540]}]}]})");
  for (Vec2 size : {Vec2{1080, 1920}, Vec2{1080, 1440}, Vec2{1080, 2400}, Vec2{1920, 1080}}) {
    screen->GetBox()->SetSize(size);
    World::Frame(0.02);
    Node *all = screen->Find("all"), *panel = all->Find("panel");
    float scale = all->Scale().x, half = panel->GetBox()->Size().y / 2 * scale;
    // Heights count upward from the middle of the screen, so the space above is half the screen
    // less the upper edge of the scaled panel. What is left after panel and upper space lies below
    // it.
    float above = size.y / 2 - (all->GetBox()->Position().y + half), below = size.y - 2 * half - above;
    // The bar keeps its size while header and head shrink with the window. On 1080 x 1440 that
    // leaves 1440 - 110 = 1330 for (1540 + 200) * scale, so the scale can be 0.76 at most. A
    // screen that lies needs no room for the head.
    EXPECT_GE(above, kTopBar + (kHeader + (size.y > size.x ? kHead : 0)) * scale) << size.y;
    EXPECT_GE(below, 0) << size.y;
  }
}

// A sign that passes ends once, however it ends.
TEST_F(WidgetsTest, SignsPassAndSayThatTheyAreOver) {
  Node* node = Build(R"({"children": [{"name": "sign", "active": false, "PassingSign": {}}]})");
  Node* sign = node->Find("sign");
  int over = 0;
  auto pass = [&] {
    sign->Get<PassingSign>()->Pass({.from = {-100, kKeep}, .at = {0, kKeep}, .to = {100, kKeep}},
                                   [&] { ++over; });
  };
  auto x = [&] { return sign->GetBox()->Position().x; };
  pass();
  EXPECT_EQ(x(), -100);
  Wait(1);
  EXPECT_EQ(x(), 0);
  Wait(1.4f);
  EXPECT_GT(x(), 0);  // on its way out
  // Starts anew while the sign is still leaving. The pass that is cut off does not report its end,
  // so over stays 0 until the second one is through.
  pass();
  Wait(2);
  EXPECT_EQ(x(), 0) << "the old way out goes on";
  EXPECT_EQ(over, 0);
  Wait(1);
  EXPECT_FALSE(sign->ActiveSelf());
  EXPECT_EQ(over, 1);

  pass();
  Wait(1);
  // Switching off the parent stops the updates of the sign, so the pass has to end and report
  // right here. The sign also switches itself off and does not come back with its parent.
  node->SetActive(false);
  EXPECT_EQ(over, 2) << "whoever waits for it waits for ever";
  node->SetActive(true);
  EXPECT_FALSE(sign->IsActive());
}

// The second sign is asked for at once but stays at its start until the first has gone. One pass
// takes less than 3 s, so after 3.5 s the second stands in the middle, and after 5.5 s none is
// left.
TEST_F(WidgetsTest, SignsPassOneAfterAnother) {
  Node* node =
      Build(R"({"children": [{"name": "first", "PassingSign": {}}, {"name": "second", "PassingSign": {}}]})");
  auto pass = [&](const char* name) {
    node->Find(name)->Get<PassingSign>()->Pass({.from = {-100, kKeep}, .at = {0, kKeep}, .to = {100, kKeep}});
  };
  auto x = [&](const char* name) { return node->Find(name)->GetBox()->Position().x; };
  pass("first");
  pass("second");
  Wait(1);
  EXPECT_EQ(x("first"), 0);
  EXPECT_EQ(x("second"), -100) << "it covers the other one";
  Wait(2.5f);
  EXPECT_FALSE(node->Find("first")->ActiveSelf());
  EXPECT_EQ(x("second"), 0);
  Wait(2);
  EXPECT_FALSE(PassingSign::IsAnyPassing());
}

TEST_F(WidgetsTest, ArrowsLeadRoundAListThatChanges) {
  Node* node = Build(R"({"children": [{"name": "left", "Button": {}}, {"name": "right", "Button": {}}]})");
  auto press = [&](const char* arrow) { node->Find(arrow)->Get<Button>()->clicked.Fire(); };
  std::vector<int> all{3, 5, 8}, shown;
  Pager<int> pager;
  auto show = [&](int id) {
    shown.push_back(id);
    // The pager goes on from the id it was last told of, so whoever shows an entry has to report
    // it, here as well as after the direct calls of Seen.
    pager.Seen(id);
  };
  pager.Use(
      node->Find("left")->Get<Button>(), node->Find("right")->Get<Button>(),
      [&](int id, int step) { return NextOf(all, id, step); }, show);
  pager.Seen(8);
  press("right");
  press("left");
  EXPECT_THAT(shown, ElementsAre(3, 8));
  all = {3, 5};
  // 8 is no longer in the list. From such an id left leads to the last entry, 5, and right to the
  // first, 3.
  press("left");
  pager.Seen(8);
  press("right");
  EXPECT_THAT(shown, ElementsAre(3, 8, 5, 3)) << "from one that is gone";
  all = {3};
  // With a single entry there is nowhere to go, so Seen hides both arrows. A press that still
  // comes while the list is empty must not call show.
  pager.Seen(3);
  EXPECT_FALSE(node->Find("left")->ActiveSelf() || node->Find("right")->ActiveSelf());
  all = {};
  press("right");
  EXPECT_EQ(shown.size(), 4u);
}

constexpr const char* kTabs = R"({"ToggleGroupMarget": {}, "children": [
  {"name": "a", "Toggle": {}}, {"name": "b", "active": false, "Toggle": {}}, {"name": "c", "Toggle": {}}]})";

TEST_F(WidgetsTest, TabsKeepTheirPlacesWhenOneIsHidden) {
  Node* node = Build(kTabs);
  auto* group = node->Get<ToggleGroupMarget>();
  std::vector<int> chosen;
  group->OnSelectedIndexValueChange = [&](int index) { chosen.push_back(index); };
  EXPECT_TRUE(node->Find("a")->Get<Toggle>()->IsOn());
  // The third toggle reports 2 although the second is hidden, since an index counts all toggles
  // and not just the visible ones.
  node->Find("c")->Get<Toggle>()->OnClick({});
  EXPECT_EQ(group->selectedIndex(), 2);
  EXPECT_FALSE(node->Find("a")->Get<Toggle>()->IsOn());
  group->SetToggleSize({160, 90}, {100, 80}, false);
  group->OnEnableMethod(1);
  EXPECT_THAT(chosen, ElementsAre(2, 1));
  // The unchosen a takes 100 and the chosen b 160, so c lies at 260.
  EXPECT_EQ(node->Find("c")->GetBox()->Position().x, 260);
  // Those that stay are taken anew, and tell once.
  group->ClearTogglesBtn();
  group->OnEnableMethod(0);
  EXPECT_THAT(chosen, ElementsAre(2, 1, 0));
}

TEST_F(WidgetsTest, ANewPictureIsNotGrey) {
  Node* node = Build(R"({"Image": {}, "GUIIcon": {}})");
  auto* icon = node->Get<GUIIcon>();
  GUIHelper::SetUIGray(node, true);
  GUIHelper::SetSingleUIGray(node, true);
  // Grey is kept in two places, in the node's Tint and in the look of the image. This flag leaves
  // both alone, while the call without it clears both.
  icon->SetSprite("", "", GUIIcon::NOTNEEDCLEARMAT);
  EXPECT_TRUE(node->Get<Tint>()->Grey() && icon->iconImage()->look.grey);
  icon->SetSprite("", "");
  EXPECT_FALSE(node->Get<Tint>()->Grey() || icon->iconImage()->look.grey);
}

TEST_F(WidgetsTest, FreeTabsStayOnWhenClickedAgain) {
  Node* node = Build(R"({"children": [{"name": "a", "Toggle": {}}, {"name": "b", "Toggle": {}}]})");
  auto *a = node->Find("a")->Get<Toggle>(), *b = node->Find("b")->Get<Toggle>();
  CustomTabGroup tabs({a, b}, 1);
  EXPECT_TRUE(b->IsOn() && !a->IsOn());
  std::vector<int> chosen;
  tabs.onTabSelected.Add([&](int index) { chosen.push_back(index); });
  a->OnClick({});
  // A toggle on its own would go off with the second click. The group keeps it on and does not
  // report the same index again.
  a->OnClick({});
  EXPECT_TRUE(a->IsOn() && !b->IsOn());
  EXPECT_THAT(chosen, ElementsAre(0));
}

TEST_F(WidgetsTest, AHeldButtonRepeatsEverFaster) {
  // The repeats of a held button run on a GameTimer, so one has to be in the world before the
  // press.
  Node::Create("timer")->Add<GameTimer>();
  auto* button = Build(R"({"OverrideButton": {}})")->Get<OverrideButton>();
  int calls = 0;
  button->SetClickCallback([&] { ++calls; });
  button->OnPress({});
  Wait(0.3f);
  EXPECT_EQ(calls, 0);
  Wait(1.3f);
  int slow = calls;
  EXPECT_GT(slow, 3);
  Wait(1.6f);
  // The second 1.6 s must bring more than three times the calls of the first: after 4 calls, at
  // least 13 more.
  EXPECT_GT(calls - slow, 3 * slow);
  button->OnRelease({});
  int held = calls;
  Wait(1);
  EXPECT_EQ(calls, held);
}

TEST_F(WidgetsTest, APauseAfterAClickIsNotGrey) {
  Node* node = Build(R"({"Button": {}, "ButtonEx": {}})");
  auto* button = node->Get<Button>();
  int clicks = 0;
  button->clicked.Add([&] { ++clicks; });
  button->Click();
  // Comes within the pause after the first click and is dropped. The click after more than 0.6 s
  // counts again, which makes two.
  button->Click();
  World::Frame(0.02);
  EXPECT_FALSE(node->Get<Tint>() && node->Get<Tint>()->Grey());
  Wait(0.6f);
  button->Click();
  EXPECT_EQ(clicks, 2);
}

TEST_F(WidgetsTest, ADragMovesBackByItself) {
  auto* surface = Build(R"({"OverrideScrollRect": {}})")->Get<OverrideScrollRect>();
  float moved = 0;
  int ends = 0;
  surface->onDragHandle.Add([&](Vec2 step) { moved += step.x; });
  surface->onEndDragHandle.Add([&](Vec2) { ++ends; });
  // Plays a drag without any touch: the steps must add up to exactly -110, and the end is reported
  // once. While the surface is disabled no further end is told.
  surface->SetSpringback(false, 1);
  Wait(1);
  EXPECT_EQ(std::pair(moved, ends), std::pair(-110.0f, 1));
  surface->SetEnabled(false);
  surface->SetSpringback(true, 1);
  Wait(1);
  EXPECT_EQ(ends, 1);
}

TEST_F(WidgetsTest, AGridDrawsEachItemOnce) {
  Node* node = Build(R"({"size": [330, 250], "ListView": {"content": "rows"}, "children": [
    {"name": "rows", "anchor": "fillTop", "pivot": [0.5, 1], "children": [{"name": "cell", "size": [100, 100], "Text": {}}]}]})");
  // Three columns with gaps of 10. Seven items make three rows, 3 * 100 + 2 * 10 = 320 high. The
  // third row begins at 220, inside the view of 250, so all seven are drawn.
  SimpleScroller<Text> items(node->Get<ListView>(), 3, 10);
  std::vector<int> drawn;
  items.setItemRenderer([&](int index, Text* cell) {
    cell->text = ToText(index);
    drawn.push_back(index);
  });
  items.setCount(7);
  World::Frame(0.02);
  EXPECT_THAT(drawn, ElementsAre(0, 1, 2, 3, 4, 5, 6));
  EXPECT_EQ(node->Find("rows")->GetBox()->Size().y, 320);
  EXPECT_EQ(items.ItemAt(4)->text, "4");
  EXPECT_EQ(items.ItemAt(7), nullptr);
  // Item 6 is in the last row, so the list goes to its end, which is position 0 for a vertical
  // list.
  items.setItemByIndex(6);
  EXPECT_NEAR(node->Get<ListView>()->Position().y, 0, 1e-3);
}

TEST_F(WidgetsTest, AListTellsWhatIsMadeAndWhatItDestroys) {
  Node* node = Build(R"({"name": "list", "size": [320, 320], "ListView": {"content": "rows"}, "children": [
    {"name": "rows", "size": [320, 320], "children": [{"name": "cell", "size": [100, 100], "Text": {}}]}]})");
  SimpleScroller<Text> items(node->Get<ListView>(), 3, 10);
  int made = 0, destroyed = 0;
  items.setItemLifeCycle([&](Text*) { ++made; }, [&](Text*) { ++destroyed; });
  items.setCount(6);
  World::Frame(0.02);
  EXPECT_EQ(made, 6);
  // Only cells that are not in use are destroyed. After setCount(3) three of the six are spare,
  // and the next clear destroys just those.
  items.clear();
  EXPECT_EQ(destroyed, 0) << "all are in view";
  items.setCount(0);
  items.setCount(6);
  EXPECT_EQ(made, 6) << "they are used again";
  items.setCount(3);
  items.clear();
  EXPECT_EQ(destroyed, 3);
}

TEST_F(WidgetsTest, TabsMayBeginUnchosen) {
  Node* node =
      Build(R"({"ToggleGroupMarget": {"NotNeedEnable": true}, "children": [{"name": "a", "Toggle": {}}]})");
  EXPECT_FALSE(node->Find("a")->Get<Toggle>()->IsOn());
  // Even a direct call of onEnable must not choose the first tab when NotNeedEnable is set.
  node->Get<ToggleGroupMarget>()->onEnable();
  EXPECT_FALSE(node->Find("a")->Get<Toggle>()->IsOn());
}

TEST_F(WidgetsTest, TheEndOfAClipIsToldOnce) {
  // The call sits at 0.2 s, the very end of a clip of that length, where it could easily be missed
  // or come again while the animator rests there.
  Node* node =
      Build(R"({"Animator": {"data": {"clips": {"go": {"length": 0.2, "calls": [[0.2, "OnAnimation_Stop"]]}},
    "steps": [{"to": "go", "when": "start"}]}}, "UIAnimatorManger": {}})");
  int ended = 0;
  auto start = [&] {
    // OnComplete is assigned and not added to, so a second start replaces the callback. Were the
    // first one still called, the count would end at 3.
    UIAnimatorManger::inst()->SetAnimatorValue(node->Get<Animator>(), "start")->OnComplete = [&] { ++ended; };
  };
  start();
  Wait(0.1f);
  EXPECT_EQ(ended, 0);
  Wait(0.5f);
  EXPECT_EQ(ended, 1);
  start();
  Wait(0.5f);
  EXPECT_EQ(ended, 2) << "the same record";
}

TEST_F(WidgetsTest, LettersComeOutOfOthers) {
  Node* node = Build(R"({"size": [900, 100], "Text": {}})");
  Text* text = node->Get<Text>();
  DoTweenUtil::DOText(text, "<b>ab cd</b>", 1, true, DoTweenUtil::ScrambleMode::Custom, "x");
  EXPECT_EQ(text->text, "<b>xx xx</b>");
  Wait(0.5f);
  // Only letters are hidden, while tags and spaces stay. Whether two or three of the five
  // characters are out at half time, the text begins with "ab x".
  EXPECT_TRUE(text->text.starts_with("<b>ab x")) << text->text;
  Wait(0.7f);
  EXPECT_EQ(text->text, "<b>ab cd</b>");
}

TEST_F(WidgetsTest, ALongPressIsNoClick) {
  Node* node = Build(R"({"name": "thing"})");
  auto* listener = EventTriggerListener::Get(node);
  EXPECT_EQ(EventTriggerListener::Get(node), listener);
  int clicks = 0;
  listener->onClick.Add([&](Node* clicked) { clicks += clicked == node; });
  // The limit lies between the two times: the press of 0.4 s counts as a click, the one of 0.6 s
  // does not, although OnClick is called for both.
  for (float seconds : {0.4f, 0.6f}) {
    listener->OnPress({});
    Wait(seconds);
    listener->OnClick({});
  }
  EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetsTest, OneListenerIsSelectedUntilAPressElsewhere) {
  std::string heard;
  auto add = [&](const char* name) {
    auto* listener = EventTriggerListener::Get(Node::Create(name));
    listener->onSelect.Add([&](Node* node) { heard += node->Name(); });
    listener->onUpdateSelect.Add([&](Node*) { heard += "."; });
    return listener;
  };
  auto *a = add("a"), *b = add("b");
  // A whole press with its touch takes two frames, and each frame gives the selected listener one
  // dot. The last Step clears the ended touch before the next press begins.
  auto press = [](EventTriggerListener* pressed) {
    Touches::Report(0, TouchPhase::kBegan, {});
    Touches::Step();
    if (pressed) pressed->OnPress({});
    World::Frame(0.02);
    Touches::Report(0, TouchPhase::kEnded, {});
    Touches::Step();
    World::Frame(0.02);
    Touches::Step();
  };
  for (EventTriggerListener* next : {a, a, b}) press(next);
  press(nullptr);
  // The second press on a selects nothing new and adds only its two dots. The press on nothing
  // ends the selection of b before a frame can add another.
  EXPECT_EQ(heard, "a....b..");
}

TEST_F(WidgetsTest, APressRunsItsActionOnce) {
  Node* node = Build(R"({"scale": [-1, 1, 1]})");
  int calls = 0;
  DoTweenUtil::ClickTween(node, [&] { ++calls; });
  // Leaves the first tween halfway, with the scale changed. The second must still return to the
  // true scale, and the mirrored x must keep its sign.
  World::Frame(0.02);
  DoTweenUtil::ClickTween(node, [&] { ++calls; });
  EXPECT_EQ(calls, 1) << "the second press ends the first one at once";
  Wait(0.2f);
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(node->Scale(), (Vec3{-1, 1, 1}));
}

}  // namespace
}  // namespace game
