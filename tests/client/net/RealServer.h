/*
 * Lets client tests talk to a real server that runs in the same process. The fixture empties its
 * folder, starts the server and then the network manager; LogIn makes the session, and Ask sends a
 * request and runs frames until its reply is there or the time is up. The singletons outlive a
 * test, so the destructor clears them again.
 */
#pragma once
#include <gtest/gtest.h>

#include "client/core/GameTimer.h"
#include "client/messages/GateMessages.h"
#include "client/messages/LoginMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/stores/AccountDataProxy.h"
#include "engine/scene/World.h"
#include "server/Game.h"
#include "server/Server.h"

namespace game {

// A client without a screen that plays on the real server.
class RealServerTest : public testing::Test {
 protected:
  RealServerTest() {
    std::filesystem::remove_all(folder);
    Protocol::Current() = Protocol::Read(folder / "protocol.json");
    Node::Create("timer")->Add<GameTimer>();
    StartServer();
    NetworkManager::inst()->start();
  }
  // The server member goes only after this body has run, so the client is cleared while a server
  // may still be up.
  ~RealServerTest() override {
    NetworkManager::inst()->clear();
    NetworkManager::inst()->HeartbeatDataInit();
    NetworkEvent::inst()->clear();
    AccountDataProxy::inst()->isLogined = false;
    World::Clear();
  }

  // Again at the same place, with the same accounts.
  void StartServer() {
    server::Places places{.saved = folder / "server"};
    server =
        std::make_unique<server::Server>(places, Protocol::Current(), server::Server::Options{.port = port});
    NetworkConfig::SetHost(server->Address() + "/");
    // The first start passes port 0 and keeps the number after the last colon of the address, so a
    // later start asks for that same port. The colon after "http" is why the search begins at the
    // end.
    port = *ToNumber<int>(server->Address().substr(server->Address().rfind(':') + 1));
  }
  static void Wait(float seconds) {
    // Time passes in frames of 0.02 seconds: Wait(12) is about 600 of them.
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }
  // Sends it and gives the reply; null when there is none.
  template <class Response, class Request>
  Reply<Response> Ask(const Request& request, float seconds = 2) {
    // Shared with the callback, which stays registered after Ask has given up and may still be
    // called then.
    auto reply = std::make_shared<Reply<Response>>();
    NetworkEvent::inst()->SetCallback(Response::wCmd,
                                      [reply](const std::shared_ptr<HttpMsgRspdBase>& message) {
                                        *reply = std::dynamic_pointer_cast<Response>(message);
                                      });
    Send(request);
    for (; seconds > 0 && !*reply; seconds -= 0.02f) Wait(0.02f);
    return *reply;
  }
  void LogIn() {
    auto gate = Ask<Response_Gate>(Request_Gate());
    ASSERT_TRUE(gate);
    // The order matters: the gate's lei is set before the login is sent, and k1 of the login's
    // reply before anything later. A failed ASSERT leaves only LogIn, not the test that called it.
    FileUtils::SetDkkIndex(gate->lei);
    Request_User_Login request;
    request.osType = 1;
    request.deviceId = "device";
    auto login = Ask<Response_User_Login>(request);
    ASSERT_TRUE(login);
    ASSERT_EQ(login->errorCode, 0);
    FileUtils::SetEnc(login->k1);
    AccountDataProxy::inst()->isLogined = true;
  }

  Path folder = "build/test/real-server";
  int port = 0;
  std::unique_ptr<server::Server> server;
};

}  // namespace game
