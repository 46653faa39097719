#include <gmock/gmock.h>

#include "client/assets/CsvCfgCatalogMgr.h"
#include "client/assets/ResPathUtility.h"
#include "client/config/GameSettingManager.h"
#include "client/config/SaveManager.h"
#include "client/ui/FGUI.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Bytes.h"

using namespace game;
using testing::ElementsAre;

namespace {

// A server that offers tables, and a client that has just started.
class TableUpdate : public testing::Test {
 protected:
  std::map<std::string, std::string> offered;
  std::vector<std::string> asked;
  std::string broken;    // the next answer with this table is damaged
  std::string withheld;  // not answered
  ListenerId listener = 0;

  TableUpdate() {
    AddAtlases("build/art");
    std::filesystem::remove_all(GameDataFolder() / "cfgs");
    SaveManager::inst()->DeleteKey("CsvAppV");
    GameSettingManager::appVersion = "1.2.3";
    LocalCsvCatalog packed;
    EXPECT_TRUE(packed.Load(kPackedTables));
    for (auto& [name, table] : packed.csvFileList) offered[name] = table.fileMd5;
    listener =
        NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
          if (std::dynamic_pointer_cast<Request_Csv_List>(request)) AnswerList();
          if (auto load = std::dynamic_pointer_cast<Request_Csv_Load>(request))
            AnswerTable(load->csvFileNameList);
        });
    Restart();
  }
  ~TableUpdate() {
    NetworkEvent::inst()->onSendRequest.Remove(listener);
    CsvCfgCatalogMgr::inst()->Release();
    FGUI::inst()->GetNode()->Destroy();
    World::Clear();
    CSVParser::SetSource({});
  }

  void AnswerList() {
    auto reply = std::make_shared<Response_Csv_List>();
    for (auto& [name, md5] : offered) reply->csvFileMd5List.push_back({name, md5});
    NetworkEvent::inst()->OnSuccess(Response_Csv_List::wCmd, reply);
  }
  void AnswerTable(const std::string& name) {
    asked.push_back(name);
    if (name == withheld) return;
    std::string content = ToBase64(Gzip(Text(name)));
    if (name == broken) {
      content = ToBase64("no table");
      broken.clear();
    }
    auto reply = std::make_shared<Response_Csv_Load>();
    reply->csvFileContentList.push_back({name, offered[name], content});
    NetworkEvent::inst()->OnSuccess(Response_Csv_Load::wCmd, reply);
  }
  std::string Text(const std::string& name) { return Concat("id\n\n\n1\n", name, offered[name]); }

  void Restart() {
    CsvCfgCatalogMgr::inst()->Release();
    World::Frame(0.1);
    asked.clear();
  }
  // None when the check did not end within the time.
  std::optional<bool> Check(int seconds = 60) {
    std::optional<bool> result;
    CsvCfgCatalogMgr::inst()->InitCsvCatalog([&](bool isUpToDate) { result = isUpToDate; });
    for (int i = 0; i < seconds * 2 && !result; ++i) World::Frame(0.5);
    return result;
  }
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
  offered["item"] = "new1";
  offered["more"] = "new2";
  offered["../evil"] = "x";
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("item", "more"));
  EXPECT_EQ(*Read("item"), Text("item"));
  EXPECT_EQ(*Read("more"), Text("more"));

  Restart();
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre()) << "they are kept";
  std::filesystem::remove(GameDataFolder() / "cfgs/morenew2.csv");
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("more")) << "one that was lost is fetched again";

  offered["item"] = "new3";
  EXPECT_EQ(Check(), true);
  EXPECT_EQ(*Read("item"), Text("item"));
  EXPECT_FALSE(std::filesystem::exists(GameDataFolder() / "cfgs/itemnew1.csv"));

  GameSettingManager::appVersion = "1.3.0";
  Restart();
  EXPECT_NE(*Read("item"), Text("item")) << "a newer application brings newer tables";
}

TEST_F(TableUpdate, GoesOnWhereItWasInterrupted) {
  offered["item"] = offered["pet"] = "new";
  broken = "pet";
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("item", "pet", "pet")) << "a damaged table is asked for again";

  offered["buff"] = offered["tips"] = "newer";
  withheld = "tips";
  EXPECT_EQ(Check(20), std::nullopt);
  Restart();
  withheld.clear();
  EXPECT_EQ(Check(), true);
  EXPECT_THAT(asked, ElementsAre("tips")) << "the other one was stored";
}

TEST_F(TableUpdate, SaysWhenTheServerHasNothing) {
  offered.clear();
  EXPECT_EQ(Check(), false);
}

}  // namespace
