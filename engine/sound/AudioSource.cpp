/*
 * Plays one clip for a node: isWanted_ remembers a Play that comes before the clip has loaded, so
 * that WhenDone can start it, and Stop takes that wish back.
 */
#include "engine/sound/AudioSource.h"

#include "engine/assets/Assets.h"

namespace engine {

void AudioSource::SetClip(const std::string& address) {
  clip_.Release();
  clip_ = Assets::Load<AudioClip>(address);
  clip_.WhenDone(this, [this](const AssetHandle&) {
    if (isWanted_) Play();
  });
}

void AudioSource::Play() {
  Stop();
  isWanted_ = true;
  if (clip_.Succeeded())
    voice_ = Audio::Play(clip_.Get<AudioClip>(), Audio::Category(category), volume, loop);
}

void AudioSource::Stop() {
  isWanted_ = false;
  Audio::Stop(voice_);
}

void AudioSource::OnEnable() {
  if (playAtStart) Play();
}

}  // namespace engine
