/*
 * Runs the animator on a small node tree, with clips, states and steps read from JSON, and checks
 * what the nodes look like after a given number of frames. Clip values are laid over those of the
 * layout, which come back when a clip lets go. The tests cover starting, fading, changing state by
 * parameters, calls made from a clip, and copied nodes. ClipPlayer, which plays a single clip both
 * ways, is tested beside it.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/DataFile.h"
#include "engine/render/Scope.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// A key is a time in seconds, a value and how it is reached. A step without "from" can be taken
// from other states, and the words in "when" must hold together: "end level>2" needs the finished
// clip and the parameter. "shake" is missing among the states and plays the clip of that name.
const char* const kWindow = R"({
  "clips": {
    "window_show": {"length": 0.4, "nodes": {
      "panel": {"scale": [[0, 0.5, "linear"], [0.4, 1, "linear"]], "y": [[0, -100], [0.4, 0, "linear"]],
                "alpha": [[0, 0], [0.2, 1, "linear"]]},
      "mark": {"active": [[0, false], [0.2, true]]}},
      "calls": [[0.3, "Play"]]},
    "window_hide": {"length": 0.2, "nodes": {"panel": {"scale": [[0, 1], [0.2, 0, "linear"]]}}},
    "shake": {"length": 0.2, "loop": true, "nodes": {
      "panel": {"turn": [[0, 0, "linear"], [0.1, 10, "linear"], [0.2, 0, "linear"]]}}}
  },
  "states": {"null": {}, "show": {"clip": "window_show"}, "hide": {"clip": "window_hide"}, "idle": {}},
  "steps": [{"from": "show", "to": "shake", "when": "end level>2"},
            {"to": "hide", "when": "!open closing"},
            {"to": "shake", "when": "doudong"}]
})";

class AnimatorTest : public testing::Test {
 protected:
  // The layout's values are deliberately not neutral. Scale 2 and alpha 0.8 are multiplied by the
  // clip's, and y 50 is added to it, so a clip that overwrote them would be noticed.
  AnimatorTest() {
    panel->SetScale(2);
    panel->GetBox()->SetPosition({0, 50});
    panel->Add<CanvasGroup>()->SetAlpha(0.8f);
    Node::CreateBox("mark", root);
    auto data = std::make_shared<AnimatorData>();
    EXPECT_TRUE(ReadData(kWindow, "window.json", kType<AnimatorData>, data.get()));
    animator = root->Add<Animator>();
    animator->data = data;
  }
  // The flag is static and would go on into the next test.
  void TearDown() override {
    Animator::instant = false;
    World::Clear();
  }
  // A frame is 0.1 seconds, so "show" with its 0.4 takes four.
  static void Run(int frames) {
    for (int i = 0; i < frames; ++i) World::Frame(0.1);
  }
  float Scale() const { return panel->Scale().x; }

  Node* root = Node::CreateBox("root");
  Node* panel = Node::CreateBox("panel", root);
  Animator* animator = nullptr;
};

TEST_F(AnimatorTest, MovesTheLayoutAndGivesItBack) {
  animator->Play("show");
  // The first keys apply at once, before a frame has passed: 0.5 times 2 is 1, and -100 added to
  // 50 is -50.
  EXPECT_EQ(Scale(), 1);
  EXPECT_EQ(panel->GetBox()->Position().y, -50);
  EXPECT_FALSE(root->Find("mark")->ActiveSelf());
  EXPECT_EQ(animator->StateLength(), 0.4f);
  Run(1);
  EXPECT_FALSE(root->Find("mark")->ActiveSelf());
  Run(1);
  // Halfway, at 0.2 of 0.4 seconds, the clip's scale is 0.75, and times 2 that is 1.5. StateTime
  // is such a share of the clip, while StateLength is in seconds.
  EXPECT_NEAR(Scale(), 1.5f, 1e-4);
  EXPECT_NEAR(panel->Get<CanvasGroup>()->Alpha(), 0.8f, 1e-4);
  EXPECT_TRUE(root->Find("mark")->ActiveSelf());
  EXPECT_NEAR(animator->StateTime(), 0.5f, 1e-4);
  // A state without a clip gives the nodes their layout values back.
  animator->Play("null");
  EXPECT_EQ(Scale(), 2);
  EXPECT_EQ(panel->GetBox()->Position().y, 50);
}

TEST_F(AnimatorTest, LetsGoOfWhatItMovedAtTheEnd) {
  animator->Play("show");
  Run(5);
  EXPECT_EQ(Scale(), 2);
  // The clip is over, so a scale set by somebody else must stay and not be overwritten in the next
  // frame.
  panel->SetScale(3);
  Run(1);
  EXPECT_EQ(Scale(), 3);
}

TEST_F(AnimatorTest, RestartsOnlyWhenTold) {
  struct Case {
    const char* what;
    std::function<void(Animator&)> act;
    float scale;
  } cases[] = {
      {"play goes on", [](Animator& a) { a.Play("show"); }, 1.5f},
      {"play from a share", [](Animator& a) { a.Play("show", 0.25f); }, 1.25f},
      {"fade, advance, play", [](Animator& a) { a.CrossFade("show", 0), a.Advance(0), a.Play("show"); }, 1},
      {"an unknown state", [](Animator& a) { a.Play("none"); }, 1.5f},
      {"time by hand", [](Animator& a) { a.Advance(0.1f); }, 1.75f},
  };
  for (auto& c : cases) {
    animator->Play("show", 0.5f);
    c.act(*animator);
    EXPECT_NEAR(Scale(), c.scale, 1e-3) << c.what;
  }
  animator->speed = 0;
  Run(3);
  EXPECT_NEAR(Scale(), 1.75f, 1e-3);
}

TEST_F(AnimatorTest, FadesFromWhatIsSeen) {
  animator->Play("show", 0.5f);
  // The fade starts from the scale on show, 1.5, so nothing jumps. "hide" already runs during the
  // fade, which takes as long as the clip.
  animator->CrossFade("hide", 0.2f);
  EXPECT_NEAR(Scale(), 1.5f, 1e-3);
  Run(1);
  EXPECT_NEAR(Scale(), 1.25f, 1e-3);  // half of 1.5, half of 1
  Run(1);
  EXPECT_NEAR(Scale(), 0, 1e-3);
}

TEST_F(AnimatorTest, ChangesStateByItsParameters) {
  animator->Play("show");
  // The end alone is not enough to leave "show", as level is still unset.
  Run(5);
  EXPECT_EQ(animator->State(), "show");
  animator->Set("level", 3);
  Run(1);
  EXPECT_EQ(animator->State(), "shake");
  animator->Play("idle");
  animator->SetTrigger("doudong");
  // The first frame takes the step and the second moves the clip to 0.1, where the turn is 10.
  Run(2);
  EXPECT_EQ(animator->State(), "shake");
  EXPECT_NEAR(panel->Angles().z, 10, 1e-3);
  Run(2);
  // The clip has run 0.3 of its 0.2 seconds, so the share counts on past 1 in a loop. A trigger
  // still set would have started it again.
  EXPECT_NEAR(animator->StateTime(), 1.5f, 1e-3) << "the trigger is used up";
  animator->Set("open", 1);
  // Here closing holds but open forbids the step. Both parts are met only after open goes back to
  // 0.
  animator->Set("closing", 1);
  Run(1);
  EXPECT_EQ(animator->State(), "shake");
  animator->Set("open", 0);
  Run(1);
  EXPECT_EQ(animator->State(), "hide");
}

// The clip's call "Play" at 0.3 reaches the ClipPlayer on the animator's node by the name of its
// operation. Two frames are too early for it; after six the player has been started and has
// finished its 0.1 seconds.
TEST_F(AnimatorTest, CallsOperationsByName) {
  auto* player = root->Add<ClipPlayer>();
  player->clip.length = 0.1f;
  int played = 0;
  player->completed.Add([&] { ++played; });
  animator->Play("show");
  Run(2);
  EXPECT_EQ(played, 0);
  Run(4);
  EXPECT_EQ(played, 1);
}

TEST_F(AnimatorTest, ClipsInWindowsAreOverAtOnceWithoutAnimations) {
  Animator::instant = true;
  // Without a Canvas on the node the clip starts as usual, at 0.5 times 2. Once it has one, "hide"
  // stands at its end immediately.
  animator->Play("show");
  EXPECT_EQ(Scale(), 1);
  root->Add<Canvas>();
  animator->Play("hide");
  EXPECT_EQ(Scale(), 0);
}

TEST_F(AnimatorTest, LacksNothingWhenDataLacks) {
  EXPECT_EQ(animator->ClipLength("window_show"), 0.4f);
  EXPECT_EQ(animator->ClipLength("none"), 0);
  // Without data, playing, fading and running frames must pass quietly, and no state is taken on.
  animator->data = nullptr;
  animator->Play("show");
  animator->CrossFade("null", 0);
  Run(1);
  EXPECT_EQ(animator->ClipLength("window_show"), 0);
  EXPECT_EQ(animator->State(), "");
}

TEST_F(AnimatorTest, MovesTheCopyOfANodeThatWasAnimated) {
  animator->Play("show");
  Run(5);
  // The copy has to find its own panel and its own layout values. Half of "hide" on scale 2 is 1
  // there, while the first panel stays at 2.
  Node* copy = root->Copy();
  copy->Get<Animator>()->Play("hide", 0.5f);
  EXPECT_EQ(copy->Find("panel")->Scale().x, 1);
  EXPECT_EQ(Scale(), 2);
}

TEST_F(AnimatorTest, ClipPlayerGoesForwardAndBackward) {
  auto* player = root->Add<ClipPlayer>();
  player->clip.length = 0.2f;
  player->clip.nodes["panel"].x = {{0, 0}, {0.2f, 100, Ease::kLinear}};
  std::string calls;
  player->completed.Add([&] { calls += 'c'; });
  player->rewound.Add([&] { calls += 'r'; });
  player->Play();
  Run(1);
  EXPECT_NEAR(panel->GetBox()->Position().x, 50, 1e-3);
  // Turning round at 0.1 seconds keeps the first run from completing. Only reaching the start
  // calls rewound, and the later full run calls completed, hence "rc".
  player->PlayBackward();
  Run(2);
  EXPECT_NEAR(panel->GetBox()->Position().x, 0, 1e-3);
  player->Play();
  Run(3);
  EXPECT_EQ(calls, "rc");
}

}  // namespace
}  // namespace engine
