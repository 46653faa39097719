#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace engine {

struct HttpRequest {
  std::string url, body, agent;
  std::vector<std::string> headers;  // "name: value"
  // These are for the host itself: when it sends the request on to another one, they stay behind.
  std::vector<std::string> hostHeaders;
  double seconds = 20;       // until it is given up
  size_t largest = 8 << 20;  // a longer answer is none
};

struct HttpReply {
  uint32_t id = 0;
  int status = 0;                              // 0 when there was no answer
  bool isNoHttp = false;                       // something else answered than a web server
  bool isWhole = false;                        // false when the connection ended in the middle of the body
  bool isStranger = false;                     // the host could not show the certificate that is trusted
  std::map<std::string, std::string> headers;  // names in small letters; of cookies one in each line
  std::string body;
};

// Posts forms over HTTP and HTTPS, many at once, on a thread of its own.
class HttpClient {
 public:
  HttpClient();
  // Ends what is under way; that has no reply.
  ~HttpClient();
  HttpClient(const HttpClient&) = delete;

  // Returns at once. The number names the reply.
  uint32_t Post(HttpRequest request);
  // The next reply that has come; waits for one when there is none, but not longer than that.
  std::optional<HttpReply> Take(double seconds = 0);

 private:
  struct Exchange;
  static size_t TakeBody(char* bytes, size_t size, size_t count, void* exchange);
  void Run();
  void Finish(Exchange* exchange, int result);

  void* multi_;  // of the library
  std::mutex mutex_;
  std::condition_variable hasReply_;
  std::deque<Exchange*> toStart_;
  std::deque<HttpReply> replies_;
  bool isEnding_ = false;
  uint32_t last_ = 0;
  std::vector<Exchange*> running_;
  std::thread thread_;
};

}  // namespace engine
