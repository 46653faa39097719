#pragma once
#include <memory>
#include <string>

#include "client/net/Protocol.h"

namespace server {

struct Places;

// The game server: HTTP around a Game. Plays from its making to its end, on threads of its own.
class Server {
 public:
  struct Options {
    std::string host = "127.0.0.1";
    int port = 0;  // 0 takes any that is free
    // Behind the protocol's certificate: with it the server speaks HTTPS only.
    SECRET std::string privateKey;
    // Whoever plays runs the server too, and may use the commands of developers.
    bool isPrivate = false;
    bool givesCharacters = false;  // see HouseRules
  };
  // Throws when the port is taken.
  Server(const Places& places, const game::Protocol& protocol, const Options& options);
  ~Server();
  Server(const Server&) = delete;

  // "http://127.0.0.1:8377"
  const std::string& Address() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace server
