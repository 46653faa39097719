#include "client/core/Containers.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

TEST(Containers, AFullQueueDropsWhatComes) {
  LoopQueue<int> queue(3);
  EXPECT_EQ(queue.dequeue(), 0);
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

template <class Queue>
std::vector<int> Sorted(Queue queue, const std::vector<int>& items) {
  for (int item : items) queue.enqueue(item);
  std::vector<int> sorted;
  while (queue.Count()) sorted.push_back(queue.dequeue());
  return sorted;
}

TEST(Containers, PriorityQueuesGiveTheFirstFirst) {
  EXPECT_THAT(Sorted(MinPriorityQueue<int>(), {5, 3, 8, 1, 4}), ElementsAre(1, 3, 4, 5, 8));
  EXPECT_THAT(Sorted(MaxPriorityQueue<int>(), {5, 3, 8, 3, 4}), ElementsAre(8, 5, 4, 3, 3));
  EXPECT_THROW(MinPriorityQueue<int>().peek(), std::logic_error);
}

TEST(Containers, TheLeastUsedGoes) {
  std::string gone;
  LFUCache<char, int> cache(2, [&](char key) { gone += key; });
  cache.Put('a', 1);
  cache.Put('b', 2);
  EXPECT_EQ(cache.Get('a'), 1);
  cache.Put('c', 3);
  EXPECT_EQ(gone, "b");
  EXPECT_EQ(cache.Get('b'), 0);
  cache.Get('c');
  cache.Put('d', 4);
  EXPECT_EQ(gone, "ba") << "as often used, but longer ago";
}

TEST(Containers, APoolHandsOutWhatCameBack) {
  int given = 0;
  ScalableObjectPool<int> pool([&](int&) { ++given; }, [](int& item) { item = 0; });
  auto first = pool.Get(), second = pool.Get();
  *first = 5;
  pool.Release(first);
  pool.Release(first);
  EXPECT_EQ(pool.CountInactive(), 1);
  EXPECT_EQ(pool.Get(), first);
  EXPECT_EQ(*first, 0);
  EXPECT_EQ(pool.CountAll(), 2);
  EXPECT_EQ(given, 3);
  EXPECT_EQ(ScalableObjectPool<int>({}, {}, false).Get(), nullptr);
}

TEST(Containers, RandomElementsAreThoseOfTheList) {
  std::vector<int> list{1, 2, 3, 4, 5};
  EXPECT_THAT(ListExstensions::Shuffle(list), testing::UnorderedElementsAreArray(list));
  EXPECT_EQ(ListExstensions::GetRandomElements(list, 9).size(), 5u);
  EXPECT_EQ(ListExstensions::GetRandomElements(list, 2).size(), 2u);
  EXPECT_THAT(list, testing::Contains(ListExstensions::GetRandomElement(list)));
}

}  // namespace
}  // namespace game
