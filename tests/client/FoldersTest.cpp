#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <fstream>

namespace {

// What all features stand on knows none of them: what it needs is told to it, as GameFacts is.
TEST(Folders, TheGroundIncludesNoFeature) {
  constexpr std::array kGround{"core", "net", "assets", "config", "localisation"};
  constexpr std::string_view kClient = "#include \"client/", kServer = "#include \"server/";
  int lines = 0;
  for (std::string folder : kGround)
    for (auto& file : std::filesystem::recursive_directory_iterator("client/" + folder)) {
      std::ifstream text(file.path());
      for (std::string line; std::getline(text, line); ++lines) {
        EXPECT_FALSE(line.starts_with(kServer)) << file.path() << ": " << line;
        if (!line.starts_with(kClient)) continue;
        std::string_view used = std::string_view(line).substr(kClient.size());
        used = used.substr(0, used.find_first_of("/\""));
        EXPECT_TRUE(used == "Client.h" || std::ranges::count(kGround, used)) << file.path() << ": " << line;
      }
    }
  EXPECT_GT(lines, 5000);
}

}  // namespace
