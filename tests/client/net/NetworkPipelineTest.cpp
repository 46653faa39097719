/*
 * Drives the pipeline against an HTTP server on this machine and checks order, retries, keys,
 * headers and callbacks. Send queues a package, and Answer takes it apart on a thread of the
 * server, notes its text and replies with what the case has prepared. Run moves the game clock on
 * and calls onUpdate, which hands the replies to the callbacks that fill calls. A case sets
 * statuses, numbers, messages or reply before it sends, and locks answering to keep replies back.
 * Keys, events and scripts belong to the whole process, so they are set up and cleared around the
 * cases.
 */
#include "client/net/NetworkPipeline.h"

#include <gmock/gmock.h>

#include <thread>

#include "client/core/HotfixBridge.h"
#include "client/core/LuaManager.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/GateMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/ReportMessages.h"
#include "client/messages/ShopperMessages.h"
#include "client/messages/UserMessages.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkEvent.h"
#include "client/net/Protocol.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "tests/engine/LocalHost.h"

namespace game {
namespace {

using testing::ElementsAre;

struct NetworkPipelineTest : testing::Test {
  NetworkPipelineTest() {
    Protocol::Current() = {.keys = {"12345678", "abcdefgh"}, .iv = "87654321"};
    // The server side reads and writes with keys[1], so the client has to use index 1 as well.
    FileUtils::SetDkkIndex(1);
    host.server.Post("/(.+)", [this](const httplib::Request& request, httplib::Response& response) {
      // The request is noted before answering is locked. A case that holds that mutex therefore
      // sees in texts what has arrived while the sender still waits for its reply.
      Answer(request, response);
      std::lock_guard pause(answering);
    });
    NetworkConfig::SetHost(host.Url());
    NetworkEvent::inst()->clear();
  }
  // The callbacks from Hear refer to this fixture, but NetworkEvent lives on.
  ~NetworkPipelineTest() override { NetworkEvent::inst()->clear(); }

  void Answer(const httplib::Request& request, httplib::Response& response) {
    // Server threads may get here side by side, and all of them change the same lists.
    std::lock_guard lock(mutex);
    bool isSecret = request.path != "/game/gate";
    const Protocol& protocol = Protocol::Current();
    std::string inner(RequestData(request.body));
    // All paths but the gate's have an outer layer: the hex data is decrypted to another body, and
    // that one holds the scrambled message. A text that cannot be decrypted ends up as
    // "unreadable" in texts, so the comparison fails there.
    if (isSecret)
      inner = RequestData(FileUtils::Decrypt(*FromHex(inner), protocol.keys[1], protocol.iv).value_or(""));
    texts.push_back(Unscramble(inner).value_or("unreadable"));
    requests.push_back(request);
    // Each request uses up one status, and 200 follows when none is left. With {500, 404} the
    // third attempt succeeds.
    response.status = statuses.empty() ? 200 : statuses.front();
    if (!statuses.empty()) statuses.erase(statuses.begin());
    // The count includes this request, so the second one is answered with "token2".
    response.set_header("x-kv-token", Concat("token", requests.size()));
    if (!numbers.empty()) {
      response.set_header("x-kv-numbers", numbers.front());
      numbers.erase(numbers.begin());
    }
    // A prepared reply takes precedence over messages. "[]" goes out unencrypted even on the
    // secret paths.
    std::string body = reply.empty() ? WriteReplyBody(messages) : reply;
    if (isSecret && body != "[]") body = ToHex(*FileUtils::Encrypt(body, protocol.keys[1], protocol.iv));
    response.set_content(body, "text/plain");
  }

