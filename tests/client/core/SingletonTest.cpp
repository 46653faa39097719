/*
 * Follows one shared instance through its life: made by the first inst(), made anew after Release,
 * registered by a component as it is added, and found by scripts through the type table.
 */
#include <gtest/gtest.h>

#include "tests/client/core/CoreFixture.h"

namespace fixture {
namespace {

TEST(Singleton, IsSetUpOnceAndAnewAfterRelease) {
  Ref<Store> first = Store::inst();
  EXPECT_TRUE(first->isSame);
  EXPECT_TRUE(first->isInit);
  EXPECT_EQ(Store::inst(), first);
  EXPECT_EQ(Store::inits, 1);
  first->Release();
  EXPECT_FALSE(first);
  EXPECT_TRUE(Store::inst()->isInit);
  EXPECT_EQ(Store::inits, 2);
  // A frame after the release must neither set up a third instance nor disturb the second.
  World::Frame(0.1);
  EXPECT_EQ(Store::inits, 2);
}

TEST(Singleton, AComponentRegistersWhenItWakes) {
  Node* node = Node::Create("map");
  EXPECT_EQ(Indoors::inst(), nullptr);
  auto* indoors = dynamic_cast<Indoors*>(node->Add("Indoors"));
  EXPECT_EQ(Indoors::inst(), indoors);
  EXPECT_EQ(indoors->inits, 1);
  node->Add<Indoors>();
  // Once a frame has run, the second Indoors leaves no instance registered at all.
  World::Frame(0.1);
  EXPECT_EQ(Indoors::inst(), nullptr);
  World::Clear();
}

TEST(Singleton, ScriptsReachTheInstance) {
  void* found = nullptr;
  InfoOf<EventController>()->FindMethod("inst")->call(nullptr, nullptr, &found, false);
  EXPECT_EQ(found, EventController::inst());
}

}  // namespace
}  // namespace fixture
