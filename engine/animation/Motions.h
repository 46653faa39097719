#pragma once
#include <variant>

#include "engine/animation/Clip.h"
#include "engine/reflect/Type.h"
#include "engine/scene/Node.h"

namespace engine {

// Ties clips to the nodes that they move and remembers how the layout has those. A copy starts anew.
class NOT_REFLECTED Motions {
 public:
  Motions();
  Motions(const Motions&);
  Motions& operator=(const Motions&) { return *this; }
  ~Motions();

  // Looks up what the clip moves below a node; once for each clip.
  void Bind(Node* root, const Clip& clip);
  // Everything as it was when it was bound, but for what this clip moves.
  void Restore(const Clip* but = nullptr);
  // Takes what is seen now as the start of a fade.
  void Hold();
  // `share` 1 shows the clip alone, less than that the rest of what was held.
  void Show(const Clip& clip, float time, float share = 1);
  // Calls the operations of the clip after `from` and up to `to`.
  static void Call(Node* root, const Clip& clip, float from, float to);

 private:
  using Value = std::variant<float, bool, Color, std::shared_ptr<const Sprite>>;
  struct Property {
    Ref<Object> object;
    std::string name;
    std::function<Value()> read;
    std::function<void(const Value&)> write;
    Value layout, held;
  };
  struct Track {
    size_t property;
    std::function<Value(float time, const Value& layout)> at;
  };

  void BindNode(Node* node, const NodeMotion& motion, std::vector<Track>& tracks);
  void BindField(Node* node, const std::string& name, const std::vector<NumberKey>& keys,
                 std::vector<Track>& tracks);
  size_t Find(Object* object, const std::string& name, std::function<Value()> read,
              std::function<void(const Value&)> write);

  std::vector<Property> properties_;
  std::map<const Clip*, std::vector<Track>> clips_;
};

}  // namespace engine
