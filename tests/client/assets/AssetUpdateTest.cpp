#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "client/ui/FGUI.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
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
    std::filesystem::remove_all(folder / "shipped");
    host.Publish(1, {{"preload", {{"map", "old"}}}});
    std::filesystem::copy(host.Folder(), folder / "shipped");
    Start();
  }
  ~AssetUpdateTest() override {
    DeviceSettings().Delete("needUpdateAssets");
    World::Clear();
    OpenGameContent();
  }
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
  float lowest = 1, highest = 0;
};

TEST_F(AssetUpdateTest, NothingNewerEndsAtOnce) {
  DeviceSettings().SetInt("needUpdateAssets", 1);
  EXPECT_EQ(Update(), "true false");
  EXPECT_FALSE(DeviceSettings().Has("needUpdateAssets"));
}

TEST_F(AssetUpdateTest, WithoutAHostTheGameStaysAsItIs) {
  AddressableConfig::addressableRuntimePath = "http://127.0.0.1:1";
  EXPECT_EQ(Update(), "false false");
}

TEST_F(AssetUpdateTest, AKilledUpdateIsFinishedAtTheNextStart) {
  host.Publish(2, {{"preload", {{"map", std::string(300'000, 'n')}}}});
  host.hangUpAfter = 100'000;
  EXPECT_EQ(Update(), "false false");
  EXPECT_TRUE(DeviceSettings().Has("needUpdateAssets"));
  EXPECT_EQ(Content::Read("map"), "old");
  Start();
  host.hangUpAfter = -1;
  EXPECT_EQ(Update(), "true true");
  EXPECT_EQ(Content::Read("map")->size(), 300'000u);
  EXPECT_FALSE(DeviceSettings().Has("needUpdateAssets"));
  EXPECT_GE(lowest, 0);
  EXPECT_EQ(highest, 1);
  EXPECT_EQ(Update(), "true false");
}

}  // namespace
}  // namespace game
