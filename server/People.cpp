/*
 * Works out level and fortune of residents from their table row and the age of the town, without
 * storing anything. Hours of play become a level with a fraction, which then places the resident
 * between two fortune rows.
 */
#include "server/People.h"

#include <cmath>

#include "server/Chance.h"
#include "server/Looks.h"
#include "server/Now.h"
#include "server/Turn.h"

namespace server {
namespace {

// What careers have taught: this many hours lead to the level whose cube they are.
constexpr float kLevelsCubed = 450;

int AgeOfTown(const Turn& turn) { return std::max(0, turn.now - turn.game.accounts.Founded()); }

// With a part of the way to the next one.
float ExactLevelOf(const Resident& resident, int townAge, const Rules& rules) {
  // With 60 hours the cube root of 450 * 60 = 27000 gives level 30; the result stays between 1 and
  // the level of the last row.
  float hours = resident.hours + resident.a_day * float(townAge) / kDaySeconds;
  return std::clamp(std::cbrt(kLevelsCubed * hours), 1.0f, float(rules.levels.All().back()->level));
}

// What players of that level have, between two rows in proportion.
template <class Number>
Number FortuneAt(float level, Number FortuneRow::*field, const Rules& rules) {
  // Relies on rows in ascending order of level. With 100 at level 10 and 300 at level 20, level
  // 12.5 gives 100 + 0.25 * 200 = 150; below the first row it is 0, past the last one that row's
  // value.
  const FortuneRow *before = nullptr, *after = nullptr;
  for (const FortuneRow* row : rules.fortunes.All())
    if (float(row->level) <= level)
      before = row;
    else if (!after)
      after = row;
  if (!before) return 0;
  if (!after) return before->*field;
  float way = (level - float(before->level)) / float(after->level - before->level);
  return before->*field + Number(way * float(after->*field - before->*field));
}

}  // namespace

const Resident* FindResident(const std::string& userId, const Rules& rules) {
  auto id = NumberOfId(userId);
  return id ? rules.townspeople.Find(*id) : nullptr;
}

int LevelOf(const Resident& resident, const Turn& turn) {
  return int(ExactLevelOf(resident, AgeOfTown(turn), turn.rules));
}

UserData PublicData(const Resident& resident, const Turn& turn) {
  return PublicData(resident, AgeOfTown(turn), turn.rules);
}

UserData PublicData(const Resident& resident, int townAge, const Rules& rules) {
  float level = ExactLevelOf(resident, townAge, rules);
  UserData data;
  data.nickName = resident.name;
  data.gender = resident.gender;
  data.userDress = LookOf(resident.gender, resident.id, rules);
  data.level = int(level);
  data.worth = FortuneAt(level, &FortuneRow::worth, rules);
  data.invest = FortuneAt(level, &FortuneRow::invest, rules);
  data.masterCount = FortuneAt(level, &FortuneRow::masters, rules);
  data.prosperity = FortuneAt(level, &FortuneRow::prosperity, rules);
  return data;
}

// The remainder is kept: from 100 to 175 at 30 seconds each it counts 2 and moves `since` to 160.
// With room for 1 it moves to 130 only, and a `since` that lies ahead of `now` counts 0 and stays.
int TimesSince(int& since, int now, int seconds, int room) {
  int times = std::clamp((now - since) / std::max(1, seconds), 0, std::max(0, room));
  since += times * std::max(1, seconds);
  return times;
}

}  // namespace server
