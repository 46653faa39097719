#pragma once
#include "server/Player.h"

namespace server {

struct Rules;

// The first lesson goes on. Until it is over nobody comes into the shop but those whom it needs.
inline bool IsLearning(const Player& player) { return player.data.guideId != kTutorialOver; }
// Where it goes on at a login: with the first scene, from the one that he has reached on, that is still to be played.
int NextLesson(const Player& player, const Rules& rules);
// Somebody wants the first thing that can be made, and there is one for him.
void BringPupil(Player& player, int now, const Rules& rules);
// The first shelf that a finished piece lacks costs nothing, whenever he takes it.
bool IsPresent(int furnitureId, const Player& player, const Rules& rules);

}  // namespace server
