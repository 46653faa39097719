#include "server/Server.h"

#include <httplib.h>

#include <thread>

#include "server/Envelope.h"
#include "server/Game.h"

namespace server {
namespace {

constexpr size_t kLargestRequest = 1 << 20;

enum Status { kBadRequest = 400, kServerError = 500 };

}  // namespace

struct Server::Parts {
  Parts(const Places& places, const Protocol& protocol_, const Options& options)
      : game(places, {.takesCommands = options.isPrivate, .givesCharacters = options.givesCharacters}),
        protocol(protocol_) {}

  void Answer(const httplib::Request& request, std::string_view body, httplib::Response& response) {
    std::string session = request.get_header_value(Protocol::kSession);
    // Before the login, and while one is under way, requests come under a key of the gate.
    std::vector<std::string> keys(protocol.keys.begin(), protocol.keys.end());
    if (std::string own = game.KeyOf(session); !own.empty()) keys.insert(keys.begin(), own);
    auto envelope = Envelope::Open(body, keys, protocol.iv);
    if (!envelope) {
      response.status = kBadRequest;
      return;
    }
    Game::Answer answer = game.Take(session, envelope->text);
    if (!answer.newSession.empty()) response.set_header(Protocol::kSession, answer.newSession);
    response.set_content(envelope->Seal(answer.messages, protocol.iv), "text/plain");
  }

  Game game;
  const Protocol protocol;
  httplib::Server http;
  int socket = -1;
  std::thread listener;
};

Server::Server(const Places& places, const Protocol& protocol, const Options& options)
    : parts_(std::make_unique<Parts>(places, protocol, options)) {
  httplib::Server& http = parts_->http;
  http.new_task_queue = [count = size_t(options.connections)] { return new httplib::ThreadPool(count); };
  http.set_keep_alive_max_count(std::numeric_limits<int>::max());
  http.set_tcp_nodelay(true);
  http.set_payload_max_length(kLargestRequest);
  // Read as it comes: of a form the library takes less than the floor of a large shop.
  http.Post("/game/.*", [this](const httplib::Request& request, httplib::Response& response,
                               const httplib::ContentReader& read) {
    std::string body;
    if (!read([&](const char* data, size_t length) { return body.append(data, length), true; })) return;
    if (!Guarded("server", [&] { parts_->Answer(request, body, response); })) response.status = kServerError;
  });
  // Bundles of the game; the newer ones first.
  std::filesystem::create_directories(places.Newer() / "content");
  for (const Path& folder : {places.Newer() / "content", places.shipped / "content"})
    http.set_mount_point("/content", folder.string());

  // One server for each port, and room for many players who come at the same moment.
  http.set_socket_options([this](int socket) {
    int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    parts_->socket = socket;
  });
  int port = options.port ? options.port : http.bind_to_any_port(options.host.c_str());
  if (options.port ? !http.bind_to_port(options.host.c_str(), port) : port < 0)
    throw std::runtime_error(Concat("cannot listen at ", options.host, ":", options.port));
  ::listen(parts_->socket, SOMAXCONN);
  parts_->game.address = Concat("http://", options.host, ":", port);
  parts_->listener = std::thread([&http] { http.listen_after_bind(); });
}

Server::~Server() {
  parts_->http.stop();
  parts_->listener.join();
}

const std::string& Server::Address() const { return parts_->game.address; }

}  // namespace server
