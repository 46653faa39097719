#include "server/Server.h"

#include <httplib.h>

#include <thread>

#include "client/config/CsvCatalog.h"
#include "client/net/FileUtils.h"
#include "client/net/messages/GateMessages.h"
#include "client/player/messages/UserMessages.h"
#include "client/shop/messages/DesignMessages.h"
#include "engine/base/Bytes.h"
#include "server/Envelope.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

// A server at an address, and a client that only knows the protocol.
class OverHttp : public testing::Test {
 protected:
  OverHttp() {
    protocol.keys = {"12345678", "abcdefgh"};
    protocol.iv = "initvect";
    places.saved = Play::MakeFolder();
    server = std::make_unique<server::Server>(places, protocol, server::Server::Options());
    http = std::make_unique<httplib::Client>(server->Address());
  }

  // None when the server gave no answer that the key opens.
  template <class Reply>
  std::optional<Reply> Post(const char* path, const HttpMsgRqstBase& request, const std::string& key = "") {
    std::string body = WriteRequestBody(MessageText(request), 0);
    if (!key.empty()) body = WriteSecretRequestBody(ToHex(*FileUtils::Encrypt(body, key, protocol.iv)));
    auto result = http->Post(path, {{"x-kv-token", token}}, body, "application/x-www-form-urlencoded");
    if (!result || result->status != 200) return std::nullopt;
    if (result->has_header("x-kv-token")) token = result->get_header_value("x-kv-token");
    std::string list = result->body;
    if (!key.empty()) list = FileUtils::Decrypt(FromHex(list).value_or(""), key, protocol.iv).value_or("");
    std::shared_ptr<Reply> last;
    ReadReplyBody(
        list, [&](const std::string& text) { last = std::dynamic_pointer_cast<Reply>(ReadResponse(text)); });
    return last ? std::optional(*last) : std::nullopt;
  }

  Protocol protocol;
  server::Places places;
  std::unique_ptr<server::Server> server;
  std::unique_ptr<httplib::Client> http;
  std::string token;
};

TEST_F(OverHttp, AClientComesFromTheGateToItsData) {
  auto gate = Post<Response_Gate>("/game/gate", Request_Gate());
  ASSERT_TRUE(gate);
  EXPECT_EQ(gate->gameUrl, server->Address());
  std::string gateKey = protocol.keys[size_t(gate->lei)];
  auto login = Post<Response_User_Login>("/game/login", Request_User_Login(), gateKey);
  ASSERT_TRUE(login);
  EXPECT_EQ(login->k1.size(), 8u);
  ASSERT_TRUE(Post<Response_User_Data>("/game/info", Request_User_Data(), login->k1));
  EXPECT_TRUE(Post<Response_User_Data>("/game/info", Request_User_Data(), gateKey))
      << "on its way while another login was";
  Request_Design_SetFloor floor;
  floor.floorList.assign(135, {16, 28, 10001});
  EXPECT_TRUE(Post<Response_Design_SetFloor>("/game/info", floor, login->k1)) << "that of the largest shop";
  EXPECT_FALSE(Post<Response_User_Data>("/game/info", Request_User_Data(), "87654321"));
}

TEST_F(OverHttp, ManyPlayAtOnce) {
  constexpr int kPlayers = 12, kQuestions = 5;
  std::atomic<int> right = 0;
  auto play = [&](const std::string& name) {
    httplib::Client client(server->Address());
    std::string session;
    auto say = [&](const std::string& text) {
      return client.Post("/game/info", {{"x-kv-token", session}}, WriteRequestBody(text, 0), "text/plain");
    };
    session = say("10100|{\"_0\":1}")->get_header_value("x-kv-token");
    say(Concat("10107|{\"_0\":2,\"c\":\"", name, "\"}"));
    for (int i = 0; i < kQuestions; ++i)
      ReadReplyBody(say(Concat("10104|{\"_0\":", 3 + i, "}"))->body, [&](const std::string& message) {
        auto data = std::dynamic_pointer_cast<Response_User_Data>(ReadResponse(message));
        right += data && data->userData.nickName == name;
      });
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < kPlayers; ++i) threads.emplace_back(play, Concat("Player ", i));
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(right, kPlayers * kQuestions);
}

TEST_F(OverHttp, NonsenseGetsNoAnswer) {
  for (std::string body :
       {"", "&data=", "&data=zz", "&data=&ts=0", "&data=bQ&ts=0", "&data=00ff00ff00ff00ff", "[]"}) {
    auto result = http->Post("/game/info", body, "text/plain");
    ASSERT_TRUE(result) << body;
    EXPECT_EQ(result->status, 400) << body;
  }
}

TEST_F(OverHttp, NewerTablesAndBundlesTakeThePlaceOfShippedOnes) {
  LocalCsvCatalog newer;
  std::string text = "id,parameters,name\n,,\nint,float,string\n1,2,three\n", md5 = ToHex(Md5(text));
  newer.csvFileList["world_par"] = CsvCfgCatalog("world_par", md5);
  WriteFile(LocalCsvCatalog::TableFile(places.Newer(), newer.csvFileList["world_par"]), text);
  newer.Save(places.Newer());
  auto list = Post<Response_Csv_List>("/game/gate", Request_Csv_List());
  ASSERT_TRUE(list);
  EXPECT_GT(list->csvFileMd5List.size(), 80u);
  EXPECT_THAT(list->csvFileMd5List, testing::Contains(testing::Field(&CsvFileMd5::fileMd5, md5)));
  Request_Csv_Load load;
  load.csvFileNameList = "world_par";
  auto table = Post<Response_Csv_Load>("/game/gate", load);
  ASSERT_TRUE(table && table->csvFileContentList.size() == 1);
  EXPECT_EQ(Gunzip(*FromBase64(table->csvFileContentList[0].fileContent)), text);

  auto bundle = http->Get("/content/catalog");
  ASSERT_TRUE(bundle && bundle->status == 200);
  EXPECT_EQ(bundle->body, *ReadFile("build/content/catalog"));
  auto part = http->Get("/content/catalog", {{"Range", "bytes=5-9"}});
  ASSERT_TRUE(part);
  EXPECT_EQ(part->body, bundle->body.substr(5, 5)) << "downloads go on where they ended";
  WriteFile(places.Newer() / "content/catalog", "signature\n{\"version\": 7}");
  EXPECT_EQ(Post<Response_Gate>("/game/gate", Request_Gate())->resVer, "7");
  EXPECT_EQ(http->Get("/content/catalog")->body, "signature\n{\"version\": 7}");
  EXPECT_EQ(http->Get("/content/../accounts.db")->status, 404);
}

}  // namespace
