#include "client/core/AudioManager.h"

#include "client/assets/AssetCache.h"
#include "client/config/MediaConfig.h"
#include "client/config/SaveManager.h"

namespace game {

static constexpr float kFade = 0.1f, kFirstSoundVolume = 0.8f;

static void Hush(bool isHushed, float fade) { isHushed ? Audio::PauseAll(fade) : Audio::ResumeAll(fade); }

void AudioManager::init() {
  GetNode()->KeepAcrossScenes();
  SaveManager& saved = *SaveManager::inst();
  if (saved.HasKey("musicMute")) StopMusic(saved.GetInt("musicMute") == 1);
  if (saved.HasKey("soundMute")) SoundMute(saved.GetInt("soundMute") == 1);
  if (saved.HasKey("globalVolume")) SetGlobalVolume(saved.GetFloat("globalVolume"));
  if (saved.HasKey("musicVolume")) SetMusicVolume(saved.GetFloat("musicVolume"));
  SetSoundVolume(saved.HasKey("soundVolume") ? saved.GetFloat("soundVolume") : kFirstSoundVolume);
}

void AudioManager::PlayMusic(int id) { PlayMusic(MusicConfigManager::inst()->GetMusicName(id), 1); }

// It may have been switched off, or another one asked for, by the time a clip has been loaded.
void AudioManager::PlayMusic(const std::string& musicName, float volume) {
  if (isPause || musicName.empty()) return;
  currMusicName = musicName;
  if (musicPaused) return;
  Need(musicName, "Music",
       Bind(this, [this, musicName, volume](const std::shared_ptr<const AudioClip>& clip) {
         if (isPause || musicPaused || currMusicName != musicName) return;
         // From the shop into the town the same piece goes on.
         if (Audio::Music() == clip && !Audio::IsMusicPaused()) return;
         Audio::PlayMusic(clip, GetCustomAudioCategory("Music"), volume);
       }));
}

void AudioManager::PlaySound(int id) {
  std::string name = MusicConfigManager::inst()->GetMusicName(id);
  if (!name.empty()) PlaySound(name);
}

void AudioManager::PlaySound(const std::string& SoundName) {
  if (isPause || soundMute) return;
  Need(SoundName, "Sound", Bind(this, [this](const std::shared_ptr<const AudioClip>& clip) {
         if (!isPause && !soundMute) Audio::Play(clip, GetCustomAudioCategory("Sound"));
       }));
}

void AudioManager::LoadSound(int id) {
  std::string name = MusicConfigManager::inst()->GetMusicName(id);
  if (!name.empty()) Need(name, "Sound", [](auto&) {});
}

void AudioManager::StopMusic(bool paused) {
  musicPaused = paused;
  // Another one may have been asked for while it was off.
  auto wanted = GetCustomAudioCategory("Music").Find(currMusicName);
  if (paused)
    Audio::PauseMusic(kFade);
  else if (wanted && Audio::Music() == wanted)
    Audio::ResumeMusic(kFade);
  else
    PlayMusic(currMusicName, 1);
  SaveManager::inst()->SaveInt("musicMute", paused);
}

void AudioManager::SoundMute(bool mute) {
  soundMute = mute;
  SaveManager::inst()->SaveInt("soundMute", mute);
}

void AudioManager::SetGlobalVolume(float value) {
  globalVolume = value;
  Audio::SetVolume(value);
  SaveManager::inst()->SaveFloat("globalVolume", value);
}

void AudioManager::SetMusicVolume(float value) {
  musicVolume = value;
  GetCustomAudioCategory("Music").SetVolume(value);
  SaveManager::inst()->SaveFloat("musicVolume", value);
}

void AudioManager::SetSoundVolume(float value) {
  soundVolume = value;
  GetCustomAudioCategory("Sound").SetVolume(value);
  SaveManager::inst()->SaveFloat("soundVolume", value);
}

// Whoever looks away during an advert hears the game again when he is back and the advert is over.
void AudioManager::PausedAll(bool paused) {
  globalPause = paused;
  Hush(globalPause || isPause, kFade);
}

void AudioManager::PauseAll(bool ispause) {
  isPause = ispause;
  Hush(isPause || globalPause, 0);
}

AudioCategory& AudioManager::GetCustomAudioCategory(const std::string& gategoryName) {
  return Audio::Category(gategoryName);
}

bool AudioManager::CheckAudioInCategory(const std::string& strAudio, const AudioCategory& category) {
  return category.Find(strAudio) != nullptr;
}

void AudioManager::Need(const std::string& name, const std::string& category,
                        const std::function<void(const std::shared_ptr<const AudioClip>&)>& play) {
  AudioCategory& wanted = GetCustomAudioCategory(category);
  if (auto clip = wanted.Find(name)) return play(clip);
  AssetCache::inst()->loadMiscAsset<AudioClip>(name,
                                               [=, &wanted](const std::shared_ptr<const AudioClip>& clip) {
                                                 wanted.Add(name, clip);
                                                 play(clip);
                                               });
}

}  // namespace game
