/*
 * Puts a time limit on each test. A global environment, registered before main, appends a listener
 * that sets an alarm when a test starts and cancels it when the test ends.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

// A test that hangs ends the run with its name instead of holding everybody up.
namespace {

constexpr unsigned kSeconds = 240;
char gName[200];

void End(int) {
  // A signal handler may call very little: write and abort are allowed, formatting is not, so
  // OnTestStart prepares the name beforehand.
  for (const char* text : {"\nThis test does not end: ", static_cast<const char*>(gName), "\n"}) {
    [[maybe_unused]] ssize_t written = write(STDERR_FILENO, text, std::strlen(text));
  }
  std::abort();
}

struct Deadline : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo& test) override {
    std::snprintf(gName, sizeof gName, "%s.%s", test.test_suite_name(), test.name());
    std::signal(SIGALRM, End);
    alarm(kSeconds);
  }
  void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

struct Deadlines : testing::Environment {
  void SetUp() override { testing::UnitTest::GetInstance()->listeners().Append(new Deadline); }
};
const auto* const kDeadlines = testing::AddGlobalTestEnvironment(new Deadlines);

}  // namespace
