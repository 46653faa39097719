// Plays the game from level 1 on by the real server's rules, as sensible people would, and tells what it was like. Whoever
// changes a table runs it: build/play/career [days]; "career compare [days] [times]" tells what single things bring.
#include <iostream>

#include "career/Compare.h"
#include "career/Lives.h"

namespace career {
namespace {

const Habits kPlayers[] = {
    {"A busy player, three hours a day", {7, 9, 12, 15, 18, 21}, 30},
    {"A calm one, twenty minutes a day", {8, 19}, 10},
    {"One who makes what he likes, an hour a day", {8, 13, 20}, 20, true},
    {.name = "A busy one who spends his gems, three hours a day",
     .hours = {7, 9, 12, 15, 18, 21},
     .minutes = 30,
     .spendsGems = true},
    {"One who lives from the market, three hours a day", {7, 9, 12, 15, 18, 21}, 30, false, true},
    {"A newcomer who only buys what opens, an hour a day", {8, 13, 20}, 20, false, false, true},
};

bool TellAll(int days) {
  std::vector<Life> lives;
  for (const Habits& habits : kPlayers) lives.push_back({habits, days});
  bool isWell = true;
  for (auto& report : Live(lives, [](const Diary& diary) { diary.Print(); })) {
    isWell = isWell && report;
    std::cout << report.value_or("\nA life ended badly.\n");
  }
  return isWell;
}

}  // namespace
}  // namespace career

int main(int count, char** words) {
  std::vector<std::string> given(words + 1, words + count);
  if (given == std::vector<std::string>{"check"}) return !career::Check();
  bool isCompared = !given.empty() && given[0] == "compare";
  if (isCompared) given.erase(given.begin());
  auto number = [&](size_t place, int usual) {
    return place < given.size() ? engine::ToNumber<int>(given[place]).value_or(0) : usual;
  };
  int days = number(0, isCompared ? 6 : 60), times = number(1, 8);
  if (days < 1 || times < 1 || given.size() > (isCompared ? 2u : 1u))
    return std::cout << "career [days]\ncareer compare [days] [times]\ncareer check\n", 2;
  return !(isCompared ? career::Compare(days, times) : career::TellAll(days));
}
