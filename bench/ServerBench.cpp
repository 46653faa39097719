// Heartbeats of 50 clients at a time, over HTTP as they come.
#include <benchmark/benchmark.h>
#include <httplib.h>

#include <atomic>
#include <thread>

#include "client/net/FileUtils.h"
#include "client/net/MessageBody.h"
#include "client/net/messages/HeartbeatMessages.h"
#include "client/net/messages/LoginMessages.h"
#include "engine/base/Bytes.h"
#include "server/Game.h"
#include "server/Server.h"

namespace {

using namespace game;

constexpr int kClients = 50, kBeatsEach = 40;

std::string BodyOf(const HttpMsgRqstBase& request, const std::string& key, const Protocol& protocol) {
  std::string body = WriteRequestBody(MessageText(request), 0);
  return WriteSecretRequestBody(ToHex(*FileUtils::Encrypt(body, key, protocol.iv)));
}

void Heartbeats(benchmark::State& state) {
  Protocol protocol;
  protocol.keys = {"12345678", "abcdefgh"};
  protocol.iv = "initvect";
  server::Places places{.saved = "build/bench-server"};
  std::filesystem::remove_all(places.saved);
  server::Server server(places, protocol, {.connections = kClients});

  std::vector<std::unique_ptr<httplib::Client>> clients;
  std::vector<httplib::Headers> sessions;
  for (int i = 0; i < kClients; ++i) {
    auto& client = clients.emplace_back(std::make_unique<httplib::Client>(server.Address()));
    client->set_keep_alive(true);
    client->set_tcp_nodelay(true);
    auto login =
        client->Post("/game/login", BodyOf(Request_User_Login(), protocol.keys[0], protocol), "text/plain");
    sessions.push_back({{"x-kv-token", login->get_header_value("x-kv-token")}});
  }
  std::atomic<int> failures = 0;
  for (auto _ : state) {
    std::vector<std::thread> threads;
    for (int i = 0; i < kClients; ++i)
      threads.emplace_back([&, i] {
        for (int beat = 0; beat < kBeatsEach; ++beat) {
          std::string body = BodyOf(Request_Heartbeat(), protocol.keys[0], protocol);
          auto answer = clients[size_t(i)]->Post("/game/info", sessions[size_t(i)], body, "text/plain");
          if (!answer || answer->status != 200) ++failures;
        }
      });
    for (std::thread& thread : threads) thread.join();
  }
  if (failures) state.SkipWithError("heartbeats without an answer");
  state.SetItemsProcessed(state.iterations() * kClients * kBeatsEach);
}
BENCHMARK(Heartbeats)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
