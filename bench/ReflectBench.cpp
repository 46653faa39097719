/*
 * Times a method call on a Till made directly and on one made by New, and two lookups in the type
 * information, by field name and by object.
 */
#include <benchmark/benchmark.h>

#include "bench/Till.h"

namespace bench {

using namespace engine;

// A call of an operation that scripts can replace, against the same virtual call without that possibility.
template <Till* (*kMake)()>
void Call(benchmark::State& state) {
  std::unique_ptr<Till> till(kMake());
  benchmark::DoNotOptimize(till);
  for (auto _ : state) {
    Till* now = till.get();
    // Hides from the compiler which object this is, so that it cannot resolve the virtual call in
    // advance.
    benchmark::DoNotOptimize(now);
    benchmark::DoNotOptimize(now->Add(1));
  }
}
BENCHMARK(Call<[] { return new Till(); }>)->Name("call, virtual only");
BENCHMARK(Call<&New<Till>>)->Name("call, replaceable");

void FindByName(benchmark::State& state) {
  const TypeInfo* info = InfoOf<Till>();
  std::string name = "sum_";
  for (auto _ : state) benchmark::DoNotOptimize(info->FindField(name));
}
BENCHMARK(FindByName)->Name("field by name");

void FindByObject(benchmark::State& state) {
  std::unique_ptr<Till> till(New<Till>());
  for (auto _ : state) benchmark::DoNotOptimize(TypeOfObject(till.get()));
}
BENCHMARK(FindByObject)->Name("class of an object");

}  // namespace bench
