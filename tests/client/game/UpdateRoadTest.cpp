/*
 * Takes a client through an update against a server in the same process, stopping it midway and
 * starting it again. The fixture puts out the newer table and bundle before it creates the server;
 * Start and Stop then mark the life of one client process, and files and device settings are what
 * lasts from one to the next. The test checks that the update shows as a whole or not at all.
 */
#include <gtest/gtest.h>

#include <thread>

#include "client/assets/AddressablesManager.h"
#include "client/assets/ResPathUtility.h"
#include "client/config/ItemConfig.h"
#include "client/config/MediaConfig.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/stores/AccountDataProxy.h"
#include "engine/assets/Assets.h"
#include "engine/base/Bytes.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
#include "engine/ui/LayoutFile.h"
#include "server/Game.h"
#include "server/Server.h"
#include "tests/client/game/Road.h"
#include "tests/Scratch.h"
#include "tests/Signer.h"

namespace game {
namespace {

// The way from the first scene to the login, with a server that has a newer table and a newer bundle.
class UpdateRoadTest : public testing::Test {
 protected:
  UpdateRoadTest() {
    SetScreenSize({1080, 1920});
    std::filesystem::remove_all(folder);
    std::filesystem::remove_all(GameDataFolder());
    DeviceSettings().DeleteAll();
    Protocol::Current() = Protocol::Read(folder / "protocol.json");
    OfferTable();
    OfferBundle();
    server = std::make_unique<server::Server>(places, Protocol::Current(), server::Server::Options{});
  }
  ~UpdateRoadTest() override {
    Stop();
    std::filesystem::remove_all(GameDataFolder());
    DeviceSettings().DeleteAll();
    AccountDataProxy::inst()->needCreatRole = false;
    OpenGameContent();
  }

  void OfferTable() {
    LocalCsvCatalog newer;
    std::string text = "id,tips,type\n\n\n1,News,1\n";
    // The entry takes its checksum from the text and its signature is made over the full file
    // name, so a change to the text has to pass through both steps.
    tips = CsvCfgCatalog("tips", ToHex(Md5(text)));
    tips.signature = fixture::SignAsOwner(tips.fileFullName);
    newer.csvFileList["tips"] = tips;
    WriteFile(LocalCsvCatalog::TableFile(places.Newer(), tips), text);
    newer.Save(places.Newer());
  }
  void OfferBundle() {
    // The pack is made from a whole copy of the data with one layout added. The relative paths
    // need the project's root as working directory.
    std::filesystem::copy("data", folder / "data", std::filesystem::copy_options::recursive);
    WriteFile(folder / "data/layouts/News.json", R"({"name": "news"})");
    std::string pack = Concat("/usr/bin/python3 tools/pack_content.py --data ", (folder / "data").string(),
                              " --out ", (places.Newer() / "content").string());
    EXPECT_EQ(std::system(pack.c_str()), 0);
  }

  void Start() {
    OpenGameContent();
    fixture::BeginRoad(server->Address())->gameServerUrl = server->Address();
  }
  // What a killed process leaves: its files.
  void Stop() {
    NetworkManager::inst()->clear();
    NetworkEvent::inst()->clear();
    AddressablesManager::inst()->Release();
    CsvCfgCatalogMgr::inst()->Release();
    fixture::LeaveRoad();
  }
  template <class Done>
  static bool Reach(Done done) {
    for (int i = 0; i < 6000 && !done(); ++i) {
      World::Frame(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return done();
  }

  // Stays above places, which is built from it.
  Path folder = Scratch("road");
  CsvCfgCatalog tips;
  server::Places places{.saved = folder / "server"};
  std::unique_ptr<server::Server> server;
};

TEST_F(UpdateRoadTest, BringsANewerTableAndBundleThoughItWasKilled) {
  Start();
  // The setting is there while an update is unfinished; stopping at its first sight leaves the
  // download cut short.
  ASSERT_TRUE(Reach([] { return DeviceSettings().Has("needUpdateAssets"); })) << "the download begins";
  Stop();
  Start();
  EXPECT_FALSE(HasLayout("News")) << "an update counts as a whole";
  Path table = LocalCsvCatalog::TableFile(GameDataFolder(), tips);
  // The table comes last: once its file exists, the new layout can be read and the setting is
  // gone.
  ASSERT_TRUE(Reach([&] { return std::filesystem::exists(table); }));
  EXPECT_TRUE(HasLayout("News"));
  EXPECT_FALSE(DeviceSettings().Has("needUpdateAssets"));
  Stop();
  Start();
  ASSERT_TRUE(Reach([] { return ManagerBinder::inst()->mGameState == kGameState::Login; }));
  EXPECT_TRUE(HasLayout("News"));
  // The new table has a single row, so the random choice can only be this one.
  EXPECT_EQ(GameTipsConfigManager::inst()->GetRandemTipsStr(), "News");
  EXPECT_FALSE(ItemconfigManager::inst()->GetAllConfig().empty()) << "the others are as they were";

  // No save is called here: running frames has to write the value, and a second Settings object
  // reads it back from disk.
  DeviceSettings().SetInt("arrow", 7);
  EXPECT_TRUE(Reach([] { return Settings(PersistentFolder() / "settings.json").GetInt("arrow") == 7; }))
      << "a crash loses no settings";

  Path bundle;
  for (auto& file : std::filesystem::directory_iterator(GameDataFolder() / "content"))
    if (file.path().filename().string().starts_with("layouts-")) bundle = file.path();
  // The layouts bundle is taken away while the client runs, so loading from it has to fetch it
  // from the server again.
  std::filesystem::remove(bundle);
  AssetHandle news = Assets::Load<std::string>("layouts/News.json");
  ASSERT_TRUE(Reach([&] { return news.IsDone(); }));
  EXPECT_TRUE(news.Succeeded()) << "what is missing comes when it is needed, also without an update";
}

}  // namespace
}  // namespace game
