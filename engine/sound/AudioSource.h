#pragma once
#include "engine/assets/AssetHandle.h"
#include "engine/scene/Component.h"
#include "engine/sound/Audio.h"

namespace engine {

// A sound that belongs to a node: it ends when the node is switched off.
class AudioSource : public Component {
 public:
  std::string category = "Sound";
  float volume = 1;
  bool loop = false, playAtStart = false;

  // By address; see Assets.
  void SetClip(const std::string& address);
  // From the beginning, as soon as the clip is there.
  void Play();
  void Stop();
  bool IsPlaying() const { return Audio::IsPlaying(voice_); }

  void OnEnable() override;
  void OnDisable() override { Stop(); }

 private:
  AssetHandle clip_;
  VoiceId voice_ = 0;
  bool isWanted_ = false;
};

}  // namespace engine
