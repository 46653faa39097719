#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/Audio.h"

namespace engine {

// A sound that belongs to a node: it ends when the node is switched off.
class AudioSource : public Component {
 public:
  std::string category = "Sound";
  float volume = 1;
  bool loop = false, playAtStart = false;

  void SetClip(std::shared_ptr<const AudioClip> clip) { clip_ = std::move(clip); }
  // From the beginning.
  void Play();
  void Stop() { Audio::Stop(voice_); }
  bool IsPlaying() const { return Audio::IsPlaying(voice_); }

  void OnEnable() override;
  void OnDisable() override { Stop(); }

 private:
  std::shared_ptr<const AudioClip> clip_;
  VoiceId voice_ = 0;
};

}  // namespace engine
