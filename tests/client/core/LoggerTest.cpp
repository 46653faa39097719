/*
 * Listens to the log and compares the texts that Logger lets through, then checks when gathered
 * lines reach a file. Logger's settings are static, so the fixture puts them back after each test.
 */
#include "client/core/Logger.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "tests/Scratch.h"

namespace game {
namespace {

using testing::ElementsAre;

class LoggerTest : public testing::Test {
 protected:
  LoggerTest() {
    id_ = AddLogListener([this](const LogEntry& entry) { said.push_back(entry.text); });
  }
  ~LoggerTest() override {
    // The listener writes to said through this, so it has to go before the members do.
    RemoveLogListener(id_);
    Logger::ENABLED = false;
    Logger::init();
  }
  std::vector<std::string> said;

 private:
  int id_;
};

TEST_F(LoggerTest, DebugLinesAreSilentUntilSomebodyAsksForThem) {
  auto say = [] {
    Logger::Debug("step ", 3);
    Logger::info("plain");
    Logger::info("seen", E_LOG_TAG::UI);
    Logger::info("ignored", E_LOG_TAG::BUFF);
  };
  say();
  Logger::warning("always");
  EXPECT_THAT(said, ElementsAre("always"));
  // ElementsAre compares the whole list, so the warning must not remain in it.
  said.clear();
  Logger::ENABLED = true;
  say();
  EXPECT_THAT(said, ElementsAre("<color=#ffffff>step 3</color>", "plain", "[UI]:seen"));
}

TEST_F(LoggerTest, GathersLinesForAFile) {
  std::filesystem::path folder = Scratch("logger");
  // A log left by an earlier run would defeat the check that nothing is written yet.
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  Logger::LOG_PATH = folder / "log.txt";
  std::string half(2100, 'a');
  Logger::filed(half);
  EXPECT_FALSE(std::filesystem::exists(Logger::LOG_PATH));
  Logger::filed(half);
  // Stays in memory: 2100 characters were too few for a write, 4200 were enough, and the count
  // starts afresh.
  Logger::filed("later");
  EXPECT_EQ(ReadFile(Logger::LOG_PATH), half + half);
}

}  // namespace
}  // namespace game
