// Whose shop is worth most, who has invested most, who has mastered most drawings.
#include "server/Ranking.h"

#include <nlohmann/json.hpp>

#include "client/messages/UserMessages.h"
#include "engine/reflect/Alike.h"
#include "engine/reflect/Json.h"
#include "server/FoldedName.h"
#include "server/People.h"
#include "server/Turn.h"
#include "server/UnionCards.h"

namespace server {
namespace {

// Enough for both the query and the reply: even if residents or the asking player push others
// down, nobody below the first 50 other players can get into the first 50 of the merged list.
constexpr int kShown = 50;

// `rankListType` counts from 1.
struct List {
  // Reads the number from UserData rather than from the table, so that it works for residents too,
  // who have no row there.
  int64_t (*number)(const UserData& data);
  const char *best, *countAbove;
};
// `column` and `field` must mean the same quantity, since rows and live data are sorted together.
// Both queries keep one order, larger numbers first and then lower ids; if they differed, the
// counted rank would not match the place in the list.
#define LIST(column, field)                                                                             \
  {                                                                                                     \
    [](const UserData& data) { return int64_t(data.field); },                                           \
        "SELECT player, name, gender, look, " column " FROM ranking WHERE player <> ? ORDER BY " column \
        " DESC, player LIMIT ?",                                                                        \
        "SELECT COUNT(*) FROM ranking WHERE " column " > ?1 OR (" column " = ?1 AND player < ?2)"       \
  }
// The order is what `rankListType` means to the client: 1 is worth, 2 is invest, 3 is masters.
constexpr List kLists[] = {LIST("worth", worth), LIST("invest", invest), LIST("masters", masterCount)};
#undef LIST

// One line of the list with what it is sorted by. The number is negated so that an ascending sort
// puts the largest first: with 500 each, player 7 has (-500, false, 7) and stands before resident
// 3 with (-500, true, 3).
struct Place {
  int64_t number = 0;
  bool isResident = false;
  OneRankInfo line;
  // Players stand before residents who have as much.
  auto Order() const { return std::tuple(-number, isResident, ToNumber<int>(line.userId).value_or(0)); }
};

// The exact number stays in `place.number` for sorting, while the line carries what Tellable makes
// of it. Rank and union are left for ShowRanking, which knows them only after sorting.
Place PlaceOf(const std::string& userId, const UserData& data, int64_t number, bool isResident = false) {
  Place place{number, isResident, {}};
  place.line.userId = userId;
  place.line.name = data.nickName;
  place.line.gender = data.gender;
  place.line.userDress = data.userDress;
  place.line.number = Tellable(number);
  return place;
}

// Leaves out the asking player, because ShowRanking adds him from his live data and he would
// otherwise stand there twice. The columns come as player, name, gender, look and the ranked
// number.
std::vector<Place> BestPlayers(Turn& turn, const List& list) {
  std::vector<Place> places;
  for (auto& row : turn.game.accounts.Storage().Run(list.best, turn.Me().userId, kShown)) {
    UserData data;
    data.nickName = row[1];
    data.gender = ToNumber<int>(row[2]).value_or(0);
    FromJson(ParseJson(row[3], "look"), data.userDress);
    places.push_back(PlaceOf(row[0], data, ToNumber<int64_t>(row[4]).value_or(0)));
  }
  return places;
}

// Merges three sources: the best players from the table, the residents worked out from the rules,
// and the asking player himself. His own rank is counted separately, so it is right even when he
// is far below the lines that are shown.
Response_User_RankList ShowRanking(Turn& turn, const Request_User_RankList& request) {
  Demand(request.rankListType >= 1 && request.rankListType <= int(std::size(kLists)),
         Refused::kNotUnderstood);
  const List& list = kLists[request.rankListType - 1];
  const Player& player = turn.Me();
  Place mine = PlaceOf(player.userId, player.data, list.number(player.data));
  std::vector<Place> places = BestPlayers(turn, list);
  // Counts only players who stand before him. At an equal number his own row does not count, as
  // its id is not below his.
  auto above = turn.game.accounts.Storage().Run(list.countAbove, mine.number, player.userId);
  // With 12 players above him he starts at 13; the loop below adds the residents.
  mine.line.rank = 1 + ToNumber<int>(above[0][0]).value_or(0);
  for (const Resident* resident : turn.rules.townspeople.All()) {
    UserData data = PublicData(*resident, turn);
    places.push_back(PlaceOf(ToText(resident->id), data, list.number(data), true));
    // The comparison adds 1 or 0. A resident with the same number adds nothing, as players stand
    // first.
    mine.line.rank += places.back().Order() < mine.Order();
  }
  places.push_back(mine);
  std::ranges::sort(places, {}, &Place::Order);

  Response_User_RankList reply;
  reply.rankId = reply.rankListType = request.rankListType;
  reply.userRank = mine.line;
  reply.userRank.unionName = UnionDataOf(turn, mine.line.userId).unionName;
  // Unions are looked up only for lines that are sent, not for all who were sorted.
  for (size_t i = 0; i < std::min(places.size(), size_t(kShown)); ++i) {
    places[i].line.rank = int(i) + 1;
    places[i].line.unionName = UnionDataOf(turn, places[i].line.userId).unionName;
    reply.rankList.push_back(places[i].line);
  }
  return reply;
}

const Commands kCommands{ShowRanking};

// What of a player stands in the table beside his look.
auto RankedPart(const Player& player) {
  // Whatever else is written to the table must be compared here too, or Rank takes a changed
  // player for the same and leaves the old row. The tuple holds references, so it must not outlive
  // the player.
  const UserData& data = player.data;
  return std::tie(player.awaitsCharacter, data.nickName, data.gender, data.level, data.worth, data.invest,
                  data.masterCount);
}

}  // namespace

// Can run at every start: it creates only what is absent, adds players without a row and brings
// the name keys up to date. The table `player` must exist before, since the rows are filled from
// its records.
void BeginRanking(Database& database) {
  // Older servers wrote less down.
  if (database.Run("SELECT * FROM pragma_table_info('ranking') WHERE name = 'drawn'").empty())
    database.Run("DROP TABLE IF EXISTS ranking");
  // The order matters: the table comes first, then its indexes, then the rows. The last three
  // indexes follow the order of the lists, so that the best can be read without sorting everybody.
  // A record that is not valid JSON is read as '{}', has no worth and is left out. The name keys
  // start empty and are filled by the loop below.
  for (const char* statement : {
           "CREATE TABLE IF NOT EXISTS ranking (player INTEGER PRIMARY KEY, name TEXT, gender INTEGER, "
           "look TEXT, worth INTEGER, invest INTEGER, masters INTEGER, level INTEGER, folded TEXT, drawn "
           "TEXT)",
           "CREATE INDEX IF NOT EXISTS by_name ON ranking (name COLLATE NOCASE)",
           "CREATE INDEX IF NOT EXISTS by_folded ON ranking (folded)",
           "CREATE INDEX IF NOT EXISTS by_drawn ON ranking (drawn)",
           "CREATE INDEX IF NOT EXISTS by_worth ON ranking (worth DESC, player)",
           "CREATE INDEX IF NOT EXISTS by_invest ON ranking (invest DESC, player)",
           "CREATE INDEX IF NOT EXISTS by_masters ON ranking (masters DESC, player)",
           // Those whom an older server has saved.
           "INSERT INTO ranking SELECT id, record ->> '$.data.nickName', record ->> '$.data.gender', "
           "record -> '$.data.userDress', record ->> '$.data.worth', record ->> '$.data.invest', "
           "record ->> '$.data.masterCount', record ->> '$.data.level', '', '' FROM "
           "(SELECT id, iif(json_valid(record), record, '{}') AS record FROM player "
           "WHERE id NOT IN (SELECT player FROM ranking)) "
           "WHERE record ->> '$.data.worth' > 0 AND NOT coalesce(record ->> '$.awaitsCharacter', 0)",
       })
    database.Run(statement);
  // An older server may have known fewer letters that look alike.
  Database::Change change(database);
  // Compares the stored keys with freshly made ones and writes only where they differ, which
  // covers the rows just inserted with empty keys.
  for (auto& row : database.Run("SELECT player, name, folded, drawn FROM ranking"))
    if (FoldedName name(row[1]); name.read != row[2] || name.drawn != row[3])
      database.Run("UPDATE ranking SET folded = ?, drawn = ? WHERE player = ?", name.read, name.drawn,
                   row[0]);
  change.Keep();
}

// Without `before` there is nothing to compare with, so the row is written in any case.
void Rank(Database& database, const Player& player, const Player* before) {
  const UserData& data = player.data;
  bool isSame =
      before && RankedPart(*before) == RankedPart(player) && AreAlike(before->data.userDress, data.userDress);
  if (isSame) return;
  // Who has no shopkeeper yet is not there.
  if (player.awaitsCharacter) {
    // A change of `awaitsCharacter` gets this far because RankedPart contains it.
    database.Run("DELETE FROM ranking WHERE player = ?", player.userId);
    return;
  }
  FoldedName name(data.nickName);
  // The values go in by position and must follow the columns in BeginRanking. As `player` is the
  // primary key, a second write replaces the row instead of adding one.
  database.Run("INSERT OR REPLACE INTO ranking VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", player.userId,
               data.nickName, data.gender, ToJsonText(data.userDress), data.worth, data.invest,
               data.masterCount, data.level, name.read, name.drawn);
}

// Tries the residents first and then the table. An id that is in neither gives a default UserData,
// and for a player the fields that the query does not select keep their defaults.
UserData CardOf(Turn& turn, const std::string& userId) {
  if (const Resident* resident = FindResident(userId, turn.rules)) return PublicData(*resident, turn);
  UserData data;
  for (auto& row : turn.game.accounts.Storage().Run(
           "SELECT name, gender, look, worth, invest, masters, level FROM ranking WHERE player = ?",
           userId)) {
    data.nickName = row[0];
    data.gender = ToNumber<int>(row[1]).value_or(0);
    FromJson(ParseJson(row[2], "look"), data.userDress);
    data.worth = ToNumber<int64_t>(row[3]).value_or(0);
    data.invest = ToNumber<int64_t>(row[4]).value_or(0);
    data.masterCount = ToNumber<int>(row[5]).value_or(0);
    data.level = ToNumber<int>(row[6]).value_or(0);
  }
  return data;
}

// Either key is enough for a match. `exceptBy` lets a player keep his own name or change only its
// letter case. Only the table is asked, so residents' names do not count here.
bool IsNameTaken(Database& database, const FoldedName& name, const std::string& exceptBy) {
  return !database
              .Run("SELECT player FROM ranking WHERE (folded = ? OR drawn = ?) AND player <> ? LIMIT 1",
                   name.read, name.drawn, exceptBy)
              .empty();
}

// Turns "begins with" into a range that the index by_name can serve: "ann" finds "ANN" and "Anna",
// since both lie between "ann" and "ann" followed by the last code point. NOCASE treats only the
// letters A to Z alike.
std::vector<std::string> PlayersCalled(Database& database, const std::string& letters, int most) {
  constexpr const char* kLastLetter = "\U0010FFFF";
  std::vector<std::string> found;
  for (auto& row : database.Run("SELECT player FROM ranking WHERE name COLLATE NOCASE >= ? AND "
                                "name COLLATE NOCASE < ? ORDER BY name COLLATE NOCASE LIMIT ?",
                                letters, letters + kLastLetter, most))
    found.push_back(row[0]);
  return found;
}

}  // namespace server
