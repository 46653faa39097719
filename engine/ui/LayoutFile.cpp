/*
 * Turns layouts written as JSON into trees of nodes. An address is looked up by FindFile(), which
 * keeps the parsed result, and a Builder writes it over a new root, taking in other layouts named
 * by "use". Values are set on the way down; references wait until the tree stands, then holders
 * get their fields filled by name, and only at the end may the root become active. ForgetLayouts()
 * drops what was kept, so that the next call reads again.
 */
#include "engine/ui/LayoutFile.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Content.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace engine {

using Json = nlohmann::ordered_json;

namespace {

using Source = std::function<std::optional<std::string>(const std::string&)>;
// Asked in the order they were added, before the content files; the first text wins.
std::vector<Source> gSources;
MadeFromContent<Json>& Parsed() {
  static MadeFromContent<Json> layouts;
  return layouts;
}

// Whether a layout can be read with all that it uses.
MadeFromContent<bool>& Whole() {
  static MadeFromContent<bool> layouts;
  return layouts;
}

// Effects stand in a folder of their own and belong to the world, though windows show them too.
bool IsEffect(const std::string& address) { return address.starts_with("effects/"); }

// Null when there is none.
std::shared_ptr<const Json> FindFile(const std::string& address) {
  // The entry is made before the search, so a layout that was not found is remembered as null and
  // not searched for again.
  auto [found, isNew] = Parsed().known.try_emplace(address);
  if (!isNew) return found->second;
  std::optional<std::string> text;
  for (auto& source : gSources)
    if (!text) text = source(address);
  for (const std::string& file : {LayoutPath(address), "scenes/" + address + ".json"})
    if (!text) text = Content::Read(file);
  if (text) found->second = std::make_shared<Json>(ParseJson(*text, address + ".json"));
  return found->second;
}

// Gives an empty JSON value in place of a missing layout. That is no object, so callers need only
// one check.
std::shared_ptr<const Json> Load(const std::string& address) {
  if (auto found = FindFile(address)) return found;
  LogError("there is no layout ", address);
  return std::make_shared<Json>();
}

constexpr int kDeepest = 64;

// Looks for "use" at every level, in lists too, and fails only when a used file is missing.
// Layouts that use each other in a circle count as whole once the depth passes kDeepest, which
// keeps the walk finite.
bool IsWhole(const Json& json, int depth = 0) {
  if (!json.is_structured() || depth > kDeepest) return true;
  return std::ranges::all_of(json.items(), [&](const auto& item) {
    if (item.key() != "use" || !item.value().is_string()) return IsWhole(item.value(), depth + 1);
    auto used = FindFile(item.value().template get<std::string>());
    return used && IsWhole(*used, depth + 1);
  });
}

struct AnchorName {
  const char* name;
  Vec2 min, max;
};
// Where min and max are equal the box hangs on a point along that axis; where they differ it
// stretches with its parent.
constexpr AnchorName kAnchors[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"topLeft", {0, 1}, {0, 1}},
    {"topRight", {1, 1}, {1, 1}},
    {"bottomLeft", {0, 0}, {0, 0}},
    {"bottomRight", {1, 0}, {1, 0}},
    {"fill", {0, 0}, {1, 1}},
    {"fillTop", {0, 1}, {1, 1}},
    {"fillBottom", {0, 0}, {1, 0}},
    {"fillMiddle", {0, 0.5f}, {1, 0.5f}},
    {"fillLeft", {0, 0}, {0, 1}},
    {"fillRight", {1, 0}, {1, 1}},
    {"fillCenter", {0.5f, 0}, {0.5f, 1}},
};

// Builds one layout with all that it uses.
class Builder {
 public:
  explicit Builder(std::string file) : file_(std::move(file)) {}

  Node* Build(const Json& json, Node* parent, bool active, bool inWorld = false) {
    // Without a name of its own the root is called after the last part of the address:
    // "shop/offer" gives "offer".
    std::string name = NameIn(json, Path(file_).filename().string());
    Node* root = inWorld ? Node::Create(name, parent) : Node::CreateBox(name, parent);
    // Nothing wakes before everything stands.
    root->SetActive(false);
    root_ = root;
    Apply(root, json, 0);
    // Runs when all nodes exist, so a reference may name a node that stands further down in the
    // file.
    for (auto& later : later_) later();
    // After the references, because FillHolder() only fills fields that are still empty.
    root->Walk([&](const Node& node) {
      for (Component* component : node.Components())
        if (auto* holder = dynamic_cast<Holder*>(component)) FillHolder(holder);
      return true;
    });
    root->SetActive(active && isActive_);
    return root;
  }

