/*
 * Drives an AudioManager through simulated frames and checks what the global Audio then reports.
 * The fixture builds a new manager for each test, but Audio and the saved choices live outside the
 * world, so they are reset separately. Most requests take effect during later frames, which is why
 * a Wait usually stands between a call and its check.
 */
#include "client/core/AudioManager.h"

#include <gtest/gtest.h>

#include "client/config/MediaConfig.h"
#include "client/config/SaveManager.h"
#include "engine/assets/Content.h"
#include "engine/base/Log.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/LayoutFile.h"
#include "tests/client/config/GameTables.h"

namespace game {
namespace {

class AudioManagerTest : public testing::Test {
 protected:
  AudioManagerTest() {
    Audio::StopAll();
    Start();
  }
  // The saved keys outlive the world, so they are deleted here; otherwise one test's mute or
  // volume would greet the next manager.
  ~AudioManagerTest() override {
    World::Clear();
    Audio::StopAll();
    for (const char* key : {"musicMute", "soundMute", "musicVolume"}) SaveManager::inst()->DeleteKey(key);
  }
  // The node belongs to the world, so after World::Clear the pointer is dead until Start is called
  // again.
  void Start() { sound = Node::Create("sound")->Add<AudioManager>(); }
  // Gives "" without music, "shop" while it plays and "shop paused" while it is held.
  static std::string Music() {
    auto clip = Audio::Music();
    return !clip ? "" : Audio::IsMusicPaused() ? clip->Name() + " paused" : clip->Name();
  }
  // Steps of 0.02 s, so 0.1 s is about five frames.
  static void Wait(float seconds) {
    for (float left = seconds; left > 0; left -= 0.02f) World::Frame(0.02);
  }

