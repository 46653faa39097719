/*
 * Runs many HTTP exchanges at once with libcurl's multi interface on a single thread. Post queues
 * an exchange and wakes the thread; Run prepares it and lets curl work, and Finish either sends it
 * on to the target of a redirect or puts its reply where Take finds it. The mutex guards toStart_,
 * replies_ and isEnding_, while running_ belongs to the thread until the destructor has joined it.
 */
#include "engine/net/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>

#include "engine/base/Text.h"
#include "engine/net/Tls.h"

namespace engine {
namespace {

constexpr int kMostHops = 5;
constexpr long kMostConnections = 100;  // to one host

size_t TakeHeader(char* bytes, size_t size, size_t count, void* reply) {
  std::string_view line(bytes, size * count);
  auto& headers = static_cast<HttpReply*>(reply)->headers;
  size_t colon = line.find(':');
  // A status line begins the next answer, for instance after an interim one, so the headers of the
  // last answer are those that stay.
  if (line.starts_with("HTTP/"))
    headers.clear();
  else if (colon != line.npos) {
    std::string name = Lower(line.substr(0, colon));
    std::string& value = headers[name];
    // Cookies "a=1" and "b=2" become "a=1\nb=2"; of any other name that comes twice the later
    // value counts.
    bool isNext = name == "set-cookie" && !value.empty();
    value = (isNext ? value + "\n" : "") + std::string(Trim(line.substr(colon + 1)));
  }
  return size * count;
}

// Gives "" when the URL cannot be parsed or lacks the part. A missing port is filled in from the
// scheme, so https with no port and with 443 compare equal.
std::string PartOf(const std::string& url, CURLUPart part) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
  char* text = nullptr;
  if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) ||
      curl_url_get(parsed.get(), part, &text, CURLU_DEFAULT_PORT))
    return "";
  std::string result = text;
  curl_free(text);
  return result;
}

}  // namespace

// Curl keeps pointers to the body, the header list and the exchange itself, so an exchange stays
// at one place on the heap until its handle has left the multi handle.
struct HttpClient::Exchange {
  HttpRequest request;
  HttpReply reply;
  CURL* curl = curl_easy_init();
  curl_slist* headers = nullptr;
  int hops = 0;

  ~Exchange() {
    curl_slist_free_all(headers);
    curl_easy_cleanup(curl);
  }

  bool Take(std::string_view bytes) {
    // The body never exceeds `largest`, so the difference cannot wrap round. With 10 allowed and 8
    // there, 2 more bytes pass and 3 do not.
    if (bytes.size() > request.largest - reply.body.size()) return false;
    reply.body += bytes;
    return true;
  }

  void Prepare() {
    auto set = [this](auto option, auto value) { curl_easy_setopt(curl, option, value); };
    curl_slist_free_all(std::exchange(headers, nullptr));
    // An empty Expect header keeps curl from asking for leave, and waiting for it, before it sends
    // a larger body.
    headers = curl_slist_append(headers, "Expect:");
    for (auto* list : {&request.headers, &request.hostHeaders})
      for (const std::string& header : *list) headers = curl_slist_append(headers, header.c_str());
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    set(CURLOPT_POSTFIELDS, request.body.data());
    if (!request.agent.empty()) set(CURLOPT_USERAGENT, request.agent.c_str());
    set(CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
    set(CURLOPT_WRITEFUNCTION, TakeBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_HEADERFUNCTION, TakeHeader);
    set(CURLOPT_HEADERDATA, &reply);
    set(CURLOPT_PRIVATE, this);
    ApplyTrust(curl);
  }

  // Whether the host sends the request on, and that may be followed: never out of an encrypted connection.
  bool FollowsOn() {
    char* target = nullptr;
    curl_easy_getinfo(curl, CURLINFO_REDIRECT_URL, &target);
    // Curl does not follow redirects by itself here, it only names the target. Five are followed;
    // the sixth redirect becomes the reply as it is.
    if (!target || ++hops > kMostHops) return false;
    std::string from = std::exchange(request.url, target);
    if (PartOf(from, CURLUPART_SCHEME) == "https" && PartOf(request.url, CURLUPART_SCHEME) != "https")
      return false;
    // Another port counts as another host. Once dropped, these headers stay away for all further
    // hops, even back to the first host.
    if (PartOf(from, CURLUPART_HOST) != PartOf(request.url, CURLUPART_HOST) ||
        PartOf(from, CURLUPART_PORT) != PartOf(request.url, CURLUPART_PORT))
      request.hostHeaders.clear();
    // What the redirect itself said is thrown away, but the id has to stay: the caller knows the
    // exchange by it.
    reply = {.id = reply.id};
    Prepare();
    return true;
  }
};

// Taking fewer bytes than were offered makes curl end the transfer with an error, and so an answer
// that is too long arrives with isWhole false.
size_t HttpClient::TakeBody(char* bytes, size_t size, size_t count, void* exchange) {
  return static_cast<Exchange*>(exchange)->Take({bytes, size * count}) ? size * count : 0;
}

HttpClient::HttpClient() : multi_(curl_multi_init()) {
  curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, kMostConnections);
  thread_ = std::thread([this] { Run(); });
}

