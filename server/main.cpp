/*
 * Runs the game server from the command line until SIGINT or SIGTERM arrives. The options fill the
 * port, the host and the data folder; then the folder is claimed, the protocol is read and the
 * server is built from both. The main thread does nothing after that but wait for a signal, and
 * leaving the try block destroys the server.
 */
#include <csignal>
#include <iostream>

#include "engine/base/FileLock.h"
#include "engine/base/Text.h"
#include "server/Game.h"
#include "server/Server.h"

namespace {

constexpr const char* kUsage = R"(./play serve [options]
  --port N       8377 unless said otherwise
  --host NAME    listens there; 127.0.0.1, so that only this machine can play
  --data DIR     keeps the accounts there; served/ unless said otherwise

For players on other machines:
  1. here:   ./play serve --host 0.0.0.0
  2. there:  copy build/protocol.json from here to the same place
  3. there:  ./play --server https://NAME-OF-THIS-MACHINE:8377
When this address changes, they start once with the new one, end the game, remove the new folder in saved/ and give its
name to the old one.

To back up, stop the server and copy its whole folder. To bring that back, stop the server and empty the folder first.
)";

bool IsOnlyHere(const std::string& host) {
  return host.starts_with("127.") || host == "localhost" || host == "::1";
}

}  // namespace

int main(int count, char** words) {
  server::Server::Options options{.port = 8377};
  server::Places places{.saved = "served"};
  // Options come in pairs of name and value, hence the step of two. A last word without a partner
  // gets an empty value, so "--host" alone ends in the usage text and exit code 2.
  for (int i = 1; i < count; i += 2) {
    std::string word = words[i], value = i + 1 < count ? words[i + 1] : "";
    auto port = engine::ToNumber<int>(value);
    if (word == "--port" && port)
      options.port = *port;
    else if (word == "--host" && !value.empty())
      options.host = value;
    else if (word == "--data" && !value.empty())
      places.saved = value;
    else {
      bool asked = word == "--help";
      if (!asked) std::cout << "Not understood: " << word << "\n\n";
      std::cout << kUsage;
      return asked ? 0 : 2;
    }
  }
  sigset_t stops;
  sigemptyset(&stops);
  for (int signal : {SIGINT, SIGTERM}) sigaddset(&stops, signal);
  // Must come before the server is built: threads inherit this mask, so none of them takes the
  // signal, and it stays pending for sigwait instead of killing the process before destructors
  // run.
  pthread_sigmask(SIG_BLOCK, &stops, nullptr);
  if (!engine::ClaimFolder(places.saved))
    return std::cout << "A server is running with the folder " << places.saved.string() << " already\n", 1;
  try {
    game::Protocol protocol = game::Protocol::Read(game::Protocol::kFile);
    // Has to precede the server, which takes the key from the options.
    if (!IsOnlyHere(options.host))
      options.privateKey = game::Protocol::OpenToOthers(game::Protocol::kFile, protocol);
    server::Server server(places, protocol, options);
    std::cout << "Playing at " << server.Address() << std::endl;
    int signal;
    sigwait(&stops, &signal);
  } catch (const std::exception& problem) {
    std::cerr << problem.what() << "\n";
    return 1;
  }
}
