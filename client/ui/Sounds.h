#pragma once
#include "client/core/AudioManager.h"

namespace game {

// Sounds of windows, as rows of "music_req".
enum UiSound {
  kClickSound = 8,
  kOpenSound = 10,
  kTabSound = 11,
  kRenameSound = 13,
  kLevelSound = 18,
  kRewardListSound = 25,
  kEnergySound = 31,
  kSpendSound = 34,
  kReadySound = 40,
  kCollectSound = 41,  // what is finished
  kNextSound = 62,     // a step further
  kActivateSound = 67,
  kPlayerUpSound = 69,
  kAmountSound = 125,
  kStudySound = 126,
  kRewardSound = 131,
  kGemSound = 139,
  kUnionCoinSound = 144,
  kCoinsSound = 151
};

// Silent before the sound manager wakes.
inline void PlaySound(int id) {
  if (AudioManager* audio = AudioManager::inst()) audio->PlaySound(id);
}

}  // namespace game
