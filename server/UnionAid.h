#pragma once
#include "server/Player.h"

namespace server {

class Turn;

// Members help each other with what is being built in their shops.

// In a union whose residents come to help in a moment.
void Hang(Union& one, Plea plea, Turn& turn);

// What he is helped with is done earlier; when it is done the others no longer see it. Has to be done whenever his record
// has changed.
void TakeHelp(Turn& turn, Player& player);
void TellPleas(Turn& turn, const Player& before, const Player& after);

}  // namespace server
