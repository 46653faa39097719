#pragma once
#include "server/Player.h"

namespace server {

class Database;
class Turn;
struct FoldedName;

// The numbers by which players are ranked stand in a table of their own, so that no list reads records.
void BeginRanking(Database& database);
// Written with the record; `before` is the last one, null when it is not at hand.
void Rank(Database& database, const Player& player, const Player* before);
// What everybody may know of a player or a resident, as far as it stands there: enough for a line in a list. The window of
// his card has all of it (PlayerData.cpp).
UserData CardOf(Turn& turn, const std::string& userId);
// Whether somebody has a name like this one.
bool IsNameTaken(Database& database, const FoldedName& name, const std::string& exceptBy);
// The ids of players whose names begin with these letters, small or large.
std::vector<std::string> PlayersCalled(Database& database, const std::string& letters, int most);

}  // namespace server
