/*
 * Plays the server for the client's table update. The fixture listens for outgoing requests and
 * answers them itself, with a list made from offered and with tables made from texts. Check()
 * starts the catalogue and runs frames until it reports, Read() reloads the tables and returns
 * what the parser then finds. The tests change the offer or set one of the switches for a fault,
 * then look at the result, at the names in asked and at the stored files. Restart() drops the
 * catalogue and the list of names, while stored files live on.
 */
#include <gmock/gmock.h>

#include "client/assets/CsvCfgCatalogMgr.h"
#include "client/assets/ResPathUtility.h"
#include "client/config/GameSettingManager.h"
#include "client/config/SaveManager.h"
#include "client/ui/FGUI.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Bytes.h"
#include "tests/Signer.h"

using namespace game;
using testing::ElementsAre;

namespace {

// A server that offers tables, and a client that has just started.
class TableUpdate : public testing::Test {
 protected:
  // offered maps a table's name to the MD5 in the list, texts to the content that is sent. They
  // are kept apart so that a test can let them disagree.
  std::map<std::string, std::string> offered, texts;
  std::vector<std::string> asked;
  std::string broken;    // the next answer with this table is damaged
  std::string withheld;  // not answered
  bool isAway = false;   // the next request does not reach it
  std::string forged;    // its owner has not signed it
  ListenerId listener = 0;

  TableUpdate() {
    AddAtlases("build/art");
    // Tables and the application version remembered from an earlier test would change what the
    // client thinks it has to fetch.
    std::filesystem::remove_all(GameDataFolder() / "cfgs");
    SaveManager::inst()->DeleteKey("CsvAppV");
    GameSettingManager::appVersion = "1.2.3";
    CSVParser::SetSource(
        [](const std::string& name) { return CsvCfgCatalogMgr::inst()->GetCsvbyName(name); });
    LocalCsvCatalog packed;
    EXPECT_TRUE(packed.Load(kPackedTables));
    // The server begins with the sums of the packed tables, so a fresh client lacks nothing until
    // a test calls Offer().
    for (auto& [name, table] : packed.csvFileList) offered[name] = table.fileMd5;
    listener =
        NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
          // The exchange resets the switch, so one request fails and the next one is answered
          // again.
          if (std::exchange(isAway, false)) return NetworkEvent::inst()->OnFailed(request->GetCMD() + 1);
          if (std::dynamic_pointer_cast<Request_Csv_List>(request)) AnswerList();
          if (auto load = std::dynamic_pointer_cast<Request_Csv_Load>(request))
            AnswerTable(load->csvFileNameList);
        });
    Restart();
  }
  ~TableUpdate() {
    // The listener holds this fixture's address, so it must not outlive it.
    NetworkEvent::inst()->onSendRequest.Remove(listener);
    CsvCfgCatalogMgr::inst()->Release();
    FGUI::inst()->GetNode()->Destroy();
    World::Clear();
    CSVParser::SetSource({});
  }

  void AnswerList() {
    auto reply = std::make_shared<Response_Csv_List>();
    // The signature covers name and sum together, so neither can be exchanged alone. The forged
    // table is listed without one.
    for (auto& [name, md5] : offered)
      reply->csvFileMd5List.push_back({name, md5, name == forged ? "" : fixture::SignAsOwner(name + md5)});
    NetworkEvent::inst()->OnSuccess(Response_Csv_List::wCmd, reply);
  }
  void AnswerTable(const std::string& name) {
    // Noted before the switches are looked at, so a table that gets no answer or a damaged one
    // counts as asked for too.
    asked.push_back(name);
    if (name == withheld) return;
    std::string content = ToBase64(Gzip(texts[name]));
    if (name == broken) {
      // This decodes as Base64 but is not Gzip, so it fails when it is unpacked. The switch is
      // cleared, so the second request gets the real table.
      content = ToBase64("no table");
      broken.clear();
    }
    auto reply = std::make_shared<Response_Csv_Load>();
    // The sum is the one from the list even if the text does not match it, so the client has to
    // compute its own to notice.
    reply->csvFileContentList.push_back({name, offered[name], content});
    NetworkEvent::inst()->OnSuccess(Response_Csv_Load::wCmd, reply);
  }
  void Offer(const std::string& name, const std::string& version) {
    // Three heading lines come before the rows: Offer("item", "new1") gives "id", two empty lines,
    // "1" and "itemnew1". The sum is taken of this plain text, not of the packed bytes.
    texts[name] = Concat("id\n\n\n1\n", name, version);
    offered[name] = ToHex(Md5(texts[name]));
  }
  // The sum is part of the file name, so after another Offer() the same call names another file.
  Path FileOf(const std::string& name) { return GameDataFolder() / "cfgs" / (name + offered[name] + ".csv"); }

  void Restart() {
    CsvCfgCatalogMgr::inst()->Release();
    World::Frame(0.1);
    asked.clear();
  }
  // None when the check did not end within the time.
  std::optional<bool> Check(int seconds = 60) {
    std::optional<bool> result;
    CsvCfgCatalogMgr::inst()->InitCsvCatalog([&](bool isUpToDate) { result = isUpToDate; });
    // A frame counts as half a second, so the usual 60 seconds are 120 frames.
    for (int i = 0; i < seconds * 2 && !result; ++i) World::Frame(0.5);
    return result;
  }
  // The pointer may be null when the parser knows no such table, so callers compare or assert it.
  const std::string* Read(const std::string& name) {
    bool done = false;
    CsvCfgCatalogMgr::inst()->ReloadCSVFile([&] { done = true; });
    for (int i = 0; i < 200 && !done; ++i) World::Frame(0.02);
    EXPECT_TRUE(done);
    return CSVParser::GetCSV(name);
  }
};

