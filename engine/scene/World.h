#pragma once
#include <functional>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/scene/Node.h"

namespace engine {

// The one tree of everything, and the order of a frame:
//   answers of other threads, Start, FixedUpdate, Update, afterUpdate (tweens, animations), routines,
//   LateUpdate, beforeDraw (layouts), then what was destroyed goes. Drawing follows in App.
class World {
 public:
  static void Frame(double seconds);

  // Where nodes without a parent go; replaced by a scene load.
  static Node* SceneRoot();
  // Outlives scene changes.
  static Node* KeptRoot();
  // A further root for an additional scene; SetSceneRoot chooses where new nodes go.
  static Node* AddRoot(std::string name);
  static void SetSceneRoot(Node* root);
  // Ends a root with all below it.
  static void RemoveRoot(Node* root);
  static std::span<Node* const> Roots();

  // Runs code on the main thread at the start of its next frame. From any thread.
  static void Post(std::function<void()> code);

  static Signal<>& AfterUpdate();
  static Signal<>& BeforeDraw();

  // Counts changes of the tree's shape and activity.
  static uint32_t TreeVersion();
  // Ends every node at once, for tests and the end of the program.
  static void Clear();

 private:
  friend class Node;
  friend class Component;
  static void Watch(Component* component, bool running);
  static void Bury(Object* object);
  static void DestroyAtEnd(Object* object);
  static void ShapeChanged();
  static void NumberTree();
};

}  // namespace engine