  AudioManager* sound;
};

TEST_F(AudioManagerTest, MusicAskedForWhileOffBeginsWhenSwitchedOn) {
  sound->StopMusic(true);
  sound->PlayMusic("shop", 1);
  Wait(0.1f);
  EXPECT_EQ(Music(), "");
  sound->StopMusic(false);
  Wait(0.1f);
  EXPECT_EQ(Music(), "shop");
  sound->StopMusic(true);
  Wait(0.2f);
  EXPECT_EQ(Music(), "shop paused");
  // Resuming is checked without a frame in between, while the pause above was given 0.2 s to set
  // in.
  sound->StopMusic(false);
  EXPECT_EQ(Music(), "shop");
  sound->PlayMusic("login_bgm", 1);
  Wait(0.1f);
  EXPECT_EQ(Music(), "login_bgm");
  sound->StopMusic(true);
  // The request replaces the paused "login_bgm" although nothing can be heard yet, so switching on
  // begins "shop".
  sound->PlayMusic("shop", 1);
  sound->StopMusic(false);
  Wait(0.1f);
  EXPECT_EQ(Music(), "shop") << "not the one before";
  sound->stopAll();
  EXPECT_EQ(Music(), "");
}

TEST_F(AudioManagerTest, NothingBeginsDuringAnAdvert) {
  sound->PlayMusic("shop", 1);
  Wait(0.1f);
  sound->PauseAll(true);
  // A request during PauseAll is dropped, not kept for later: currMusicName stays "shop" as well.
  sound->PlayMusic("login_bgm", 1);
  sound->PauseAll(false);
  Wait(0.1f);
  EXPECT_EQ(Music(), "shop");
  EXPECT_EQ(sound->currMusicName, "shop");
}

// PauseAll stands for the advert and PausedAll for the absent player. They are held apart, so
// ending one must not lift the other, in either order.
TEST_F(AudioManagerTest, IsSilentUntilBothTheAdvertIsOverAndThePlayerIsBack) {
  sound->PauseAll(true);
  sound->PausedAll(true);
  sound->PausedAll(false);
  EXPECT_TRUE(Audio::IsAllPaused()) << "back during the advert";
  sound->PausedAll(true);
  sound->PauseAll(false);
  EXPECT_TRUE(Audio::IsAllPaused()) << "it ended while nobody was there";
  sound->PausedAll(false);
  EXPECT_FALSE(Audio::IsAllPaused());
}

TEST_F(AudioManagerTest, ThePlayersChoicesOutliveTheProgram) {
  sound->StopMusic(true);
  sound->SetMusicVolume(0.25f);
  // Clearing the world and starting a second manager stands for a restart; what it knows of the
  // first can come only from outside the world.
  World::Clear();
  Start();
  EXPECT_TRUE(sound->musicPaused);
  EXPECT_FLOAT_EQ(Audio::Category("Music").Volume(), 0.25f);
  EXPECT_FALSE(sound->soundMute);
  // The category's volume is kept by Audio, which the fixture does not reset, so it is put back by
  // hand.
  sound->SetMusicVolume(1);
}

TEST_F(AudioManagerTest, ClipsAreLoadedOnceAndBrokenOnesGiveOneLine) {
  int errors = 0;
  // The listener holds a reference to the local counter and must be removed before the test
  // returns.
  int listener = AddLogListener([&](const LogEntry& entry) { errors += entry.kind == LogKind::kError; });
  EXPECT_FALSE(AudioClip::Read("no sound", "broken"));
  EXPECT_EQ(errors, 1);
  sound->PlaySound("no such sound");
  sound->PlayMusic("", 1);
  Wait(0.1f);
  // The unknown sound and the empty music name together add one line to the first: 1 + 1 = 2.
  EXPECT_EQ(errors, 2);
  sound->PlaySound("click");
  Wait(0.1f);
  EXPECT_TRUE(sound->CheckAudioInCategory("click", sound->GetCustomAudioCategory("Sound")));
  EXPECT_FALSE(sound->CheckAudioInCategory("click", sound->GetCustomAudioCategory("Music")));
  RemoveLogListener(listener);
}

TEST_F(AudioManagerTest, ASoundIsHeardOnceAtATimeAndThenInAnotherVariant) {
  // Counts the variants found in the category, so the same variant played twice would still count
  // once.
  auto heard = [this] {
    return std::ranges::count_if(std::array{"hammer", "hammer_1", "hammer_2"}, [this](const char* variant) {
      return sound->CheckAudioInCategory(variant, sound->GetCustomAudioCategory("Sound"));
    });
  };
  sound->PlaySound("hammer");
  World::Frame(0.04);
  // Only 0.04 s after the first, this request is swallowed; the one after a further 0.1 s brings a
  // second variant.
  sound->PlaySound("hammer");
  Wait(0.1f);
  EXPECT_EQ(heard(), 1);
  sound->PlaySound("hammer");
  Wait(0.1f);
  EXPECT_EQ(heard(), 2);
}

TEST_F(AudioManagerTest, ALoopPlaysUntilItIsStopped) {
  // Played once first so that the category holds the clip and Find can return it below.
  sound->PlaySound("click");
  Wait(0.1f);
  auto& category = sound->GetCustomAudioCategory("Sound");
  VoiceId voice = Audio::Play(category.Find("click"), category, 1, true);
  EXPECT_TRUE(Audio::IsPlaying(voice));
  Audio::Stop(voice);
  EXPECT_FALSE(Audio::IsPlaying(voice));
  sound->PausedAll(true);
  Wait(0.2f);
  // 0 is the id for no voice.
  EXPECT_EQ(Audio::Play(category.Find("click"), category), 0u) << "left out in the background";
  sound->PausedAll(false);
}

TEST(AudioSourceTest, PlaysWhileItsNodeIsSwitchedOn) {
  Node* node =
      BuildLayoutText(R"({"AudioSource": {"clip": "login_bgm", "loop": true, "playAtStart": true}})", "test");
  auto* source = node->Get<AudioSource>();
  // playAtStart waits for the node's first frame, whereas switching the node off and on later acts
  // at once.
  EXPECT_FALSE(source->IsPlaying()) << "not there yet";
  World::Frame(0.02);
  EXPECT_TRUE(source->IsPlaying());
  node->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  node->SetActive(true);
  EXPECT_TRUE(source->IsPlaying());
  node->DestroyNow();
  World::Clear();
}

TEST(MusicTableTest, EveryNameIsASound) {
  tablefixture::UseGameTables();
  MusicConfigManager::inst()->ReLoadCSVConfig();
  EXPECT_EQ(MusicConfigManager::inst()->GetMusicName(0), "");
  for (int id = 1; id < 1000; ++id) {
    std::string name = MusicConfigManager::inst()->GetMusicName(id);
    // Ids without a name give "" and pass, so gaps in the table are allowed.
    EXPECT_TRUE(name.empty() || Content::Has("sounds/" + name + ".ogg")) << name;
  }
}

}  // namespace
}  // namespace game
