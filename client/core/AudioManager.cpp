/*
 * Plays music and sounds by name, and writes the player's switches and volumes to the saved
 * settings. An id is first turned into a name; Need then takes the clip from its category, or
 * loads it and plays it later, so the switches are checked both at the request and when the clip
 * is there. Music remembers the name asked for, while sounds choose among numbered variants. Two
 * separate flags, isPause and globalPause, silence everything.
 */
#include "client/core/AudioManager.h"

#include "client/assets/AssetCache.h"
#include "client/config/MediaConfig.h"
#include "client/config/Pick.h"
#include "client/config/SaveManager.h"
#include "engine/assets/Content.h"
#include "engine/base/Clock.h"

namespace game {

static constexpr float kFade = 0.1f, kFirstSoundVolume = 0.8f, kOnceWithin = 0.05f;

static void Hush(bool isHushed, float fade) { isHushed ? Audio::PauseAll(fade) : Audio::ResumeAll(fade); }

void AudioManager::init() {
  GetNode()->KeepAcrossScenes();
  SaveManager& saved = *SaveManager::inst();
  // The setters also save what they are given, so the first four are passed over when their key is
  // not there.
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
  // Kept even while the music is switched off, so that StopMusic(false) can start it.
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

// Several who ask for the same sound at once would only make it louder.
static bool IsNew(const std::string& sound) {
  static std::map<std::string, double> asked;
  auto [last, isFirst] = asked.try_emplace(sound, Clock::RealNow());
  // A refused request leaves the time as it is: of calls at 0, 0.03 and 0.06 the first and the
  // last are played.
  if (!isFirst && std::abs(Clock::RealNow() - last->second) < kOnceWithin) return false;
  last->second = Clock::RealNow();
  return true;
}

// NAME itself, and NAME_1, NAME_2 ... as far as there are any.
static std::vector<std::string> VariantsOf(const std::string& name) {
  std::vector<std::string> names{name};
  // The list already holds NAME, so its size is the next number: 1, then 2. The first number that
  // is missing ends the search.
  auto next = [&] { return Concat(name, "_", names.size()); };
  while (Content::Has(Concat("sounds/", next(), ".ogg"))) names.push_back(next());
  return names;
}

// Never the same one twice running.
static std::string NextVariant(const std::string& name) {
  static std::map<std::string, int> next;
  std::vector<std::string> variants = VariantsOf(name);
  int count = int(variants.size()), now = next[name] % count;
  // With several variants the step is from 1 to count - 1, so the remainder cannot come back to
  // `now`. With three of them and `now` at 2, it stores 3 or 4, which the next call turns into 0
  // or 1.
  next[name] = now + 1 + RandomBelow(count - 1);
  return variants[size_t(now)];
}

void AudioManager::PlaySound(const std::string& SoundName) {
  // IsNew comes last because it notes the time: a muted request must not hold back the next one.
  // It gets the name without a number, so the variants of a sound share one time.
  if (isPause || soundMute || !IsNew(SoundName)) return;
  Need(NextVariant(SoundName), "Sound", Bind(this, [this](const std::shared_ptr<const AudioClip>& clip) {
         if (!isPause && !soundMute) Audio::Play(clip, GetCustomAudioCategory("Sound"));
       }));
}

void AudioManager::LoadSound(int id) {
  std::string name = MusicConfigManager::inst()->GetMusicName(id);
  if (name.empty()) return;
  // Nothing is played here: the clips only go into the category, where PlaySound finds them
  // without waiting.
  for (const std::string& variant : VariantsOf(name)) Need(variant, "Sound", [](auto&) {});
}

void AudioManager::StopMusic(bool paused) {
  // PlayMusic reads this flag, so it has to be set before the call below.
  musicPaused = paused;
  // Another one may have been asked for while it was off.
  auto wanted = GetCustomAudioCategory("Music").Find(currMusicName);
  // The test of `wanted` keeps two null clips from passing as the same piece.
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
  // The two flags are kept apart, so that the end of one pause does not bring the sound back while
  // the other still holds.
  globalPause = paused;
  Hush(globalPause || isPause, kFade);
}

void AudioManager::PauseAll(bool ispause) {
  // Unlike globalPause, this flag also turns away new music and sounds.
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
                                                 // Added to the category first, so that the next
                                                 // request finds the clip at once.
                                                 wanted.Add(name, clip);
                                                 play(clip);
                                               });
}

}  // namespace game
