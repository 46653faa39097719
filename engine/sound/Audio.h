#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/reflect/Type.h"

namespace engine {

// Something to be heard. Music is decoded while it plays, an effect when it plays for the first time.
class NOT_REFLECTED AudioClip {
 public:
  // From the bytes of an OGG or WAV file; null and a line in the log when they are no sound.
  static std::shared_ptr<const AudioClip> Read(std::string bytes, const std::string& name);
  ~AudioClip();
  AudioClip(const AudioClip&) = delete;

  const std::string& Name() const { return name_; }

 private:
  friend class Audio;
  AudioClip() = default;
  // Opened when first needed; null when it is broken.
  void* Music() const;
  void* Effect() const;
  template <class Open>
  void* Need(void*& opened, Open open) const;

  std::string name_, bytes_;
  mutable void *music_ = nullptr, *effect_ = nullptr;
  mutable bool isBroken_ = false;
};

// Sounds that become louder and softer together, and the clips that it has ready by name.
class AudioCategory {
 public:
  float Volume() const { return volume_; }
  void SetVolume(float volume);

  void Add(const std::string& name, std::shared_ptr<const AudioClip> clip) { clips_[name] = std::move(clip); }
  // Null when there is none.
  std::shared_ptr<const AudioClip> Find(const std::string& name) const;

 private:
  float volume_ = 1;
  std::map<std::string, std::shared_ptr<const AudioClip>> clips_;
};

// Names a sound that plays; 0 names none.
using VoiceId = uint32_t;

// All that is heard: one piece of music and many effects. Without a device everything runs the same in
// silence.
class Audio {
 public:
  // Uses the device's loudspeakers from now on.
  static void Open();

  // Made at the first call.
  static AudioCategory& Category(const std::string& name);
  // Of everything.
  static float Volume();
  static void SetVolume(float volume);

  // 0 when too many play already.
  static VoiceId Play(const std::shared_ptr<const AudioClip>& clip, const AudioCategory& category,
                      float volume = 1, bool loop = false);
  static bool IsPlaying(VoiceId voice);
  static void Stop(VoiceId voice);

  // Takes the place of what plays now, also while that is paused; what is heard fades first.
  static void PlayMusic(const std::shared_ptr<const AudioClip>& clip, const AudioCategory& category,
                        float volume = 1, bool loop = true);
  // Holds until the next PlayMusic.
  static void PauseMusic(float fadeSeconds = 0);
  static void ResumeMusic(float fadeSeconds = 0);
  // The piece that plays or is paused; null when there is none.
  static std::shared_ptr<const AudioClip> Music();
  static bool IsMusicPaused();

  // An effect that would begin while all is paused is left out; loops and music wait.
  static void PauseAll(float fadeSeconds = 0);
  static void ResumeAll(float fadeSeconds = 0);
  static bool IsAllPaused();
  static void StopAll();
};

}  // namespace engine
