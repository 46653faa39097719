// A frame of a union's hall with 30 members, without its drawing calls, and the longest one while they come in.
#include <benchmark/benchmark.h>

#include "bench/Frames.h"
#include "bench/Stage.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionMap.h"
#include "engine/text/Font.h"

namespace {

using namespace game;
using bench::Frame;
using bench::Milliseconds;

constexpr int kMembers = 30;

UnionDetailData Everybody() {
  UnionDetailData data;
  auto looks = CharacterModelConfigManager::inst()->GetAllConfig();
  for (int i = 0; i < kMembers; ++i) {
    const modelconfig& look = *looks[size_t(i) % looks.size()];
    UnionMember& member = data.memberList.emplace_back();
    member.userId = ToText(100001 + i);
    member.nickName = Concat("Somebody ", i);
    member.gender = int(look.GetGender());
    member.roleDress = look.ToRoleDress();
    member.level = i;
  }
  return data;
}

// Gives the longest frame in which it is filled, in milliseconds.
double Fill() {
  static double longest = [] {
    bench::EnterScene(kGameState::Union, {"UnionScene"});
    engine::Font::Default();  // whoever plays has long read it
    for (int i = 0; i < 30; ++i) Frame();

    double worst = 0;
    auto measure = [&](const std::function<void()>& step) {
      double start = Milliseconds();
      step();
      worst = std::max(worst, Milliseconds() - start);
    };
    measure([] { User().SetUnionDetail(Everybody()); });
    for (int i = 0; i < 200; ++i) measure([] { Frame(); });
    return worst;
  }();
  return longest;
}

void HallFrame(benchmark::State& state) {
  double filling = Fill(), longest = 0;
  for (auto _ : state) {
    double start = Milliseconds();
    Frame();
    longest = std::max(longest, Milliseconds() - start);
  }
  state.counters["members"] =
      double(std::ranges::count_if(UnionMap::inst()->roles, [](const Ref<UnionRole>& role) {
        return role->Character()->GetNode()->IsActive();
      }));
  state.counters["longest in ms"] = longest;
  state.counters["longest while they come"] = filling;
}
BENCHMARK(HallFrame)->Unit(benchmark::kMillisecond)->Iterations(2000);

}  // namespace
