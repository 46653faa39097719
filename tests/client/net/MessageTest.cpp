/*
 * Checks how messages are written as JSON, read back and created by number. The round trips walk
 * over the registered types and their field descriptions, so a new message class is covered
 * without a test of its own: Fill gives the fields distinct values, Encode and Decode carry them
 * across, and IsSame compares both objects along the same descriptions. The remaining cases pin
 * exact texts and what is left in a message when reading stops early. Requests draw their sequence
 * numbers from MsgHead::keyMsgSeqBase, which the whole process shares.
 */
#include <climits>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/messages/CityMessages.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/GateMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/JsonText.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/RoleDress.h"
#include "client/messages/UnionAidMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"

using namespace game;

namespace {

// Gives every number, text and list below the object another content, lists two elements.
void Fill(const Type& type, void* value, int& next, int depth = 0) {
  // The counter is passed by reference and rises with each visit, also for records and lists, so
  // no two values below one message are alike and swapped fields show up.
  ++next;
  switch (type.kind) {
    case Kind::kInt:
      // Odd counts stay positive and even ones turn negative: 7 gives 7, 8 gives -8. The 64-bit
      // values start above 5,000,000,000, so one that is squeezed into 32 bits comes back changed.
      if (type.size == 4)
        *static_cast<int32_t*>(value) = next % 2 ? next : -next;
      else
        *static_cast<int64_t*>(value) = 5'000'000'000 + next;
      return;
    // A quote, a backslash, a line break, a control character and non-ASCII letters each need care
    // when they are written as JSON.
    case Kind::kText:
      *static_cast<std::string*>(value) = Concat("\"", next, "\\\n\x01 商店");
      return;
    case Kind::kRecord:
      for (const FieldInfo& field : type.info()->fields) Fill(*field.type, field.In(value), next, depth + 1);
      return;
    case Kind::kList:
      // Each element is filled before the next is appended, since growing the list may move the
      // earlier ones. The depth limit ends types that contain lists of themselves; below it a list
      // stays empty.
      for (int i = 0; i < 2 && depth < 9; ++i) Fill(*type.element, type.append(value), next, depth + 1);
      return;
    default:
      // FAIL returns from the function, which works only because Fill returns void.
      FAIL() << "a message field of a kind that cannot travel";
  }
}

bool IsSame(const Type& type, void* a, void* b) {
  switch (type.kind) {
    case Kind::kInt:
      return std::memcmp(a, b, type.size) == 0;
    case Kind::kText:
      return *static_cast<std::string*>(a) == *static_cast<std::string*>(b);
    case Kind::kRecord:
      return std::ranges::all_of(type.info()->fields,
                                 [&](auto& field) { return IsSame(*field.type, field.In(a), field.In(b)); });
    // Lists arrive here. The check of i against the count of b comes first so that at is not asked
    // for an element beyond its end; the counts are compared last, for the case that b is longer.
    default:
      for (size_t i = 0; i < type.count(a); ++i)
        if (i >= type.count(b) || !IsSame(*type.element, type.at(a, i), type.at(b, i))) return false;
      return type.count(a) == type.count(b);
  }
}

// False when the text is no JSON or a field does not fit. The message keeps what was read before
// that point, which the cases below rely on.
template <class Message>
bool DecodeFrom(const std::string& text, Message& message) {
  JsonText json;
  return json.Parse(text) && message.Decode(json);
}

std::vector<const TypeInfo*> ClassesOf(const TypeInfo* base) {
  std::vector<const TypeInfo*> classes;
  for (const TypeInfo* type : AllTypes())
    if (type != base && type->Is(base)) classes.push_back(type);
  return classes;
}

template <class Message>
void CheckAllGoRound() {
  for (const TypeInfo* type : ClassesOf(InfoOf<Message>())) {
    SCOPED_TRACE(type->name);
    // create returns an untyped pointer. The cast holds because ClassesOf lets only classes
    // derived from Message through.
    std::unique_ptr<Message> sent(static_cast<Message*>(type->create()));
    std::unique_ptr<Message> received(static_cast<Message*>(type->create()));
    int next = 0;
    for (const FieldInfo& field : type->fields) Fill(*field.type, field.In(sent.get()), next);

    EXPECT_TRUE(DecodeFrom(sent->Encode(), *received));
    for (const FieldInfo& field : type->fields)
      EXPECT_TRUE(IsSame(*field.type, field.In(sent.get()), field.In(received.get()))) << field.name;
    // Each class needs an entry called after it with "_Cmd" behind, and it must give the number
    // that the object itself reports.
    EXPECT_EQ(MsgType::Find(Concat(type->name, "_Cmd")), sent->GetCMD());
  }
}

}  // namespace

TEST(Message, EveryRequestGoesRound) { CheckAllGoRound<HttpMsgRqstBase>(); }
TEST(Message, EveryResponseGoesRound) { CheckAllGoRound<HttpMsgRspdBase>(); }

