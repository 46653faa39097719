/*
 * Plays effects on SDL_mixer channels and one piece of music, with the state of both in a single
 * Mixer. Callers change what is wanted, a volume or the direction of a gate, and Apply turns that
 * into real volumes and pauses. Step, hooked to World::AfterUpdate, moves the gates over time. New
 * music waits in next and beginNext until the change gate has shut, and BeginNext then starts it.
 * Volumes set before the mixer is open are stored and count from the first sound on.
 */
#include "engine/sound/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

constexpr int kVoices = 32;
constexpr float kChangeSeconds = 0.5f;  // from one piece of music to the next

// Lets sound through or holds it back, over some time.
struct Gate {
  bool isOpen = true;
  float level = 1, perSecond = 0;

  // A gate turned round halfway goes back from the level it has. With 0.5 seconds perSecond is 2,
  // so a step of 0.1 seconds moves level by 0.2; zero seconds or less jump to the end.
  void Turn(bool open, float seconds) {
    isOpen = open;
    perSecond = seconds > 0 ? 1 / seconds : 0;
    if (seconds <= 0) level = open ? 1 : 0;
  }
  void Step(float seconds) {
    level = std::clamp(level + (isOpen ? 1 : -1) * perSecond * seconds, 0.0f, 1.0f);
  }
  // Comparing floats for equality works because the clamp in Step ends exactly on 0 or 1.
  bool IsMoving() const { return level != (isOpen ? 1 : 0); }
  bool IsShut() const { return !isOpen && level == 0; }
};

struct Voice {
  // 0 in a free slot and for music. An id stays after its sound has ended, until the channel is
  // stopped or used again.
  VoiceId id = 0;
  std::shared_ptr<const AudioClip> clip;
  // Has to outlive the voice. Those from Audio::Category do, as entries of a std::map keep their
  // address and none is erased here.
  const AudioCategory* category = nullptr;
  float volume = 1;
};

struct Mixer {
  std::map<std::string, AudioCategory> categories;
  std::array<Voice, kVoices> voices;
  VoiceId last = 0;
  Voice music, next;
  std::function<void()> beginNext;  // waits until the music has faded
  Gate all, musicOnly, change;
  float volume = 1;
  bool isOpen = false;
};

// Lives until the process ends, as clips do that others still hold.
Mixer& TheMixer() {
  static Mixer* mixer = new Mixer;
  return *mixer;
}

// Only the product is clamped, so a factor above 1 can make up for a small one. Volumes 0.5 and
// 0.8 with the rest at 1 give 0.4 * 128 + 0.5, cut to 51.
int Loudness(const Voice& voice, float gate) {
  if (!voice.category) return 0;
  float volume = TheMixer().volume * voice.category->Volume() * voice.volume * gate;
  return int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
}

// Brings volumes and pauses to what is wanted. What is paused stands still only when nothing of it can be
// heard any more.
void Apply() {
  Mixer& mixer = TheMixer();
  if (!mixer.isOpen) return;
  for (int i = 0; i < kVoices; ++i)
    if (mixer.voices[i].id) Mix_Volume(i, Loudness(mixer.voices[i], mixer.all.level));
  Mix_VolumeMusic(Loudness(mixer.music, mixer.all.level * mixer.musicOnly.level * mixer.change.level));
  mixer.all.IsShut() ? Mix_Pause(-1) : Mix_Resume(-1);
  mixer.all.IsShut() || mixer.musicOnly.IsShut() ? Mix_PauseMusic() : Mix_ResumeMusic();
}

void BeginNext() {
  Mixer& mixer = TheMixer();
  Mix_HaltMusic();
  mixer.music = std::exchange(mixer.next, {});
  mixer.change.Turn(true, 0);
  // Keeps the new piece silent until Apply has set its volume and, where a gate is shut, paused
  // it.
  Mix_VolumeMusic(0);
  std::exchange(mixer.beginNext, nullptr)();
  Apply();
}

void Change(const Voice& next, std::function<void()> begin) {
  Mixer& mixer = TheMixer();
  // Only what can be heard needs to fade; silent or paused music is replaced at once. A second
  // change during a fade replaces the waiting piece, and the fade goes on.
  bool isHeard = Mix_PlayingMusic() && !mixer.all.IsShut() && !mixer.musicOnly.IsShut();
  mixer.next = next;
  mixer.beginNext = std::move(begin);
  isHeard ? mixer.change.Turn(false, kChangeSeconds) : BeginNext();
}

void Step() {
  Mixer& mixer = TheMixer();
  if (!mixer.all.IsMoving() && !mixer.musicOnly.IsMoving() && !mixer.change.IsMoving()) return;
  for (Gate* gate : {&mixer.all, &mixer.musicOnly, &mixer.change}) gate->Step(Clock::RealDelta());
  // The gate stops moving in the very step that shuts it, and the next call would return early, so
  // the waiting piece has to begin now.
  bool isFaded = mixer.beginNext && mixer.change.IsShut();
  isFaded ? BeginNext() : Apply();
}

void Start(const char* driver) {
  Mixer& mixer = TheMixer();
  // The first start that succeeds settles the driver, so Audio::Open has to come before the first
  // clip is read.
  if (mixer.isOpen) return;
  SDL_SetHint(SDL_HINT_AUDIODRIVER, driver);
  mixer.isOpen = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
  // SDL picks its driver when the audio part starts, so that is shut down for a later try with
  // another one.
  if (!mixer.isOpen) return SDL_QuitSubSystem(SDL_INIT_AUDIO);
  Mix_AllocateChannels(kVoices);
  World::AfterUpdate().Add(Step);
}

