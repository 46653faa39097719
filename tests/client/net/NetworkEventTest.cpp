/*
 * Checks who hears of a reply or a failure, and which requests are held back while an equal one is
 * unanswered. The cases play the network themselves by calling OnSuccess and OnFailed with command
 * numbers. All of them use the one NetworkEvent::inst(), so each clears it at the end; its
 * callbacks refer to local variables that are gone afterwards.
 */
#include "client/net/NetworkEvent.h"

#include <gtest/gtest.h>

#include "client/messages/MarketMessages.h"
#include "client/messages/UserMessages.h"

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
    // A reply of another class under the same number must not reach Take, which would read it as a
    // name change.
    NetworkEvent::inst()->OnSuccess(10108, std::make_shared<Response_User_Data>());
    NetworkEvent::inst()->OnFailed(10108);
    EXPECT_EQ(store.name, "Ida");
    EXPECT_EQ(lost, 1);
  }
  // The store is destroyed by now. Its callbacks must be skipped, since they would write into a
  // dead object, and lost stays at 1.
  NetworkEvent::inst()->OnSuccess(10108, reply);
  NetworkEvent::inst()->OnFailed(10108);
  EXPECT_EQ(lost, 1);
  NetworkEvent::inst()->clear();
}

TEST(NetworkEventTest, KeepsTheFailureThatALaterListenerDoesNotBring) {
  std::string calls;
  auto note = [&](char c) { return [&calls, c](const std::shared_ptr<HttpMsgRspdBase>&) { calls += c; }; };
  NetworkEvent::inst()->SetCallback(10110, note('a'), note('b'));
  // Replaces 'a' but leaves 'b' in place, because no failure callback is given here. Success then
  // adds "c" and failure "b".
  NetworkEvent::inst()->SetCallback(10110, note('c'));
  NetworkEvent::inst()->OnSuccess(10110, nullptr);
  NetworkEvent::inst()->OnFailed(10110);
  EXPECT_EQ(calls, "cb");
  NetworkEvent::inst()->clear();
}

TEST(NetworkEventTest, WhatCostsSomethingIsAskedForOnce) {
  NetworkEvent* events = NetworkEvent::inst();
  int sent = 0;
  ListenerId counter = events->onSendRequest.Add([&](const std::shared_ptr<HttpMsgRqstBase>&) { ++sent; });
  Object window, other;
  Request_User_ChangeName request;
  // Tells whether SendOnce let the request through, by comparing the count before and after.
  auto tap = [&](Object& where, int subject) {
    int before = sent;
    SendOnce(&where, request, subject);
    return sent > before;
  };
  EXPECT_TRUE(tap(window, 1));
  EXPECT_FALSE(tap(window, 1));
  EXPECT_FALSE(tap(other, 1)) << "from wherever it is bought";
  EXPECT_TRUE(tap(window, 2));
  events->OnSuccess(10110, nullptr);
  EXPECT_FALSE(tap(window, 1)) << "the answer to something else";
  // An answer releases the oldest subject that waits, here 1; subject 2 was sent later and is
  // still held back.
  events->OnSuccess(10108, std::make_shared<Response_User_ChangeName>());
  EXPECT_TRUE(tap(window, 1));
  EXPECT_FALSE(tap(window, 2));
  events->OnFailed(10107);
  // Now 2 is the oldest, since 1 was sent again after it, and the failure releases it.
  events->OnFailed(10108);
  EXPECT_TRUE(tap(window, 2));
  Request_Market_DealWith deal;
  SendOnce(&window, deal);
  events->OnSuccess(deal.wCmd, nullptr);
  int before = sent;
  SendOnce(&window, deal);
  EXPECT_EQ(sent, before + 1) << "it was taken without a word";
  events->StopWaiting(&window);
  EXPECT_TRUE(tap(window, 1) && tap(window, 2)) << "the window was closed";
  // The listener refers to sent, which ends with this function.
  events->onSendRequest.Remove(counter);
  events->clear();
}

}  // namespace
}  // namespace game
