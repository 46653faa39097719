// Heartbeats of 50 clients at a time, over HTTP as they come.
#include <benchmark/benchmark.h>

#include <thread>

#include "client/messages/HeartbeatMessages.h"
#include "tests/server/Visitor.h"

namespace {

using namespace game;
using servertest::Visitor;

constexpr int kClients = 50, kBeatsEach = 40;

void Heartbeats(benchmark::State& state) {
  Protocol protocol;
  protocol.keys = {"12345678", "abcdefgh"};
  protocol.iv = "initvect";
  server::Places places{.saved = "build/bench-server"};
  // Whatever an earlier run saved goes before the server is made, so that each run starts with the
  // same, empty state.
  std::filesystem::remove_all(places.saved);
  server::Server server(places, protocol, {});

  // A deque does not move its elements when it grows at the end, so visitors stay where they were
  // made.
  std::deque<Visitor> visitors;
  std::vector<std::string> keys;
  for (int i = 0; i < kClients; ++i) {
    visitors.emplace_back(server.Address(), protocol).http.set_keep_alive(true);
    keys.push_back(visitors.back().LogIn());
  }
  std::atomic<int> failures = 0;
  for (auto _ : state) {
    std::vector<std::thread> threads;
    // Each thread uses its own visitor and key; they share only the count of failures, which is
    // therefore atomic.
    for (size_t i = 0; i < kClients; ++i)
      threads.emplace_back([&, i] {
        for (int beat = 0; beat < kBeatsEach; ++beat)
          failures += !visitors[i].Ask<Response_Heartbeat>("/game/info", Request_Heartbeat(), keys[i]);
      });
    for (std::thread& thread : threads) thread.join();
  }
  if (failures) state.SkipWithError("heartbeats without an answer");
  state.SetItemsProcessed(state.iterations() * kClients * kBeatsEach);
}
// The work happens in other threads, so wall time counts, along with the processor time of the
// whole process.
BENCHMARK(Heartbeats)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
