#include <gmock/gmock.h>

#include "engine/assets/Sprites.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace engine {
namespace {

// Widgets that a view names and its layout lacks would be missed when the view opens.
void FindMissing(const std::string& address, Node* root, std::vector<std::string>& problems) {
  for (Holder* holder : root->GetAll<Holder>(true)) {
    const TypeInfo* info = TypeOfObject(holder);
    for (const FieldInfo& field : info->fields)
      if (field.type->kind == Kind::kRef && !(field.marks & kPrivate) &&
          std::string_view(field.name) != "headGraphicSystem" && !field.type->object(field.In(holder)))
        problems.push_back(Concat(address, ": ", info->name, " lacks ", field.name));
  }
}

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
      Node* root = BuildLayout(address);
      root ? FindMissing(address, root, problems) : problems.push_back(address + " is not built");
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
