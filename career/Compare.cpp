/*
 * Plays out many careers and compares how long the levels took. Live runs them and gives back what
 * TellReached printed for each, a row of seconds, which ReachedIn turns into seconds by level; the
 * two must agree on that form. Compare averages the results for each variant and prints them
 * against the first one. Check holds a few full careers against fixed limits.
 */
#include "career/Compare.h"

#include <iostream>

#include "career/Lives.h"

namespace career {
namespace {

constexpr int kFirstLevel = 5, kMostPercent = 10;

struct Without {
  const char* what;
  std::set<std::string> leaves;
};

// The first row must stay the one that leaves nothing out, as Compare measures the others against
// it. A name may have at most 13 characters, or the padding in Compare falls below zero and wraps
// round.
const Without kWithout[] = {
    {"all", {}},
    {"money box", {"money box"}},
    {"blessings", {"blessings"}},
    {"both", {"money box", "blessings"}},
    {"market", {"market"}},
    {"union", {"union"}},
    {"ruins", {"ruins"}},
    {"achievements", {"achievements"}},
    {"seven days", {"seven days"}},
    {"tasks", {"tasks"}},
    {"gifts", {"gifts"}},
    {"till", {"till"}},
    {"larger shops", {"larger shops"}},
    {"till, larger", {"till", "larger shops"}},
    {"suggestions", {"suggestions"}},
};

// Of the logarithm of the seconds at play when a level is reached: what matters are shares.
struct Average {
  // Sum, squares and count are enough for mean and spread, so no single value is kept.
  double sum = 0, squares = 0;
  int count = 0;
  void Add(double value) { sum += value, squares += value * value, ++count; }
  double Mean() const { return sum / count; }
  // How far chance may have moved the mean, squared.
  double Doubt() const { return count > 1 ? (squares / count - Mean() * Mean()) / (count - 1) : 0; }
};

Habits Busy(const std::set<std::string>& leaves) {
  return {.name = "One of many",
          .hours = {7, 9, 12, 15, 18, 21},
          .minutes = 30,
          .spendsGems = true,
          .leaves = leaves};
}

void TellReached(const Diary& diary) {
  for (int64_t seconds : diary.Reached()) std::cout << seconds << " ";
}

// From what TellReached has told: the seconds at play by level.
std::map<int, int> ReachedIn(const std::string& report) {
  std::map<int, int> reached;
  int level = 1;
  // The first number belongs to level 2: "60 200 500" gives 60 for level 2, 200 for 3 and 500 for
  // 4. A piece that is no number does not advance the level.
  for (std::string_view word : Split(report, ' '))
    if (auto seconds = ToNumber<int>(word)) reached[++level] = *seconds;
  return reached;
}

std::string Cell(const std::string& text) {
  constexpr size_t kWidth = 7;
  return std::string(kWidth - std::min(kWidth, text.size()), ' ') + text;
}

}  // namespace

bool Compare(int days, int times) {
  std::vector<Life> lives;
  // The lives of one row stand together, so a report's index divided by times finds its row again:
  // with 3 times, report 7 belongs to row 2.
  for (const Without& one : kWithout)
    for (int number = 1; number <= times; ++number) lives.push_back({Busy(one.leaves), days, number});
  auto reports = Live(lives, TellReached);
  std::vector<std::map<int, Average>> reached(std::size(kWithout));
  for (size_t i = 0; i < reports.size(); ++i) {
    if (!reports[i]) return std::cout << "A life ended badly.\n", false;
    for (auto [level, seconds] : ReachedIn(*reports[i]))
      reached[i / size_t(times)][level].Add(std::log(double(seconds)));
  }
  // Moves on while every variant has reached the level in each of its lives, so no mean below is
  // taken over missing values.
  int last = kFirstLevel;
  for (auto isReached = [&](auto& levels) { return levels.contains(last) && levels.at(last).count == times; };
       std::ranges::all_of(reached, isReached);)
    ++last;
  std::cout
      << "How many per cent sooner each level comes with it than without, and how far chance may be off\n"
      << "             ";
  for (int level = kFirstLevel; level < last; ++level) std::cout << Cell(ToText(level));
  std::cout << "\n";
  bool isWell = true;
  for (size_t i = 1; i < reached.size(); ++i) {
    std::string name = kWithout[i].what;
    std::cout << name << std::string(13 - name.size(), ' ');
    double doubt = 0;
    for (int level = kFirstLevel; level < last; ++level) {
      const Average &with = reached[0][level], &without = reached[i][level];
      // The difference of two logarithms is a ratio: means of 900 and 1000 seconds give 0.9, so 10
      // per cent sooner.
      double sooner = 100 * (1 - std::exp(with.Mean() - without.Mean()));
      // Twice the standard error of the difference, in per cent.
      double chance = 200 * std::sqrt(with.Doubt() + without.Doubt());
      doubt = std::max(doubt, chance);
      isWell = isWell && (sooner < kMostPercent || sooner < chance);
      std::cout << Cell(ToText(int(std::lround(sooner))));
    }
    std::cout << "   +-" << std::lround(doubt) << "\n";
  }
  std::cout << "minutes      ";
  for (int level = kFirstLevel; level < last; ++level)
    std::cout << Cell(ToText(int(std::exp(reached[0][level].Mean()) / 60)));
  std::cout << "\n";
  return isWell;
}

bool Check() {
  constexpr int kTimes = 3;
  struct Point {
    int level, least, most;  // minutes at play
  };
  constexpr Point kCurve[] = {{5, 15, 25}, {10, 70, 120}};
  std::vector<Life> lives;
  for (int number = 1; number <= kTimes; ++number) lives.push_back({Busy({}), 1, number});
  std::map<int, int> sums;
  for (auto& report : Live(lives, TellReached)) {
    if (!report) return std::cout << "A career ended badly.\n", false;
    std::map<int, int> reached = ReachedIn(*report);
    // A life that missed the level counts as a whole day. One such life adds 480 minutes to the
    // mean of three, which is beyond both upper limits.
    for (const Point& point : kCurve)
      sums[point.level] += reached.contains(point.level) ? reached[point.level] : 24 * 3600;
  }
  bool isWell = true;
  for (const Point& point : kCurve) {
    int minutes = sums[point.level] / kTimes / 60;
    if (minutes >= point.least && minutes <= point.most) continue;
    std::cout << "Level " << point.level << " takes " << minutes << " minutes, not " << point.least << " to "
              << point.most << ": see career/README.md\n";
    isWell = false;
  }
  return isWell;
}

}  // namespace career
