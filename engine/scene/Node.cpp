/*
 * Builds, moves, searches, copies and ends the nodes of one tree, in which a node owns its
 * children and components. Activity and stale places travel down to the children, while news of
 * changed children goes up to the components of the parent. Places in the world are cached and
 * worked out again when next asked for. Destruction has two steps: Destroy marks and queues a
 * node, then DestroyNow unlinks it, runs the hooks and hands it to World, which frees the memory
 * later.
 */
#include "engine/scene/Node.h"

#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {

// Counted up before use, so the first node gets 1. It is a plain integer without a lock, so nodes
// must be made on one thread.
static uint32_t gLastId = 0;

Node::Node(std::string name) : name_(std::move(name)), id_(++gLastId) {}

// Frees the whole subtree, components before children. The parent's list is not touched, so the
// node must be unlinked first.
Node::~Node() {
  for (Component* component : components_) delete component;
  for (Node* child : children_) delete child;
}

Node* Node::Create(std::string name, Node* parent) {
  Node* node = new Node(std::move(name));
  // Set before Link, whose hook may already look at the new node. Without a parent the layer stays
  // kWorldLayer, whatever the scene root has.
  if (parent) node->layer_ = parent->layer_;
  node->Link(parent ? parent : World::SceneRoot());
  node->RefreshActive();
  return node;
}

Node* Node::CreateBox(std::string name, Node* parent) {
  Node* node = Create(std::move(name), parent);
  node->MakeBox().SetPosition({0, 0});
  return node;
}

void Node::SetLayer(int layer, bool withChildren) {
  layer_ = layer;
  if (withChildren)
    for (Node* child : children_) child->SetLayer(layer, true);
}

// ---- Tree

Node* Node::Parent() const { return parent_ && !parent_->isRoot_ ? parent_ : nullptr; }
Node* Node::Child(int index) const { return index >= 0 && index < ChildCount() ? children_[index] : nullptr; }

int Node::Index() const {
  return parent_ ? int(std::ranges::find(parent_->children_, this) - parent_->children_.begin()) : 0;
}

