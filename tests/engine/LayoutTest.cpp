/*
 * Builds node trees from JSON layouts and checks their components, their error messages and the
 * places of their boxes. The fixture supplies one reusable layout, test/frame, through a layout
 * source; the other layouts stand in the tests as text. Groups and fitters do their work either in
 * RebuildLayout, at once, or in World::Frame, so a test has to call one of them before it looks at
 * a box.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Layout.h"
#include "tests/engine/SceneFixture.h"

namespace fixture {
namespace {

using namespace engine;

class LayoutTest : public testing::Test {
 protected:
  // "slot" names the child that receives the children of whoever uses this layout. The edges leave
  // 200 - 10 - 30 = 160 by 100 - 20 - 40 = 40 for it.
  static constexpr const char* kFrame = R"({
    "size": [200, 100], "slot": "inside", "Image": {"color": "#ff0000"}, "children": [
      {"name": "title", "Text": {"text": "none"}},
      {"name": "inside", "anchor": "fill", "edges": [10, 20, 30, 40]}]})";

  LayoutTest() {
    // The fixture is built anew for each test, while the source stays registered, so the static
    // keeps it from being added again.
    static bool once = (AddLayoutSource([](const std::string& address) -> std::optional<std::string> {
                          return address == "test/frame" ? std::optional<std::string>(kFrame) : std::nullopt;
                        }),
                        true);
    (void)once;
  }
  ~LayoutTest() override { World::Clear(); }
};

// The user's settings are laid over those of the frame: the image keeps its red and gains flipX,
// "in" reaches the title inside, and the new cells end up within the slot.
TEST_F(LayoutTest, UsesAnotherAndChangesIt) {
  Node* sign =
      BuildLayoutText(R"({"name": "sign", "use": "test/frame", "SignComp": {}, "Image": {"flipX": true},
      "in": {"title": {"Text": {"text": "Shop"}}},
      "children": [{"name": "cells", "anchor": "fill", "children": [{"Image": {}}, {"Image": {}}]}]})",
                      "sign");
  auto* comp = sign->Get<SignComp>();
  ASSERT_TRUE(comp && comp->title);
  EXPECT_EQ(comp->title->text, "Shop");
  EXPECT_EQ(comp->cells.size(), 2u);
  EXPECT_EQ(sign->Get<Image>()->color, (Color{1, 0, 0, 1}));
  EXPECT_TRUE(sign->Get<Image>()->flipX);
  EXPECT_EQ(sign->Find("inside/cells")->GetBox()->Size(), (Vec2{160, 40}));
}

// The inner title comes first in the tree, so a plain search by name would give it to the outer
// component. A nested holder keeps its widgets for itself.
TEST_F(LayoutTest, AHolderDoesNotTakeTheWidgetsOfItsParts) {
  Node* sign = BuildLayoutText(R"({"SignComp": {}, "children": [
      {"name": "part", "SignComp": {}, "children": [{"name": "title", "Text": {"text": "part"}}]},
      {"name": "title", "Text": {"text": "whole"}}]})",
                               "sign");
  EXPECT_EQ(sign->Get<SignComp>()->title->text, "whole");
  EXPECT_EQ(sign->Find("part")->Get<SignComp>()->title->text, "part");
}

TEST_F(LayoutTest, TellsWhatDoesNotFitAndBuildsTheRest) {
  std::vector<std::string> errors;
  int listener = AddLogListener([&](const LogEntry& entry) { errors.push_back(entry.text); });
  // Each part is put into a box beside a sound sibling. It must bring exactly one message, and the
  // sibling must be built all the same. Vec2 is a type but not a component, so it is refused like
  // a misspelt name.
  const struct {
    const char* part;
    const char* message;
  } cases[] = {
      {R"("Txet": {})", "there is no component Txet"},
      {R"("Vec2": {})", "there is no component Vec2"},
      {R"("Text": 5)", "Text is no object"},
      {R"("Text": {"colour": "red"})", "Text.colour is unknown"},
      {R"("Text": {"size": "big"})", "Text.size wants a number, has \"big\""},
      {R"("anchor": "nowhere")", "anchor \"nowhere\" is unknown"},
      {R"("active": "yes")", "active wants true or false"},
      {R"("name": 7)", "name wants a text, has 7"},
      {R"("in": {"lid": {}})", "has no lid"},
      {R"("children": [3])", "is no object"},
      {R"("Image": {"sprite": "ui/nowhere"})", "Image.sprite wants the name of something that exists"},
      {R"("use": "test/nothing")", "there is no layout test/nothing"},
  };
  for (const auto& [part, message] : cases) {
    errors.clear();
    std::string text = Concat(R"({"children": [{"name": "box", )", part, R"(}, {"name": "after"}]})");
    Node* built = BuildLayoutText(text, "odd");
    EXPECT_TRUE(built->Find("after")) << part;
    ASSERT_EQ(errors.size(), 1u) << part;
    EXPECT_THAT(errors[0], testing::HasSubstr(message));
    EXPECT_THAT(errors[0], testing::AnyOf(testing::StartsWith("layout odd: "),
                                          testing::StartsWith("there is no layout")));
  }
  errors.clear();
  EXPECT_EQ(BuildLayoutText("{\n\"size\": [1,\n}", "odd"), nullptr);
  EXPECT_EQ(BuildLayoutText("{\"size\": [1e999, 2]}", "odd"), nullptr);
  RemoveLogListener(listener);
  ASSERT_EQ(errors.size(), 2u);
  EXPECT_THAT(errors[0], testing::StartsWith("odd:3: does not parse"));
  EXPECT_THAT(errors[1], testing::StartsWith("odd: a number is too large"));
}

// Children of 40 x 20, the last one wants 60 x 30 at least, in an area of 300 x 100.
TEST_F(LayoutTest, GroupsArrangeTheirChildren) {
  // Rectangles count from the lower left. In the first row the second child starts at 5 + 40 + 10
  // = 55; reversed and to the right, the first child is the outer one at 300 - 40 = 260. With
  // sizesWidth the children start from their minimum widths, 0 and 60, and share the remaining 240
  // equally, which makes 120 and 180.
  const struct {
    const char* group;
    std::vector<Rect> places;
  } cases[] = {
      {R"("Row": {"left": 5, "spacing": [10, 0], "align": "lowerLeft"})", {{5, 0, 40, 20}, {55, 0, 40, 20}}},
      {R"("Row": {"align": "right", "reversed": true})", {{260, 40, 40, 20}, {220, 40, 40, 20}}},
      {R"("Row": {"sizesWidth": true, "stretchesWidth": true, "align": "upper"})",
       {{0, 80, 120, 20}, {120, 80, 180, 20}}},
      {R"("Column": {"top": 10, "spacing": [0, 5], "align": "upper"})",
       {{130, 70, 40, 20}, {130, 45, 40, 20}}},
      {R"("Column": {"sizesHeight": true})", {{0, 100, 40, 0}, {0, 70, 40, 30}}},
      {R"("Grid": {"cell": [200, 30], "spacing": [0, 10]})", {{0, 70, 200, 30}, {0, 30, 200, 30}}},
      {R"("Grid": {"cell": [50, 30], "columnsFirst": true, "count": 1, "align": "lowerRight"})",
       {{200, 0, 50, 30}, {250, 0, 50, 30}}},
  };
  // In the first column y is 100 - 10 - 20 = 70, then 70 - 5 - 20 = 45. With sizesHeight the
  // heights become the minimum ones, 0 and 30. Only one cell of 200 fits into 300, so the first
  // grid goes down a row: 70, then 70 - 10 - 30 = 30. The third child is inactive and must not
  // take up a place.
  for (const auto& [group, places] : cases) {
    Node* area = BuildLayoutText(Concat(R"({"size": [300, 100], "pivot": [0, 0], )", group, R"(, "children": [
        {"size": [40, 20]}, {"size": [40, 20], "LayoutElement": {"minimum": [60, 30]}}, {"active": false}]})"),
                                 "area");
    RebuildLayout(area);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(AreaIn(area, area->Child(i)), places[i]) << group << " child " << i;
  }
}

// The height becomes 20 + 10 + 30 = 60. A hidden child takes its spacing with it, which leaves 20,
// and the width, along which nothing is stacked, stays at 300.
TEST_F(LayoutTest, ANodeFollowsTheSizeOfItsContent) {
  Node* list = BuildLayoutText(R"({"size": [300, 100], "Column": {"spacing": [0, 10]}, "SizeFitter": {},
      "children": [{"size": [40, 20]}, {"size": [40, 30]}]})",
                               "list");
  World::Frame(0.02);
  EXPECT_EQ(list->GetBox()->Size(), (Vec2{300, 60}));
  list->Child(1)->SetActive(false);
  World::Frame(0.02);
  EXPECT_EQ(list->GetBox()->Size(), (Vec2{300, 20}));
}

TEST_F(LayoutTest, WhatStandsBelowAGrowingListMovesAtOnce) {
  Node* page =
      BuildLayoutText(R"({"size": [300, 200], "pivot": [0, 0], "Column": {"align": "upperLeft"}, "children": [
      {"size": [300, 80], "Column": {}, "SizeFitter": {}, "children": [{"size": [40, 20]}, {"size": [40, 30]}]},
      {"size": [300, 10]}]})",
                      "page");
  // One frame has to settle both levels, the inner list's height and then the outer column. With
  // both children shown, the list is 50 high and the node below stands at 200 - 50 - 10 = 140;
  // with one, at 200 - 20 - 10 = 170. The written height of 80 plays no part.
  for (bool isLong : {true, false, true}) {
    page->Child(0)->Child(1)->SetActive(isLong);
    World::Frame(0.02);
    EXPECT_EQ(AreaIn(page, page->Child(1)).y, isLong ? 140 : 170);
  }
}

}  // namespace
}  // namespace fixture
