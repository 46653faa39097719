// What it costs to open a window of many widgets: for the first time, and when its layout waits.
#include <benchmark/benchmark.h>

#include "bench/Stage.h"
#include "client/menu/SettingPanelView.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"

namespace {

using namespace game;

uiWindow* Settings() {
  static uiWindow* view = [] {
    bench::EnterScene(kGameState::Shop, {});
    ShopDataProxy::inst()->Init();
    return New<SettingPanelView>();
  }();
  return view;
}

// Open, three frames with their pictures recorded, closed again.
void ShowAndHide(benchmark::State& state, bool isKept) {
  uiWindow* view = Settings();
  World::Frame(0.016);
  for (auto _ : state) {
    view->MgrShowView({});
    // In the first frame it begins to fade in.
    DrawList list;
    for (int i = 0; i < 3; ++i) {
      World::Frame(0.016);
      list.Clear();
      RecordFrame(list, {});
    }
    state.counters["pictures"] = double(list.Sorted().size());
    state.PauseTiming();
    if (!view->isShowing) state.SkipWithError("it did not open");
    view->MgrHideview(isKept);
    for (int i = 0; i < 20; ++i) World::Frame(0.016);
    state.ResumeTiming();
  }
}

void OpenAnew(benchmark::State& state) { ShowAndHide(state, false); }
void OpenAgain(benchmark::State& state) { ShowAndHide(state, true); }
BENCHMARK(OpenAnew)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenAgain)->Unit(benchmark::kMillisecond);

}  // namespace
