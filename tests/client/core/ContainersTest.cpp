/*
 * Checks a bounded queue, an object pool and random picks from lists, above all at their limits:
 * empty, full, released twice, or asked for more than there is.
 */
#include "client/core/Containers.h"

#include <gmock/gmock.h>

#include <set>

namespace game {
namespace {

using testing::ElementsAre;

TEST(Containers, AFullQueueDropsWhatComes) {
  LoopQueue<int> queue(3);
  EXPECT_EQ(queue.dequeue(), 0);
  // The queue holds 3, so 4 is dropped and 1, 2, 3 remain. Taking 1 makes room for 5, which leaves
  // again by the tail; 7 then goes before 2 and 3.
  for (int i = 1; i <= 4; ++i) queue.enqueue(i);
  EXPECT_EQ(queue.Count(), 3);
  EXPECT_EQ(queue.dequeue(), 1);
  queue.enqueue(5);
  EXPECT_EQ(queue.dequeueTail(), 5);
  queue.enqueueHead(7);
  EXPECT_EQ(queue.peekHead(), 7);
  std::vector<int> rest;
  while (queue.Count()) rest.push_back(queue.dequeue());
  EXPECT_THAT(rest, ElementsAre(7, 2, 3));
}

TEST(Containers, APoolHandsOutWhatCameBack) {
  int given = 0;
  ScalableObjectPool<int> pool([&](int&) { ++given; }, [](int& item) { item = 0; });
  auto first = pool.Get(), second = pool.Get();
  *first = 5;
  pool.Release(first);
  // A second release of the same item must not store it twice, or two callers would later share
  // it.
  pool.Release(first);
  EXPECT_EQ(pool.CountInactive(), 1);
  EXPECT_EQ(pool.Get(), first);
  EXPECT_EQ(*first, 0);
  EXPECT_EQ(pool.CountAll(), 2);
  // The first callback runs for each of the three Gets, though just two items exist.
  EXPECT_EQ(given, 3);
  EXPECT_EQ(ScalableObjectPool<int>({}, {}, 0, false).Get(), nullptr);
}

TEST(Containers, RandomElementsAreThoseOfTheList) {
  std::vector<int> list{1, 2, 3, 4, 5};
  EXPECT_THAT(ListExstensions::Shuffle(list), testing::UnorderedElementsAreArray(list));
  EXPECT_EQ(ListExstensions::GetRandomElements(list, 9).size(), 5u);
  auto some = ListExstensions::GetRandomElements(list, 2);
  EXPECT_EQ(std::set(some.begin(), some.end()).size(), 2u);
  EXPECT_THAT(list, testing::Contains(ListExstensions::GetRandomElement(list)));
  EXPECT_EQ(ListExstensions::GetRandomElement(std::vector<int>()), 0);
}

}  // namespace
}  // namespace game
