/*
 * Runs content updates against a local host, from the check for a newer catalog to the loading of
 * single assets. The fixture publishes version 1, copies it as the shipped content and opens
 * Content on that copy, with a second folder for what is downloaded. An update then takes a fixed
 * order of calls: HasNewer, PrepareUpdate, Download, UseUpdate. Content is reached through static
 * calls, so its state lasts beyond a fixture, and Start stands for a new run of the program. Work
 * in the background is reported in World::Frame, which Wait keeps turning.
 */
#include <gtest/gtest.h>

#include "client/assets/AddressablesManager.h"
#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "engine/sound/Audio.h"
#include "tests/engine/ContentHost.h"
#include "tests/Scratch.h"

namespace engine {
namespace {

using fixture::ContentHost;

// The sizes tell the bundles apart: with the 9 bytes of rules, the old preload has 30009 bytes and
// the new one 200009.
const std::string kOldMap(30'000, 'o'), kNewMap(200'000, 'n');

class ContentTest : public testing::Test {
 protected:
  ContentTest() {
    std::filesystem::remove_all(saved);
    host.Publish(1, {{"preload", {{"map", kOldMap}, {"rules", "old rules"}}}, {"later", {{"song", "la"}}}});
    // The copy fails on files that exist already, so what an earlier run left must go first.
    std::filesystem::remove_all(shipped);
    std::filesystem::copy(host.Folder(), shipped);
    EXPECT_TRUE(Start());
  }
  // Content would otherwise stay open on this test's folders for whatever runs next.
  ~ContentTest() override { game::OpenGameContent(); }

