#pragma once
#include <chrono>

#include "engine/net/HttpServer.h"

struct ssl_st;
struct ssl_ctx_st;

namespace engine {

// One peer of an HttpServer: what has come from it and what is on its way to it. Nothing here ever waits.
class HttpConnection {
 public:
  using Time = std::chrono::steady_clock::time_point;
  enum class State { kIdle, kReading, kWorking, kWriting, kOver };

  HttpConnection(int socket, ssl_ctx_st* tls, const std::string& address, const HttpServer::Options& options);
  ~HttpConnection();
  HttpConnection(const HttpConnection&) = delete;

  // Reads or writes what it can. True when a request is there whole: from then on it waits for the answer.
  bool Proceed();
  HttpServer::Request TakeRequest() { return std::move(request_); }
  void Answer(HttpServer::Response response);

  State state() const { return state_; }
  const std::string& address() const { return address_; }
  int socket() const { return socket_; }
  bool SendsFile() const { return file_ >= 0; }
  bool WantsToWrite() const { return wantsToWrite_; }
  // It is given up then.
  Time deadline() const { return deadline_; }

 private:
  void Enter(State state, double seconds);
  // Bytes moved; 0 when there is nothing to do for now, -1 at the end.
  int Receive(char* bytes, size_t size);
  int Send(std::string_view bytes);
  int Checked(int result);

  bool ReadSome();
  void WriteSome();
  // The status of the answer when the request is none; 200 when it is whole, 0 while something lacks.
  int Judge();
  int ReadHead(std::string_view head);
  bool FillFromFile();

  const int socket_;
  ssl_st* tls_ = nullptr;
  const std::string address_;
  const HttpServer::Options& options_;
  State state_ = State::kReading;
  Time deadline_;
  bool wantsToWrite_ = false, closes_ = false;

  std::string in_;
  size_t headSize_ = 0, bodySize_ = 0;  // 0 until the head has been read
  HttpServer::Request request_;

  std::string out_;
  size_t sent_ = 0;
  size_t progress_ = 0;  // bytes sent since the deadline was last put off
  int file_ = -1;
  int64_t fileAt_ = 0, fileLeft_ = 0;
};

}  // namespace engine
