#include "engine/sound/AudioSource.h"

namespace engine {

void AudioSource::Play() {
  Stop();
  voice_ = Audio::Play(clip_, Audio::Category(category), volume, loop);
}

void AudioSource::OnEnable() {
  if (playAtStart) Play();
}

}  // namespace engine
