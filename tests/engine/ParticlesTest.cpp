/*
 * Steps a particle component through simulated frames and checks how many particles live and where
 * the first one is drawn. The fixture puts the component on a node with a white sprite of one
 * pixel; a test sets the emission fields, calls Restart, moves time on with Run or World::Frame
 * and then reads Count or First. The nodes live in the World that the tests share, so TearDown
 * clears it.
 */
#include <gtest/gtest.h>

#include "engine/animation/Particles.h"
#include "engine/render/Scope.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

class ParticlesTest : public testing::Test {
 protected:
  ParticlesTest() {
    sprite->texture = std::make_shared<Texture>(Pixels{1, 1, {255, 255, 255, 255}});
    sprite->size = {10, 10};
    particles = node->Add<Particles>();
    particles->sprites = {sprite};
    particles->size = {10, 10};
  }
  void TearDown() override { World::Clear(); }
  static void Run(double seconds) {
    // The margin of 1e-6 absorbs rounding: ten subtractions of 0.1 from 1 leave a tiny rest that
    // would otherwise cost an eleventh frame. Times are rounded up to whole frames, so 0.15 runs
    // two.
    for (; seconds > 1e-6; seconds -= 0.1) World::Frame(0.1);
  }
  // The middle of the first particle, on a screen that shows a world unit as 100 pixels.
  Vec2 First() const {
    DrawList list;
    Affine toScreen = Affine::From({}, {}, {100, 100, 1});
    particles->Draw({list, toScreen, -1}, Brush{});
    auto corners = list.Vertices();
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle. (-1, -1) means
    // that nothing was drawn.
    return corners.empty() ? Vec2{-1, -1}
                           : Vec2{corners[0].x + corners[2].x, corners[0].y + corners[2].y} / 2;
  }

  std::shared_ptr<Sprite> sprite = std::make_shared<Sprite>();
  Node* node = Node::Create("effect");
  Particles* particles = nullptr;
};

TEST_F(ParticlesTest, ComeAndGoInRounds) {
  particles->burst = 3;
  particles->rate = 10;
  particles->life = {0.35f, 0.35f};
  particles->length = 0.5f;
  particles->delay = 0.2f;
  particles->Restart();
  Run(0.1);
  EXPECT_EQ(particles->Count(), 0);
  Run(0.15);
  // Three frames make 0.3 s, which is 0.1 s past the delay: 3 from the burst and 10 * 0.1 = 1 from
  // the rate.
  EXPECT_GE(particles->Count(), 4);
  Run(0.9);
  // Emission ends at 0.2 + 0.5 = 0.7 s and the last particle dies by 1.05 s; the clock is at 1.2
  // s.
  EXPECT_EQ(particles->Count(), 0);
  EXPECT_FALSE(particles->IsPlaying());
  particles->loop = true;
  particles->Play();
  Run(5);
  EXPECT_GT(particles->Count(), 0);
  particles->Stop();
  Run(0.5);
  EXPECT_EQ(particles->Count(), 0);
}

TEST_F(ParticlesTest, FlyAlikeAtAnyFrameRateAndSpeed) {
  particles->burst = 1;
  particles->life = {9, 9};
  particles->direction = {0, 0};
  particles->velocity = {100, 100};
  particles->pull = {0, -100};
  particles->Restart();
  Run(1);
  EXPECT_NEAR(First().x, 100, 0.1);
  EXPECT_NEAR(First().y, -50, 0.1);
  particles->Restart();
  particles->speed = 2;
  World::Frame(0.5);
  // One frame of 0.5 s at double speed has to give the same fall as ten small ones: 100 * 1 * 1 /
  // 2 = 50.
  EXPECT_NEAR(First().y, -50, 0.1);
  particles->Pause();
  Run(1);
  EXPECT_NEAR(First().y, -50, 0.1);
  particles->Play();
  World::Frame(0.5);
  // Two seconds of flight in total: 100 * 2 * 2 / 2 = 200. A fresh start would show -50 again.
  EXPECT_NEAR(First().y, -200, 0.1) << "went on, not anew";
}

TEST_F(ParticlesTest, StayBehindWhenToldSo) {
  particles->burst = 1;
  particles->life = {9, 9};
  for (bool stays : {false, true}) {
    particles->staysBehind = stays;
    node->SetPosition({1, 0});
    particles->Restart();
    Run(0.1);
    node->SetPosition({3, 0});
    // At 100 pixels a unit, a particle left at x = 1 shows at 100, and one that moves along with
    // the node shows at 300.
    EXPECT_NEAR(First().x, stays ? 100 : 300, 0.1);
  }
}

// A window counts pixels; things of the world that are shown in it bring their own scale.
TEST_F(ParticlesTest, AreAsLargeInWindowsAsTheirSurroundings) {
  particles->burst = 1;
  particles->life = {9, 9};
  particles->middle = {50, 0};
  Node* window = Node::CreateBox("window");
  window->Add<Canvas>()->SetOrder(7);
  node->SetParent(window);
  particles->Restart();
  Run(0.1);
  EXPECT_NEAR(First().x, 5000, 1);
  EXPECT_EQ(particles->Place().order, 7);
  node->SetScale(100);
  EXPECT_NEAR(First().x, 5000, 1);
  particles->SetOrder(9);
  EXPECT_EQ(particles->Place().order, 9);
}

}  // namespace
}  // namespace engine