HttpClient::~HttpClient() {
  {
    std::lock_guard lock(mutex_);
    isEnding_ = true;
  }
  // Without this the thread could sleep out its second in curl_multi_poll before it sees
  // isEnding_.
  curl_multi_wakeup(multi_);
  thread_.join();
  for (Exchange* exchange : running_) {
    // Without a network, looking up a name can take half a minute.
    curl_easy_setopt(exchange->curl, CURLOPT_QUICK_EXIT, 1L);
    curl_multi_remove_handle(multi_, exchange->curl);
    delete exchange;
  }
  for (Exchange* exchange : toStart_) delete exchange;
  curl_multi_cleanup(multi_);
}

uint32_t HttpClient::Post(HttpRequest request) {
  auto* exchange = new Exchange{std::move(request)};
  // Set before the exchange is queued: from then on the thread may finish and delete it at any
  // time.
  uint32_t id = exchange->reply.id = ++last_;
  {
    std::lock_guard lock(mutex_);
    toStart_.push_back(exchange);
  }
  curl_multi_wakeup(multi_);
  return id;
}

std::optional<HttpReply> HttpClient::Take(double seconds) {
  std::unique_lock lock(mutex_);
  if (seconds > 0)
    hasReply_.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return !replies_.empty(); });
  if (replies_.empty()) return std::nullopt;
  HttpReply reply = std::move(replies_.front());
  replies_.pop_front();
  return reply;
}

void HttpClient::Run() {
  for (;;) {
    std::deque<Exchange*> starting;
    {
      std::lock_guard lock(mutex_);
      if (isEnding_) return;
      starting.swap(toStart_);
    }
    for (Exchange* exchange : starting) {
      exchange->Prepare();
      running_.push_back(exchange);
      curl_multi_add_handle(multi_, exchange->curl);
    }
    int count = 0;
    curl_multi_perform(multi_, &count);
    while (CURLMsg* message = curl_multi_info_read(multi_, &count)) {
      Exchange* exchange = nullptr;
      // Read before the handle is removed, since the message does not outlive that.
      int result = message->data.result;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
      curl_multi_remove_handle(multi_, exchange->curl);
      Finish(exchange, result);
    }
    curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
  }
}

void HttpClient::Finish(Exchange* exchange, int result) {
  // The exchange is still in running_, so a further hop only needs its handle added again.
  if (result == CURLE_OK && exchange->FollowsOn()) {
    curl_multi_add_handle(multi_, exchange->curl);
    return;
  }
  long status = 0;
  curl_easy_getinfo(exchange->curl, CURLINFO_RESPONSE_CODE, &status);
  exchange->reply.status = int(status);
  exchange->reply.isWhole = result == CURLE_OK;
  exchange->reply.isNoHttp =
      !status && (result == CURLE_WEIRD_SERVER_REPLY || result == CURLE_UNSUPPORTED_PROTOCOL);
  exchange->reply.isStranger =
      result == CURLE_SSL_PINNEDPUBKEYNOTMATCH || result == CURLE_PEER_FAILED_VERIFICATION;
  // Taken out first, or the destructor would delete it a second time. The lock is declared after
  // `done` and so released before it, which keeps the clean-up of the curl handle outside the
  // mutex.
  std::erase(running_, exchange);
  std::unique_ptr<Exchange> done(exchange);
  std::lock_guard lock(mutex_);
  replies_.push_back(std::move(exchange->reply));
  hasReply_.notify_one();
}

}  // namespace engine