TEST(Message, RequestsAreWrittenCompactly) {
  // Makes the numbers below exact: the three requests get 42, 43 and 44, whatever ran before in
  // this process.
  MsgHead::keyMsgSeqBase = 41;
  Request_User_BuyDress dress;
  Request_Design_SetFloor floor;
  floor.floorList.push_back({3, 0, 2001});
  EXPECT_EQ(dress.Encode(), R"({"_0":42,"_1":10111,"c":[]})");
  // The middle member of the record is 0 and is left out, so "c" is missing between "b" and "d".
  // An empty list is written nevertheless, as the line before shows.
  EXPECT_EQ(floor.Encode(), R"({"_0":43,"_1":11134,"d":[{"_":0,"b":3,"d":2001}]})");

  Request_Gate gate;
  gate.osType = 1;
  gate.appVer = "1.0";
  gate.resVer = "7";
  EXPECT_EQ(gate.Encode(), R"({"_0":44,"_1":10088,"c":1,"e":"1.0","f":"7"})");
  // The readable form uses the full field names and also shows fields that Encode omits, such as
  // lang with its 0.
  EXPECT_EQ(gate.GetJsonParams(),
            R"({"msgSeq":44,"wCmd":10088,"osType":1,"lang":0,"appVer":"1.0","resVer":"7","gameUrl":""})");
}

TEST(Message, SecretsShowOnlyTheirLengthInLogs) {
  Request_User_Login login;
  login.accountToken = "0123456789";
  EXPECT_THAT(login.GetJsonParams(), testing::HasSubstr(R"("accountToken":"10 characters")"));
  Response_User_Login answer;
  answer.k1 = "12345678";
  EXPECT_THAT(answer.GetJsonData(), testing::Not(testing::HasSubstr("12345678")));
}

TEST(Message, ResponsesReadWhatIsThere) {
  Response_User_DressList response;
  // Spaces, an unknown key and numbers in quotes are all accepted, also inside a list: "4" arrives
  // as 4.
  EXPECT_TRUE(DecodeFrom(R"( {"d": 86400, "c":"7", "zz":{}, "f":[3,"4"]} )", response));
  EXPECT_EQ(response.result, 7);
  EXPECT_EQ(response.errorCode, 7);
  EXPECT_EQ(response.serverTime, 86400);
  EXPECT_EQ(response.message, "");
  EXPECT_THAT(response.dressList, testing::ElementsAre(3, 4));
  EXPECT_TRUE(response.Has("dressList"));
  EXPECT_TRUE(response.Has("timestamp"));
  // The text is empty either way; only Has can tell a field that did not arrive from one that
  // arrived empty.
  EXPECT_FALSE(response.Has("message"));
}

TEST(Message, ReadingEndsAtTheFirstBadValue) {
  struct Case {
    const char* text;
    int lei;  // the last field
  };
  // In all but the first text "m" stands in front with a good 5, and lei still stays 0. Decode
  // follows the order of the message's fields, not that of the text, so a bad value in an earlier
  // field ends reading before lei. 2147483648 is one more than an int32_t holds.
  for (auto [text, lei] : {Case{R"({"c":1,"d":2,"e":"x","m":"abc"})", 0}, Case{R"({"m":5,"c":1,"l":1.5})", 0},
                           Case{R"({"m":5,"l":null})", 0}, Case{R"({"m":5,"k":{"b":1}})", 0},
                           Case{R"({"m":5,"j":2147483648})", 0}, Case{R"({"m":5,"f":[]})", 0}}) {
    Response_Gate gate;
    EXPECT_FALSE(DecodeFrom(text, gate)) << text;
    EXPECT_EQ(gate.lei, lei) << text;
    EXPECT_FALSE(gate.Has("lei")) << text;
  }
  // A record that cannot be read stays as far as it was, and the message goes on.
  Response_Gate gate;
  EXPECT_TRUE(DecodeFrom(R"({"k":[{"b":2,"c":[]},7,{"c":"t"}],"m":5})", gate));
  // The 7 in the middle is no record but keeps its place, so the third notice stays at index 2.
  // The first one has its lang from before the bad "c".
  ASSERT_EQ(gate.noticeList.size(), 3);
  EXPECT_EQ(gate.noticeList[0].lang, 2);
  EXPECT_EQ(gate.noticeList[2].noticeTitle, "t");
  EXPECT_EQ(gate.lei, 5);
  Response_Gate empty;
  // Only the empty object passes for a list; {"b":1} in the same field was refused above.
  EXPECT_TRUE(DecodeFrom(R"({"k":{},"m":5})", empty)) << "an empty list, as some write it";
  EXPECT_EQ(empty.lei, 5);
}

