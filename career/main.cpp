// Plays the game from level 1 on by the real server's rules, as sensible people would, and tells what it was like. Whoever
// changes a table runs it: build/play/career [days]
#include <iostream>

#include "career/Shopkeeper.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "server/Chance.h"

int main(int count, char** words) {
  using namespace career;
  int days = count > 1 ? engine::ToNumber<int>(words[1]).value_or(0) : 60;
  if (days < 1) return std::cout << "career [days]\n", 2;
  const Habits kPlayers[] = {
      {"A busy player, three hours a day", {7, 9, 12, 15, 18, 21}, 30},
      {"A calm one, twenty minutes a day", {8, 19}, 10},
      {"One who makes what he likes, an hour a day", {8, 13, 20}, 20, true},
  };
  engine::Path folder = std::filesystem::temp_directory_path() / engine::Concat("career.", getpid());
  for (const Habits& habits : kPlayers) {
    std::filesystem::remove_all(folder);
    engine::Clock::SetWall(1'700'006'400'000);  // at midnight
    server::Chance().seed(1);
    server::Game game({.saved = folder}, {.givesCharacters = true});
    Shopkeeper player(game, habits);
    for (int day = 0; day < days; ++day) player.PlayDay();
    player.Career().Print();
  }
  std::filesystem::remove_all(folder);
}
