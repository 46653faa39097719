#pragma once
#include <httplib.h>

#include <csignal>

#include "client/messages/LoginMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/MessageBody.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "server/Game.h"
#include "server/Server.h"
#include "tests/server/Guest.h"

namespace servertest {

// Somebody at the server's address who only knows the protocol.
class NOT_REFLECTED Visitor {
 public:
  Visitor(const std::string& address, const Protocol& protocol) : http(address), protocol_(protocol) {
    http.set_tcp_nodelay(true);
  }

  // None when there was no answer that the key opens. Without a key nothing is secret.
  template <class Reply>
  std::optional<Reply> Ask(const char* path, const HttpMsgRqstBase& request, const std::string& key = "") {
    std::string body = WriteRequestBody(MessageText(request), 0);
    if (!key.empty()) body = WriteSecretRequestBody(ToHex(*FileUtils::Encrypt(body, key, protocol_.iv)));
    auto result = http.Post(path, {{"x-kv-token", session}}, body, "application/x-www-form-urlencoded");
    status = result ? result->status : 0;
    if (status != 200) return std::nullopt;
    if (result->has_header("x-kv-token")) session = result->get_header_value("x-kv-token");
    std::string list = result->body;
    if (!key.empty()) list = FileUtils::Decrypt(FromHex(list).value_or(""), key, protocol_.iv).value_or("");
    std::shared_ptr<Reply> last;
    ReadReplyBody(
        list, [&](const std::string& text) { last = std::dynamic_pointer_cast<Reply>(ReadResponse(text)); });
    return last ? std::optional(*last) : std::nullopt;
  }
  // The session's key; empty when he was turned away.
  std::string LogIn() {
    auto login = Ask<Response_User_Login>("/game/login", Request_User_Login(), protocol_.keys[0]);
    return login && !login->errorCode ? login->k1 : "";
  }

  httplib::Client http;
  std::string session;
  int status = 0;

 private:
  const Protocol& protocol_;
};

// A server at an address, with somebody who visits it.
class OverHttp : public testing::Test {
 protected:
  OverHttp() {
    std::signal(SIGPIPE, SIG_IGN);  // the server hangs up on whoever sends too much
    protocol.keys = {"12345678", "abcdefgh"};
    protocol.iv = "initvect";
    places.saved = Play::MakeFolder();
    Start();
  }
  void Start(const server::Server::Options& options = {}) {
    visitor.reset();
    server.reset();
    server = std::make_unique<server::Server>(places, protocol, options);
    visitor = std::make_unique<Visitor>(server->Address(), protocol);
  }

  Protocol protocol;
  server::Places places;
  std::unique_ptr<server::Server> server;
  std::unique_ptr<Visitor> visitor;
};

}  // namespace servertest
