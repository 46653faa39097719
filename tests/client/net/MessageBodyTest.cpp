/*
 * Tests the outer form of the traffic: a request body that carries one scrambled message in a form
 * field, and a reply body that is a list of quoted scrambled messages. ReadReplyBody takes a reply
 * apart and passes on each text, and ReadResponse makes a message object of a text like
 * "10101|{}". The last case sends damaged replies through both stages in turn.
 */
#include "client/net/MessageBody.h"

#include <gmock/gmock.h>

#include <random>

#include "client/messages/GateMessages.h"
#include "client/messages/UserMessages.h"
#include "client/net/FileUtils.h"

namespace game {
namespace {

// Messages are handed over while the body is still being read, so the result holds those before
// the first bad one even when reading fails. Only isGood tells a complete list from a broken one.
std::vector<std::string> Read(std::string_view body, bool* isGood = nullptr) {
  std::vector<std::string> messages;
  bool good = ReadReplyBody(body, [&](const std::string& message) { messages.push_back(message); });
  if (isGood) *isGood = good;
  return messages;
}

TEST(MessageBodyTest, RequestsReachTheServer) {
  Request_User_ChangeName sent;
  // The name contains &, = and +, which have a meaning of their own in a form body and would cut
  // or change the text if they went out unencoded.
  sent.nickName = "Ida & Söhne=+/";
  std::string body = WriteRequestBody(MessageText(sent), 86400);
  EXPECT_THAT(body, testing::AllOf(testing::StartsWith("&data="), testing::EndsWith("&ts=86400")));
  EXPECT_EQ(Unscramble(RequestData(body)), MessageText(sent));
  EXPECT_EQ(RequestData(WriteSecretRequestBody("00ff")), "00ff");
  EXPECT_EQ(RequestData("data"), "");
}

TEST(MessageBodyTest, RepliesReadUpToTheFirstBadOne) {
  std::vector<std::string> sent{"10101|{}", "10106|{\"f\":1}", "10096|{\"f\":\"商店\"}"};
  bool good = false;
  EXPECT_EQ(Read(WriteReplyBody(sent), &good), sent);
  EXPECT_TRUE(good);
  std::string first = Concat("\"", Scramble(sent[0]), "\"");
  // Each body comes with the number of messages delivered before it fails. In the fifth, a good
  // message follows the bad one and is not delivered, so the count stays 1.
  for (auto& [body, count] :
       std::initializer_list<std::pair<std::string, size_t>>{{"", 0},
                                                             {"[]", 0},
                                                             {"{}", 0},
                                                             {"[", 0},
                                                             {Concat("[", first, ",\"\",", first, "]"), 1},
                                                             {Concat("[", first, ",7]"), 1},
                                                             {Concat("[", first, ",\"b????????\"]"), 1}}) {
    EXPECT_EQ(Read(body, &good).size(), count) << body;
    EXPECT_FALSE(good) << body;
  }
}

TEST(MessageBodyTest, WhatIsNoMessageGivesNone) {
  EXPECT_TRUE(ReadResponse("10101|{\"c\":104}"));
  // 10088 is the number of Request_Gate, so it is well formed but no response answers to it.
  for (const char* text :
       {"", "10101", "10101|", "1010|{}", "abcde|{}", "10088|{}", "-1010|{}", "10101|{\"c\":}"})
    EXPECT_FALSE(ReadResponse(text)) << text;
}

// Cut, flipped, of wrong types, deeply nested, with huge numbers: nothing of that may do harm.
TEST(MessageBodyTest, DamagedRepliesEndInFailures) {
  // A fixed seed repeats the same damage in each run, so a failure can be reproduced.
  std::mt19937 random(7);
  // Draws from 0 to count - 1. The count must not be zero, since count - 1 would wrap round to the
  // largest size.
  auto below = [&](size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(random); };
  Response_Gate gate;
  gate.noticeList.resize(3);
  gate.noticeList[1].noticeTitle = "news";
  Response_User_Data user;
  user.userData.nickName = "Ida";
  const std::vector<std::string> good{MessageText(gate), MessageText(user)};
  const std::string values[] = {
      "null",        "[[[[[]]]]]",           "{}",  "-1", "1e999", "99999999999999999999999",
      "\"\\ud800\"", std::string(5000, '['), "true"};
  int unread = 0;
  for (int i = 0; i < 1000; ++i) {
    std::vector<std::string> messages = good;
    std::string& text = messages[below(2)];
    // The remainder of i chooses the damage. 0 cuts the text, 1 flips one of the low seven bits of
    // a byte, and 2 puts an odd value behind a colon. These happen before scrambling, so they
    // reach the JSON reader; 3 hits the finished body instead.
    if (i % 4 == 0) text.resize(below(text.size()));
    if (i % 4 == 1) text[below(text.size())] ^= char(1 << below(7));
    if (i % 4 == 2)
      if (size_t colon = text.find(':', below(text.size())); colon != text.npos)
        text.replace(colon + 1, 1, values[below(std::size(values))]);
    std::string body = WriteReplyBody(messages);
    if (i % 4 == 3) body[below(body.size())] = char(below(256));
    bool isGood = false;
    for (const std::string& message : Read(body, &isGood)) unread += !ReadResponse(message);
    unread += !isGood;
  }
  // Some rounds change nothing that matters, for example when no colon is found. The bound makes
  // sure that the damage does arrive in a good part of them.
  EXPECT_GT(unread, 500);
}

}  // namespace
}  // namespace game
