// Plays the game from level 1 on by the real server's rules, as sensible people would, and tells what it was like. Whoever
// changes a table runs it: build/play/career [days]
#include <sys/wait.h>

#include <iostream>

#include "career/Shopkeeper.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "server/Chance.h"

namespace career {
namespace {

const Habits kPlayers[] = {
    {"A busy player, three hours a day", {7, 9, 12, 15, 18, 21}, 30},
    {"A calm one, twenty minutes a day", {8, 19}, 10},
    {"One who makes what he likes, an hour a day", {8, 13, 20}, 20, true},
    {.name = "A busy one who spends his gems, three hours a day", .hours = {7, 9, 12, 15, 18, 21}, .minutes = 30, .spendsGems = true},
    {"One who lives from the market, three hours a day", {7, 9, 12, 15, 18, 21}, 30, false, true},
    {"A newcomer who only buys what opens, an hour a day", {8, 13, 20}, 20, false, false, true},
};

void Live(const Habits& habits, int days, const engine::Path& folder) {
  engine::Clock::SetWall(1'700'006'400'000);  // at midnight
  server::Chance().seed(1);
  server::Game game({.saved = folder}, {.givesCharacters = true});
  Shopkeeper player(game, habits);
  for (int day = 0; day < days; ++day) player.PlayDay();
  player.LookBack().Print();
}

}  // namespace
}  // namespace career

// Each of them has a clock of his own, and so a process.
int main(int count, char** words) {
  int days = count > 1 ? engine::ToNumber<int>(words[1]).value_or(0) : 60;
  if (days < 1) return std::cout << "career [days]\n", 2;
  // Nothing of it has to outlast the machine.
  engine::Path memory = "/dev/shm";
  engine::Path folder = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path()) /
                        engine::Concat("career.", getpid());
  std::vector<std::pair<pid_t, engine::Path>> lives;
  for (const career::Habits& habits : career::kPlayers) {
    engine::Path own = folder / engine::ToText(lives.size());
    std::filesystem::create_directories(own);
    pid_t life = fork();
    if (!life) {
      if (!freopen((own / "report").c_str(), "w", stdout)) return 1;
      career::Live(habits, days, own);
      return 0;
    }
    lives.emplace_back(life, own);
  }
  bool isWell = true;
  for (auto& [life, own] : lives) {
    int state = 0;
    isWell = waitpid(life, &state, 0) == life && state == 0 && isWell;
    std::cout << engine::ReadFile(own / "report").value_or("");
  }
  std::filesystem::remove_all(folder);
  return !isWell;
}