// Without loudspeakers everything goes on the same, unheard.
void NeedMixer() { Start("dummy"); }

}  // namespace

std::shared_ptr<const AudioClip> AudioClip::Read(std::string bytes, const std::string& name) {
  std::shared_ptr<AudioClip> clip(new AudioClip);
  clip->name_ = name;
  clip->bytes_ = std::move(bytes);
  if (!clip->Music()) return nullptr;
  // Most are played as effects: an open decoder takes more memory than they.
  Mix_FreeMusic(static_cast<Mix_Music*>(std::exchange(clip->music_, nullptr)));
  return clip;
}

AudioClip::~AudioClip() {
  if (music_) Mix_FreeMusic(static_cast<Mix_Music*>(music_));
  if (effect_) Mix_FreeChunk(static_cast<Mix_Chunk*>(effect_));
}

// Opens at most once and keeps the result in the member passed in. Music and effect share
// isBroken_, so after one failure neither is tried or logged again.
template <class Open>
void* AudioClip::Need(void*& opened, Open open) const {
  if (opened || isBroken_) return opened;
  NeedMixer();
  // The decoder may go on reading from bytes_, which therefore must not change. The 1 leaves
  // closing the stream to SDL_mixer.
  opened = open(SDL_RWFromConstMem(bytes_.data(), int(bytes_.size())), 1);
  isBroken_ = !opened;
  if (isBroken_) LogError("Sound: ", name_, " cannot be played (", Mix_GetError(), ")");
  return opened;
}

void* AudioClip::Music() const { return Need(music_, Mix_LoadMUS_RW); }
void* AudioClip::Effect() const { return Need(effect_, Mix_LoadWAV_RW); }

void AudioCategory::SetVolume(float volume) {
  volume_ = volume;
  Apply();
}

std::shared_ptr<const AudioClip> AudioCategory::Find(const std::string& name) const {
  auto found = clips_.find(name);
  return found == clips_.end() ? nullptr : found->second;
}

void Audio::Open() { Start(nullptr); }

AudioCategory& Audio::Category(const std::string& name) { return TheMixer().categories[name]; }

float Audio::Volume() { return TheMixer().volume; }

void Audio::SetVolume(float volume) {
  TheMixer().volume = volume;
  Apply();
}

VoiceId Audio::Play(const std::shared_ptr<const AudioClip>& clip, const AudioCategory& category, float volume,
                    bool loop) {
  Mixer& mixer = TheMixer();
  if (!clip || (mixer.all.IsShut() && !loop)) return 0;
  auto* effect = static_cast<Mix_Chunk*>(clip->Effect());
  int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
  if (channel < 0) return 0;
  // Takes the place of a voice that has ended, whose id is then no longer found.
  mixer.voices[channel] = {++mixer.last, clip, &category, volume};
  Apply();
  return mixer.last;
}

static int ChannelOf(VoiceId id) {
  auto& voices = TheMixer().voices;
  auto found = std::ranges::find(voices, id, &Voice::id);
  // Without the test of id, 0 would match the first free slot.
  return id && found != voices.end() ? int(found - voices.begin()) : -1;
}

bool Audio::IsPlaying(VoiceId voice) {
  int channel = ChannelOf(voice);
  return channel >= 0 && Mix_Playing(channel);
}

void Audio::Stop(VoiceId voice) {
  int channel = ChannelOf(voice);
  if (channel < 0) return;
  Mix_HaltChannel(channel);
  TheMixer().voices[channel] = {};
}

void Audio::PlayMusic(const std::shared_ptr<const AudioClip>& clip, const AudioCategory& category,
                      float volume, bool loop) {
  auto* music = clip ? static_cast<Mix_Music*>(clip->Music()) : nullptr;
  if (!music) return;
  // The bare pointer stays valid because next, and later music, holds the clip that owns it.
  Change({0, clip, &category, volume}, [=] { Mix_PlayMusic(music, loop ? -1 : 0); });
  // Comes after Change, which still has to see that paused music is not heard.
  TheMixer().musicOnly.Turn(true, 0);
  Apply();
}

void Audio::PauseMusic(float fadeSeconds) {
  TheMixer().musicOnly.Turn(false, fadeSeconds);
  Apply();
}

void Audio::ResumeMusic(float fadeSeconds) {
  TheMixer().musicOnly.Turn(true, fadeSeconds);
  Apply();
}

std::shared_ptr<const AudioClip> Audio::Music() {
  Mixer& mixer = TheMixer();
  if (mixer.beginNext) return mixer.next.clip;
  // A piece that ended by itself is noticed and let go only here.
  if (mixer.music.clip && !Mix_PlayingMusic()) mixer.music = {};
  return mixer.music.clip;
}

bool Audio::IsMusicPaused() { return !TheMixer().musicOnly.isOpen; }

void Audio::PauseAll(float fadeSeconds) {
  TheMixer().all.Turn(false, fadeSeconds);
  Apply();
}

void Audio::ResumeAll(float fadeSeconds) {
  TheMixer().all.Turn(true, fadeSeconds);
  Apply();
}

bool Audio::IsAllPaused() { return !TheMixer().all.isOpen; }

void Audio::StopAll() {
  Mixer& mixer = TheMixer();
  if (!mixer.isOpen) return;
  Mix_HaltChannel(-1);
  mixer.voices = {};
  // An empty voice with nothing to begin lets the music fade out like before a new piece, while
  // effects stop at once.
  Change({}, [] {});
}

}  // namespace engine