 private:
  static std::string NameIn(const Json& json, const std::string& otherwise) {
    auto name = json.find("name");
    return name != json.end() && name->is_string() ? name->get<std::string>() : otherwise;
  }

  void Report(const Node* node, const std::string& problem) {
    std::string path = node->Name();
    for (Node* up = node->Parent(); up && node != root_ && up->IsBelow(root_); up = up->Parent())
      path = up->Name() + "/" + path;
    LogError("layout ", file_, ": ", path, ": ", problem);
  }

  // Writes what a part of the file says over a node; `use` first, so that the rest changes it.
  void Apply(Node* node, const Json& json, int depth) {
    if (!json.is_object()) return Report(node, "is no object");
    if (depth > kDeepest) return Report(node, "uses itself");
    // Children go into the node itself unless the used layout names a slot.
    Node* childrenIn = node;
    if (auto use = json.find("use"); use != json.end() && use->is_string()) {
      auto used = Load(*use);
      if (used->is_object()) {
        // The used layout is written on this very node, not on one below it; the keys that follow
        // then overwrite its values.
        Apply(node, *used, depth + 1);
        if (auto slot = used->find("slot"); slot != used->end() && slot->is_string())
          if (Node* found = node->Find(slot->get_ref<const std::string&>())) childrenIn = found;
      }
    }
    // Before the other keys, wherever they stand in the file: "children" looks at whether this
    // node has a box to choose the kind of node it makes.
    ApplyBox(node, json);
    // The JSON type keeps the order of the file, so "in" can reach children only when "children"
    // stands before it, besides those that came with "use".
    for (auto& [key, value] : json.items()) {
      if (key == "scale") {
        value.is_number() ? node->SetScale(value.get<float>()) : node->SetScale(Read<Vec3>(node, key, value));
      } else if (key == "angles") {
        node->SetAngles(value.is_number() ? Vec3{0, 0, value} : Read<Vec3>(node, key, value));
      } else if (key == "depth") {
        Vec3 place = node->Position();
        node->SetPosition({place.x, place.y, Read<float>(node, key, value)});
      } else if (key == "layer") {
        node->SetLayer(Read<int>(node, key, value));
      } else if (key == "active") {
        bool isActive = Read<bool>(node, key, value);
        // The root stays off until Build() ends; its wish is kept in isActive_. Only the layout
        // being built decides that, not one it uses for its root, which comes with a depth of 1 or
        // more.
        if (node != root_) node->SetActive(isActive);
        if (depth == 0) isActive_ = isActive;
      } else if (key == "name") {
        node->SetName(Read<std::string>(node, key, value));
      } else if (key == "children") {
        for (const Json& child : value) {
          std::string name = NameIn(child, "node");
          Node* made =
              childrenIn->GetBox() ? Node::CreateBox(name, childrenIn) : Node::Create(name, childrenIn);
          Apply(made, child, depth + 1);
        }
      } else if (key == "in") {
        for (auto& [path, change] : value.items()) {
          Node* found = node->Find(path);
          found ? Apply(found, change, depth + 1) : Report(node, "has no " + path);
        }
      } else if ((key[0] >= 'A' && key[0] <= 'Z') || FindType(key)) {
        ApplyComponent(node, key, value);
      } else if (!IsPlaceKey(key)) {
        Report(node, key + " is unknown");
      }
    }
  }

  static bool IsPlaceKey(std::string_view key) {
    // These keys are read elsewhere or, like "note", carry nothing to apply; they are listed so
    // that they are not reported as unknown.
    for (std::string_view known : {"use", "slot", "anchor", "at", "size", "pivot", "edges", "note"})
      if (key == known) return true;
    return false;
  }

