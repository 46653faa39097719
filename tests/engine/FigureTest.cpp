/*
 * Checks how a jointed figure is posed, played and drawn by reading the quads it records, without
 * a screen. The fixture parses a small figure, gives its slots one upright sprite and puts it on a
 * node. Tests then play motions or change slots, and compare the middle of a quad's lower and
 * upper edges with places worked out by hand. Tracks move on by World::Frame or by setting their
 * time directly.
 */
#include <gtest/gtest.h>

#include "engine/animation/DataFile.h"
#include "engine/animation/Figure.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// A stick man: a body 10 high with an arm that hangs from its top; the drawing has 10 units to one of the
// world.
const char* const kStick = R"({
  "pixelsPerUnit": 10,
  "bones": [["body", "", [0, 0]], ["arm", "body", [0, 10]]],
  "slots": [{"name": "back", "bone": "body"}, {"name": "body", "bone": "body", "color": "#ff0000"},
            {"name": "arm", "bone": "arm"}, {"name": "lid", "bone": "arm", "hidden": true}],
  "motions": {
    "wave": {"length": 2, "bones": {"arm": {"turn": [[0, 0], [1, 90], [2, 0]]}}, "events": [[0.5, "up"], [1.5, "down"]]},
    "lift": {"length": 1, "bones": {"arm": {"turn": [[0, 90]]}}},
    "blink": {"length": 1, "slots": {"lid": {"alpha": [[0, 1]]}, "body": {"alpha": [[0, 0.5]]}}},
    "hide": {"length": 1, "order": [[0, "arm", "back"], [0.5, "arm", ""]]}}
})";

class FigureTest : public testing::Test {
 protected:
  // The "back" slot gets no sprite and "lid" is hidden, so at rest there are two quads, the body
  // and then the arm. A mix of 0 lets a motion take hold at once, without blending from the pose
  // before.
  FigureTest() {
    auto texture = std::make_shared<Texture>(4, 4);
    square = std::make_shared<Sprite>(Sprite{"square", texture});
    // The cast is sound because the sprite was created as a non-const object and is const only
    // through this pointer.
    const_cast<Sprite&>(*square).size = {2, 10};
    const_cast<Sprite&>(*square).pivot = {0.5f, 0};
    FigureFile file;
    EXPECT_TRUE(ReadData(kStick, "stick.json", kType<FigureFile>, &file));
    for (auto& slot : file.slots)
      if (slot.name != "back") slot.sprite = square;
    figure->mix = 0;
    figure->SetData(FigureData::Make(file, "stick"));
  }
  void TearDown() override { World::Clear(); }

  // Of each picture drawn: its lower middle, its upper middle and its colour.
  struct Stroke {
    Vec2 from, to;
    uint32_t color;
  };
  std::vector<Stroke> Drawn() {
    DrawList list;
    figure->Record({list, {}, ~0});
    std::vector<Stroke> strokes;
    // Each picture takes four vertices, the lower two first.
    auto v = list.Vertices();
    for (size_t i = 0; i + 3 < v.size(); i += 4)
      strokes.push_back({{(v[i].x + v[i + 1].x) / 2, (v[i].y + v[i + 1].y) / 2},
                         {(v[i + 2].x + v[i + 3].x) / 2, (v[i + 2].y + v[i + 3].y) / 2},
                         v[i].color});
    return strokes;
  }
  // Holds only while the body and the arm are the first two quads; with the arm drawn first, index
  // 1 is another part.
  Vec2 HandAt() { return Drawn()[1].to; }

  Node* node = Node::Create("figure");
  Figure* figure = node->Add<Figure>();
  std::shared_ptr<const Sprite> square;
};

void ExpectNear(Vec2 is, Vec2 wanted, const char* what) {
  EXPECT_NEAR(is.x, wanted.x, 1e-3) << what;
  EXPECT_NEAR(is.y, wanted.y, 1e-3) << what;
}

// The body is 1 high in the world, so at scale 2 its top lies at 1 + 2 = 3 and the arm's end at 5.
// After MakeBox the same height counts as 100, which gives 1 + 2 x 100 = 201.
TEST_F(FigureTest, StandsInItsPlaceAndSize) {
  node->SetPosition({5, 1});
  node->SetScale(2);
  ExpectNear(Drawn()[0].to, {5, 3}, "in the world");
  ExpectNear(HandAt(), {5, 5}, "on the shoulder");
  node->MakeBox();
  ExpectNear(Drawn()[0].to, {5, 201}, "in a window");
}

