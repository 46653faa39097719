#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace engine {

// Answers requests over HTTP and HTTPS. One thread speaks with everybody, so that slow connections cost nothing but
// their place; others work out the answers, for one address after the other. Whoever takes too much, or too long, is
// dropped; when places run out, so is who has been standing still longest.
// No library does this for us: with cpp-httplib, say, each slow connection keeps a thread.
class HttpServer {
 public:
  struct Request {
    std::string method, path;                    // without what follows "?"
    std::map<std::string, std::string> headers;  // names in small letters
    std::string body;
    std::string address;  // who asks: "192.168.0.7"

    const std::string& Header(const std::string& name) const;
  };
  struct Response {
    int status = 200;
    std::vector<std::string> headers;  // "name: value"
    std::string body;
    // Sent in place of the body: this part of a file.
    Path file;
    int64_t from = 0, size = 0;
  };
  struct Options {
    std::string host = "127.0.0.1";
    int port = 0;                         // 0 takes any that is free
    std::string certificate, privateKey;  // PEM; without them it speaks in the clear
    int threads = 4;                      // that work out answers
    size_t largestBody = 1 << 20;
    std::map<std::string, size_t> largestBodyAt;  // where less is enough, by path
    // At the same time. Files take half of the places at most.
    size_t connections = 800, connectionsOfOne = 64;
    // For a whole request, and for each piece of its answer; between two requests.
    double seconds = 15, idleSeconds = 75;
  };
  using Answer = std::function<Response(const Request&)>;

  // Throws when the port is taken. `answer` is called on several threads at once.
  HttpServer(const Options& options, const Answer& answer);
  // Ends at once, whoever is connected.
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;

  int Port() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
