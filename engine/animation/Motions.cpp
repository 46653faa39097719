/*
 * Turns the keys of clips into tracks that write single values of nodes and their components. Bind
 * ties each track to a property, which knows how to read and write its value and what the layout
 * had. Show computes from that stored layout, not from what is seen now, so calling it again piles
 * nothing up. Clips share properties, and Hold notes their present values for Show to mix into a
 * fade. A clip has to be bound before Restore or Show gets it; Call needs no binding.
 */
#include "engine/animation/Motions.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

// The numbers of a node by the names that clips have for them.
struct Number {
  const char* name;
  std::vector<NumberKey> NodeMotion::*keys;
  bool isFactor;  // multiplies what the layout has, else is added to it
  float (*read)(Node&);
  void (*write)(Node&, float);
};

// The member pointers are template arguments because `read` and `write` are plain function
// pointers, which only lambdas without captures turn into.
template <float Vec3::*Axis, const Vec3& (Node::*Get)() const, void (Node::*Set)(const Vec3&)>
constexpr Number Part(const char* name, std::vector<NumberKey> NodeMotion::*keys, bool isFactor) {
  return {name, keys, isFactor, [](Node& node) { return (node.*Get)().*Axis; },
          [](Node& node, float value) {
            Vec3 all = (node.*Get)();
            all.*Axis = value;
            (node.*Set)(all);
          }};
}
template <float Vec3::*Axis>
constexpr auto Angle = Part<Axis, &Node::Angles, &Node::SetAngles>;
template <float Vec3::*Axis>
constexpr auto Scale = Part<Axis, &Node::Scale, &Node::SetScale>;

// A CanvasGroup goes before a Renderer here and in WriteAlpha, so both work on the same value.
// With neither, reading gives 1 and writing does nothing.
float ReadAlpha(Node& node) {
  if (auto* group = node.Get<CanvasGroup>()) return group->Alpha();
  auto* renderer = node.Get<Renderer>();
  return renderer ? renderer->color.a : 1;
}
void WriteAlpha(Node& node, float alpha) {
  if (auto* group = node.Get<CanvasGroup>()) return group->SetAlpha(alpha);
  if (auto* renderer = node.Get<Renderer>()) renderer->color.a = alpha;
}

template <float Vec2::*BoxAxis, float Vec3::*Axis>
constexpr Number Place(const char* name, std::vector<NumberKey> NodeMotion::*keys) {
  return {
      name, keys, false,
      [](Node& node) { return node.GetBox() ? node.GetBox()->Position().*BoxAxis : node.Position().*Axis; },
      [](Node& node, float value) {
        if (Box* box = node.GetBox()) {
          Vec2 place = box->Position();
          place.*BoxAxis = value;
          return box->SetPosition(place);
        }
        Vec3 place = node.Position();
        place.*Axis = value;
        node.SetPosition(place);
      }};
}

// The rows of `scale` and of `scaleX` and `scaleY` share names, so Find gives them the same
// properties. If a clip has keys for both, the later row is written last and stands.
const Number kNumbers[] = {
    Place<&Vec2::x, &Vec3::x>("x", &NodeMotion::x),
    Place<&Vec2::y, &Vec3::y>("y", &NodeMotion::y),
    Angle<&Vec3::z>("turn", &NodeMotion::turn, false),
    Angle<&Vec3::x>("turnX", &NodeMotion::turnX, false),
    Angle<&Vec3::y>("turnY", &NodeMotion::turnY, false),
    Scale<&Vec3::x>("scaleX", &NodeMotion::scale, true),
    Scale<&Vec3::y>("scaleY", &NodeMotion::scale, true),
    Scale<&Vec3::x>("scaleX", &NodeMotion::scaleX, true),
    Scale<&Vec3::y>("scaleY", &NodeMotion::scaleY, true),
    {"alpha", &NodeMotion::alpha, true, ReadAlpha, WriteAlpha},
};

// Half of true is nothing: the last key holds until the next one.
bool IsOn(const std::vector<SwitchKey>& keys, float time) {
  // The keys must be sorted and not empty. With true at 0.5 and false at 1, time 0.7 finds the key
  // at 1 and takes the one before it: true. At 0.2 none comes before, so the first value holds
  // already.
  auto next = std::ranges::upper_bound(keys, time, {}, &SwitchKey::time);
  return next == keys.begin() ? next->value : next[-1].value;
}

using SpriteHolder = std::shared_ptr<const Sprite>;

// The field of a component, or null when that has none of this name and type.
template <class T>
T* FindField(Component* component, const std::string& name) {
  const TypeInfo* info = component ? TypeOfObject(component) : nullptr;
  void* object = component ? dynamic_cast<void*>(component) : nullptr;
  const FieldInfo* field = info ? info->FindField(name, &object) : nullptr;
  // The type must match exactly, since the address is cast without converting anything: an int
  // field is no float here.
  return field && *field->type->id == typeid(T) ? static_cast<T*>(field->In(object)) : nullptr;
}

}  // namespace

// Gives the index of the property of this object and name, adding it at first use; an index stays
// good when properties_ grows. For a known property the new functions are dropped and `layout`
// stays, so a clip bound while another plays does not take a moved value for the layout.
size_t Motions::Find(Object* object, const std::string& name, std::function<Value()> read,
                     std::function<void(const Value&)> write) {
  for (size_t i = 0; i < properties_.size(); ++i)
    if (properties_[i].object == object && properties_[i].name == name) return i;
  properties_.push_back({object, name, std::move(read), std::move(write), {}, {}});
  properties_.back().layout = properties_.back().read();
  return properties_.size() - 1;
}