TEST_F(FigureTest, MovesSmoothlyAndMirrored) {
  auto track = figure->Play("wave");
  // The turn runs evenly between its keys and counter-clockwise. At 0.5 it is 45 degrees, so the
  // hand is at (-sin 45, 1 + cos 45) = (-0.7071, 1.7071). Time 3 wraps to 1 in a motion of length
  // 2, and mirroring changes the sign of x.
  struct Case {
    float time;
    bool mirrored;
    Vec2 hand;
  } cases[] = {{0, false, {0, 2}}, {1, false, {-1, 1}}, {0.5f, false, {-0.7071f, 1.7071f}},
               {1, true, {1, 1}},  {3, false, {-1, 1}}, {2, false, {0, 2}}};
  for (auto& c : cases) {
    track->time = c.time;
    figure->mirrored = c.mirrored;
    ExpectNear(HandAt(), c.hand, ToText(c.time).c_str());
  }
}

TEST_F(FigureTest, CountsRoundsAndTellsEvents) {
  std::string calls;
  figure->event.Add([&](const std::string& name) { calls += name[0]; });
  auto once = figure->Play("wave", false);
  once->completed.Add([&] { calls += '!'; });
  // The small excess makes each frame pass its event instead of landing on it by rounding. Six
  // frames reach 3.0006, past both events and the end at 2, which is reported once.
  for (int i = 0; i < 6; ++i) World::Frame(0.5001);
  EXPECT_EQ(calls, "ud!");
  EXPECT_TRUE(once->IsOver());
  calls.clear();
  auto round = figure->Play("wave");
  round->speed = 2;
  round->completed.Add([&] { calls += '!'; });
  // At double speed nine frames cover 4.5018: two whole rounds of up, down and end, then the "up"
  // at 4.5.
  for (int i = 0; i < 9; ++i) World::Frame(0.2501);
  EXPECT_EQ(calls, "ud!ud!u");
  EXPECT_EQ(figure->Play("none"), nullptr);
  EXPECT_EQ(figure->Length("none"), 0);
  EXPECT_EQ(figure->Length("wave"), 2);
}

TEST_F(FigureTest, GoesOverFromOneMovementToTheNext) {
  figure->Play("lift");
  ExpectNear(HandAt(), {-1, 1}, "lifted");
  // "blink" does not move the arm, so the arm returns to its resting turn of 0 over 0.2 seconds.
  // After 0.1 it stands at 45 of the 90 degrees.
  figure->mix = 0.2f;
  figure->Play("blink");
  ExpectNear(HandAt(), {-1, 1}, "at first");
  World::Frame(0.1);
  ExpectNear(Drawn()[1].to, {-0.7071f, 1.7071f}, "half way");
}

TEST_F(FigureTest, ChangesItsSlots) {
  // Packed colours hold red in the lowest byte and alpha in the highest. Further down, green at
  // half alpha thus becomes 0x8000FF00, with 127.5 rounded up to 0x80.
  EXPECT_EQ(Drawn()[0].color, 0xFF0000FFu);
  figure->FindSlot("body")->color = {0, 1, 0, 1};
  figure->color.a = 0.5f;
  EXPECT_EQ(Drawn()[0].color, 0x8000FF00u);
  // What was held goes into another slot.
  figure->FindSlot("back")->sprite = std::exchange(figure->FindSlot("arm")->sprite, nullptr);
  figure->BoneOf("back")->turn = 90;
  ExpectNear(Drawn()[0].to, {-1, 0}, "in the other slot");
  EXPECT_EQ(figure->FindSlot("none"), nullptr);
  // Undoes the moved sprite as well as the turned bone: the hand could not be found otherwise.
  figure->Reset();
  ExpectNear(HandAt(), {0, 2}, "as drawn");
}

TEST_F(FigureTest, MovementsShowHideAndReorder) {
  EXPECT_EQ(Drawn().size(), 2u);
  // Track 1 runs beside track 0, so the lid stays visible and the body half transparent while
  // "hide" plays. The lid's alpha key is enough to show a slot that the data hides.
  figure->Play("blink", true, 1);
  EXPECT_EQ(Drawn().size(), 3u);
  EXPECT_EQ(Drawn()[0].color >> 24, 0x80u);
  auto track = figure->Play("hide");
  ExpectNear(Drawn()[0].from, {0, 1}, "the arm comes first");
  // From 0.5 on, the empty name in the order key puts the arm back in its own place, behind the
  // body in the list.
  track->time = 0.5f;
  ExpectNear(Drawn()[1].from, {0, 1}, "the arm is back");
}

TEST_F(FigureTest, CopiesGoOnTheirOwn) {
  figure->Play("wave");
  // The copy is made while the wave stands at 0 and carries a playing track of its own, which the
  // change to the original must not reach.
  auto* copy = node->Copy()->Get<Figure>();
  figure->Track()->time = 1;
  EXPECT_EQ(copy->Track()->time, 0);
}

}  // namespace
}  // namespace engine
