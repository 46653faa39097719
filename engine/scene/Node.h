#pragma once
#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Type.h"
#include "engine/scene/Box.h"
#include "engine/scene/Component.h"

namespace engine {

class Scope;

// Node layers that the engine itself knows; the client names more of them.
enum NodeLayer { kWorldLayer = 0, kUiLayer = 5 };

// A named place in the tree of the world and its windows, with components that give it looks and behaviour.
// The tree owns its nodes: make them with Create, end them with Destroy, hold them with Ref.
class Node final : public Object {
 public:
  // Without a parent it stands at the top of the current scene.
  static Node* Create(std::string name, Node* parent = nullptr);
  // The same with a rectangle.
  static Node* CreateBox(std::string name, Node* parent = nullptr);

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  uint32_t Id() const { return id_; }
  // Which cameras see it; see NodeLayer.
  int Layer() const { return layer_; }
  void SetLayer(int layer, bool withChildren = false);

  // ---- Tree
  Node* Parent() const;
  std::span<Node* const> Children() const { return children_; }
  int ChildCount() const { return int(children_.size()); }
  Node* Child(int index) const;
  int Index() const;
  void SetIndex(int index);
  void MoveToLast() { SetIndex(1 << 30); }
  // Moves the node below another one, or to the top of the current scene. Its place in the world stays, or
  // its place in the parent.
  void SetParent(Node* parent, bool keepWorldPlace = true);
  // Stays when scenes change.
  void KeepAcrossScenes();
  // A direct child of that name, else the first one depth first; inactive ones too, but none that is being destroyed.
  // "a/b" goes down name by name.
  Node* Find(std::string_view path) const;
  // Depth first, this node included.
  Node* FindDeep(std::string_view name);
  bool IsBelow(const Node* ancestor) const;
  // Grows from node to node in the order in which the tree is drawn.
  uint32_t TreeOrder() const;

  // ---- Activity
  bool ActiveSelf() const { return activeSelf_; }
  // With all its parents.
  bool IsActive() const { return active_; }
  void SetActive(bool active);

  // ---- End
  // At the end of the frame; until then it works but counts in no layout.
  void Destroy();
  void DestroyAfter(float seconds);
  // Hooks run and references are null when this returns.
  void DestroyNow();
  void DestroyChildren();
  bool IsDying() const { return dying_; }

  // ---- Components
  template <std::derived_from<Component> T>
  T* Add() {
    T* component = New<T>();
    Attach(component, HooksOf<T>());
    return component;
  }
  // By class name; null and a line in the log when there is no such component.
  Component* Add(std::string_view type);
  template <class T>
  T* Get() const {
    for (Component* c : components_)
      if (T* found = dynamic_cast<T*>(c); found && !c->doomed_) return found;
    return nullptr;
  }
  template <std::derived_from<Component> T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  Component* Get(std::string_view type) const;
  // This node, then its parents.
  template <class T>
  T* GetInParents() const {
    for (const Node* node = this; node; node = node->Parent())
      if (T* found = node->Get<T>()) return found;
    return nullptr;
  }
  // This node and all below it in tree order.
  template <class T>
  std::vector<T*> GetAll(bool withInactive = false) const {
    std::vector<T*> found;
    Walk([&](const Node& node) {
      if (!withInactive && !node.active_) return false;
      for (Component* c : node.components_)
        if (T* wanted = dynamic_cast<T*>(c); wanted && !c->doomed_) found.push_back(wanted);
      return true;
    });
    return found;
  }
  std::span<Component* const> Components() const { return components_; }
  // Visits this node and all below it in tree order; `visit` returns whether to go deeper.
  template <class Visit>
  void Walk(Visit visit) const {
    if (visit(*this))
      for (Node* child : children_) child->Walk(visit);
  }

  // A copy with components; references inside the tree point into the copy. Reports classes that it cannot
  // copy.
  Node* Copy(Node* parent = nullptr) const;

  // ---- Place
  // In the parent: position, angles in degrees about each axis, scale.
  Vec3 Position() const;
  void SetPosition(const Vec3& position);
  const Vec3& Angles() const { return angles_; }
  void SetAngles(const Vec3& angles);
  const Vec3& Scale() const { return scale_; }
  void SetScale(const Vec3& scale);
  void SetScale(float scale) { SetScale({scale, scale, scale}); }
  // In the world.
  const Affine& ToWorld() const;
  Vec3 WorldPosition() const { return ToWorld().origin; }
  void SetWorldPosition(const Vec3& position);
  Vec3 FromWorld(const Vec3& point) const { return ToWorld().Inverse().Point(point); }

  // What rules over looks and sorting of this node and all below it; see render/Scope.h.
  Scope* FirstScope() const { return scope_; }

  // Null for nodes without a rectangle.
  Box* GetBox() const { return box_.get(); }
  Box& MakeBox();

 private:
  friend class Box;
  friend class Component;
  friend class Scope;
  friend class World;

  explicit Node(std::string name);
  ~Node() override;
  void Attach(Component* component, uint16_t hooks);
  void Link(Node* parent, int index = -1);
  void Unlink();
  void RefreshActive();
  void MarkMoved();
  void BoxChanged();
  void CallHook(Hook hook, void (Component::*call)());

  std::string name_;
  uint32_t id_;
  int layer_ = 0;
  Node* parent_ = nullptr;
  std::vector<Node*> children_;
  std::vector<Component*> components_;
  std::unique_ptr<Box> box_;
  Scope* scope_ = nullptr;
  Vec3 position_, angles_, scale_{1, 1, 1};
  mutable Affine world_;
  mutable uint32_t treeOrder_ = 0;
  mutable bool moved_ = true;
  bool activeSelf_ = true, active_ = false, dying_ = false, isRoot_ = false;
};

}  // namespace engine