// A peer may know less of a record than we do, or more.
TEST(Message, NumbersOfAnswersCanBeReckonedWith) {
  Response_Union_ScienceList high, low;
  // Extreme numbers in answers are pulled in while they are read. The high level must lie between
  // 2,082,758,400 and 2,146,483,647, so that a million can be added. The low one must then be
  // above -64,725,247 for their difference to fit an int. The sums are done in int64_t so that the
  // check cannot overflow itself.
  ASSERT_TRUE(DecodeFrom(R"({"f":[{"b":2147483647}],"g":2147483647})", high));
  ASSERT_TRUE(DecodeFrom(R"({"f":[{"b":-2147483648}],"g":-2147483648})", low));
  int64_t level = high.scienceList.at(0).level;
  EXPECT_LT(level + 1'000'000, INT_MAX);
  EXPECT_GT(level, 2'082'758'400) << "the year 2036";
  EXPECT_LT(level - low.scienceList.at(0).level, INT_MAX);
  EXPECT_LT(int64_t(high.unionPoint) - low.unionPoint, INT_MAX);
  Request_User_SetGuide request;
  ASSERT_TRUE(DecodeFrom(R"({"c":2147483647})", request));
  EXPECT_EQ(request.guideId, INT_MAX) << "the server judges what was sent";
}

TEST(Message, RecordsMayEndEarlierOrLater) {
  Response_City_BuildingRankData ranking;
  Response_Union_UserData people;
  Response_Union_List unions;
  Response_Union_Data detail;
  // The first record stops after "c" and the second goes on to an unknown "e". Both must be read,
  // and the second must begin at the right place.
  EXPECT_TRUE(
      DecodeFrom(R"({"f":[{"_":0,"b":"Ann","c":7},{"_":0,"b":"Ben","c":5,"d":"12","e":1}]})", ranking));
  ASSERT_EQ(ranking.buildTopList.size(), 2);
  EXPECT_EQ(ranking.buildTopList[0].investNum, 7);
  EXPECT_EQ(ranking.buildTopList[1].name, "Ben");
  // The same for a record inside a record: the inner one breaks off after its id, and the outer
  // one goes on behind it.
  EXPECT_TRUE(DecodeFrom(R"({"f":[{"_":0,"b":"Anvil","c":{"_":0,"b":"12"}},)"
                         R"({"_":0,"b":"Anvil","c":{"_":0,"b":"13"},"d":"more","e":{}}]})",
                         people));
  ASSERT_EQ(people.unionMemberList.size(), 2);
  EXPECT_EQ(people.unionMemberList[0].unionMember.userId, "12");
  EXPECT_EQ(people.unionMemberList[1].unionMember.userId, "13");
  EXPECT_TRUE(DecodeFrom(R"({"f":[{"_":0,"b":"1001","j":8}]})", unions));
  EXPECT_EQ(unions.unionList.at(0).enterLevel, 8);
  EXPECT_TRUE(DecodeFrom(R"({"f":{"_":0,"b":"1001","j":[],"k":500}})", detail));
  EXPECT_EQ(detail.unionDetailData.enterInvest, 500);
}

TEST(Message, ErrorsBringNothingThatCouldBeApplied) {
  Response_User_Data sent, received;
  sent.errorCode = 106;
  // With an error code set, the other fields are not written. The receiver then finds no userData
  // and can tell that from data with default values.
  EXPECT_EQ(sent.Encode(), R"({"c":106})");
  EXPECT_TRUE(DecodeFrom(sent.Encode(), received));
  EXPECT_FALSE(received.Has("userData"));
}

TEST(MsgObjectFactory, MakesWhatArrives) {
  const MsgObjectFactory& factory = MsgObjectFactory::Instance();
  // typeid looks at the object behind the base pointer, so this names the class that was really
  // created.
  auto nameOf = [](const auto& message) { return std::string(FindType(typeid(*message))->name); };
  for (const TypeInfo* type : ClassesOf(InfoOf<HttpMsgRspdBase>())) {
    int command = std::unique_ptr<HttpMsgRspdBase>(static_cast<HttpMsgRspdBase*>(type->create()))->GetCMD();
    // Compares numbers, not classes, so two classes with one number would both pass. The named
    // checks further down settle which class is made.
    EXPECT_EQ(factory.createRspdMsgObjectByCommand(command)->GetCMD(), command) << type->name;
  }
  try {
    factory.createRspdMsgObjectByCommand(12999);
    // Reached only when nothing was thrown, which would otherwise let the case pass unnoticed.
    ADD_FAILURE() << "a message that nobody knows";
  } catch (const std::invalid_argument& e) {
    EXPECT_EQ(e.what(), std::string("count not find msg object for 12999"));
  }
  EXPECT_EQ(nameOf(factory.createRspdMsgObjectByCommand(10600)), "Response_Worker_MakeExp");
  EXPECT_EQ(nameOf(factory.createRspdMsgObjectByCommand(10601)), "Response_Hero_WorkerChange");

  uint32_t before = MsgHead::keyMsgSeqBase;
  // Requests and responses are looked up separately: 10600 is Request_Hero_WorkerUnlock here and
  // Response_Worker_MakeExp above.
  EXPECT_EQ(nameOf(factory.createRqstMsgObjectByCommand(10600)), "Request_Hero_WorkerUnlock");
  // An object from the factory must not use up a sequence number, or the next request that is sent
  // would skip one.
  EXPECT_EQ(MsgHead::keyMsgSeqBase, before);
}
