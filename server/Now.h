#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

namespace server {

// Seconds since 1970 as the game counts them. When somebody sets the machine's clock back they go on from where they were:
// what players wait for has a date, and would be a year away after a start with a wrong one.
int64_t Now();
// Days of the game begin at midnight of its clock.
constexpr int kDaySeconds = 24 * 3600;
constexpr int DayOf(int64_t now) { return int(now / kDaySeconds); }
constexpr int StartOfDay(int64_t now) { return DayOf(now) * kDaySeconds; }
constexpr int UntilMidnight(int64_t now) { return int(kDaySeconds - now % kDaySeconds); }
// So many seconds after that; no later than the game can count, whatever a table says.
constexpr int Later(int time, int seconds) {
  return int(std::min<int64_t>(int64_t(time) + seconds, std::numeric_limits<int>::max()));
}
// Mondays begin a week.
constexpr int WeekOfDay(int day) { return (day + 3) / 7; }
// What the machine's clock says.
int64_t MachineNow();
// At the start: the latest that a game with the same accounts has counted, and what the machine's clock said then; 0 where
// nobody knows.
void GoOnFrom(int64_t latest, int64_t machine);
// For developers, who have no time to wait.
void SkipAhead(int seconds);

}  // namespace server
