#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>

namespace {

using Folders = std::set<std::string>;

// The floors of client/, from below: each includes its own and those below it.
const std::vector<Folders> kFloors{
    {"messages"}, {"assets", "config", "core", "figures", "localisation", "net", "platform"},
    {"stores"},   {"ui"},
    {"steps"},    {"game"}};
// Above them lie the features. One includes another only if it is named here; stores, events and signals need no name.
const std::map<std::string, Folders> kFeatures{
    {"blessings", {"menu"}},   // the main screen shows what runs
    {"characters", {"shop"}},  // they walk there
    {"city", {"workers"}},     // a worker's card beside his building
    {"combat", {"heroes"}},    // classes and attributes of who fights
    {"customers", {"shop"}},
    {"days", {"shop"}},                            // a goal leads to its extension
    {"explore", {"heroes"}},                       // who goes, and what he has learnt
    {"furniture", {"shop"}},                       // the windows of what stands there
    {"guide", {"characters", "shop", "workers"}},  // its finger points at people and furniture
    {"heroes", {"workers"}},                       // one list for both
    {"menu", {"shop"}},                            // what was made flies to its shelf
    {"offers", {"purchases"}},                     // the only way to the till
    {"pets", {"shop"}},
    {"player", {"purchases"}},
    {"tasks", {"characters", "city", "shop"}},  // their finger points at what stands there
    {"union", {"characters"}}                   // members in the hall are people like those in the shop
};
// Beside the engine these know only what is agreed with the client.
const Folders kAgreed{"messages", "config", "net"};
// What is played uses nothing from here; who begins to play it moves it out.
const std::string kUnplayed = "messages/unplayed/";

std::string Sources(const std::string& folder,
                    const std::function<void(const std::string&, const std::string&)>& see) {
  constexpr std::string_view kClient = "#include \"client/", kServer = "#include \"server/";
  std::string wrong;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    std::ifstream text(file.path());
    for (std::string line; std::getline(text, line);) {
      if (line.starts_with(kServer) && folder.starts_with("client"))
        wrong += file.path().string() + ": " + line + "\n";
      if (!line.starts_with(kClient)) continue;
      std::string used = line.substr(kClient.size());
      if (used.starts_with(kUnplayed) && !file.path().string().starts_with("client/" + kUnplayed))
        wrong += file.path().string() + ": " + line + "\n";
      if (used.find('/') != std::string::npos)
        see(used.substr(0, used.find('/')), file.path().string() + ": " + line);
    }
  }
  return wrong;
}

TEST(Folders, EachFloorStandsOnThoseBelow) {
  Folders below;
  std::map<std::string, Folders> allowed;
  for (const Folders& floor : kFloors) {
    below.insert(floor.begin(), floor.end());
    for (const std::string& folder : floor) allowed[folder] = below;
  }
  int lines = 0;
  for (auto& entry : std::filesystem::directory_iterator("client")) {
    if (!entry.is_directory()) continue;
    std::string folder = entry.path().filename();
    Folders mayUse = below;
    if (auto floor = allowed.find(folder); floor != allowed.end()) mayUse = floor->second;
    if (auto named = kFeatures.find(folder); named != kFeatures.end())
      mayUse.insert(named->second.begin(), named->second.end());
    mayUse.insert(folder);
    EXPECT_EQ(Sources("client/" + folder,
                      [&](const std::string& used, const std::string& line) {
                        ++lines;
                        EXPECT_TRUE(mayUse.contains(used)) << line;
                      }),
              "");
  }
  EXPECT_GT(lines, 1000);
  for (std::string folder : {"server", "career"})
    EXPECT_EQ(Sources(folder, [&](const std::string& used,
                                  const std::string& line) { EXPECT_TRUE(kAgreed.contains(used)) << line; }),
              "");
}

// What a window or a flight is to do is the systems' affair.
TEST(Folders, StoresOpenAndCloseNoWindow) {
  // To show anew (RESHOW) is news, and so are the gate's notices.
  const std::regex wrong("(^|[^E])SHOW(?!UI_NOTICE)|HIDE|ShowUI|HideUI|_FLY");
  int lines = 0;
  for (auto& file : std::filesystem::directory_iterator("client/stores")) {
    std::ifstream text(file.path());
    for (std::string line; std::getline(text, line); ++lines)
      EXPECT_FALSE(std::regex_search(line, wrong)) << file.path() << ": " << line;
  }
  EXPECT_GT(lines, 1000);
}

}  // namespace
