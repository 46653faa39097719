// Ways through the fullest shop against a plain flood over the same cells, which touches each of them once.
#include <benchmark/benchmark.h>

#include "client/shop/SimpleAStart.h"

namespace {

using namespace game;

constexpr int kWidth = 45, kHeight = 60;

// Rows of shelves with a gap at alternate ends.
PathGrid Shop() {
  PathGrid grid(kWidth, kHeight);
  for (int x = 0; x < kWidth; ++x)
    for (int y = 0; y < kHeight; ++y) {
      grid(x, y).cellX = x;
      grid(x, y).cellY = y;
      bool isGap = y % 8 == 0 ? x < 4 : x > kWidth - 5;
      grid(x, y).isObstacle = y % 4 == 0 && !isGap;
    }
  return grid;
}

void LongestWay(benchmark::State& state) {
  PathGrid grid = Shop();
  for (auto _ : state)
    benchmark::DoNotOptimize(SimpleAStart::inst()->FindPath(grid, 1, 1, kWidth - 2, kHeight - 2));
}
BENCHMARK(LongestWay)->Unit(benchmark::kMicrosecond);

void ShortWay(benchmark::State& state) {
  PathGrid grid = Shop();
  for (auto _ : state) benchmark::DoNotOptimize(SimpleAStart::inst()->FindPath(grid, 5, 1, 30, 3));
}
BENCHMARK(ShortWay)->Unit(benchmark::kMicrosecond);

void Flood(benchmark::State& state) {
  PathGrid grid = Shop();
  for (auto _ : state) {
    CellGrid<char> seen(kWidth, kHeight);
    std::vector<std::pair<int, int>> next{{1, 1}};
    seen(1, 1) = 1;
    for (size_t i = 0; i < next.size(); ++i) {
      auto [cx, cy] = next[i];
      for (int y = cy - 1; y <= cy + 1; ++y)
        for (int x = cx - 1; x <= cx + 1; ++x)
          if (grid.Has(x, y) && !grid(x, y).isObstacle && !seen(x, y)) {
            seen(x, y) = 1;
            next.emplace_back(x, y);
          }
    }
    benchmark::DoNotOptimize(next);
  }
}
BENCHMARK(Flood)->Unit(benchmark::kMicrosecond);

}  // namespace