  // Goes straight to the pipeline and past NetworkEvent, so nobody is noted as waiting unless the
  // case arranges it.
  template <class Request>
  void Send(const Request& request) {
    auto package = std::make_shared<NetworkPackage>();
    package->init(request);
    pipeline.handleSend(package);
  }
  void SendOfScript(int cmd, const std::string& json) {
    auto package = std::make_shared<HotfixNetworkPackage>();
    package->init(cmd, {cmd, json});
    pipeline.handleSend(package);
  }
  // Game seconds; the server answers in its own time.
  void Run(float seconds) {
    for (; seconds > 0; seconds -= 0.02f) {
      Clock::Step(0.02);
      // A "|" closes each update in which somebody was called, so calls also shows what came
      // within one frame.
      size_t before = calls.size();
      pipeline.onUpdate();
      if (calls.size() > before) calls.push_back("|");
    }
  }
  // Notes who is called.
  void Hear(int cmd) {
    NetworkEvent::inst()->SetCallback(
        cmd, [this, cmd](auto&) { calls.push_back(ToText(cmd)); },
        [this, cmd](auto&) { calls.push_back(Concat("no ", cmd)); });
  }

  fixture::LocalHost host;
  std::mutex mutex, answering;
  std::vector<int> statuses;
  std::vector<std::string> numbers;
  std::vector<std::string> messages{"10108|{}"};
  std::string reply;
  std::vector<httplib::Request> requests;
  std::vector<std::string> texts, calls;
  std::map<int, bool> scriptReplies;
  // Built from scriptReplies, which cases fill later and expect to take effect. As the last member
  // it is destroyed first, before the things it works with.
  NetworkPipeline pipeline{NetworkPipelineParams(scriptReplies)};
};

TEST_F(NetworkPipelineTest, RequestsLeaveOneByOne) {
  Request_User_ChangeName first, second;
  Send(first);
  Send(second);
  Run(0.08f);
  // Whether the first request has arrived by now depends on the server's thread, but the second
  // must not be there yet.
  EXPECT_LE(texts.size(), 1u);
  Run(1);
  EXPECT_THAT(texts, ElementsAre(MessageText(first), MessageText(second)));
}

TEST_F(NetworkPipelineTest, TriesThreeTimes) {
  for (int cmd : {10107, 10108}) Hear(cmd);
  // Two attempts fail and the third gets the default 200. The failures in between are not
  // announced, so calls holds the success alone.
  statuses = {500, 404};
  Send(Request_User_ChangeName());
  Run(1);
  EXPECT_EQ(texts.size(), 1u) << "it gives the network some time";
  Run(5);
  EXPECT_EQ(texts.size(), 3u);
  EXPECT_THAT(calls, ElementsAre("10108", "|"));

  statuses = {500, 500, 500};
  calls.clear();
  Send(Request_User_ChangeName());
  Run(6);
  EXPECT_EQ(texts.size(), 6u);
  // Once all three attempts have failed, it is announced under the number of the request and then
  // under that of the reply, both in one frame.
  EXPECT_THAT(calls, ElementsAre("no 10107", "no 10108", "|"));

  statuses = {500};
  SendOfScript(10107, "{}");
  Run(1);
  EXPECT_EQ(texts.size(), 7u) << "what scripts send is tried once";
}

TEST_F(NetworkPipelineTest, NothingOvertakesWhatHasFailed) {
  Request_Design_SetFloor older, newer;
  older.buyFloorId = 1;
  newer.buyFloorId = 2;
  Request_Design_Move move;
  Request_User_ChangeName rename;
  statuses = {500};
  Send(older);
  // Long enough for the 500 to come back, but too short for the second attempt.
  Run(0.3f);
  Send(newer);
  Send(move);
  Send(rename);
  Run(1);
  // newer and move wait behind the failed older one because they change the same design; rename
  // has nothing to do with it and passes. After the retry they follow in the order in which they
  // were sent.
  EXPECT_THAT(texts, ElementsAre(MessageText(older), MessageText(rename)));
  Run(2);
  EXPECT_THAT(texts, ElementsAre(MessageText(older), MessageText(rename), MessageText(older),
                                 MessageText(newer), MessageText(move)));
}

TEST_F(NetworkPipelineTest, WhatSomebodyWaitsForIsNotOvertakenByTheNext) {
  Request_Design_SetFloor floor;
  Request_Design_Move move;
  Request_Design_Data list;
  for (bool isAwaited : {true, false}) {
    texts.clear();
    Object window;
    NetworkEvent::inst()->StartWaiting(floor.wCmd, "", &window);
    std::unique_lock pause(answering);
    // Whether somebody waits is settled here, when the package is handed over. Closing the window
    // afterwards changes nothing: in the first round move is still held back behind floor.
    Send(floor);
    NetworkEvent::inst()->StopWaiting(&window);  // he closes it
    if (isAwaited) NetworkEvent::inst()->StartWaiting(move.wCmd, "", &window);
    Send(move);
    Send(list);
    Run(0.5f);
    // With move awaited, only floor and list have arrived. In the second round nobody waits for
    // it, and all three are under way together.
    EXPECT_EQ(texts.size(), isAwaited ? 2u : 3u);
    EXPECT_EQ(texts.back(), MessageText(list)) << "what only asks or tells something travels side by side";
    pause.unlock();
    Run(0.5f);
    EXPECT_EQ(texts.size(), 3u);
  }
}

TEST_F(NetworkPipelineTest, AMakingBeginsWhilePiecesAreTaken) {
  Object window;
  int slot = 0;
  auto send = [&](const auto& request) {
    // Each request gets a subject of its own, so none counts as a repetition of another.
    NetworkEvent::inst()->StartWaiting(request.wCmd, ToText(++slot), &window);
    Send(request);
  };
  Request_Equip_MakeEnd piece, other;
  Request_Equip_MakeStart start, next;
  std::unique_lock pause(answering);
  send(piece);
  send(other);
  send(start);
  send(next);
  Run(0.5f);
  // A request waits for the one of its own kind before it, so other and next are held back. start
  // may travel beside piece, though.
  EXPECT_THAT(texts, ElementsAre(MessageText(piece), MessageText(start)));
  pause.unlock();
  Run(0.5f);
  EXPECT_EQ(texts.size(), 4u);

  pause.lock();
  send(start);
  send(piece);
  // The other way round it is not allowed: start went first, so piece waits for its answer. Only
  // one text is added to the four. pause is still locked when the case ends, and its destructor
  // lets the server go on before the fixture is taken down.
  Run(0.5f);
  EXPECT_EQ(texts.size(), 5u) << "what is used up makes room in the bag";
}

TEST_F(NetworkPipelineTest, APieceIsNotStoredBeforeItIsMoved) {
  // Connects NetworkEvent to the pipeline, since moveItem and SendOnce raise their requests there.
  // The listener refers to this fixture and has to be removed at the end.
  auto id = NetworkEvent::inst()->onSendRequest.Add(
      [this](const std::shared_ptr<HttpMsgRqstBase>& request) { Send(*request); });
  Object window;
  std::unique_lock pause(answering);
  ShopDataProxy::inst()->moveItem(kTileGroupType::Furniture, 1, 2, 18, 0);
  SendOnce(&window, Request_Design_InStore());
  Run(0.5f);
  // InStore must wait for the answer to the move, although the two are different kinds of request.
  EXPECT_EQ(texts.size(), 1u) << "it would come back into the shop";
  pause.unlock();
  Run(0.5f);
  EXPECT_EQ(texts.size(), 2u);
  NetworkEvent::inst()->onSendRequest.Remove(id);
}

TEST_F(NetworkPipelineTest, NothingGoesOutInTheNextPlayersName) {
  Hear(10108);
  Send(Request_User_Login());
  Run(1);
  ASSERT_EQ(texts.size(), 1u);
  calls.clear();
  for (int i = 0; i < 3; ++i) Send(Request_User_ChangeName());
  // Sends the first of the three. Forget then drops the two in the queue and also the answer to
  // the one that has left.
  pipeline.onUpdate();
  pipeline.Forget();
  // Real time, not game time: the answer has to be back before the next update, or the case would
  // not show that it is ignored.
  std::this_thread::sleep_for(std::chrono::milliseconds(200));
  Run(1);
  EXPECT_EQ(texts.size(), 2u) << "one had left already";
  EXPECT_TRUE(calls.empty()) << "the answer was for somebody else";
  Send(Request_User_ChangeName());
  Run(1);
  ASSERT_EQ(texts.size(), 3u);
  // The login was answered with a token, which Forget must have erased with the rest.
  EXPECT_EQ(requests.back().get_header_value("x-kv-token"), "");
}

TEST_F(NetworkPipelineTest, AFullQueueSaysSoInItsTurn) {
  Hear(10108);
  for (int i = 0; i < 65; ++i) Send(Request_User_ChangeName());
  Run(8);
  // The queue takes 64 packages and refuses the 65th.
  EXPECT_EQ(texts.size(), 64u);
  ASSERT_EQ(calls.size(), 2 * 65u);
  EXPECT_EQ(std::ranges::count(calls, "no 10108"), 1);
  // Each answer comes in a frame of its own, so calls holds pairs and the last one begins at 2 *
  // 64 = 128. Announced at once, the refusal would be taken for the answer to the first request.
  EXPECT_EQ(calls[2 * 64], "no 10108") << "those who wait take each answer for that to their oldest request";
}

TEST_F(NetworkPipelineTest, WhatHasBeenOvertakenIsLeftOut) {
  for (int cmd : {10106, 10108, 10152}) Hear(cmd);
  Send(Request_User_Login());
  Run(1);
  messages = {"10106|{}", "10152|{}", "10108|{}"};
  struct Case {
    const char* numbers;
    std::vector<std::string> calls;
    const char* known;  // with the next request
  };
  // The rows build on each other, since the pipeline remembers the numbers of earlier answers.
  // 10106 is heard in the first row and left out in the second. 10108, the answer to the request
  // itself, is heard in each row.
  for (const Case& each : {Case{"7 0 0 6 7", {"10106", "10152", "10108", "|"}, "7"},
                           Case{"9 7 0 7 9", {"10152", "10108", "|"}, "9"},
                           Case{"8 7 0 8*2", {"10108", "|"}, "8"},  // a late one
                           Case{"12 9 0 11 12", {"10106", "10152", "10108", "|"}, "8"},
                           Case{"12 8 1 9", {"10106", "10152", "10108", "|"}, "12"}}) {
    calls.clear();
    numbers = {each.numbers};
    Send(Request_User_ChangeName());
    Run(0.5f);
    EXPECT_EQ(calls, each.calls) << each.numbers;
    // The first answer has used up the numbers. This second request serves to show in its own
    // header which number the client reports now.
    Send(Request_User_ChangeName());
    Run(0.5f);
    EXPECT_EQ(requests.back().get_header_value("x-kv-numbers"), each.known) << each.numbers;
  }
}

TEST_F(NetworkPipelineTest, WhoeverAsksAgainWithoutAnAnswerMeansTheSame) {
  Request_User_ChangeName rename, other;
  rename.nickName = other.nickName = "Anna";
  Request_User_ChangeName again = other;
  // The content is that of rename but the sequence number is newer, so the texts differ and show
  // which of the two was sent.
  again.msgHead.IncKeyMsgSeq();
  other.nickName = "Berta";
  statuses = {500, 500, 500};
  Send(rename);
  Run(6);
  Send(again);
  Run(1);
  // All three attempts of rename failed, so nobody knows whether the server carried it out. The
  // repetition goes out with the old number, as the same request.
  EXPECT_EQ(texts.back(), MessageText(rename));
  Send(other);
  Run(1);
  EXPECT_EQ(texts.back(), MessageText(other));
  // Once an answer with this header has arrived, the same content counts as a new request and
  // keeps its own sequence number.
  numbers = {"1 0 0"};
  Send(other);
  Run(1);
  Send(again);
  Run(1);
  EXPECT_EQ(texts.back(), MessageText(again)) << "he knows by now what has come of the first one";
}

TEST_F(NetworkPipelineTest, QuestionsAboutOneHeroDoNotPileUp) {
  Request_Hero_DataRefresh one, other;
  one.heroUid = 1;
  other.heroUid = 2;
  auto askBoth = [&] {
    for (auto* question : {&one, &other}) {
      // A fresh number for each question, so repetitions have to be recognised by what they ask
      // and not by their text.
      question->msgHead.IncKeyMsgSeq();
      Send(*question);
    }
    Run(0.4f);
  };
  statuses = {500};
  for (int i = 0; i < 3; ++i) askBoth();
  Run(3);
  // Six questions were asked. The first is sent again after the 500, the other hero's goes once,
  // and the later ones are dropped because an equal one is still unanswered.
  EXPECT_EQ(texts.size(), 3u) << "the first one twice";
  askBoth();
  EXPECT_EQ(texts.size(), 5u);
}

TEST_F(NetworkPipelineTest, AListOfMessagesComesInOneFrame) {
  for (int cmd : {10096, 10106, 10108}) Hear(cmd);
  struct Case {
    std::string reply;
    std::vector<std::string> calls;
  };
  std::string good = Concat('"', Scramble("10108|{\"d\":77}"), '"'),
              push = Concat('"', Scramble("10096|{}"), '"'), unknown = Concat('"', Scramble("10000|{}"), '"');
  // One that cannot be read is asked for three times.
  for (const Case& each :
       {Case{Concat("[", good, ",", push, ",", push, "]"), {"10108", "10096", "10096", "|"}},
        Case{"[]", {"no 10108", "|"}}, Case{"no list", {"no 10108", "|"}},
        Case{Concat("[", push, ",\"\",", push, "]"), {"10096", "no 10108", "|"}},
        Case{Concat("[", unknown, ",", push, "]"), {"no 10108", "10096", "|"}}}) {
    reply = each.reply;
    calls.clear();
    Send(Request_User_ChangeName());
    Run(6);
    EXPECT_EQ(calls, each.calls) << reply;
  }
  // Of a broken list only those scripts hear that read the answers themselves.
  scriptReplies = {{Request_User_ChangeName::wCmd, true}};
  calls.clear();
  for (const std::string& broken : {std::string("no list"), Concat("[", unknown, "]")}) {
    reply = broken;
    Send(Request_User_ChangeName());
    Run(6);
  }
  // Two replies go wrong but the client hears of one failure. The text that is no list is left to
  // the scripts; the list that can be read but has no answer in it still ends in "no 10108".
  EXPECT_THAT(calls, ElementsAre("no 10108", "|"));
  reply = Concat("[", good, "]");
  Send(Request_User_ChangeName());
  Run(0.5f);
  EXPECT_EQ(HttpMsgRspdBase::LastServerTime, 77);
  Send(Request_User_ChangeName());
  Run(0.5f);
  // The "d" of the last answer becomes the server time, and the next request sends it back as its
  // ts header.
  EXPECT_EQ(requests.back().get_header_value("ts"), "77");
}

TEST_F(NetworkPipelineTest, SessionsAndKeysGoWhereTheyBelong) {
  Send(Request_Gate());
  Send(Request_User_Login());
  Run(2);
  Send(Request_User_ChangeName());
  Send(Request_User_BehaviorCounter());
  Run(1);
  ASSERT_EQ(requests.size(), 4u);
  struct Case {
    const char *path, *lei, *token;
  };
  int i = 0;
  // Only the login names its key index, the 1 set by the fixture. The gate's "token1" is not used,
  // and "token2" from the login stays in force although the third request was answered with a
  // newer one.
  for (auto [path, lei, token] : {Case{"/game/gate", "", ""}, Case{"/game/login", "1", ""},
                                  Case{"/game/info", "", "token2"}, Case{"/game/counter", "", "token2"}}) {
    const httplib::Request& request = requests[i++];
    EXPECT_EQ(request.path, path);
    EXPECT_EQ(request.get_header_value("lei"), lei);
    EXPECT_EQ(request.get_header_value("x-kv-token"), token);
    EXPECT_EQ(request.get_header_value("Content-Type"), "application/x-www-form-urlencoded");
  }
  Hear(10108);
  Send(Request_User_ChangeName());
  Run(0.02f);
  // The key changes while the request is under way. The reply must still be read with the one that
  // was in use when it left.
  FileUtils::SetEnc("");
  Run(0.5f);
  EXPECT_THAT(calls, ElementsAre("10108", "|")) << "answered under the key that it was sent with";
  calls.clear();
  Send(Request_User_ChangeName());
  Run(0.5f);
  EXPECT_THAT(calls, ElementsAre("no 10108", "|")) << "nothing leaves in the clear";
  // Four from above and the one that was answered. The last never reached the server.
  EXPECT_EQ(requests.size(), 5u);
}

// Scripts write requests by the names of their fields and read replies the same way, down to the last list.
TEST_F(NetworkPipelineTest, ScriptsTalkToTheServer) {
  // Gives the same text for each script that is asked for. Successes are appended to heard, while
  // a failure overwrites it, which the checks at the end depend on.
  LuaManager::SetScripts([](const std::string&) {
    return "function OnNetworkSuccess(reply) _G.heard = (_G.heard or '') .. reply end\n"
           "function OnNetworkFailed(package, code) _G.heard = package.mCommand .. ' failed ' .. code end";
  });
  HotfixBridge::inst()->_init();
  auto id = NetworkEvent::inst()->onSendRequest.Add(
      [this](const std::shared_ptr<HttpMsgRqstBase>& request) { Send(*request); });
  Response_Shopper_Data answer;
  answer.shopperList.resize(2);
  // Lua counts from 1, so this is shopperList[2].equips[1] in the script below.
  answer.shopperList[1].equips = {{.equipId = 9}};
  messages = {MessageText(answer)};
  Script::Run(R"(
    local request = Request_Design_SetFloor()
    request.buyFloorId = 7
    request.floorList = {{x = 1, y = 2, furnitureId = 3}}
    NetworkEvent.inst():SetCallback(Response_Shopper_Data.wCmd, function(reply)
      last = reply.shopperList[2].equips[1].equipId
    end)
    NetworkEvent.inst():SendRequest(request)
  )",
              "test");
  Run(0.5f);
  // The script wrote full field names, but the server gets the short keys that a request from C++
  // would have.
  EXPECT_THAT(texts.back(), testing::HasSubstr(R"("c":7,"d":[{"_":0,"b":1,"c":2,"d":3}])"));
  EXPECT_EQ(Script::Global("last").As<int>(), 9);

