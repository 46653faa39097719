/*
 * Checks how a session lives through the loss of its server. Setting the server to null takes it
 * away, and StartServer brings it back at the same port and with the same saved folder. The tests
 * then expect the client to be online again and an open request to be answered without a new
 * login.
 */
#include "tests/client/net/RealServer.h"

#include "client/messages/UserMessages.h"

namespace game {
namespace {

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

  // Ten seconds without a server must be enough for the client to notice, and six with the new one
  // enough to recover.
  server = nullptr;
  Wait(10);
  EXPECT_FALSE(NetworkManager::inst()->isOnline);
  StartServer();
  Wait(6);
  EXPECT_TRUE(NetworkManager::inst()->isOnline);
}

TEST_F(RealServerTest, APortHasOneServer) {
  // The folder differs from the fixture's, so that the port is the only thing the two servers
  // compete for.
  EXPECT_THROW(server::Server({.saved = folder / "other"}, Protocol::Current(), {.port = port}),
               std::runtime_error);
}

TEST_F(RealServerTest, ARequestOutlastsAServerThatComesBack) {
  LogIn();
  server = nullptr;
  int lost = 0;
  // Counts failures only. Ask sets a reply callback for the same command afterwards, and the count
  // of one shows that this handler is still called.
  NetworkEvent::inst()->SetCallback(Response_User_Data::wCmd, {}, [&](auto&) { ++lost; });
  EXPECT_FALSE(Ask<Response_User_Data>(Request_User_Data(), 6));
  EXPECT_EQ(lost, 1);

  Reply<Response_User_Data> reply;
  NetworkEvent::inst()->SetCallback(Response_User_Data::wCmd,
                                    [&](const std::shared_ptr<HttpMsgRspdBase>& message) {
                                      reply = std::dynamic_pointer_cast<Response_User_Data>(message);
                                    });
  // Sent while no server is there. Two seconds later it comes back, and the reply has up to ten
  // more to arrive; lost staying at 1 shows that this request was not reported as failed.
  Send(Request_User_Data());
  Wait(2);
  StartServer();
  for (int second = 0; second < 10 && !reply; ++second) Wait(1);
  ASSERT_TRUE(reply) << "the session goes on, and so does the request";
  EXPECT_EQ(reply->errorCode, 0);
  EXPECT_EQ(lost, 1);
}

}  // namespace
}  // namespace game
