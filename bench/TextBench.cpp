// What a text costs in the frame in which it is first seen, while it grows, and when nothing changes.
#include <benchmark/benchmark.h>

#include "engine/base/Text.h"
#include "engine/text/TextLayout.h"

namespace {

using namespace engine;

// Windows are opened all the time: 200 characters that were not seen before, with an outline or without.
void FirstSight(benchmark::State& state) {
  char32_t next = U'一';
  TextStyle style;
  style.size = 36;
  DrawList list;
  for (auto _ : state) {
    std::string text;
    for (int i = 0; i < 200; ++i) text += ToUtf8({&++next, 1});
    TextLayout layout;
    layout.SetArea({0, 0, 1000, 400});
    layout.SetStyle(style);
    layout.SetText(text);
    layout.outlineWidth = float(state.range(0));
    list.Clear();
    layout.Draw(list, {}, {});
  }
  state.SetItemsProcessed(state.iterations() * 200);
}
BENCHMARK(FirstSight)->ArgName("outline")->Arg(0)->Arg(3)->Iterations(40)->Unit(benchmark::kMillisecond);

void Growing(benchmark::State& state) {
  TextLayout layout;
  layout.SetArea({0, 0, 1000, 400});
  layout.SetText("The quick brown fox jumps over the lazy dog and is sold a sword of steel for 1,250 gold.");
  layout.outlineWidth = 3;
  DrawList list;
  float scale = 0.5f;
  for (auto _ : state) {
    scale = scale > 1.5f ? 0.5f : scale + 0.01f;
    list.Clear();
    layout.Draw(list, {}, Affine::From({}, {}, {scale, scale, 1}));
  }
}
BENCHMARK(Growing)->Unit(benchmark::kMicrosecond);

}  // namespace
