#pragma once
#include "client/messages/Message.h"

namespace game {

// Where a pet is.
enum class EPetState { InShop = 2, Stored = 3 };

// One pet.
struct OnePetInfo {
  int petUid = 0;
  int furnitureUid = 0;
  int petId = 0;
  std::string petName;
  int petType = 0;
  int petLevel = 0;
  int petState = 0;  // EPetState
  int petExp = 0;
  int petEnergy = 0;
  int petReputation = 0;
  int petNextFeedTime = 0;
  int benedictionState = 0;
  int happiness = 0;
  int benedictionStateEndTime = 0;
};

// A kind of pet that the player may choose.
struct OneUserPetInfo {
  int petId = 0;
  int existTime = 0;
};

}  // namespace game
