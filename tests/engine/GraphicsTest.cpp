#include <gtest/gtest.h>

#include "engine/graphics/Material.h"
#include "engine/graphics/Painter.h"

namespace engine {
namespace {

// The tree places in drawing order.
std::vector<uint32_t> Order(DrawList& list) {
  std::vector<uint32_t> order;
  for (const DrawList::Entry& entry : list.Sorted()) order.push_back(list.Vertices()[entry.first].color);
  return order;
}

TEST(DrawList, SortsByLayerOrderDepthTreeThenAdding) {
  const std::vector<DrawPlace> sorted{{-1, 100, -5, 9}, {0, -70000, 0, 9}, {0, -1, 0, 9},    {0, 0, 1e9f, 9},
                                      {0, 0, 2, 9},     {0, 0, 0, 1},      {0, 0, -0.0f, 2}, {0, 0, 0, 3},
                                      {0, 0, 0, 3},     {0, 0, -1, 0},     {0, 0, -2, 0},    {0, 70000, 0, 0},
                                      {1, -5, 0, 0},    {2, 0, 0, 0}};
  std::vector<uint32_t> expected, adding;
  for (uint32_t i = 0; i < sorted.size(); ++i) expected.push_back(i);
  DrawList list;
  for (uint32_t step : {1u, 5u, 3u, 9u}) {  // all are prime to 14: each visits every place once
    list.Clear();
    std::vector<uint32_t> order;
    for (uint32_t i = 0; i < sorted.size(); ++i) order.push_back(i * step % sorted.size());
    // Equal places stay in the order of adding.
    auto seven = std::ranges::find(order, 7u), eight = std::ranges::find(order, 8u);
    if (eight < seven) std::iter_swap(seven, eight);
    for (uint32_t i : order) list.Add(sorted[i], nullptr, 1)->color = i;
    EXPECT_EQ(Order(list), expected) << "step " << step;
  }
}

}  // namespace
}  // namespace engine
