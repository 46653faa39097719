#pragma once
#include <map>
#include <string>
#include <vector>

#include "server/Rules.h"

namespace career {

// What one level of a player's career was like.
struct Chapter {
  int level = 0;
  int64_t seconds = 0;  // at play by the end of it
  double days = 0;      // on the calendar
  int64_t earned = 0, spent = 0, held = 0;
  int64_t fragments = 0;  // of drawings, that lie idle by the end of it
  int made = 0, served = 0, suggested = 0, tier = 0, openTier = 0, areas = 0, drawings = 0, bestWorker = 0;
  std::map<std::string, int> waits;  // seconds without anything to do, by what was missing
  std::map<int, int> missing;        // how often each material was, when something was to be made
  std::vector<std::string> bought;
  // Great things that are open when the level begins, and the gold that he lacks for each.
  std::vector<std::pair<int64_t, std::string>> dreams;
};

// One day at play.
struct Day {
  int level = 0, gems = 0;
  int64_t gold = 0;
  int news = 0;  // all that he has had for the first time until then
};

// Keeps the account of a career, and prints it.
class Diary {
 public:
  Diary(const server::Rules& rules, const std::string& player);

  Chapter now;  // what is being lived through
  Day today;
  std::map<std::string, int64_t> income;     // gold, by the request that brought it
  std::map<std::string, int64_t> costs;      // and by what it went to
  std::map<std::string, int64_t> gems;       // by what brought them
  std::map<std::string, int64_t> fragments;  // the same
  std::map<std::string, int> time;           // seconds, by what they were spent on
  std::map<std::string, int> refused;        // what the server turned down although nothing seemed wrong
  std::map<int, int> goals;                  // of the first seven days, and the day on which each was reached
  std::set<std::string> blocked;             // what he could not do at all, or never came to an end
  std::map<int, std::string> achievements;   // that he has taken on each day
  // Of the main line, and the seconds at play when each was seen first.
  std::vector<std::pair<int, int64_t>> tasks;

  std::string NameOf(const std::string& text) const;

  void EndChapter();
  void EndDay();
  // The seconds at play when he reached level 2, 3 ...
  std::vector<int64_t> Reached() const;
  void Print() const;

 private:
  std::string NameOfItem(int itemId) const;

  const server::Rules& rules_;
  const std::string player_;
  std::map<std::string, std::string> english_;
  std::vector<Chapter> chapters_;
  std::vector<Day> days_;

  void PrintDays() const;
};

}  // namespace career
