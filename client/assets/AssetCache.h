#pragma once
#include "client/assets/GSprite.h"
#include "client/core/Logger.h"
#include "client/core/Singleton.h"

namespace game {

// Says which asset a node was made from.
class AssetInstanceAttacher : public Component {
 public:
  std::string mAssetKey;
};

// How features get what is loaded by address: layouts as nodes, single sprites, figures, clips. Answers come
// in a later frame; atlases have their own class, AtlasAssetHandler.
class AssetCache : public TSingleton<AssetCache> {
 public:
  using NodeCallback = std::function<void(Node*)>;

  // Null when there is none.
  void InstantiateUIAsync(const std::string& assetKey, const NodeCallback& callback);
  void InstantiatePrefabAsync(const std::string& assetKey, const NodeCallback& callback);
  // Answers only when it has been made. Ends when the parent goes.
  void loadPrefabAsync(const std::string& assetKey, Node* parent, const NodeCallback& callback);

  // The picture has no sprite when there is none.
  void getSpriteAsync(const std::string& spriteName,
                      const std::function<void(const std::shared_ptr<GSprite>&)>& callback);
  // Done when all of these sprites can be shown.
  AssetHandle LoadMiscAssetsAsync(const std::vector<std::string>& urls) {
    return Assets::LoadAll<Sprite>(urls);
  }

  // Any type that Assets knows. Answers only when there is one.
  template <class T>
  void loadMiscAsset(const std::string& assetKey,
                     const std::function<void(const std::shared_ptr<const T>&)>& callback) {
    Assets::Load<T>(assetKey).WhenDone([assetKey, callback](const AssetHandle& handle) {
      handle.Succeeded() ? callback(handle.Get<T>()) : Failed("asyncLoad", assetKey, handle);
    });
  }
  template <class T>
  void unloadMiscAsset(const std::string& assetKey, std::shared_ptr<const T>& asset) {
    Logger::Debug("[AssetCache] asyncUnload assetKey:", assetKey);
    asset.reset();
  }

  // Frees what nobody shows.
  void clear();

  // ---- For scripts: atlases that stay, by name
  static AssetHandle LoadAtlas(const std::string& key);
  // Null until the atlas has come.
  std::shared_ptr<const Sprite> getSprite(const std::string& atlasName, const std::string& spriteName);
  // A sprite, and several of them.
  void AsyncLoad(const std::string& key,
                 const std::function<void(const std::shared_ptr<const Sprite>&)>& callback) {
    loadMiscAsset<Sprite>(key, callback);
  }
  using SpritesCallback = std::function<void(const std::vector<std::shared_ptr<const Sprite>>&)>;
  // Answers only when there are all of them.
  void AsyncLoadMulti(const std::vector<std::string>& keys, const SpritesCallback& callback);

 private:
  static inline std::map<std::string, AssetHandle> atlasedList;
  static void Failed(const char* what, const std::string& assetKey, const AssetHandle& handle);
};

}  // namespace game