  void ApplyBox(Node* node, const Json& json) {
    bool wantsBox = json.contains("size") || json.contains("anchor") || json.contains("edges");
    // A node without a box stays so unless a key asks for one; "at" then has three parts.
    if (!node->GetBox() && !wantsBox) {
      if (json.contains("at")) node->SetPosition(Read<Vec3>(node, "at", json["at"]));
      return;
    }
    Box& box = node->MakeBox();
    if (auto anchor = json.find("anchor"); anchor != json.end()) {
      // Read before the anchors change, to keep the size on an axis that hangs on a point. With
      // "fillTop" the width delta becomes 0 and the height stays.
      Vec2 size = box.SizeDelta();
      if (anchor->is_string()) {
        auto found = std::ranges::find_if(kAnchors, [&](auto& a) { return *anchor == a.name; });
        if (found == std::end(kAnchors)) return Report(node, "anchor " + anchor->dump() + " is unknown");
        box.SetAnchors(found->min, found->max);
        // A side that follows the parent fills it until a size says more.
        box.SetSizeDelta(
            {found->min.x == found->max.x ? size.x : 0, found->min.y == found->max.y ? size.y : 0});
      } else {
        Rect points = Read<Rect>(node, "anchor", *anchor);
        Vec2 min{points.x, points.y};
        // Two numbers stand for one point; with four, the last two are the upper right corner.
        box.SetAnchors(min, anchor->size() > 2 ? Vec2{points.w, points.h} : min);
      }
    }
    if (json.contains("pivot")) box.SetPivot(Read<Vec2>(node, "pivot", json["pivot"]));
    if (json.contains("size")) box.SetSizeDelta(Read<Vec2>(node, "size", json["size"]));
    if (json.contains("at")) box.SetPosition(Read<Vec2>(node, "at", json["at"]));
    // Comes last, so that what it sets holds against the anchor, size and position above.
    if (json.contains("edges")) {
      Rect edges = Read<Rect>(node, "edges", json["edges"]);
      box.Fill(edges.x, edges.y, edges.w, edges.h);
    }
  }

  void ApplyComponent(Node* node, const std::string& type, const Json& json) {
    const TypeInfo* known = FindType(type);
    if (!known || !known->create || !known->Is(InfoOf<Component>()))
      return Report(node, "there is no component " + type);
    if (!json.is_object()) return Report(node, type + " is no object");
    // A component that is already there is changed, not doubled. That is how a layout adjusts the
    // components of one it uses.
    Component* component = node->Get(type);
    if (!component) component = node->Add(type);
    const TypeInfo* info = TypeOfObject(component);
    // The address of the whole object, because the type information is that of its actual class
    // and not of Component.
    void* object = dynamic_cast<void*>(component);
    for (auto& [name, value] : json.items()) {
      void* holder = object;
      if (name == "enabled") {
        component->SetEnabled(Read<bool>(node, name, value));
      } else if (auto* field = info->FindField(name, &holder); field && !HoldsNodes(*field->type)) {
        SetByName(*info, object, name, value, ProblemsAt(node));
      } else {
        // The name is copied, but value points into the parsed JSON, which must live until Build()
        // has run later_. For used layouts the cache keeps it, so ForgetLayouts() must not be
        // called during a build.
        later_.push_back([this, node, info, object, name = name, value = &value] {
          SetByName(*info, object, name, *value, ProblemsAt(node));
        });
      }
    }
  }

  JsonProblems ProblemsAt(Node* node) {
    return {.find =
                [this, node](const Type& type, void* holder, const std::string& name) {
                  if (type.kind == Kind::kRef) return Resolve(node, type, holder, name);
                  if (*type.id != typeid(std::shared_ptr<const Sprite>)) return false;
                  auto& sprite = *static_cast<std::shared_ptr<const Sprite>*>(holder);
                  sprite = name.empty() ? nullptr : FindSprite(name);
                  // An empty name clears the sprite and counts as found.
                  return sprite || name.empty();
                },
            .report = [this, node](const std::string& problem) { Report(node, problem); }};
  }

  template <class T>
  T Read(Node* node, const std::string& key, const Json& json) {
    T value{};
    JsonProblems problems = ProblemsAt(node);
    // Puts the key before the problem, as the node's path alone would not tell which value is
    // meant.
    problems.report = [&](const std::string& problem) { Report(node, key + " " + problem); };
    FromJson(json, value, problems);
    return value;
  }

  static bool HoldsNodes(const Type& type, int depth = 0) {
    if (type.kind == Kind::kRef) return true;
    if (type.element) return HoldsNodes(*type.element, depth);
    // The depth limit ends the search in records that contain their own type through a list.
    if (type.kind != Kind::kRecord || !type.info() || depth > 4) return false;
    return std::ranges::any_of(type.info()->fields,
                               [&](const FieldInfo& field) { return HoldsNodes(*field.type, depth + 1); });
  }

