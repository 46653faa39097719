#include "client/net/NetworkEvent.h"

#include <gtest/gtest.h>

#include "client/player/messages/UserMessages.h"

namespace game {
namespace {

struct NameStore : Object {
  void Take(const Reply<Response_User_ChangeName>& reply) { name = reply->nickName; }
  std::string name;
};

TEST(NetworkEventTest, RepliesReachTheirOwnersWhileTheyLive) {
  NetworkEvent::inst()->clear();
  int lost = 0;
  auto reply = std::make_shared<Response_User_ChangeName>();
  reply->nickName = "Ida";
  {
    NameStore store;
    OnReply(&store, &NameStore::Take, [&] { ++lost; });
    NetworkEvent::inst()->OnSuccess(10108, reply);
    NetworkEvent::inst()->OnSuccess(10108, std::make_shared<Response_User_Data>());
    NetworkEvent::inst()->OnFailed(10108);
    EXPECT_EQ(store.name, "Ida");
    EXPECT_EQ(lost, 1);
  }
  NetworkEvent::inst()->OnSuccess(10108, reply);
  NetworkEvent::inst()->OnFailed(10108);
  EXPECT_EQ(lost, 1);
  NetworkEvent::inst()->clear();
}

TEST(NetworkEventTest, KeepsTheFailureThatALaterListenerDoesNotBring) {
  std::string calls;
  auto note = [&](char c) { return [&calls, c](const std::shared_ptr<HttpMsgRspdBase>&) { calls += c; }; };
  NetworkEvent::inst()->SetCallback(10110, note('a'), note('b'));
  NetworkEvent::inst()->SetCallback(10110, note('c'));
  NetworkEvent::inst()->OnSuccess(10110, nullptr);
  NetworkEvent::inst()->OnFailed(10110);
  EXPECT_EQ(calls, "cb");
  NetworkEvent::inst()->clear();
}

}  // namespace
}  // namespace game
