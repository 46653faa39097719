#include <gtest/gtest.h>

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/messages/GateMessages.h"
#include "client/messages/UserMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/stores/AccountDataProxy.h"
#include "server/Game.h"
#include "server/Server.h"

namespace game {
namespace {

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
  ~RealServerTest() override {
    NetworkManager::inst()->HeartbeatDataInit();
    NetworkManager::inst()->clear();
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
    port = *ToNumber<int>(server->Address().substr(server->Address().rfind(':') + 1));
  }
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }
  // Sends it and gives the reply; null when there is none.
  template <class Response, class Request>
  Reply<Response> Ask(const Request& request, float seconds = 2) {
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

TEST_F(RealServerTest, LogsInAndStaysAlive) {
  LogIn();
  auto data = Ask<Response_User_Data>(Request_User_Data());
  ASSERT_TRUE(data);
  EXPECT_EQ(data->errorCode, 0);
  EXPECT_GT(data->userData.level, 0);
  NetworkManager::inst()->HeartbeatDataInit();
  NetworkManager::inst()->startKeepAlive();
  Wait(12);
  EXPECT_TRUE(NetworkManager::inst()->isOnline);
  EXPECT_GT(NetworkManager::inst()->lastHeartbeat.timestamp, 0);

  server = nullptr;
  Wait(10);
  EXPECT_FALSE(NetworkManager::inst()->isOnline);
  StartServer();
  Wait(6);
  EXPECT_TRUE(NetworkManager::inst()->isOnline);
}

TEST_F(RealServerTest, APortHasOneServer) {
  EXPECT_THROW(server::Server({.saved = folder / "other"}, Protocol::Current(), {.port = port}),
               std::runtime_error);
}

TEST_F(RealServerTest, ARequestOutlastsAServerThatComesBack) {
  LogIn();
  server = nullptr;
  int lost = 0;
  NetworkEvent::inst()->SetCallback(Response_User_Data::wCmd, {}, [&](auto&) { ++lost; });
  EXPECT_FALSE(Ask<Response_User_Data>(Request_User_Data(), 6));
  EXPECT_EQ(lost, 1);

  Reply<Response_User_Data> reply;
  NetworkEvent::inst()->SetCallback(Response_User_Data::wCmd,
                                    [&](const std::shared_ptr<HttpMsgRspdBase>& message) {
                                      reply = std::dynamic_pointer_cast<Response_User_Data>(message);
                                    });
  Send(Request_User_Data());
  Wait(2);
  StartServer();
  Wait(4);
  ASSERT_TRUE(reply) << "the session goes on, and so does the request";
  EXPECT_EQ(reply->errorCode, 0);
  EXPECT_EQ(lost, 1);
}

}  // namespace
}  // namespace game