  // As at the start of the program.
  bool Start() {
    bool good = Content::Open({shipped, saved, host.PublicKey()});
    Content::SetHost(host.Url());
    return good;
  }
  // Gives up after 2000 rounds of at least 2 ms, about 4 seconds or more, and then returns the
  // handle unfinished. Callers therefore still have to look at Succeeded or Get.
  static AssetHandle Wait(AssetHandle handle) {
    for (int i = 0; i < 2000 && !handle.IsDone(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      World::Frame(0.01);
    }
    return handle;
  }
  bool HasNewer() {
    // Get yields nothing for a failed check, so a refused catalog and one that is not newer both
    // come out as false.
    auto newer = Wait(Content::Check()).Get<bool>();
    return newer && *newer;
  }
  void PublishNewer() {
    host.Publish(2,
                 {{"preload", {{"map", kNewMap}, {"rules", "new rules"}}}, {"later", {{"song", "la la"}}}});
  }

  Path folder = Scratch("content");
  Path shipped = folder / "shipped", saved = folder / "saved";
  // Declared after folder, from which its own path is made; the constructor's body needs all four
  // members.
  ContentHost host{folder / "host"};
};

TEST_F(ContentTest, AnInterruptedUpdateGoesOnAndTakesEffectAsAWhole) {
  EXPECT_FALSE(HasNewer());
  EXPECT_FALSE(Content::PrepareUpdate());
  PublishNewer();
  ASSERT_TRUE(HasNewer());
  ASSERT_TRUE(Content::PrepareUpdate());
  // 200000 bytes of map and 9 of rules; the bundle labelled "later" does not count.
  EXPECT_EQ(Content::DownloadSize("preload"), 200'009);
  host.hangUpAfter = 120'000;
  EXPECT_FALSE(Wait(Content::Download("preload")).Succeeded());
  EXPECT_FALSE(Content::UseUpdate("preload"));

  // The restart drops what was prepared, so the check and PrepareUpdate are gone through again,
  // while the part already fetched stays in the saved folder.
  Content::Close();
  ASSERT_TRUE(Start());
  EXPECT_EQ(Content::Read("rules"), "old rules");
  EXPECT_EQ(Content::Read("map"), kOldMap);
  ASSERT_TRUE(HasNewer());
  ASSERT_TRUE(Content::PrepareUpdate());
  host.hangUpAfter = -1;
  host.bytesSent = 0;
  AssetHandle download = Content::Download("preload");
  EXPECT_GE(download.Fraction(), 0);
  EXPECT_TRUE(Wait(download).Succeeded());
  // At most 118784 bytes went out before the break, which leaves 81225 of 200009. A download from
  // the start would exceed the limit.
  EXPECT_LT(host.bytesSent, 100'000) << "what had come before is not fetched again";
  EXPECT_EQ(Content::Read("rules"), "old rules") << "until the update is used";
  EXPECT_TRUE(Content::UseUpdate("preload"));
  EXPECT_EQ(Content::Read("rules"), "new rules");
  EXPECT_EQ(Content::Read("map"), kNewMap);

  ASSERT_TRUE(Start());
  EXPECT_EQ(Content::Read("rules"), "new rules") << "at the next start too";
  EXPECT_FALSE(HasNewer());
  EXPECT_EQ(Content::DownloadSize("preload"), 0);
}

// The song lies in the "later" bundle, which is not downloaded with "preload". Read answers at
// once with the shipped text, whereas Assets::Load fetches the new bundle first.
TEST_F(ContentTest, WhatIsNotHereYetIsFetchedWhenItIsLoaded) {
  PublishNewer();
  ASSERT_TRUE(HasNewer() && Content::PrepareUpdate());
  ASSERT_TRUE(Wait(Content::Download("preload")).Succeeded());
  ASSERT_TRUE(Content::UseUpdate("preload"));
  EXPECT_FALSE(Content::IsHere("song"));
  EXPECT_EQ(Content::Read("song"), "la") << "the older one serves meanwhile";
  AssetHandle song = Wait(Assets::Load<std::string>("song"));
  ASSERT_TRUE(song.Succeeded()) << song.Error();
  EXPECT_EQ(*song.Get<std::string>(), "la la");
}

TEST_F(ContentTest, OnlyWhatWasSignedIsUsed) {
  std::string good = *ReadFile(host.Folder() / "catalog");
  // The catalog's text without the signature line, from which the cases build their variants.
  std::string list = good.substr(good.find('\n') + 1);
  ContentHost stranger(folder / "stranger");
  // Version 9 makes the list newer than the published 1, so that its age is no reason to refuse
  // it, and signing it with the host's own key leaves the bundle's name as the only fault.
  auto bundleNamed = [&](const std::string& name) {
    return Replace(Replace(list, "\"version\":1", "\"version\":9"), "later-", name);
  };
  struct Case {
    const char* what;
    std::string catalog;
  };
  // Each catalog must fail at both steps: the check reports nothing newer and there is nothing to
  // prepare. The offset 40000 lies past the 30009 bytes of the old preload bundle.
  for (auto& [what, catalog] : std::vector<Case>{
           {"signed by another key", stranger.Sign(Replace(list, "\"version\":1", "\"version\":9"))},
           {"changed after signing", Replace(good, "\"version\":1", "\"version\":9")},
           {"no signature", list},
           {"nothing", ""},
           {"a bundle outside the folder", host.Sign(bundleNamed("../later-"))},
           {"a hidden bundle", host.Sign(bundleNamed(".later-"))},
           {"a file beyond its bundle", host.Sign(Replace(list, "\"at\":0", "\"at\":40000"))},
           {"an older version", host.Sign(Replace(list, "\"version\":1", "\"version\":0"))},
       }) {
    WriteFile(host.Folder() / "catalog", catalog);
    EXPECT_FALSE(HasNewer()) << what;
    EXPECT_FALSE(Content::PrepareUpdate()) << what;
  }
  WriteFile(host.Folder() / "catalog", good);

  // A bundle that the host changed is fetched to its end and thrown away.
  PublishNewer();
  ASSERT_TRUE(HasNewer() && Content::PrepareUpdate());
  // Only the new preload bundle has 200009 bytes. The replacement keeps that size, so the damage
  // shows in the hash and not in the length.
  for (auto& file : std::filesystem::directory_iterator(host.Folder()))
    if (file.file_size() == kNewMap.size() + 9) WriteFile(file, std::string(file.file_size(), 'x'));
  EXPECT_FALSE(Wait(Content::Download("preload")).Succeeded());
  EXPECT_FALSE(Content::UseUpdate("preload"));
  EXPECT_EQ(Content::Read("rules"), "old rules");
}

TEST_F(ContentTest, ADamagedDownloadIsFetchedAgain) {
  PublishNewer();
  ASSERT_TRUE(HasNewer() && Content::PrepareUpdate());
  ASSERT_TRUE(Wait(Content::Download("preload")).Succeeded());
  ASSERT_TRUE(Content::UseUpdate("preload"));
  // This time the saved copy is spoilt after the update came into use. Read falls back to the
  // shipped rules, the whole bundle counts as missing again, and once it is fetched the new rules
  // return without another UseUpdate.
  for (auto& file : std::filesystem::directory_iterator(saved))
    if (file.file_size() == kNewMap.size() + 9) WriteFile(file, std::string(file.file_size(), 'x'));
  EXPECT_EQ(Content::Read("rules"), "old rules");
  EXPECT_EQ(Content::DownloadSize("preload"), 200'009);
  EXPECT_TRUE(Wait(Content::Download("preload")).Succeeded());
  EXPECT_EQ(Content::Read("rules"), "new rules");
}

// Callbacks are registered first and called later in World::Frame, in the order of the requests.
// Two must stay silent: the one tied to the destroyed owner and the one whose handle was released.
// "101" holds one digit for each part of LoadAll, whose middle name does not exist, and the popup
// fails because its parent is gone by then.
TEST_F(ContentTest, HandlesAnswerOnceAndLater) {
  game::OpenGameContent();
  Node* owner = Node::Create("owner");
  std::string heard;
  auto hear = [&](const std::string& name) {
    // The name is copied because the callback outlives the argument of hear; heard is shared by
    // all callbacks.
    return [&heard, name](const AssetHandle& handle) { heard += name + (handle.Succeeded() ? "+ " : "- "); };
  };
  AssetHandle click = Assets::Load<AudioClip>("click");
  click.WhenDone(hear("click"));
  Assets::Load<AudioClip>("nothing").WhenDone(hear("nothing"));
  Assets::Load<SpriteAtlas>("ui").WhenDone(hear("atlas"));
  Assets::Load<AudioClip>("open").WhenDone(owner, hear("owned"));
  AssetHandle released = Assets::Load<AudioClip>("close");
  released.WhenDone(hear("released"));
  released.Release();
  Assets::LoadAll<AudioClip>({"coin", "nothing", "coins"}).WhenDone([&](const AssetHandle& all) {
    for (const AssetHandle& one : *all.Get<std::vector<AssetHandle>>()) heard += one.Succeeded() ? "1" : "0";
  });
  Assets::Instantiate("theme/Popup", owner).WhenDone(hear("parentless"));
  // Must come before the first frame, or the owned callback could still be heard.
  owner->DestroyNow();
  EXPECT_EQ(heard, "");
  Wait(click);
  World::Frame(0.01);
  EXPECT_EQ(heard, "click+ nothing- atlas+ 101parentless- ");
  EXPECT_TRUE(click.Get<AudioClip>());
  // Asking for another type than the one loaded gives nothing, even though the handle succeeded.
  EXPECT_FALSE(click.Get<std::string>());
  // A callback added to a finished handle is still called, by the next frame at the latest.
  click.WhenDone(hear("late"));
  World::Frame(0.01);
  EXPECT_TRUE(heard.ends_with("late+ "));
}

}  // namespace
}  // namespace engine