  // Replies that are theirs come as texts, to them alone or to the client as well.
  Hear(10096);
  messages = {"10096|{\"d\":5}", "10098|{\"d\":6}"};
  // The value false still lets the client hear the reply, as 10096 in calls shows. Scripts get
  // both texts, and the server time is taken from these replies too: the later one brings 6.
  scriptReplies = {{10096, false}, {10098, true}};
  SendOfScript(10097, "{\"c\":1}");
  Run(0.5f);
  // The JSON of a script goes out exactly as it was written, without a sequence number being
  // added.
  EXPECT_EQ(texts.back(), "10097|{\"c\":1}");
  EXPECT_THAT(calls, ElementsAre("10096", "|"));
  EXPECT_EQ(HttpMsgRspdBase::LastServerTime, 6);
  EXPECT_EQ(Script::Global("heard").As<std::string>(), messages[0] + messages[1]);
  EXPECT_EQ(Script::Run("return DefaultMessageEncodeHandler():decode('10096|{\"d\":5}').serverTime", "test")
                .As<int>(),
            5);
  Response_User_Login login;
  login.k1 = "session's key";
  login.timestamp = 7;
  EXPECT_THAT(WithoutSecrets(MessageText(login)),
              testing::AllOf(testing::HasSubstr("\"d\":7"), testing::Not(testing::HasSubstr("session"))));
  statuses = {500};
  SendOfScript(10097, "{}");
  Run(0.5f);
  EXPECT_EQ(Script::Global("heard").As<std::string>(), "10097 failed 5");
  // The listener, the bridge and the scripts would outlive this case, so they are taken down here
  // and do not reach into the next one.
  NetworkEvent::inst()->onSendRequest.Remove(id);
  HotfixBridge::inst()->Release();
  LuaManager::SetScripts(nullptr);
  Script::Close();
}

}  // namespace
}  // namespace game
