#pragma once
#include "server/Player.h"

namespace server {

class Database;

// The numbers by which players are ranked stand in a table of their own, so that no list reads records.
void BeginRanking(Database& database);
// Written with the record; `before` is the last one, null when it is not at hand.
void Rank(Database& database, const Player& player, const Player* before);

}  // namespace server
