/*
 * Serves HTTP with one thread for all sockets and several that work out the answers. The speaker
 * thread owns the connections: it accepts them, lets them read and write and queues whole requests
 * as jobs. A worker takes a job, calls the answer function without holding the lock, leaves the
 * response in `done` and wakes the speaker to send it. Jobs, turns, done and isEnding are shared
 * under the mutex. Jobs and responses name their connection by a number that is not used again, so
 * a response for one that has gone finds nothing.
 */
#include "engine/net/HttpServer.h"

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <csignal>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/net/HttpConnection.h"

namespace engine {
namespace {

constexpr int kTickMillis = 500;
// What the events of the loop name; connections follow.
constexpr uint64_t kListener = 0, kWake = 1;

int Listen(const HttpServer::Options& options) {
  addrinfo wanted{}, *place = nullptr;
  wanted.ai_flags = AI_PASSIVE;
  wanted.ai_socktype = SOCK_STREAM;
  int yes = 1, socket = -1;
  if (!getaddrinfo(options.host.c_str(), std::to_string(options.port).c_str(), &wanted, &place)) {
    socket = ::socket(place->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // Lets a restarted server listen again while old connections on the port are still fading out.
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    bool isGood = !bind(socket, place->ai_addr, place->ai_addrlen) && !listen(socket, SOMAXCONN);
    freeaddrinfo(place);
    if (isGood) return socket;
    close(socket);
  }
  throw std::runtime_error(Concat("cannot listen at ", options.host, ":", options.port));
}

SSL_CTX* MakeTls(const HttpServer::Options& options) {
  // With neither of the two the server speaks plain HTTP; with just one of them it fails below.
  if (options.certificate.empty() && options.privateKey.empty()) return nullptr;
  auto read = [](const std::string& text) {
    // The BIO reads the string in place without copying it, so the text has to outlive it.
    return std::unique_ptr<BIO, decltype(&BIO_free_all)>(BIO_new_mem_buf(text.data(), int(text.size())),
                                                         BIO_free_all);
  };
  std::unique_ptr<X509, decltype(&X509_free)> certificate(
      PEM_read_bio_X509(read(options.certificate).get(), nullptr, nullptr, nullptr), X509_free);
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PrivateKey(read(options.privateKey).get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  SSL_CTX* tls = SSL_CTX_new(TLS_server_method());
  SSL_CTX_set_min_proto_version(tls, TLS1_2_VERSION);
  // SSL_write may then report that a part of the bytes has gone, as send does, and a repeated
  // write may come from another address in memory.
  SSL_CTX_set_mode(tls, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
  // The certificate goes in first, so that OpenSSL can check the key against it.
  if (certificate && key && SSL_CTX_use_certificate(tls, certificate.get()) == 1 &&
      SSL_CTX_use_PrivateKey(tls, key.get()) == 1)
    return tls;
  SSL_CTX_free(tls);
  throw std::runtime_error("the server's certificate and its key do not belong together");
}

// The networks of one home count as one: of the newer kind it has up to 256, each with as many addresses as it likes.
std::string AddressOf(sockaddr_storage& peer, socklen_t size) {
  if (peer.ss_family == AF_INET6) {
    auto& address = reinterpret_cast<sockaddr_in6&>(peer).sin6_addr;
    // Seven bytes stay, which is 56 bits: a fourth group of 2345 becomes 2300. Mapped IPv4
    // addresses are left whole, since they differ only in their last four bytes and would
    // otherwise all count as one peer.
    if (!IN6_IS_ADDR_V4MAPPED(&address)) std::fill(address.s6_addr + 7, address.s6_addr + 16, 0);
  }
  char text[NI_MAXHOST] = "";
  getnameinfo(reinterpret_cast<sockaddr*>(&peer), size, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
  return text;
}

}  // namespace

// Names have to be asked for in small letters, as ReadHead stores them. For a missing one the
// reference leads to a static empty string, so it stays valid.
const std::string& HttpServer::Request::Header(const std::string& name) const {
  static const std::string kNone;
  auto found = headers.find(name);
  return found == headers.end() ? kNone : found->second;
}

struct HttpServer::Parts {
  using State = HttpConnection::State;
  using Connections = std::map<uint64_t, std::unique_ptr<HttpConnection>>;
  using Job = std::pair<uint64_t, Request>;

  Parts(const Options& options_, const HttpServer::Answer& answer_)
      : options(options_), answer(answer_), tls(MakeTls(options_)), listener(Listen(options_)) {
    Watch(listener, kListener, EPOLLIN, true);
    Watch(wake, kWake, EPOLLIN, true);
    // The threads start last, when everything they use has been made and both handles are being
    // watched.
    speaker = std::thread([this] { Speak(); });
    for (int i = 0; i < options.threads; ++i) workers.emplace_back([this] { Work(); });
  }
  ~Parts() {
    {
      std::lock_guard lock(mutex);
      isEnding = true;
    }
    // Answers that are being worked out are waited for; jobs still in the queue are dropped. The
    // handles are closed after the joins because a worker may call Wake until then.
    hasJob.notify_all();
    Wake();
    speaker.join();
    for (std::thread& worker : workers) worker.join();
    connections.clear();
    for (int handle : {listener, poll, wake}) close(handle);
    SSL_CTX_free(tls);
  }

  void Watch(int handle, uint64_t name, uint32_t events, bool isNew) {
    epoll_event event{};
    event.events = events;
    event.data.u64 = name;
    epoll_ctl(poll, isNew ? EPOLL_CTL_ADD : EPOLL_CTL_MOD, handle, &event);
  }
  void Wake() {
    // The eventfd adds these up, so several wakes before the next read make a single event.
    uint64_t one = 1;
    [[maybe_unused]] ssize_t written = write(wake, &one, sizeof one);
  }

  // The first one of whose turn it is; then he waits until all others have had theirs.
  Job TakeJob() {
    // Needs the mutex and at least one turn. An address stands in `turns` once while it has jobs
    // and not at all otherwise. If A has jobs 1, 2 and 3 and B has 4, they are taken in the order
    // 1, 4, 2, 3.
    std::string address = std::move(turns.front());
    turns.pop_front();
    auto his = jobs.find(address);
    Job job = std::move(his->second.front());
    his->second.pop_front();
    his->second.empty() ? (void)jobs.erase(his) : turns.push_back(std::move(address));
    return job;
  }
  void AddJob(uint64_t name, Request request) {
    std::lock_guard lock(mutex);
    auto& his = jobs[request.address];
    // Only the first job brings a turn; with one for each, a busy address would come up more often
    // than the others.
    if (his.empty()) turns.push_back(request.address);
    his.emplace_back(name, std::move(request));
    hasJob.notify_one();
  }

  // ---- On threads of their own
  void Work() {
    for (std::unique_lock lock(mutex);;) {
      hasJob.wait(lock, [this] { return isEnding || !turns.empty(); });
      if (isEnding) return;
      auto [name, request] = TakeJob();
      lock.unlock();
      // Stands unless `answer` returns something else.
      Response response{.status = 500};
      Guarded("server", [&, &request = request] { response = answer(request); });
      lock.lock();
      done.emplace_back(name, std::move(response));
      Wake();
    }
  }

  // ---- With everybody
  void Speak() {
    sigset_t broken;  // a peer that has gone is no reason to end
    sigemptyset(&broken);
    sigaddset(&broken, SIGPIPE);
    // Writes through OpenSSL cannot carry MSG_NOSIGNAL, so the signal is blocked on this thread,
    // which does all the sending.
    pthread_sigmask(SIG_BLOCK, &broken, nullptr);
    auto nextTick = std::chrono::steady_clock::now();
    for (;;) {
      epoll_event events[64];
      // Returns after half a second even when nothing happens, so that deadlines are looked at. If
      // it fails, count is -1 and the loop below is skipped.
      int count = epoll_wait(poll, events, std::size(events), kTickMillis);
      for (int i = 0; i < count; ++i) {
        uint64_t name = events[i].data.u64;
        if (name == kListener)
          Accept();
        else if (name == kWake)
          TakeAnswers();
        else
          Serve(name, events[i].events);
      }
      {
        std::lock_guard lock(mutex);
        if (isEnding) return;
      }
      auto now = std::chrono::steady_clock::now();
      // Under load the loop turns far more often than this; going through all connections is kept
      // to once in half a second, so one may outlive its deadline by about that much.
      if (now < nextTick) continue;
      nextTick = now + std::chrono::milliseconds(kTickMillis);
      std::erase_if(connections, [now](auto& one) { return one.second->deadline() < now; });
    }
  }

  void Accept() {
    for (;;) {
      sockaddr_storage peer{};
      socklen_t size = sizeof peer;
      int socket = accept4(listener, reinterpret_cast<sockaddr*>(&peer), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
      // Out of file handles, the new peer would stay in the queue and the listener would report it
      // again at once. Dropping a connection frees a handle for it.
      if (socket < 0 && errno == EMFILE && MakeRoom("")) continue;
      if (socket < 0) return;
      std::string address = AddressOf(peer, size);
      // Whoever has reached his own limit loses one of his own connections; only then does the
      // limit for all count. If all that could go are being worked on, the new one is refused.
      bool hasRoom = (CountOf(address) < options.connectionsOfOne || MakeRoom(address)) &&
                     (connections.size() < options.connections || MakeRoom(""));
      if (!hasRoom) {
        close(socket);
        continue;
      }
      int yes = 1;
      // Small answers go out at once instead of waiting until earlier bytes are acknowledged.
      setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
      // `last` starts at kWake, so the first connection is 2 and cannot be taken for the listener
      // or the wake handle.
      connections[++last] = std::make_unique<HttpConnection>(socket, tls, address, options);
      Watch(socket, last, EPOLLIN, true);
    }
  }

  // With an address: those from there.
  size_t CountOf(const std::string& address, bool onlyFiles = false) const {
    return size_t(std::ranges::count_if(connections, [&](auto& one) {
      return (address.empty() || one.second->address() == address) && (!onlyFiles || one.second->SendsFile());
    }));
  }

  // Drops who has been idle longest, or else who has been standing still longest.
  bool MakeRoom(const std::string& address, bool onlyFiles = false) {
    // The earliest deadline serves as the measure of age: idle connections all get the same span,
    // so the one that ends first has been idle longest. False when nobody fits.
    auto drop = [&](auto isMeant) {
      auto oldest = connections.end();
      for (auto one = connections.begin(); one != connections.end(); ++one)
        if (isMeant(*one->second) && (address.empty() || one->second->address() == address) &&
            (oldest == connections.end() || one->second->deadline() < oldest->second->deadline()))
          oldest = one;
      if (oldest == connections.end()) return false;
      connections.erase(oldest);
      return true;
    };
    if (onlyFiles) return drop([](const HttpConnection& one) { return one.SendsFile(); });
    // Connections whose request is being worked on are spared.
    return drop([](const HttpConnection& one) { return one.state() == State::kIdle; }) ||
           drop([](const HttpConnection& one) { return one.state() != State::kWorking; });
  }

  void TakeAnswers() {
    uint64_t ignored;
    // Sets the counter back before the answers are taken. The other way round, the wake for an
    // answer added in between would be swallowed, and that answer would lie there until the next
    // one.
    [[maybe_unused]] ssize_t count = read(wake, &ignored, sizeof ignored);
    std::deque<std::pair<uint64_t, Response>> answers;
    {
      std::lock_guard lock(mutex);
      answers.swap(done);
    }
    for (auto& [name, response] : answers) {
      auto found = connections.find(name);
      if (found == connections.end()) continue;
      if (!response.file.empty()) {
        const std::string address = found->second->address();
        // Files may fill half the places: with connectionsOfOne at 8 and four files on their way
        // to an address, a fifth drops the one with the earliest deadline. `found` stays valid, as
        // it is not sending a file yet and a map keeps its other iterators.
        if (CountOf(address, true) >= options.connectionsOfOne / 2) MakeRoom(address, true);
        if (CountOf("", true) >= options.connections / 2) MakeRoom("", true);
      }
      found->second->Answer(std::move(response));
      // While the request was being worked on no events were asked for. This asks for those that
      // the new state needs, or removes the connection if it is over.
      Serve(name, 0);
    }
  }

  void Serve(uint64_t name, uint32_t events) {
    auto found = connections.find(name);
    if (found == connections.end()) return;
    HttpConnection& connection = *found->second;
    // Nobody waits for that answer any more.
    bool isGone = connection.state() == State::kWorking && events & (EPOLLHUP | EPOLLERR);
    if (connection.Proceed()) AddJob(name, connection.TakeRequest());
    if (isGone || connection.state() == State::kOver) {
      connections.erase(found);
      return;
    }
    uint32_t wanted = EPOLLIN;
    if (connection.WantsToWrite()) wanted = EPOLLOUT;
    // Input that nobody reads now would be reported again and again. EPOLLHUP and EPOLLERR come
    // even with 0, which is how a lost peer is noticed meanwhile.
    if (connection.state() == State::kWorking) wanted = 0;
    Watch(connection.socket(), name, wanted, false);
  }

  // A copy of its own, because each connection keeps a reference to it.
  const Options options;
  const HttpServer::Answer answer;
  ssl_ctx_st* const tls;
  const int listener, poll = epoll_create1(EPOLL_CLOEXEC), wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
  Connections connections;
  uint64_t last = kWake;

  std::mutex mutex;
  std::condition_variable hasJob;
  std::map<std::string, std::deque<Job>> jobs;  // by who asks
  std::deque<std::string> turns;                // whose job comes next
  std::deque<std::pair<uint64_t, Response>> done;
  bool isEnding = false;
  std::thread speaker;
  std::vector<std::thread> workers;
};

HttpServer::HttpServer(const Options& options, const Answer& answer)
    : parts_(std::make_unique<Parts>(options, answer)) {}
HttpServer::~HttpServer() = default;

int HttpServer::Port() const {
  sockaddr_storage place{};
  socklen_t size = sizeof place;
  // Asks the socket itself, so with port 0 in the options this gives the one that the system
  // chose.
  getsockname(parts_->listener, reinterpret_cast<sockaddr*>(&place), &size);
  return ntohs(reinterpret_cast<sockaddr_in&>(place).sin_port);  // at the same place for both families
}

}  // namespace engine
