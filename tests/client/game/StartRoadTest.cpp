/*
 * Walks the client's start-up from the gate request over the list of tables to the login, with the
 * fixture playing the server. Its listener on onSendRequest drops the real request and posts an
 * answer chosen by the message's type; tests steer it through gate and isThere. Counters and the
 * map of reports show what the client asked for and how often. The last test covers version
 * numbers by themselves.
 */
#include <gtest/gtest.h>

#include <thread>

#include "client/config/GameSettingManager.h"
#include "client/messages/ReportMessages.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkManager.h"
#include "client/ui/FGUI.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
#include "tests/client/game/Road.h"

namespace game {
namespace {

// The road with a server that answers as the test wants.
class StartRoadTest : public testing::Test {
 protected:
  StartRoadTest() {
    SetScreenSize({1080, 1920});
    DeviceSettings().DeleteAll();
    gate.gameUrl = "http://game";
    gate.appVer = gate.resVer = "1.0.0";
    sent = NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
      NetworkManager::inst()->clear();  // nothing is really sent
      if (dynamic_cast<Request_Gate*>(request.get())) {
        ++calls;
        if (isThere) Answer(gate);
      }
      if (dynamic_cast<Request_Csv_List*>(request.get())) Answer(ListOfTables());
      if (auto* report = dynamic_cast<Request_Client_Error2*>(request.get())) ++reports[report->err];
    });
    fixture::BeginRoad("http://gate");
  }
  ~StartRoadTest() override {
    NetworkEvent::inst()->onSendRequest.Remove(sent);
    fixture::LeaveRoad();
  }

  template <class Message>
  static void Answer(const Message& message) {
    // Posted to the world instead of being delivered inside the send event; the lambda holds its
    // own copy, so later changes to the message do not reach it.
    World::Post(
        [message] { NetworkEvent::inst()->OnSuccess(Message::wCmd, std::make_shared<Message>(message)); });
  }
  // What the client has already; at first there is a fault.
  Response_Csv_List ListOfTables() {
    Response_Csv_List list;
    LocalCsvCatalog catalog;
    catalog.Load(kPackedTables);
    // The first call returns an empty list, which the client has to refuse; from the second on the
    // list matches the packed tables by checksum, so there is nothing newer to fetch.
    if (++lists > 1)
      for (auto& [name, table] : catalog.csvFileList)
        list.csvFileMd5List.push_back({name, table.fileMd5, table.signature});
    return list;
  }
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.05f) World::Frame(0.05);
  }
  // Files are read by other threads, in real time.
  template <class Done>
  static bool Reach(Done done) {
    // Ends early when done holds, else after 3000 frames, which is 60 seconds for the game and at
    // least 3 real ones for the file threads.
    for (int i = 0; i < 3000 && !done(); ++i) {
      World::Frame(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  }
  static std::string Shown() { return FGUI::inst()->proglressText->text; }

  Response_Gate gate;
  bool isThere = true;
  int calls = 0, lists = 0;
  std::map<std::string, int> reports;
  ListenerId sent;
};

TEST_F(StartRoadTest, LeadsToTheLogin) {
  EXPECT_TRUE(Reach([] { return ManagerBinder::inst()->mGameState == kGameState::Login; }));
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(lists, 2) << "an empty list of tables is asked for again";
  EXPECT_EQ(NetworkConfig::Host, "http://game/");
  EXPECT_TRUE(Reach([] { return HotfixBridge::inst()->GetCurrWindowViewID() == "GameLogin"; }));

  EventController::inst()->TriggerEvent(GameEventType::GAME_RESTART);
  Wait(1);
  EXPECT_EQ(ManagerBinder::inst()->mGameState, kGameState::Login) << "there already";
  ManagerBinder::inst()->mGameState = kGameState::Shop;
  EventController::inst()->TriggerEvent(GameEventType::GAME_RESTART);
  Wait(1);
  EXPECT_EQ(ManagerBinder::inst()->mGameState, kGameState::Loading);
  Wait(2);
  EXPECT_EQ(ManagerBinder::inst()->mGameState, kGameState::Login);
}

TEST_F(StartRoadTest, AsksUntilAGateAnswersThatIsOfUse) {
  isThere = false;
  Wait(4);
  EXPECT_EQ(calls, 2);
  std::string calling = Shown();
  Wait(9);
  EXPECT_EQ(Shown(), calling);
  isThere = true;
  // An empty address and a lei of 2 are both turned down and the gate is asked again; the host
  // changes only with the answer that has an address and lei 1.
  gate.gameUrl = "";
  Wait(3);
  gate.gameUrl = "http://game";
  gate.lei = 2;
  Wait(3);
  EXPECT_EQ(NetworkConfig::Host, "http://gate/");
  gate.lei = 1;
  Wait(3);
  EXPECT_EQ(NetworkConfig::Host, "http://game/");
}

TEST_F(StartRoadTest, AnOldClientGoesNoFurther) {
  // The road has begun but no frame has run, so already the first answer carries this version. The
  // client stops before it asks for the tables.
  gate.appVer = "9.0.0";
  Wait(4);
  EXPECT_TRUE(FGUI::inst()->msgtipUI->GetNode()->IsActive());
  EXPECT_EQ(lists, 0);
}

TEST_F(StartRoadTest, TheServerHearsOfEachErrorOnce) {
  Wait(1);
  // The two errors alternate, so comparing with just the last one sent would not be enough to
  // pass.
  for (int i = 0; i < 3; ++i) {
    LogError("one");
    LogError("another");
    LogWarning("no error");
    Wait(0.1f);
  }
  EXPECT_EQ(reports["one"], 1);
  EXPECT_EQ(reports["another"], 1);
  EXPECT_FALSE(reports.contains("no error"));
}

// Each dot is read as a zero and the whole as one number: 1.2.3 gives 10203 and 1.10 gives 1010.
// Text with letters in it gives 0, and the last case needs 64 bits.
TEST(Versions, AreComparedAsNumbers) {
  std::pair<const char*, int64_t> cases[] = {
      {"1.2.3", 10203}, {"1.10", 1010}, {"2.0", 200},  {"", 0},
      {"beta", 0},      {"7", 7},       {"1.0.0b", 0}, {"2026.12.23.4711", 202601202304711}};
  for (auto& [version, number] : cases)
    EXPECT_EQ(GameSettingManager::VersionNumber(version), number) << version;
}

}  // namespace
}  // namespace game
