#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The people of the town live by the clock: what they are and have done follows from their table and from how long the
// town has stood. Nothing of it is stored, and it is the same for all players.

// They are called by their number in the table; those of players begin far above. Null for a player.
const Resident* FindResident(const std::string& userId, const Rules& rules);
// Years of play make one a master.
int LevelOf(const Resident& resident, const Turn& turn);
// What everybody may know of him.
UserData PublicData(const Resident& resident, const Turn& turn);
UserData PublicData(const Resident& resident, int townAge, const Rules& rules);  // when the town was that old
// His shop is as large and as full as his level allows.
Player HomeOf(const Resident& resident, const Turn& turn);

// How often something happened since then that takes so many seconds, `room` times at most. Moves `since` on to where the
// next one began.
int TimesSince(int& since, int now, int seconds, int room);

}  // namespace server
