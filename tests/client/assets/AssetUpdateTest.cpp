/*
 * Takes the client's asset update from its start to its answer. The fixture publishes version 1,
 * copies it as the content the game came with and opens the client on it; tests then publish
 * something newer or disturb the host. Update() starts the road and runs frames until the callback
 * answers, while it follows the progress bar. The opened content, the host's address and the
 * needUpdateAssets setting are shared by the whole process, so the fixture removes the setting and
 * opens the game's own content again at its end. The last test uses a real server and freshly
 * packed content instead.
 */
#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "client/ui/FGUI.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
#include "engine/ui/LayoutFile.h"
#include "server/Game.h"
#include "server/Server.h"
#include "tests/engine/ContentHost.h"
#include "tests/Scratch.h"

namespace game {
namespace {

// The start-up road's way to newer pictures, sounds, layouts and scripts.
class AssetUpdateTest : public testing::Test {
 protected:
  AssetUpdateTest() {
    SetScreenSize({1080, 1920});
    OpenGameContent();
    bar = FGUI::inst()->progressSlider;
    std::filesystem::remove_all(folder / "saved");
    // The copy below has no overwrite option, so it would throw on files that an earlier test left
    // here.
    std::filesystem::remove_all(folder / "shipped");
    host.Publish(1, {{"preload", {{"map", "old"}}}});
    // A copy, so that a later Publish changes what the host offers but not what the client was
    // shipped with.
    std::filesystem::copy(host.Folder(), folder / "shipped");
    Start();
  }
  ~AssetUpdateTest() override {
    DeviceSettings().Delete("needUpdateAssets");
    World::Clear();
    OpenGameContent();
  }
  // Also stands for a restart in the middle of a test: the manager is made anew, but the saved
  // folder and the device settings stay as they were.
  void Start() {
    AddressablesManager::inst()->Release();
    Content::Open({folder / "shipped", folder / "saved", host.PublicKey()});
    AddressableConfig::addressableRuntimePath = host.Url();
  }
  // "hasupdate hasDownload" as the road hears it; "" when nothing came in time.
  std::string Update() {
    std::string result;
    AddressablesManager::inst()->startUpdate(
        [&](bool hasupdate, bool hasDownload) { result += Concat(hasupdate, " ", hasDownload); });
    // The sleep gives the transfer real time, the frame gives the game its own: 3000 rounds are at
    // least 3 real seconds and 60 seconds of game time.
    for (int i = 0; i < 3000 && result.empty(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      World::Frame(0.02);
      lowest = std::min(lowest, bar->Value());
      highest = std::max(highest, bar->Value());
    }
    return result;
  }

  Path folder = Scratch("update");
  fixture::ContentHost host{folder / "host"};
  Ref<Slider> bar;
  // They begin at the opposite ends, so the first value of the bar replaces both.
  float lowest = 1, highest = 0;
};

TEST_F(AssetUpdateTest, NothingNewerEndsAtOnce) {
  DeviceSettings().SetInt("needUpdateAssets", 1);
  // The first word is true although nothing was newer: it says that the check succeeded. The
  // second one tells whether something was loaded.
  EXPECT_EQ(Update(), "true false");
  EXPECT_FALSE(DeviceSettings().Has("needUpdateAssets"));
}

TEST_F(AssetUpdateTest, WithoutAHostTheGameStaysAsItIs) {
  AddressableConfig::addressableRuntimePath = "http://127.0.0.1:1";
  DeviceSettings().SetInt("needUpdateAssets", 1);
  EXPECT_EQ(Update(), "false false");
  EXPECT_TRUE(DeviceSettings().Has("needUpdateAssets")) << "the next start tries again";
}

TEST_F(AssetUpdateTest, AKilledUpdateIsFinishedAtTheNextStart) {
  host.Publish(2, {{"preload", {{"map", std::string(300'000, 'n')}}}});
  // The text has three times the bytes that the host sends before it hangs up, so the bundle
  // cannot arrive whole.
  host.hangUpAfter = 100'000;
  EXPECT_EQ(Update(), "false false");
  EXPECT_TRUE(DeviceSettings().Has("needUpdateAssets"));
  EXPECT_EQ(Content::Read("map"), "old");
  // The saved folder is kept here, so the new start meets whatever the broken transfer left in it.
  Start();
  host.hangUpAfter = -1;
  EXPECT_EQ(Update(), "true true");
  EXPECT_EQ(Content::Read("map")->size(), 300'000u);
  EXPECT_FALSE(DeviceSettings().Has("needUpdateAssets"));
  EXPECT_GE(lowest, 0);
  EXPECT_EQ(highest, 1);
  // A finished update leaves nothing to fetch for the one after it.
  EXPECT_EQ(Update(), "true false");
}

TEST_F(AssetUpdateTest, WhatWasDamagedIsFetchedAgain) {
  host.Publish(2, {{"preload", {{"map", "new"}, {AddressableConfig::ScriptAddress("Start"), "return 1"}}}});
  EXPECT_EQ(Update(), "true true");
  EXPECT_FALSE(AddressablesManager::inst()->IsUnfinished());
  // The catalog is spared, so the client still knows of version 2 while the bundles that belong to
  // it no longer hold what it promises.
  for (auto& file : std::filesystem::directory_iterator(folder / "saved"))
    if (file.path().filename() != "catalog") WriteFile(file.path(), "???");
  EXPECT_TRUE(AddressablesManager::inst()->IsUnfinished()) << "seen before the scripts are needed";
  // A damaged bundle does not hide the shipped one, so the old text is read until the update has
  // run again.
  EXPECT_EQ(Content::Read("map"), "old");
  EXPECT_EQ(Update(), "true true");
  EXPECT_EQ(Content::Read("map"), "new");
}

TEST_F(AssetUpdateTest, ScriptsShowANewerLoginAtOnce) {
  host.Publish(2, {{"preload", {{"map", "old"}}}, {"loginAs", {{"title", "new"}}}});
  auto* manager = AddressablesManager::inst();
  // Like the loop in Update(), but it waits for a condition, as neither CheckUpdate nor
  // DownLoginAsset is given a callback here.
  auto reach = [](auto done) {
    for (int i = 0; i < 3000 && !done(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      World::Frame(0.02);
    }
    return done();
  };
  manager->CheckUpdate();
  // The login bundle is asked for after the check has found something newer, so the test stops
  // here if that does not happen.
  ASSERT_TRUE(reach([&] { return manager->needUpdateAssets; }));
  manager->DownLoginAsset();
  EXPECT_TRUE(reach([] { return Content::Read("title") == "new"; }));
}

// Packer, server and client together.
TEST_F(AssetUpdateTest, OnlyTheChangedBundleComesFromTheServer) {
  Path data = folder / "data", saved = folder / "player";
  server::Places places{.saved = folder / "server"};
  for (const Path& old : {data, saved, places.saved}) std::filesystem::remove_all(old);
  std::filesystem::copy("data", data, std::filesystem::copy_options::recursive);
  // One layout more than the game has; the rest of the data is an unchanged copy, so one bundle
  // should differ.
  WriteFile(data / "layouts/News.json", R"({"name": "news"})");
  ASSERT_EQ(std::system(Concat("/usr/bin/python3 tools/pack_content.py --data ", data.string(), " --out ",
                               (places.Newer() / "content").string())
                            .c_str()),
            0);
  server::Server server(places, {}, {});
  // No shipped folder is named, unlike in Start(), so the client does not stand on the fixture's
  // version 1.
  ASSERT_TRUE(Content::Open({.downloads = saved, .publicKey = *FromHex(*ReadFile("build/content.key"))}));
  AddressableConfig::addressableRuntimePath = server.Address() + "/content";
  EXPECT_FALSE(HasLayout("News"));
  EXPECT_EQ(Update(), "true true");
  EXPECT_TRUE(HasLayout("News"));
  std::string fetched;
  for (auto& file : std::filesystem::directory_iterator(saved))
    if (file.path().filename() != "catalog") fetched += file.path().filename().string().substr(0, 8);
  // The beginnings of the file names are strung together, so a second fetched bundle would make
  // this text longer than eight letters.
  EXPECT_EQ(fetched, "layouts-");
}

}  // namespace
}  // namespace game
