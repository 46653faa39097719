/*
 * Loads scenes with a delay: Load notes the request in gComing and posts the building, which goes
 * ahead only if that same request still stands there. Unload, a newer Load of that name or a Load
 * that is not beside others removes it.
 */
#include "engine/ui/Scenes.h"

#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace engine {

// Those that were asked for and not built yet.
static std::map<std::string, std::shared_ptr<SceneLoad>> gComing;

static void RemoveRoots(const std::function<bool(const Node*)>& isOver) {
  auto roots = World::Roots();
  // Walks a copy, since RemoveRoot changes the list.
  for (Node* root : std::vector<Node*>(roots.begin(), roots.end()))
    if (isOver(root)) World::RemoveRoot(root);
}

void Scenes::Unload(const std::string& name) {
  gComing.erase(name);
  RemoveRoots([&](const Node* root) { return root->Name() == name; });
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& name, bool beside, std::function<void()> loaded) {
  if (!beside) gComing.clear();
  auto load = gComing[name] = std::make_shared<SceneLoad>(SceneLoad{name});
  World::Post([=] {
    auto coming = gComing.find(name);
    if (coming == gComing.end() || coming->second != load) return;
    gComing.erase(coming);
    // A scene of the same name is replaced even when loading beside others; the kept root outlives
    // the rest.
    RemoveRoots(
        [&](const Node* root) { return root->Name() == name || (!beside && root != World::KeptRoot()); });
    Node* root = World::AddRoot(name);
    if (!beside) World::SetSceneRoot(root);
    load->root = BuildScene(name, root);
    load->isDone = true;
    if (loaded) loaded();
  });
  return load;
}

}  // namespace engine
