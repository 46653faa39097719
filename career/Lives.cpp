/*
 * Plays each life in a forked child, since the wall clock and the chance generator are shared by a
 * whole process. The child points stdout at a report file in its own folder, plays its days and
 * lets `tell` print; the parent reads the file once the child has ended. Reports keep the order of
 * `lives`, whichever child ends first.
 */
#include "career/Lives.h"

#include <sys/wait.h>

#include <iostream>
#include <thread>

#include "engine/base/Clock.h"
#include "server/Chance.h"

namespace career {
namespace {

// The server's own tables, but with a blessing that is over as soon as it begins.
Path TablesWithoutBlessings(const Path& folder) {
  std::filesystem::copy("data/server", folder, std::filesystem::copy_options::recursive);
  Path file = folder / "blessings.csv";
  std::string text = ReadFile(file).value_or("");
  size_t end = 0;
  // Keeps the first three lines. With an empty text npos + 1 wraps to 0, so only the new row is
  // written.
  for (int line = 0; line < 3; ++line) end = text.find('\n', end) + 1;
  if (!WriteFile(file, text.substr(0, end) + "1,1,0,0,1,0,,,,,,\n"))
    throw std::runtime_error("no room for " + file.string());
  return folder;
}

void Live(const Life& life, const Path& folder, const std::function<void(const Diary&)>& tell) {
  constexpr int64_t kMidnight = 1'700'006'400, kDaySeconds = 24 * 3600;
  // SetWall takes milliseconds. Life 1 begins at 1,700,006,400 s, a midnight in UTC, and life 3
  // two days later.
  engine::Clock::SetWall((kMidnight + (life.number - 1) * kDaySeconds) * 1000);
  server::Chance().seed(uint32_t(life.number));
  server::Places places{.saved = folder};
  if (life.habits.leaves.contains("blessings")) places.own = TablesWithoutBlessings(folder / "tables");
  server::Game game(places, {.givesCharacters = true, .sells = true});
  Shopkeeper player(game, life.habits);
  for (int day = 0; day < life.days; ++day) player.PlayDay();
  tell(player.LookBack());
}

}  // namespace

std::vector<std::optional<std::string>> Live(const std::vector<Life>& lives,
                                             const std::function<void(const Diary&)>& tell) {
  // Nothing of it has to outlast the machine.
  Path memory = "/dev/shm";
  Path folder = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path()) /
                Concat("career.", getpid());
  std::vector<std::optional<std::string>> reports(lives.size());
  std::map<pid_t, size_t> running;
  auto await = [&] {
    int state = 0;
    pid_t ended = wait(&state);
    size_t place = running.at(ended);
    running.erase(ended);
    Path own = folder / ToText(place);
    // Has to be read before the folder goes. A crash or a non-zero exit leaves the report empty.
    if (state == 0) reports[place] = ReadFile(own / "report");
    std::filesystem::remove_all(own);
  };
  for (size_t i = 0; i < lives.size(); ++i) {
    // hardware_concurrency may return 0, and then one child at a time still runs.
    if (running.size() >= std::max(1u, std::thread::hardware_concurrency())) await();
    Path own = folder / ToText(i);
    std::filesystem::create_directories(own);
    pid_t life = fork();
    if (life) {
      running[life] = i;
      continue;
    }
    if (!freopen((own / "report").c_str(), "w", stdout)) _exit(1);
    Live(lives[i], own, tell);
    // _exit flushes no buffers, so the end of the report could be lost without this.
    std::cout.flush();
    _exit(0);
  }
  while (!running.empty()) await();
  std::filesystem::remove_all(folder);
  return reports;
}

}  // namespace career