  bool Resolve(Node* node, const Type& type, void* holder, const std::string& path) {
    // Looks below the node first and in the whole layout after that, so a near name wins over one
    // further away. "." is the node itself.
    Node* found = path == "." ? node : node->Find(path);
    if (!found) found = path == root_->Name() ? root_ : root_->Find(path);
    return found && Point(type, holder, found);
  }

  // Lets a reference hold the node or the wanted component on it.
  static bool Point(const Type& type, void* holder, Node* node) {
    // The node is tried first, then its components in their order; the first that the reference
    // accepts is taken. When none fits, the reference is emptied.
    if (type.setObject(holder, node)) return true;
    for (Component* component : node->Components())
      if (type.setObject(holder, component)) return true;
    type.setObject(holder, nullptr);
    return false;
  }

  // Parts that are holders too may give their widgets the same names.
  static Node* FindOwn(const Node* node, std::string_view name) {
    for (Node* child : node->Children()) {
      if (child->Name() == name) return child;
      // A child that is a holder can be found itself, but its inside is left to it.
      Node* found = child->Get<Holder>() ? nullptr : FindOwn(child, name);
      if (found) return found;
    }
    return nullptr;
  }

  void FillHolder(Holder* holder) {
    Node* node = holder->GetNode();
    void* object = dynamic_cast<void*>(holder);
    // Goes from the actual class up through its bases, as each type lists its own fields.
    for (const TypeInfo* info = TypeOfObject(holder); info; info = info->base ? info->base() : nullptr) {
      for (const FieldInfo& field : info->fields) {
        void* at = field.In(object);
        Node* named = FindOwn(node, field.name);
        // Only when nothing of its own has the name are the insides of other holders searched as
        // well.
        if (!named) named = node->FindDeep(field.name);
        if (!named) continue;
        // A reference that the file has already set is kept.
        if (field.type->kind == Kind::kRef && !field.type->object(at) && !Point(*field.type, at, named))
          Report(named, Concat("is not the ", field.type->info() ? field.type->info()->name : "object",
                               " that ", info->name, " wants"));
        if (field.type->kind == Kind::kList && field.type->element->kind == Kind::kRef &&
            !field.type->count(at))
          for (Node* child : named->Children()) Point(*field.type->element, field.type->append(at), child);
      }
      // Moves to the base's part of the object while info still names the derived type, whose
      // offset it is.
      object = static_cast<char*>(object) + info->baseOffset;
    }
  }

  std::string file_;
  Node* root_ = nullptr;
  bool isActive_ = true;
  // What needs the whole tree: references and operations.
  std::vector<std::function<void()>> later_;
};

}  // namespace

std::string LayoutPath(const std::string& address) {
  // "shop" becomes "layouts/shop.json", while "effects/fire" becomes "effects/fire.json".
  return Concat(IsEffect(address) ? "" : "layouts/", address, ".json");
}
// Known addresses are not asked again: a source added later is heard for them only after
// ForgetLayouts().
void AddLayoutSource(Source source) { gSources.push_back(std::move(source)); }
bool HasLayout(const std::string& address) {
  auto json = FindFile(address);
  if (!json) return false;
  // Kept apart from the parsed file, since the answer depends on all the layouts it uses.
  auto [found, isNew] = Whole().known.try_emplace(address);
  if (isNew) found->second = std::make_shared<bool>(IsWhole(*json));
  return *found->second;
}
void ForgetLayouts() {
  // Both go together, because the second is worked out from the first.
  Parsed().known.clear();
  Whole().known.clear();
}

Node* BuildLayout(const std::string& address, Node* parent, bool active) {
  auto json = Load(address);
  // Effects get a root without a box, as they stand in the world. The result is null when the
  // layout is missing or is no object.
  return json->is_object() ? Builder(address).Build(*json, parent, active, IsEffect(address)) : nullptr;
}

Node* BuildScene(const std::string& address, Node* parent) {
  auto json = FindFile(address);
  // Unlike a layout, a missing scene throws and does not return null.
  if (!json || !json->is_object()) throw std::runtime_error("there is no scene " + address);
  return Builder(address).Build(*json, parent, true, true);
}

Node* BuildLayoutText(const std::string& text, const std::string& name, Node* parent, bool active) {
  // The text is parsed anew each time and not kept; the name serves for reports and, if the text
  // gives none, for the root.
  Json json = ParseJson(text, name);
  return json.is_object() ? Builder(name).Build(json, parent, active) : nullptr;
}

}  // namespace engine
