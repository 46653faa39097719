#pragma once
#include "engine/assets/AssetHandle.h"
#include "engine/assets/Sprites.h"
#include "engine/scene/Node.h"

namespace engine {

// The sprites of one atlas.
class SpriteAtlas {
 public:
  explicit SpriteAtlas(std::string name) : name_(std::move(name)) {}
  const std::string& Name() const { return name_; }
  // Null when it has none of this name.
  std::shared_ptr<const Sprite> Find(const std::string& sprite) const {
    return FindSprite(name_ + "/" + sprite);
  }

 private:
  std::string name_;
};

// Loads by address. The kind of a result says where its file lies:
//   std::string    any file of the content, by its full address
//   AudioClip      sounds/ADDRESS.ogg
//   AnimatorData   animators/ADDRESS.json
//   FigureData     figures/ADDRESS.json
//   Sprite, SpriteAtlas by name
//   Node           a new instance of layouts/ADDRESS.json, see Instantiate
// What is not on the device yet is fetched first. Answers come in a later frame, failures too.
class Assets {
 public:
  template <class T>
  static AssetHandle Load(const std::string& address) {
    return Load(typeid(T), address);
  }
  // All of them as one handle, done with the last one; it gives a std::vector<AssetHandle> in the order
  // asked. `each` hears of every one that was found.
  template <class T>
  static AssetHandle LoadAll(
      const std::vector<std::string>& addresses,
      const std::function<void(const std::string& address, const std::shared_ptr<const T>&)>& each = {}) {
    return LoadAll(typeid(T), addresses, [each](const std::string& address, const AssetHandle& one) {
      if (each) each(address, one.Get<T>());
    });
  }
  // Gives a Ref<Node>. Without a parent it stands at the top of the scene; when the parent goes first, it
  // fails.
  static AssetHandle Instantiate(const std::string& address, Node* parent = nullptr);

 private:
  static AssetHandle Load(const std::type_info& type, const std::string& address);
  static AssetHandle LoadAll(const std::type_info& type, const std::vector<std::string>& addresses,
                             std::function<void(const std::string&, const AssetHandle&)> each);
};

}  // namespace engine
