/*
 * Speaks HTTP/1 with one peer over a non-blocking socket, plain or through OpenSSL, as a state
 * machine. Proceed gathers bytes in in_ until Judge finds a whole request; the owner then takes it
 * and calls Answer, which writes as much as the socket accepts, and further calls of Proceed send
 * the rest. Afterwards the connection is idle, reads the next request or is over. Enter sets a
 * deadline with each state, but it is the owner who has to act on it.
 */
#include "engine/net/HttpConnection.h"

#include <fcntl.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Text.h"

namespace engine {
namespace {

constexpr size_t kLongestHead = 16 << 10, kPiece = 64 << 10;
// Whoever takes less of an answer before his time is over has gone.
constexpr size_t kLeastProgress = 128 << 10;
// The server itself is never given up.
constexpr double kWhileWorking = 3600;

enum Status {
  kGood = 200,
  kBadRequest = 400,
  kLengthRequired = 411,
  kTooLarge = 413,
  kWrongKind = 415,
  kLongHead = 431,
};

}  // namespace

HttpConnection::HttpConnection(int socket, ssl_ctx_st* tls, const std::string& address,
                               const HttpServer::Options& options)
    : socket_(socket), address_(address), options_(options) {
  // The time runs from the start, so a peer that connects and stays silent meets the deadline too.
  // The options are held by reference and have to outlive the connection.
  Enter(State::kReading, options.seconds);
  if (!tls) return;
  tls_ = SSL_new(tls);
  SSL_set_fd(tls_, socket);
  // The handshake happens inside the first calls of SSL_read and so falls under the same deadline.
  SSL_set_accept_state(tls_);
}

HttpConnection::~HttpConnection() {
  // SSL_free takes null, and it leaves the socket open, as SSL_set_fd does not hand over
  // ownership.
  SSL_free(tls_);
  if (file_ >= 0) close(file_);
  close(socket_);
}

void HttpConnection::Enter(State state, double seconds) {
  state_ = state;
  deadline_ = std::chrono::steady_clock::now() + std::chrono::milliseconds(int64_t(seconds * 1000));
}

// ---- Bytes

int HttpConnection::Checked(int result) {
  if (result > 0) return result;
  int why = SSL_get_error(tls_, result);
  // Taken from the error, not from the direction of the call: TLS may have to write before it can
  // read, and the other way round.
  wantsToWrite_ = why == SSL_ERROR_WANT_WRITE;
  return wantsToWrite_ || why == SSL_ERROR_WANT_READ ? 0 : -1;
}

int HttpConnection::Receive(char* bytes, size_t size) {
  if (tls_) {
    ERR_clear_error();  // those of others on this thread would count
    return Checked(SSL_read(tls_, bytes, int(size)));
  }
  ssize_t count = recv(socket_, bytes, size, 0);
  if (count > 0) return int(count);
  // A count of 0 means that the peer has closed its side, which is the end here.
  return count < 0 && (errno == EAGAIN || errno == EINTR) ? 0 : -1;
}

int HttpConnection::Send(std::string_view bytes) {
  if (tls_) {
    ERR_clear_error();
    return Checked(SSL_write(tls_, bytes.data(), int(bytes.size())));
  }
  // Without MSG_NOSIGNAL a peer that has gone would raise SIGPIPE.
  ssize_t count = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
  if (count >= 0) return int(count);
  wantsToWrite_ = errno == EAGAIN || errno == EINTR;
  return wantsToWrite_ ? 0 : -1;
}

bool HttpConnection::Proceed() {
  wantsToWrite_ = false;
  if (state_ == State::kWriting) WriteSome();
  // WriteSome may just have finished an answer. The next request may already lie in in_, where no
  // event of the socket would announce it, so reading goes on in the same call.
  return (state_ == State::kIdle || state_ == State::kReading) && ReadSome();
}

// ---- The request

bool HttpConnection::ReadSome() {
  char piece[16 << 10];
  for (;;) {
    // Judged before anything is received, because a request that was sent ahead may be whole
    // already.
    if (int status = in_.empty() ? 0 : Judge()) {
      if (status == kGood) {
        Enter(State::kWorking, kWhileWorking);
        return true;
      }
      closes_ = true;  // what follows cannot be told from the rest of this one
      Answer({.status = status});
      return false;
    }
    int count = Receive(piece, sizeof piece);
    if (count < 0) state_ = State::kOver;
    if (count <= 0) return false;
    // The first byte of a request starts its time. Later bytes do not put it off, so the whole
    // request has to come within options_.seconds.
    if (state_ == State::kIdle) Enter(State::kReading, options_.seconds);
    in_.append(piece, size_t(count));
  }
}

int HttpConnection::Judge() {
  if (!headSize_) {
    size_t end = in_.find("\r\n\r\n");
    // While the blank line is missing, `end` is npos and the bytes so far count instead; a head
    // cannot grow beyond the limit by never ending.
    if (std::min(end, in_.size()) > kLongestHead) return kLongHead;
    if (end == in_.npos) return 0;
    headSize_ = end + 4;
    int status = ReadHead(std::string_view(in_).substr(0, end));
    if (status != kGood) return status;
  }
  // When `end` is 100, headSize_ is 104; with a content length of 5 the request is whole at 109
  // bytes, and byte 110 stays in in_ for the next one.
  if (in_.size() < headSize_ + bodySize_) return 0;
  request_.body = in_.substr(headSize_, bodySize_);
  in_.erase(0, headSize_ + bodySize_);
  headSize_ = bodySize_ = 0;
  return kGood;
}

int HttpConnection::ReadHead(std::string_view head) {
  std::vector<std::string_view> lines = Split(head, '\n'), words = Split(Trim(lines[0]), ' ');
  if (words.size() != 3 || !words[2].starts_with("HTTP/1.")) return kBadRequest;
  request_ = {};
  request_.method = words[0];
  request_.path = words[1].substr(0, words[1].find('?'));
  request_.address = address_;
  for (size_t i = 1; i < lines.size(); ++i) {
    size_t colon = lines[i].find(':');
    if (colon == lines[i].npos) return kBadRequest;
    std::string name = Lower(lines[i].substr(0, colon));
    // Of a name that comes twice the first value is kept, except that a second content-length
    // spoils the request.
    bool isNew = request_.headers.emplace(name, Trim(lines[i].substr(colon + 1))).second;
    // Of two that differ nobody can say which one counts.
    if (!isNew && name == "content-length") return kBadRequest;
  }
  closes_ = words[2] == "HTTP/1.0" || Lower(request_.Header("connection")) == "close";
  // Only what says its size beforehand, and has it.
  if (request_.headers.count("transfer-encoding")) return kLengthRequired;
  if (request_.headers.count("content-encoding")) return kWrongKind;
  const std::string& length = request_.Header("content-length");
  auto size = ToNumber<uint64_t>(length.empty() ? "0" : length);
  if (!size) return kBadRequest;
  // The limit for a path replaces the general one. This is decided from the head alone, so nobody
  // waits for a body that is too large.
  auto special = options_.largestBodyAt.find(request_.path);
  if (*size > (special == options_.largestBodyAt.end() ? options_.largestBody : special->second))
    return kTooLarge;
  bodySize_ = size_t(*size);
  return kGood;
}

// ---- The answer

void HttpConnection::Answer(HttpServer::Response response) {
  if (!response.file.empty()) {
    file_ = open(response.file.c_str(), O_RDONLY | O_CLOEXEC);
    fileAt_ = response.from;
    // When the file cannot be opened the whole response is replaced, so its headers do not go out
    // with the 404.
    fileLeft_ = file_ < 0 ? 0 : response.size;
    if (file_ < 0) response = {.status = 404};
  }
  int64_t size = file_ < 0 ? int64_t(response.body.size()) : response.size;
  out_ = Concat("HTTP/1.1 ", response.status, response.status < 300 ? " OK" : " Refused",
                "\r\nContent-Type: text/plain\r\nContent-Length: ", size,
                closes_ ? "\r\nConnection: close" : "");
  for (const std::string& header : response.headers) out_.append("\r\n").append(header);
  out_.append("\r\n\r\n").append(response.body);
  sent_ = progress_ = 0;
  Enter(State::kWriting, options_.seconds);
  WriteSome();
}

bool HttpConnection::FillFromFile() {
  out_.resize(size_t(std::min<int64_t>(fileLeft_, kPiece)));
  sent_ = 0;
  ssize_t count = pread(file_, out_.data(), out_.size(), fileAt_);
  if (count <= 0) return false;  // it has become shorter
  out_.resize(size_t(count));
  fileAt_ += count;
  fileLeft_ -= count;
  return true;
}

void HttpConnection::WriteSome() {
  while (sent_ < out_.size() || fileLeft_ > 0) {
    // The head has already promised the full length, so breaking off is the only way left to show
    // that the file gave out.
    if (sent_ == out_.size() && !FillFromFile()) {
      state_ = State::kOver;
      return;
    }
    // After a 0 the next call offers the same bytes from sent_ on, as OpenSSL demands of a
    // repeated write.
    int count = Send(std::string_view(out_).substr(sent_));
    if (count < 0) state_ = State::kOver;
    if (count <= 0) return;
    sent_ += size_t(count);
    progress_ += size_t(count);
    // Each 128 KiB that the peer takes buys it another options_.seconds; less than that leaves the
    // deadline as it is.
    if (progress_ >= kLeastProgress) {
      progress_ = 0;
      Enter(State::kWriting, options_.seconds);
    }
    // Of a file a piece at a time: others have their turns between them.
    wantsToWrite_ = sent_ == out_.size() && fileLeft_ > 0;
    // A file of 150 KiB leaves in four turns at best: the head, 64, 64 and 22 KiB.
    if (wantsToWrite_) return;
  }
  out_ = {};
  sent_ = 0;
  // Back to -1, because SendsFile and the next Answer tell by it whether a file is being sent.
  if (file_ >= 0) close(std::exchange(file_, -1));
  if (closes_)
    state_ = State::kOver;
  else if (in_.empty())
    Enter(State::kIdle, options_.idleSeconds);
  else
    Enter(State::kReading, options_.seconds);
}

}  // namespace engine