Motions::Motions() = default;
// The stored functions point to the nodes of the original, so a copy takes none of them and has to
// be bound itself.
Motions::Motions(const Motions&) {}
Motions::~Motions() = default;

// Tracks refer to the keys inside the clip, and clips_ knows it by address, so it must stay in
// place while it is used here. Bind it before Restore or Show: they look it up with [], which adds
// an empty list that Bind would take for done.
void Motions::Bind(Node* root, const Clip& clip) {
  if (clips_.count(&clip)) return;
  auto& tracks = clips_[&clip];
  for (auto& [path, motion] : clip.nodes) {
    Node* node = path.empty() ? root : root->Find(path);
    if (node)
      BindNode(node, motion, tracks);
    else
      LogWarning(root->Name(), ": a clip moves ", path, ", which is not there");
  }
}

void Motions::BindNode(Node* node, const NodeMotion& motion, std::vector<Track>& tracks) {
  for (const Number& number : kNumbers) {
    auto& keys = motion.*number.keys;
    if (keys.empty()) continue;
    size_t property = Find(
        node, number.name, [node, &number]() -> Value { return number.read(*node); },
        [node, &number](const Value& v) { number.write(*node, std::get<float>(v)); });
    // For a factor, a layout of 2 and a key of 1.5 give 3; otherwise 10 and 5 give 15. The tracks
    // further down ignore the layout and replace it.
    tracks.push_back({property, [&keys, &number](float time, const Value& layout) -> Value {
                        float value = ValueAt(keys, time), own = std::get<float>(layout);
                        return number.isFactor ? own * value : own + value;
                      }});
  }
  if (auto* renderer = node->Get<Renderer>(); renderer && !motion.color.empty())
    tracks.push_back(
        {Find(
             renderer, "color", [renderer]() -> Value { return renderer->color; },
             [renderer](const Value& v) { renderer->color = std::get<Color>(v); }),
         [&keys = motion.color](float time, const Value&) -> Value { return ValueAt(keys, time); }});
  if (!motion.active.empty())
    tracks.push_back(
        {Find(
             node, "active", [node]() -> Value { return node->ActiveSelf(); },
             [node](const Value& v) { node->SetActive(std::get<bool>(v)); }),
         [&keys = motion.active](float time, const Value&) -> Value { return IsOn(keys, time); }});
  for (Component* component : node->Components()) {
    auto* sprite = FindField<SpriteHolder>(component, "sprite");
    if (!sprite || motion.sprite.empty()) continue;
    tracks.push_back(
        {Find(
             component, "sprite", [sprite]() -> Value { return *sprite; },
             [sprite](const Value& v) { *sprite = std::get<SpriteHolder>(v); }),
         [&keys = motion.sprite](float time, const Value&) -> Value { return ValueAt(keys, time); }});
  }
  for (auto& [name, keys] : motion.fields)
    if (!keys.empty()) BindField(node, name, keys, tracks);
}

void Motions::BindField(Node* node, const std::string& name, const std::vector<NumberKey>& keys,
                        std::vector<Track>& tracks) {
  // The name is split at its first dot into component and field. Without a dot the component is
  // null, FindField gives null too, and the warning follows.
  size_t dot = name.find('.');
  Component* component = dot == name.npos ? nullptr : node->Get(name.substr(0, dot));
  float* number = FindField<float>(component, name.substr(dot + 1));
  if (!number) return LogWarning(node->Name(), ": a clip changes ", name, ", which is no number here");
  tracks.push_back({Find(
                        component, name, [number]() -> Value { return *number; },
                        [number](const Value& v) { *number = std::get<float>(v); }),
                    [&keys](float time, const Value&) -> Value { return ValueAt(keys, time); }});
}

void Motions::Restore(const Clip* but) {
  auto* moved = but ? &clips_[but] : nullptr;
  for (size_t i = 0; i < properties_.size(); ++i) {
    bool isMoved = moved && std::ranges::find(*moved, i, &Track::property) != moved->end();
    // The functions hold bare pointers, so the reference to the object is tested before they are
    // called, as in Hold and Show.
    if (!isMoved && properties_[i].object) properties_[i].write(properties_[i].layout);
  }
}

void Motions::Hold() {
  for (Property& property : properties_)
    if (property.object) property.held = property.read();
}

void Motions::Show(const Clip& clip, float time, float share) {
  for (Track& track : clips_[&clip]) {
    Property& property = properties_[track.property];
    if (!property.object) continue;
    Value value = track.at(time, property.layout);
    // Both values must hold the same type, or std::get throws. So Hold has to run after a property
    // was bound and before a fade: until then `held` is a float of 0.
    if (share < 1)
      value = std::visit(
          [&](auto& held) -> Value {
            return Mixed(held, std::get<std::decay_t<decltype(held)>>(value), share);
          },
          property.held);
    property.write(value);
  }
}

void Motions::Call(Node* root, const Clip& clip, float from, float to) {
  for (const CallKey& call : clip.calls) {
    // The start is left out and the end counts, so the spans 0 to 0.5 and 0.5 to 1 call an
    // operation at 0.5 once. One at time 0 needs a `from` below 0.
    if (call.time <= from || call.time > to) continue;
    auto components = root->Components();
    // Goes through a copy of the list, as a called method may add or remove components.
    for (Component* component : std::vector<Component*>(components.begin(), components.end())) {
      void* object = dynamic_cast<void*>(component);
      const TypeInfo* info = TypeOfObject(component);
      const MethodInfo* method = info ? info->FindMethod(call.operation, &object) : nullptr;
      if (method && method->arguments.empty() && method->result->kind == Kind::kVoid)
        Guarded(root->Name(), [&] { method->call(object, nullptr, nullptr, false); });
    }
  }
}

}  // namespace engine