void Node::SetIndex(int index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  // The index is where the node ends up, counted after its removal. With A B C D, moving A to 2
  // leaves B C D and then gives B C A D. The clamp is what lets MoveToLast pass a huge number.
  int from = Index(), to = std::clamp(index, 0, int(siblings.size()) - 1);
  if (from == to) return;
  siblings.erase(siblings.begin() + from);
  siblings.insert(siblings.begin() + to, this);
  World::ShapeChanged();
  parent_->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

// A negative index appends. The node must not be in another list, since nothing is removed here,
// and callers run RefreshActive afterwards because activity depends on the new parent.
void Node::Link(Node* parent, int index) {
  parent_ = parent;
  if (!parent) return;
  parent->children_.insert(index < 0 ? parent->children_.end() : parent->children_.begin() + index, this);
  World::ShapeChanged();
  MarkMoved();
  parent->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

void Node::Unlink() {
  // Cleared before the hook runs, so the old parent's components see a node that has already left.
  // Activity and the cached place stay as they were until the caller deals with them.
  Node* parent = std::exchange(parent_, nullptr);
  if (!parent) return;
  std::erase(parent->children_, this);
  World::ShapeChanged();
  parent->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

// The angles and scale that make up a place without skew.
static void TakeApart(const Affine& place, Vec3& angles, Vec3& scale) {
  const auto& [x, y, z, origin] = place;
  scale = {x.Length(), y.Length(), z.Length()};
  // The determinant of the three axes. Lengths lose the sign of a mirrored place, so a negative
  // result puts it on x: a scale of (1, -1, 1) comes back as (-1, 1, 1) with half a turn about z,
  // which is the same place.
  float turn = (y.y * z.z - y.z * z.y) * x.x + (y.z * z.x - y.x * z.z) * x.y + (y.x * z.y - y.y * z.x) * x.z;
  if (turn < 0) scale.x = -scale.x;
  // An axis scaled to zero has no direction; it yields 0 here instead of a division by zero.
  auto share = [](float v, float length) { return length != 0 ? v / length : 0; };
  // Rounding can push the quotient slightly past 1, for which asin gives NaN. A z axis of (0,
  // -0.5, 0.866) has the sine 0.5, so 30 degrees about x.
  float sine = std::clamp(-share(z.y, scale.z), -1.0f, 1.0f);
  angles.x = Degrees(std::asin(sine));
  angles.y = Degrees(std::atan2(share(z.x, scale.z), share(z.z, scale.z)));
  angles.z = Degrees(std::atan2(share(x.y, scale.x), share(y.y, scale.y)));
}

// Changes just the nodes that are on the old layer; one with another layer keeps it, but its
// children are still looked at.
static void ChangeLayer(Node* node, int from, int to) {
  if (node->Layer() == from) node->SetLayer(to);
  for (Node* child : node->Children()) ChangeLayer(child, from, to);
}

void Node::SetParent(Node* parent, bool keepWorldPlace) {
  if (!parent) parent = World::SceneRoot();
  // Going below itself or its own descendant would close a loop, and walks up the parents would
  // not end.
  if (parent == parent_ || parent == this || parent->IsBelow(this)) return;
  // Taken as a copy while the old parent still counts; the cache behind the reference is
  // overwritten after the move.
  Affine place = ToWorld();
  // Other cameras look at windows than at the world: what goes over takes the layer of its surroundings.
  int from = parent_ ? parent_->layer_ : layer_, to = parent->layer_;
  // Compares the layers of the two parents, not the node's own. From a parent on 5 to one on 0,
  // nodes on 5 become 0 and a node on 7 stays; between 0 and 3 nothing changes.
  if ((from == kUiLayer) != (to == kUiLayer)) ChangeLayer(this, from, to);
  Unlink();
  Link(parent);
  if (keepWorldPlace) {
    // Solves parent * local = place. Below an unturned, unscaled parent at x = 10, a node at x =
    // 12 in the world gets the local x = 2.
    Affine local = parent->ToWorld().Inverse() * place;
    TakeApart(local, angles_, scale_);
    // Comes after the angles and scale, which were written without marking: this call marks the
    // place as moved and also brings the box into line.
    SetPosition(local.origin);
  }
  if (box_) BoxChanged();
  // Left until the node has its new parent, so a move between two active parents does not switch
  // it off and on again.
  RefreshActive();
}

void Node::KeepAcrossScenes() { SetParent(World::KeptRoot()); }

// A node counts as below itself; null as ancestor gives false.
bool Node::IsBelow(const Node* ancestor) const {
  for (const Node* node = this; node; node = node->parent_)
    if (node == ancestor) return true;
  return false;
}

Node* Node::FindDeep(std::string_view name) {
  // Hides the whole subtree, even descendants that are not marked themselves.
  if (dying_) return nullptr;
  if (name_ == name) return this;
  for (Node* child : children_)
    if (Node* found = child->FindDeep(name)) return found;
  return nullptr;
}

Node* Node::Find(std::string_view path) const {
  for (Node* child : children_)
    if (child->name_ == path && !child->dying_) return child;
  for (Node* child : children_)
    if (Node* found = child->FindDeep(path)) return found;
  // Reached when no node bears the whole text as its name, so a name with a slash in it wins over
  // a path. "a/b/c" finds "a", then looks for "b/c" from there; if that fails, no other "a" is
  // tried.
  size_t slash = path.find('/');
  if (slash == path.npos) return nullptr;
  Node* next = Find(path.substr(0, slash));
  return next ? next->Find(path.substr(slash + 1)) : nullptr;
}

uint32_t Node::TreeOrder() const {
  World::NumberTree();
  return treeOrder_;
}

// ---- Activity

void Node::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  RefreshActive();
  World::ShapeChanged();
  if (parent_) parent_->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

void Node::RefreshActive() {
  bool active = activeSelf_ && parent_ && parent_->active_;
  // Children depend on this flag alone from above, so an unchanged one ends the descent.
  if (active == active_) return;
  active_ = active;
  // Hooks may change both lists; whatever goes meanwhile is kept in memory until the end of the frame.
  auto components = components_;
  for (Component* component : components) {
    // A hook may have switched this node back. That nested call has then dealt with the subtree,
    // and going on would spread the outdated state.
    if (active_ != active) return;
    if (component->node_ == this) component->Refresh();
  }
  auto children = children_;
  for (Node* child : children) {
    if (active_ != active) return;
    if (child->parent_ == this) child->RefreshActive();
  }
}

void Node::CallHook(Hook hook, void (Component::*call)()) {
  // Goes by index and reads the size anew, because a hook may add components and so move the
  // vector's storage.
  for (size_t i = 0; i < components_.size(); ++i) {
    Component* component = components_[i];
    if (component->hooks_ & hook && component->running_) Guarded(name_, [&] { (component->*call)(); });
  }
}

// ---- End

void Node::Destroy() {
  if (dying_ || isRoot_) return;
  // Set before the parent's hook, so that its components can already leave this node out. The node
  // stays linked until DestroyNow, and a second call does nothing.
  dying_ = true;
  World::DestroyAtEnd(this);
  if (parent_) parent_->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

void Node::DestroyAfter(float seconds) {
  // The lambda captures nothing: the parameters are copied into the coroutine, while captures
  // would vanish with the lambda. As owner, the node takes the routine with it if it ends earlier.
  StartRoutine(this, [](Node* node, float wait) -> Routine {
    co_await Seconds(wait);
    node->Destroy();
  }(this, seconds));
}

void Node::DestroyNow() {
  // A node without a parent is a root or was already unlinked, so a repeated call stops here.
  if (isRoot_ || !parent_) return;
  dying_ = true;
  Unlink();
  // With no parent left this turns the subtree inactive, so components are refreshed before
  // OnDestroy is called.
  RefreshActive();
  std::vector<Node*> all;
  Walk([&](const Node& node) {
    all.push_back(const_cast<Node*>(&node));
    return true;
  });
  // All OnDestroy hooks run before the first EndLife below, so a hook can still reach the other
  // nodes of the subtree. The list was gathered beforehand because hooks may change the tree.
  for (Node* node : all) {
    auto components = node->components_;
    for (Component* c : components) {
      if (c->awake_ && !c->dying_ && c->hooks_ & kOnDestroy) Guarded(node->name_, [&] { c->OnDestroy(); });
      c->dying_ = true;
    }
  }
  for (Node* node : all) {
    for (Component* c : node->components_) c->EndLife();
    node->EndLife();
  }
  // Only the top is handed over; its destructor deletes what hangs below.
  World::Bury(this);
}

void Node::DestroyChildren() {
  // A copy, since Destroy calls a hook that may change the list.
  auto children = children_;
  for (Node* child : children) child->Destroy();
}

// ---- Components

void Node::Attach(Component* component, uint16_t hooks) {
  component->node_ = this;
  component->hooks_ = hooks;
  // The node owns the component from here on. It is listed before Refresh, so code run from there
  // can find it with Get.
  components_.push_back(component);
  component->Refresh();
}

static Component* NewComponent(const TypeInfo* info) {
  // create returns an untyped pointer, on which dynamic_cast cannot work, hence the step through
  // toObject.
  void* made = info && info->create && info->toObject ? info->create() : nullptr;
  return made ? dynamic_cast<Component*>(info->toObject(made)) : nullptr;
}

Component* Node::Add(std::string_view type) {
  const TypeInfo* info = FindType(type);
  Component* component = NewComponent(info);
  if (!component) {
    LogError(name_, ": there is no component ", type);
    return nullptr;
  }
  Attach(component, info->hooks);
  return component;
}

Component* Node::Get(std::string_view type) const {
  const TypeInfo* wanted = FindType(type);
  for (Component* component : components_) {
    const TypeInfo* info = TypeOfObject(component);
    if (wanted && info && !component->doomed_ && info->Is(wanted)) return component;
  }
  return nullptr;
}

using CopyMap = std::unordered_map<Object*, Object*>;

// Turns references to objects of the template into references to their copies.
static void Redirect(const Type& type, void* value, const CopyMap& copies) {
  if (type.kind == Kind::kRef) {
    auto found = copies.find(type.object(value));
    if (found != copies.end()) type.setObject(value, found->second);
  } else if (type.kind == Kind::kRecord && type.info()) {
    // Climbs from the class to its bases. The offset moves the address to the base part, in which
    // the fields of that base lie.
    for (const TypeInfo* info = type.info(); info; info = info->base ? info->base() : nullptr) {
      for (const FieldInfo& field : info->fields) Redirect(*field.type, field.In(value), copies);
      value = static_cast<char*>(value) + info->baseOffset;
    }
  } else if ((type.kind == Kind::kList || type.kind == Kind::kOptional) && type.at) {
    for (size_t i = 0, count = type.count(value); i < count; ++i)
      Redirect(*type.element, type.at(value, i), copies);
  } else if (type.kind == Kind::kMap) {
    // Only the values of a map are redirected; its keys stay as they are.
    type.walk(value, [&](const void*, const void* item) {
      Redirect(*type.element, const_cast<void*>(item), copies);
    });
  }
}

Node* Node::Copy(Node* parent) const {
  // Filled completely before any reference is redirected, because a reference may point to a node
  // that is copied later.
  CopyMap copies;
  auto copy = [&](auto& self, const Node& from) -> Node* {
    Node* to = new Node(from.name_);
    copies[const_cast<Node*>(&from)] = to;
    to->layer_ = from.layer_;
    to->activeSelf_ = from.activeSelf_;
    to->position_ = from.position_;
    to->angles_ = from.angles_;
    to->scale_ = from.scale_;
    if (from.box_) {
      to->box_.reset(new Box(*from.box_));
      // The copied box still names the original node.
      to->box_->node_ = to;
    }
    for (Component* original : from.components_) {
      if (original->doomed_) continue;
      const TypeInfo* info = TypeOfObject(original);
      Component* made = info && info->type->assign ? NewComponent(info) : nullptr;
      if (!made) {
        LogError(from.name_, ": cannot copy its ", info ? info->name : typeid(*original).name());
        // The copy goes on without this component, and references to it keep pointing to the
        // original.
        continue;
      }
      // dynamic_cast to void* gives the address of the complete object, which the type's assign
      // works on. Node and hooks are set afterwards, so nothing copied here can leave the
      // original's in place.
      info->type->assign(dynamic_cast<void*>(made), dynamic_cast<void*>(original));
      copies[original] = made;
      made->node_ = to;
      made->hooks_ = original->hooks_;
      to->components_.push_back(made);
    }
    for (Node* child : from.children_) {
      if (child->dying_) continue;
      Node* made = self(self, *child);
      // Joined by hand instead of with Link, so that no hook sees a half-built copy; the top alone
      // is linked at the end.
      made->parent_ = to;
      to->children_.push_back(made);
    }
    return to;
  };
  Node* top = copy(copy, *this);
  auto map = [&](Object* object) {
    auto found = copies.find(object);
    return found == copies.end() ? object : found->second;
  };
  top->Walk([&](const Node& node) {
    for (Component* component : node.components_) {
      const TypeInfo* info = TypeOfObject(component);
      Redirect(*info->type, dynamic_cast<void*>(component), copies);
      // Hands over the map for whatever the type's fields do not cover. It holds references to
      // locals, so it must not be kept. Components later in the walk are not redirected yet.
      component->OnCopied(map);
    }
    return true;
  });
  top->Link(parent ? parent : World::SceneRoot());
  top->RefreshActive();
  return top;
}

// ---- Place

void Node::MarkMoved() {
  // Below a moved node all are marked already, since ToWorld clears a parent before its child.
  // That is why the descent may stop here.
  if (moved_) return;
  moved_ = true;
  for (Node* child : children_) child->MarkMoved();
}

Vec3 Node::Position() const {
  return box_ ? Vec3(box_->AnchorPoint() + box_->position_, position_.z) : position_;
}

void Node::SetPosition(const Vec3& position) {
  position_ = position;
  // The box stores its distance from the anchor point: with that at (100, 50), setting (120, 50)
  // stores (20, 0), and Position adds them up again.
  if (box_) box_->position_ = position.xy() - box_->AnchorPoint();
  MarkMoved();
}

void Node::SetAngles(const Vec3& angles) {
  angles_ = angles;
  MarkMoved();
}

void Node::SetScale(const Vec3& scale) {
  scale_ = scale;
  MarkMoved();
}

const Affine& Node::ToWorld() const {
  if (!moved_) return world_;
  Affine local = Affine::From(Position(), angles_, scale_);
  // Brings stale parents up to date first, then applies the parent's place after the local one.
  world_ = parent_ ? parent_->ToWorld() * local : local;
  moved_ = false;
  return world_;
}

void Node::SetWorldPosition(const Vec3& position) {
  SetPosition(parent_ ? parent_->FromWorld(position) : position);
}

Box& Node::MakeBox() {
  if (!box_) {
    box_.reset(new Box(this));
    // Keeps the node where it stood before it had a box.
    box_->position_ = position_.xy() - box_->AnchorPoint();
    BoxChanged();
  }
  return *box_;
}

// Tells its own components, then children whose two anchors differ, then the parent. A child whose
// anchors coincide is passed over with all below it.
void Node::BoxChanged() {
  CallHook(kOnBoxChanged, &Component::OnBoxChanged);
  for (Node* child : children_)
    if (child->box_ && !(child->box_->anchorMin_ == child->box_->anchorMax_)) child->BoxChanged();
  if (parent_) parent_->CallHook(kOnChildrenChanged, &Component::OnChildrenChanged);
}

}  // namespace engine
