#pragma once
#include <httplib.h>

#include <thread>

#include "engine/base/Text.h"
#include "engine/reflect/Type.h"

namespace fixture {

// A web server on this machine that answers as the test wants.
struct NOT_REFLECTED LocalHost {
  LocalHost() : port(server.bind_to_any_port("127.0.0.1")) {
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~LocalHost() { Stop(); }

  void Stop() {
    server.stop();
    if (thread.joinable()) thread.join();
  }
  std::string Url(const std::string& path = "") const {
    return engine::Concat("http://127.0.0.1:", port, "/", path);
  }

  httplib::Server server;
  int port;
  std::thread thread;
};

}  // namespace fixture
