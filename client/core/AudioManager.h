#pragma once
#include "client/core/Singleton.h"
#include "engine/sound/Audio.h"

namespace game {

// Plays music and sounds by their ids in the table "music_req", and keeps what the player has set.
class AudioManager : public SingletonMono<AudioManager> {
  SCRIPTED
 public:
  // Repeats until the next one. While music is off it is remembered for later.
  virtual void PlayMusic(int id);
  virtual void PlayMusic(const std::string& musicName, float volume);
  virtual void PlaySound(int id);
  virtual void PlaySound(const std::string& SoundName);
  // So that later it begins without a pause for the picture.
  virtual void LoadSound(int id);
  virtual void stopAll() { Audio::StopAll(); }

  // ---- The player's switches and volumes, 0 to 1
  virtual void StopMusic(bool paused);
  virtual void SoundMute(bool mute);
  virtual void SetGlobalVolume(float value);
  virtual void SetMusicVolume(float value);
  virtual void SetSoundVolume(float value);

  // While the game is in the background.
  virtual void PausedAll(bool paused);
  // While an advert plays; nothing new begins meanwhile.
  virtual void PauseAll(bool ispause);

  virtual AudioCategory& GetCustomAudioCategory(const std::string& gategoryName);
  virtual bool CheckAudioInCategory(const std::string& strAudio, const AudioCategory& category);

  float globalVolume = 1, musicVolume = 1, soundVolume = 1;
  std::string currMusicName;
  bool musicPaused = false, soundMute = false;
  bool globalPause = false, isPause = false;

 protected:
  void init() override;

 private:
  // Loads the clip into its category at the first time. `play` comes later then.
  virtual void Need(const std::string& name, const std::string& category,
                    const std::function<void(const std::shared_ptr<const AudioClip>&)>& play);
};

}  // namespace game
