/*
 * Plays the client against a running server over HTTP and checks what comes back. The gate answers
 * without a key, a login yields one, and /game/info takes its questions under that key. Start()
 * begins the server anew with other settings, and that is also when it takes up newer tables. The
 * steps of a test share the fixture's visitor, server, protocol and places, so their order
 * matters: after a restart with new tables an earlier login no longer counts.
 */
#include <thread>

#include "client/config/GameSettingManager.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/GateMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/net/HttpClient.h"
#include "engine/net/Tls.h"
#include "tests/server/Visitor.h"

using namespace servertest;

namespace {

TEST_F(OverHttp, AClientComesFromTheGateToItsData) {
  auto gate = visitor->Ask<Response_Gate>("/game/gate", Request_Gate());
  ASSERT_TRUE(gate);
  EXPECT_EQ(gate->gameUrl, server->Address());
  EXPECT_EQ(gate->appVer, kAppVersion) << "older games go no further";
  std::string key = visitor->LogIn();
  EXPECT_EQ(key.size(), 8u);
  ASSERT_TRUE(visitor->Ask<Response_User_Data>("/game/info", Request_User_Data(), key));
  Request_Design_SetFloor floor;
  // 135 entries of three numbers make one long body, which /game/info has to take whole.
  floor.floorList.assign(135, {16, 28, 10001});
  EXPECT_TRUE(visitor->Ask<Response_Design_SetFloor>("/game/info", floor, key)) << "that of the largest shop";
}

TEST_F(OverHttp, ManyPlayAtOnce) {
  constexpr int kPlayers = 12, kQuestions = 5;
  Start({.givesCharacters = true});
  std::atomic<int> right = 0;
  auto play = [&](const std::string& name) {
    // With a Visitor of its own each thread has its own session and key; they share just the
    // server, the protocol and the atomic counter. The reply to the rename is not looked at, since
    // a failed one shows below as a wrong name.
    Visitor player(server->Address(), protocol);
    std::string key = player.LogIn();
    Request_User_ChangeName rename;
    rename.nickName = name;
    player.Ask<Response_User_ChangeName>("/game/info", rename, key);
    for (int i = 0; i < kQuestions; ++i) {
      auto data = player.Ask<Response_User_Data>("/game/info", Request_User_Data(), key);
      // Adds 1 for a right answer and 0 for a missing or wrong one, so 12 players with 5 questions
      // must reach 60.
      right += data && data->userData.nickName == name;
    }
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < kPlayers; ++i) threads.emplace_back(play, Concat("Player ", i));
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(right, kPlayers * kQuestions);
}

TEST_F(OverHttp, NonsenseGetsNoAnswer) {
  for (const char* path : {"/game/gate", "/game/login"})
    for (std::string body :
         {"", "&data=", "&data=zz", "&data=&ts=0", "&data=bQ&ts=0", "&data=00ff00ff00ff00ff", "[]"}) {
      // Posts the raw body instead of a message through Ask. A reply has to arrive even for an
      // empty body.
      auto result = visitor->http.Post(path, body, "text/plain");
      ASSERT_TRUE(result) << body;
      EXPECT_EQ(result->status, 400) << body;
    }
  EXPECT_FALSE(visitor->Ask<Response_User_Login>("/game/gate", Request_User_Login())) << "not in the clear";
  // Nobody has logged in here, so the key is refused with 401, not with the 400 of an unreadable
  // body. The status is that of the latest Ask, so no other may come between.
  EXPECT_FALSE(visitor->Ask<Response_User_Data>("/game/info", Request_User_Data(), protocol.keys[0]));
  EXPECT_EQ(visitor->status, 401) << "the client learns that it has to log in";
}

TEST_F(OverHttp, NewerTablesAndBundlesTakeThePlaceOfShippedOnes) {
  std::string text = "id,parameters,name\n,,\nint,float,string\n1,2,three\n", md5 = ToHex(Md5(text));
  Offer(places, "world_par", text);
  auto isOffered = [&] {
    auto list = visitor->Ask<Response_Csv_List>("/game/gate", Request_Csv_List());
    return list && std::ranges::count(list->csvFileMd5List, md5, &CsvFileMd5::fileMd5);
  };
  std::string key = visitor->LogIn(), session = visitor->session;
  EXPECT_FALSE(isOffered()) << "the server still plays by the old ones";
  // Tables are taken up when the server begins, so the offer shows from here on.
  Start();
  EXPECT_TRUE(isOffered());
  Request_Csv_Load load;
  load.csvFileNameList = "world_par";
  auto table = visitor->Ask<Response_Csv_Load>("/game/gate", load);
  ASSERT_TRUE(table && table->csvFileContentList.size() == 1);
  EXPECT_EQ(Gunzip(*FromBase64(table->csvFileContentList[0].fileContent)), text);
  visitor->session = session;
  EXPECT_FALSE(visitor->Ask<Response_User_Data>("/game/info", Request_User_Data(), key))
      << "who has the old ones logs in again";

  auto bundle = visitor->http.Get("/content/catalog");
  ASSERT_TRUE(bundle && bundle->status == 200);
  EXPECT_EQ(bundle->body, *ReadFile("build/content/catalog"));
  EXPECT_THAT(visitor->http.Get("/update")->body, testing::HasSubstr("newer"));
  // Both ends of a range count, so 5-9 are five bytes, the same as substr(5, 5).
  auto part = visitor->http.Get("/content/catalog", {{"Range", "bytes=5-9"}});
  ASSERT_TRUE(part);
  EXPECT_EQ(part->body, bundle->body.substr(5, 5)) << "downloads go on where they ended";
  // Unlike tables, a newer catalog is noticed while the server runs: the next gate reply names its
  // version without a Start().
  for (std::string version : {"6", "7"}) {
    WriteFile(places.Newer() / "content/catalog", "signature\n{\"version\": " + version + "}");
    EXPECT_EQ(visitor->Ask<Response_Gate>("/game/gate", Request_Gate())->resVer, version);
  }
  EXPECT_EQ(visitor->http.Get("/content/catalog")->body, "signature\n{\"version\": 7}");
  EXPECT_EQ(visitor->http.Get("/content/../accounts.db")->status, 404);
}

// A server for others proves itself, and a client trusts no other one.
TEST_F(OverHttp, OthersComeOverTls) {
  Path file = places.saved / "protocol.json";
  Protocol again = Protocol::Read(file);  // of a server that begins at the same moment
  std::string secret = Protocol::OpenToOthers(file, protocol);
  Start({.host = "0.0.0.0", .privateKey = secret});
  ASSERT_TRUE(server->Address().starts_with("https://"));
  std::string port = server->Address().substr(server->Address().rfind(':'));
  // TrustOnly is given no client, so it is called before the client exists and once more when the
  // reply is in, lest this certificate count for later connections. If no reply comes, a default
  // HttpReply lets the callers test its fields all the same.
  auto ask = [&](const std::string& certificate) {
    TrustOnly(certificate);
    HttpClient client;
    client.Post({.url = "https://localhost" + port + "/game/gate",
                 .body = WriteRequestBody(MessageText(Request_Gate()), 0)});
    auto reply = client.Take(10).value_or(HttpReply());
    TrustOnly("");
    return reply;
  };
  HttpReply reply = ask(protocol.certificate);
  ASSERT_EQ(reply.status, 200);
  std::string url;
  ReadReplyBody(reply.body, [&](const std::string& text) {
    url = std::dynamic_pointer_cast<Response_Gate>(ReadResponse(text))->gameUrl;
  });
  EXPECT_EQ(url, "https://localhost" + port) << "the way that the client came";
  EXPECT_TRUE(ask(Certificate::Make().text).isStranger);

  // `again` was read before the first call, yet it ends with the same key and certificate, so two
  // servers that begin together agree on one pair.
  EXPECT_EQ(Protocol::OpenToOthers(file, again), secret);
  EXPECT_EQ(again.certificate, protocol.certificate);
  std::filesystem::remove(file);
  EXPECT_NE(Protocol::OpenToOthers(file, again), secret);
  EXPECT_NE(again.certificate, "") << "nobody is served without";
  // Without protocol.json a new pair is made, but with it and no private key beside it the call
  // throws.
  std::filesystem::remove(places.saved / "protocol.private.pem");
  EXPECT_THROW(Protocol::OpenToOthers(file, again), std::runtime_error) << "copied from another machine";
}

}  // namespace
