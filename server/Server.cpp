/*
 * Answers HTTP requests for the game: bundles below /content/, a page at /update for outdated
 * games, and messages posted below /game/. A message's path decides which keys may open its body;
 * the opened text goes to the Game, and the same envelope seals the reply. Server itself only
 * holds Parts behind a pointer, and making Parts is what starts the game and the HTTP side.
 */
#include "server/Server.h"

#include "client/net/NetworkPackage.h"
#include "engine/net/HttpServer.h"
#include "server/Envelope.h"
#include "server/Game.h"

namespace server {
namespace {

using Request = HttpServer::Request;
using Response = HttpServer::Response;

enum Status { kPart = 206, kBadRequest = 400, kNoSession = 401, kNotFound = 404, kNoSuchPart = 416 };

constexpr std::string_view kContent = "/content/", kMessages = "/game/", kNewerGame = "/update";
// Where players are led whose game is too old for this server.
constexpr const char* kNewerGamePage = R"(<!doctype html>
<meta name="viewport" content="width=device-width">
<title>Cragholm</title>
<h1>There is a newer Cragholm</h1>
<p>Your game is older than this server. Get the newer one from where you got yours, and start <code>./play</code> again.
Your shop is safe: it waits here for you.</p>
)";
// Of those who have not shown yet who they are, and of players: the floor of the largest shop needs far less.
constexpr size_t kLargestFromStrangers = 32 << 10, kLargestFromPlayers = 128 << 10;

// Without slashes and a leading dot a name cannot lead out of the content folder: "..", ".hidden"
// and "a/b" all fail. The characters are taken as unsigned because std::isalnum is undefined for
// negative values.
bool IsPlainName(std::string_view name) {
  return !name.empty() && name[0] != '.' && std::ranges::all_of(name, [](unsigned char c) {
    return std::isalnum(c) || c == '-' || c == '_' || c == '.';
  });
}

// "bytes=5-9" or "bytes=5-" of a file: where it begins, and how much it is. Several parts at once are none.
std::optional<std::pair<int64_t, int64_t>> ReadRange(std::string_view range, int64_t size) {
  constexpr std::string_view kUnit = "bytes=";
  if (!range.starts_with(kUnit)) return std::nullopt;
  std::vector<std::string_view> ends = Split(range.substr(kUnit.size()), '-');
  if (ends.size() != 2) return std::nullopt;
  // For a file of 10 bytes "bytes=5-9", "bytes=5-" and "bytes=5-99" all give {5, 5}, as an end
  // beyond the file is cut to its last byte. A start at or beyond the size gives none, so an empty
  // file has no ranges.
  auto first = ToNumber<int64_t>(ends[0]), last = ends[1].empty() ? size - 1 : ToNumber<int64_t>(ends[1]);
  if (!first || !last || *first < 0 || *first >= size || *last < *first) return std::nullopt;
  return std::pair(*first, std::min(*last, size - 1) - *first + 1);
}

}  // namespace

struct Server::Parts {
  // The certificate is handed on only along with a private key, which also decides the scheme. The
  // address asks http for its port, since options.port may be 0.
  Parts(const Places& places, const Protocol& protocol_, const Options& options)
      : game(places, {.takesCommands = options.isPrivate,
                      .givesCharacters = options.givesCharacters,
                      .sells = options.isPrivate}),
        protocol(protocol_),
        scheme(options.privateKey.empty() ? "http://" : "https://"),
        http({.host = options.host,
              .port = options.port,
              .certificate = options.privateKey.empty() ? "" : protocol_.certificate,
              .privateKey = options.privateKey,
              .largestBody = kLargestFromPlayers,
              .largestBodyAt = {{Concat("/", NetworkCommand::kGate), kLargestFromStrangers},
                                {Concat("/", NetworkCommand::kLogin), kLargestFromStrangers}}},
             [this](const Request& request) { return Answer(request); }),
        address(Concat(scheme, options.host, ":", http.Port())) {}

  Response Answer(const Request& request) {
    if (request.method == "GET" && request.path.starts_with(kContent))
      return GiveBundle(request.path.substr(kContent.size()), request.Header("range"));
    if (request.method == "GET" && request.path == kNewerGame)
      return {.headers = {"Content-Type: text/html"}, .body = kNewerGamePage};
    if (request.method == "POST" && request.path.starts_with(kMessages)) return TakeMessage(request);
    return {.status = kNotFound};
  }

  // Bundles of the game; the newer ones first.
  Response GiveBundle(const std::string& name, const std::string& range) const {
    if (!IsPlainName(name)) return {.status = kNotFound};
    for (const Path& folder : {game.places.Newer(), game.places.shipped}) {
      Path file = folder / "content" / name;
      // With an error code file_size does not throw, so a bundle that the newer folder lacks is
      // looked for in the shipped one.
      std::error_code missing;
      auto size = int64_t(std::filesystem::file_size(file, missing));
      if (missing) continue;
      if (range.empty()) return {.file = file, .size = size};
      auto part = ReadRange(range, size);
      if (!part) return {.status = kNoSuchPart};
      auto [from, length] = *part;
      // The header names the last byte itself, not the one after it: from 5 with length 5 of 10
      // reads "bytes 5-9/10".
      return {.status = kPart,
              .headers = {Concat("Content-Range: bytes ", from, "-", from + length - 1, "/", size)},
              .file = file,
              .from = from,
              .size = length};
    }
    return {.status = kNotFound};
  }

  // What has to be secret comes in the session's own cipher, or does not count: who sees a session's name has nothing.
  Response TakeMessage(const Request& request) {
    std::string path = request.path.substr(1), session = request.Header(Protocol::kSession);
    // Stays empty for the gate, whose caller has no key yet. A login may come under one of the
    // protocol's keys, and everything else needs the key of its session.
    std::vector<std::string> keys;
    if (path == NetworkCommand::kLogin) {
      keys.assign(protocol.keys.begin(), protocol.keys.end());
    } else if (path != NetworkCommand::kGate) {
      keys = {game.KeyOf(session)};
      if (keys[0].empty()) return {.status = kNoSession};
    }
    auto envelope = Envelope::Open(request.body, keys, protocol.iv);
    // The path has chosen the keys, so the command inside must belong to that path. Otherwise a
    // body accepted at the gate without a key could carry another command.
    if (!envelope || path != NetworkCommand::GetUrl(envelope->Command())) return {.status = kBadRequest};
    Game::Answer answer = game.Take(session, envelope->text,
                                    {.address = request.address,
                                     .url = scheme + request.Header("host"),
                                     .known = ToNumber<int64_t>(request.Header(Protocol::kNumbers))});
    Response response{.body = envelope->Seal(answer.messages, protocol.iv)};
    if (!answer.numbers.empty()) response.headers.push_back(Concat(Protocol::kNumbers, ": ", answer.numbers));
    if (!answer.newSession.empty())
      response.headers.push_back(Concat(Protocol::kSession, ": ", answer.newSession));
    return response;
  }

  // The order of these members counts. The handler in http uses game, protocol and scheme, so they
  // are made before it and outlive it; address comes last because it needs the port that http got.
  Game game;
  const Protocol protocol;
  const std::string scheme;
  HttpServer http;
  const std::string address;
};

Server::Server(const Places& places, const Protocol& protocol, const Options& options)
    : parts_(std::make_unique<Parts>(places, protocol, options)) {}
// Stands here and not in the header because unique_ptr can delete Parts only where the type is
// complete.
Server::~Server() = default;

const std::string& Server::Address() const { return parts_->address; }

}  // namespace server
