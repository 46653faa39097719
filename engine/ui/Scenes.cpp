#include "engine/ui/Scenes.h"

#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace engine {

Node* Scenes::Find(const std::string& name) {
  for (Node* root : World::Roots())
    if (root->Name() == name) return root;
  return nullptr;
}

void Scenes::Unload(const std::string& name) {
  if (Node* root = Find(name)) World::RemoveRoot(root);
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& name, bool beside, std::function<void()> loaded) {
  auto load = std::make_shared<SceneLoad>(SceneLoad{name});
  World::Post([=] {
    std::vector<Node*> others;
    for (Node* root : World::Roots())
      if (root->Name() == name || (!beside && root != World::KeptRoot())) others.push_back(root);
    for (Node* root : others) World::RemoveRoot(root);
    Node* root = World::AddRoot(name);
    if (!beside) World::SetSceneRoot(root);
    if (BuildScene(name, root)) load->root = root;
    load->isDone = true;
    if (loaded) loaded();
  });
  return load;
}

}  // namespace engine
