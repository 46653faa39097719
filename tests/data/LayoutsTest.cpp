#include <gmock/gmock.h>

#include "engine/assets/Sprites.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace engine {
namespace {

// A misspelt picture, component, field or path in any layout is a line in the log.
TEST(Layouts, AllBuildWithoutComplaint) {
  AddAtlases("build/art");
  std::vector<std::string> problems;
  int listener = AddLogListener([&](const LogEntry& entry) {
    if (entry.kind >= LogKind::kWarning) problems.push_back(entry.text);
  });
  int count = 0;
  for (std::string start : {"layouts", "effects"}) {
    Path folder = PackagedFolder() / start;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (file.path().extension() != ".json") continue;
      Path name = file.path().lexically_relative(start == "effects" ? PackagedFolder() : folder);
      std::string address = name.replace_extension().generic_string();
      EXPECT_TRUE(BuildLayout(address)) << address;
      ++count;
    }
  }
  World::Frame(0);
  RemoveLogListener(listener);
  World::Clear();
  EXPECT_GT(count, 0);
  EXPECT_THAT(problems, testing::IsEmpty());
}

}  // namespace
}  // namespace engine
