#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

// What all features stand on knows none of them: what it needs is told to it, as GameFacts is.
TEST(Folders, TheGroundIncludesNoFeature) {
  std::regex feature(R"(#include "(client/(?!Client\.h|(core|net|assets|config|localisation)/)|server/).*)");
  int lines = 0;
  for (const char* folder : {"core", "net", "assets", "config", "localisation"})
    for (auto& file : std::filesystem::recursive_directory_iterator(std::string("client/") + folder)) {
      std::ifstream text(file.path());
      for (std::string line; std::getline(text, line); ++lines)
        EXPECT_FALSE(std::regex_match(line, feature)) << file.path() << ": " << line;
    }
  EXPECT_GT(lines, 5000);
}

}  // namespace
