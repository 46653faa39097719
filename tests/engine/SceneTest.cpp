/*
 * Checks the scene tree and what hangs on it: hooks, destruction, copies, transforms, boxes,
 * routines, cameras, colliders and layers. The tests on hooks step the world with World::Frame and
 * compare the texts that Witness has logged; Calls hands over the list and leaves it empty, so
 * each check sees what is new since the last. World, clock and log are shared, so the fixture
 * empties the log before a test and resets the other two after it.
 */
#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/World.h"
#include "tests/engine/SceneFixture.h"

namespace fixture {
namespace {

using namespace engine;
using testing::ElementsAre;

class Scene : public testing::Test {
 protected:
  Scene() { Witness::calls.clear(); }
  ~Scene() override {
    World::Clear();
    Clock::Reset();
  }
  static std::vector<std::string> Calls() { return std::exchange(Witness::calls, {}); }
};

TEST_F(Scene, HooksRunInTheirOrder) {
  Node* parent = Node::Create("parent");
  Node* child = Node::Create("child", parent);
  parent->SetActive(false);
  child->Add<Witness>();
  // A component added below an inactive parent does not wake until that parent becomes active.
  EXPECT_THAT(Calls(), ElementsAre());
  parent->SetActive(true);
  EXPECT_THAT(Calls(), ElementsAre("awake child", "enable child"));
  World::Frame(0.1);
  World::Frame(0.1);
  // Start waits for the first frame and runs once, ahead of the first update.
  EXPECT_THAT(Calls(), ElementsAre("start child", "update child", "update child"));
  child->Get<Witness>()->SetEnabled(false);
  World::Frame(0.1);
  EXPECT_THAT(Calls(), ElementsAre("disable child"));
  parent->Destroy();
  // Destroy leaves the nodes in place until the next frame, so child can still be referred to
  // here.
  Ref<Node> gone = child;
  World::Frame(0.1);
  // No second disable is logged, as the component was already switched off.
  EXPECT_THAT(Calls(), ElementsAre("destroy child"));
  EXPECT_FALSE(gone);
}

TEST_F(Scene, TheFrameGoesOnAfterAnException) {
  Node::Create("bad")->Add<Witness>()->throws = true;
  Node::Create("good")->Add<Witness>();
  // Drops the awake and enable texts that adding the components has logged.
  Calls();
  World::Frame(0.1);
  EXPECT_THAT(Calls(), ElementsAre("start bad", "start good", "update bad", "update good"));
}

TEST_F(Scene, DestroyingInsideAHookIsSafe) {
  Node* node = Node::Create("a");
  // The node goes away in the middle of its own update: its last hooks run at once, and b still
  // gets its turn.
  node->Add<Witness>()->onUpdate = [&] { node->DestroyNow(); };
  Node::Create("b")->Add<Witness>();
  Calls();
  World::Frame(0.1);
  EXPECT_THAT(Calls(), ElementsAre("start a", "start b", "update a", "disable a", "destroy a", "update b"));
}

TEST_F(Scene, CopiesPointIntoThemselves) {
  Node* outside = Node::Create("outside");
  Node* from = Node::Create("row");
  Node* label = Node::Create("label", from);
  auto* witness = from->Add<Witness>();
  witness->friends = {label, outside, nullptr};
  witness->note = "template";
  from->SetScale(2);
  Node* copy = from->Copy();
  auto* copied = copy->Get<Witness>();
  ASSERT_TRUE(copied);
  EXPECT_EQ(copied->note, "template");
  // A reference to something inside the copied tree leads to its counterpart in the copy; one that
  // leads outside stays as it is.
  EXPECT_EQ(copied->friends[0], copy->Child(0));
  EXPECT_EQ(copied->friends[1], outside);
  EXPECT_EQ(copied->friends[2], nullptr);
  EXPECT_EQ(copy->Scale().x, 2);
}

TEST_F(Scene, ReparentingKeepsThePlaceInTheWorld) {
  Node* a = Node::Create("a");
  a->SetPosition({3, 4, 1});
  a->SetAngles({0, 0, 30});
  a->SetScale({2, -1, 1});
  Node* b = Node::Create("b");
  b->SetPosition({-1, 2, 0});
  b->SetAngles({0, 180, 0});
  b->SetScale(0.5f);
  Node* child = Node::Create("child", a);
  child->SetPosition({1, 2, 3});
  // A point off the child's origin also reveals errors in turning, scaling and mirroring, which
  // the position alone would hide.
  Vec3 corner = child->ToWorld().Point({1, 1, 0});
  child->SetParent(b);
  Vec3 now = child->ToWorld().Point({1, 1, 0});
  EXPECT_NEAR(now.x, corner.x, 1e-4);
  EXPECT_NEAR(now.y, corner.y, 1e-4);
  EXPECT_NEAR(now.z, corner.z, 1e-4);
  child->SetParent(nullptr, false);
  EXPECT_EQ(child->Parent(), nullptr);
}

TEST_F(Scene, FindsDirectChildrenFirst) {
  Node* root = Node::Create("root");
  Node* deep = Node::Create("x", Node::Create("a", root));
  Node* direct = Node::Create("x", root);
  direct->SetActive(false);
  // The direct child wins although it is inactive and a/x was made earlier. FindDeep follows the
  // order of the tree and meets a/x first.
  EXPECT_EQ(root->Find("x"), direct);
  EXPECT_EQ(root->Find("a/x"), deep);
  EXPECT_EQ(root->FindDeep("x"), deep);
  EXPECT_EQ(root->Find("a/y"), nullptr);
}

TEST_F(Scene, BoxesFollowTheirParents) {
  Node* window = Node::CreateBox("window");
  window->GetBox()->SetSize({400, 200});
  Node* bar = Node::CreateBox("bar", window);
  bar->GetBox()->Fill(10, 20, 30, 40);
  // The margins are low x, low y, high x, high y: 400 - 10 - 30 = 360 and 200 - 20 - 40 = 140. The
  // middle shifts by (10 - 30) / 2 and (20 - 40) / 2.
  EXPECT_EQ(bar->GetBox()->Size(), (Vec2{360, 140}));
  EXPECT_EQ(bar->Position(), (Vec3{-10, -10, 0}));
  window->GetBox()->SetSize({500, 300});
  EXPECT_EQ(bar->GetBox()->Size(), (Vec2{460, 240}));
  bar->GetBox()->SetPivot({0, 0});
  bar->GetBox()->SetPosition({0, 0});
  // The bar's low corner now sits on that of the window, at -500 / 2 and -300 / 2. Its middle is
  // therefore at -250 + 460 / 2 = -20 and -150 + 240 / 2 = -30, where the mark has to appear.
  EXPECT_EQ(bar->WorldPosition(), (Vec3{-250, -150, 0}));
  // A new one stands in the middle, wherever the parent's pivot is.
  EXPECT_EQ(Node::CreateBox("mark", bar)->WorldPosition(), (Vec3{-20, -30, 0}));
}

TEST_F(Scene, RoutinesWaitAndEndWithTheirOwner) {
  std::string steps;
  auto inner = [](std::string& steps) -> Routine {
    steps += 'i';
    co_await Seconds(0.5f);
    steps += 'j';
    throw std::runtime_error("expected by the test");
  };
  // Uses its capture after a wait. Captures live in the lambda object and not in the coroutine's
  // frame, so outer has to stay alive as long as the routine runs.
  auto outer = [inner](std::string& steps) -> Routine {
    steps += 'a';
    co_await NextFrame();
    steps += 'b';
    try {
      co_await inner(steps);
    } catch (const std::exception&) {
      steps += 'c';
    }
    co_await Until([&] { return steps.size() > 6; });
    steps += 'd';
  };
  Node* owner = Node::Create("owner");
  RoutineId id = StartRoutine(owner, outer(steps));
  // Starting runs the routine at once up to its first wait.
  EXPECT_EQ(steps, "a");
  World::Frame(0.3);
  // Awaiting inner starts it within the same frame, and its half second begins here: 0.3 s is too
  // short, 0.6 s is enough for the j.
  EXPECT_EQ(steps, "abi");
  World::Frame(0.3);
  EXPECT_EQ(steps, "abi");
  World::Frame(0.3);
  EXPECT_EQ(steps, "abijc");
  EXPECT_TRUE(IsRunning(id));
  owner->DestroyNow();
  // Makes 11 characters, so the condition of more than 6 holds. That no d follows shows that the
  // routine has ended with its owner.
  steps += "------";
  World::Frame(0.3);
  EXPECT_EQ(steps, "abijc------");
  EXPECT_FALSE(IsRunning(id));
}

TEST_F(Scene, CamerasLeadToTheScreenAndBack) {
  SetScreenSize({1000, 2000});
  auto* camera = Node::Create("camera")->Add<Camera>();
  camera->GetNode()->SetPosition({2, 1, -10});
  // The point lies 5 units above the camera and lands on the edge at 2000, so the default view is
  // 10 units high.
  EXPECT_EQ(camera->ToScreen(Vec3{2, 6, 0}), (Vec2{500, 2000}));
  camera->GetNode()->SetAngles({30, 0, 0});
  Vec3 point{3, 2, 1.5f};
  // A screen point fits many world points along the line of sight; the second argument picks the
  // one at z = 1.5.
  Vec3 back = camera->ToWorld(camera->ToScreen(point), 1.5f);
  EXPECT_NEAR(back.x, point.x, 1e-4);
  EXPECT_NEAR(back.y, point.y, 1e-4);
  EXPECT_EQ(Camera::Main(), camera);
}

TEST_F(Scene, CollidersAreFoundNearestFirst) {
  auto make = [](const char* name, float depth) {
    auto* collider = Node::Create(name)->Add<Collider>();
    collider->GetNode()->SetPosition({0, 0, depth});
    return collider;
  };
  auto* far = make("far", 5);
  auto* first = make("first", 0);
  auto* second = make("second", 0);
  // A greater z is farther away, and at equal depth the one made later comes first.
  EXPECT_THAT(Collider::At({0.2f, 0.2f}), ElementsAre(second, first, far));
  far->polygon = {{0, 0}, {1, 0}, {0, 1}};
  // Beyond the slanted edge of the triangle, as 0.8 + 0.8 is more than 1.
  EXPECT_FALSE(far->Contains({0.8f, 0.8f}));
  EXPECT_TRUE(far->Contains({0.2f, 0.2f}));
}

TEST_F(Scene, WhatGoesIntoAWindowIsSeenByItsCamera) {
  Node* window = Node::CreateBox("window");
  window->SetLayer(kUiLayer);
  Node* thing = Node::Create("thing");
  Node* part = Node::Create("part", thing);
  Node* marked = Node::Create("marked", thing);
  marked->SetLayer(15);
  thing->SetParent(window);
  // Moving takes the children along to the new layer, except for the one that was given a layer of
  // its own.
  EXPECT_THAT((std::array{thing->Layer(), part->Layer(), marked->Layer()}),
              ElementsAre(kUiLayer, kUiLayer, 15));
  thing->SetParent(nullptr);
  EXPECT_THAT((std::array{thing->Layer(), part->Layer(), marked->Layer()}), ElementsAre(0, 0, 15));
}

}  // namespace
}  // namespace fixture
