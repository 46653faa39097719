#pragma once
#include "client/core/Singleton.h"

namespace game {

// For scripts: nodes that wait, switched off, to be used again; several under one key.
class GameObjectPoolManager : public SingletonMono<GameObjectPoolManager> {
  SCRIPTED
 public:
  // Null when none waits.
  virtual Node* Get(const std::string& name, const Vec3& position, const Vec3& angles) {
    auto waiting = pool.find(name);
    while (waiting != pool.end() && !waiting->second.empty()) {
      Ref<Node> node = std::move(waiting->second.back());
      waiting->second.pop_back();
      if (!node) continue;  // went with its scene
      node->SetActive(true);
      node->SetWorldPosition(position);
      node->SetAngles(angles);
      return node;
    }
    return nullptr;
  }
  virtual void Return(const std::string& key, Node* go) {
    pool[key].push_back(go);
    go->SetActive(false);
  }
  virtual void DestroyObj(const std::string& key) {
    auto waiting = pool.find(key);
    if (waiting == pool.end() || waiting->second.empty()) return;
    for (Node* node : std::exchange(waiting->second, {}))
      if (node) node->DestroyNow();
    pool.erase(key);
  }

 private:
  std::map<std::string, std::vector<Ref<Node>>> pool;
};

}  // namespace game