TEST_F(TableUpdate, TakesNothingFromAServerWithTheSameTables) {
  EXPECT_TRUE(CSVParser::GetCSV("item")) << "until then those count that the game came with";
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre());
  ASSERT_TRUE(Read("item"));
  EXPECT_FALSE(CSVParser::GetCSV("nothing"));
}

TEST_F(TableUpdate, FetchesWhatChanged) {
  Offer("item", "new1");
  Offer("more", "new2");
  // This one is properly signed and is refused for its name, while pet has a good name but no
  // signature. Both are passed over without spoiling the check.
  Offer("../evil", "x");
  Offer("pet", "forged");
  forged = "pet";
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("item", "more"));
  EXPECT_EQ(*Read("item"), texts["item"]);
  EXPECT_EQ(*Read("more"), texts["more"]);

  Restart();
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre()) << "they are kept";
  // One file is gone and the other no longer matches the sum in its name; both must be noticed
  // without a restart.
  std::filesystem::remove(FileOf("more"));
  WriteFile(FileOf("item"), texts["item"] + "2,cheaper\n");
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("item", "more")) << "what was lost or changed is fetched again";

  // Taken before the next Offer(), because afterwards FileOf() would name the new file.
  Path old = FileOf("item");
  Offer("item", "new3");
  EXPECT_EQ(Check(), true);
  EXPECT_EQ(*Read("item"), texts["item"]);
  EXPECT_FALSE(std::filesystem::exists(old));

  GameSettingManager::appVersion = "1.3.0";
  // There is no Check() after this, so Read() shows what the new application starts with and not
  // what the server offers.
  Restart();
  EXPECT_NE(*Read("item"), texts["item"]) << "a newer application brings newer tables";
}

TEST_F(TableUpdate, GoesOnWhereItWasInterrupted) {
  Offer("item", "new");
  Offer("pet", "new");
  broken = "pet";
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("item", "pet", "pet")) << "a damaged table is asked for again";

  Offer("buff", "newer");
  Offer("tips", "newer");
  withheld = "tips";
  // After 40 frames the check is still open, since tips was asked for and nothing came back.
  EXPECT_EQ(Check(20), std::nullopt);
  Restart();
  withheld.clear();
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("tips")) << "the other one was stored";
}

TEST_F(TableUpdate, TakesOnlyTheTableThatWasListed) {
  Offer("item", "new");
  // The sum and its signature were made before this line, so the list stays valid and the content
  // alone is wrong.
  texts["item"] += "2,cheaper\n";
  EXPECT_EQ(Check(), false) << "somebody on the way has changed it, or the server has others now";
  Offer("item", "new");
  EXPECT_EQ(Check(), true);

  std::string old = offered["pet"];
  Offer("item", "newer");
  Offer("pet", "new");
  texts["pet"] += "2,cheaper\n";
  EXPECT_EQ(Check(), false);
  // The server goes back to the packed pet. The newer item was already stored in the failed check,
  // so nothing is left to ask for.
  offered["pet"] = old;
  asked.clear();
  EXPECT_EQ(Check(), true) << "all that the server has now is here";
  EXPECT_THAT(asked, ElementsAre());
}

TEST_F(TableUpdate, DoesNotWaitForAnswersThatCannotCome) {
  isAway = true;
  // Four frames are enough, so the failure is passed on and not waited for.
  EXPECT_EQ(Check(2), false);
}

TEST_F(TableUpdate, SaysWhenTheServerHasNothing) {
  offered.clear();
  EXPECT_EQ(Check(), false);
}

}  // namespace
