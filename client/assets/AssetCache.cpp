/*
 * Starts loads by address and turns the finished handle into what the caller asked for: a node
 * marked with its address, a picture or a list of sprites. The lambdas given to WhenDone run
 * later, so they copy the address and the callback. Atlases asked for by name are kept apart in a
 * static map, which LoadAtlas fills and getSprite only reads.
 */
#include "client/assets/AssetCache.h"

#include "client/assets/AtlasAssetHandler.h"
#include "client/core/Logger.h"
#include "engine/reflect/Json.h"

namespace game {

static Node* NodeOf(const std::string& assetKey, const AssetHandle& handle) {
  // The handle may give no value, or a Ref that holds no node; both end as null.
  auto made = handle.Get<Ref<Node>>();
  Node* node = made ? made->Get() : nullptr;
  if (node) node->GetOrAdd<AssetInstanceAttacher>()->mAssetKey = assetKey;
  return node;
}

void AssetCache::InstantiateUIAsync(const std::string& assetKey, const NodeCallback& callback) {
  if (!assetKey.empty()) return InstantiatePrefabAsync(assetKey, callback);
  LogError("InstantiateUIAsync failed assetKey is null");
  if (callback) callback(nullptr);
}

void AssetCache::InstantiatePrefabAsync(const std::string& assetKey, const NodeCallback& callback) {
  Logger::Debug("AsyncInstantiate key:", assetKey);
  Assets::Instantiate(assetKey).WhenDone([assetKey, callback](const AssetHandle& handle) {
    if (!handle.Succeeded()) Failed("asyncInstantiate", assetKey, handle);
    Node* node = NodeOf(assetKey, handle);
    if (callback) callback(node);
  });
}

void AssetCache::loadPrefabAsync(const std::string& assetKey, Node* parent, const NodeCallback& callback) {
  Assets::Instantiate(assetKey, parent).WhenDone([assetKey, callback](const AssetHandle& handle) {
    Node* node = NodeOf(assetKey, handle);
    // Unlike InstantiatePrefabAsync, a failure is neither logged here nor answered, so a caller
    // must not wait for this callback to go on.
    if (node && callback) callback(node);
  });
}

void AssetCache::getSpriteAsync(const std::string& spriteName,
                                const std::function<void(const std::shared_ptr<GSprite>&)>& callback) {
  Assets::Load<Sprite>(spriteName).WhenDone([spriteName, callback](const AssetHandle& handle) {
    if (callback) callback(std::make_shared<GSprite>("", spriteName, handle));
  });
}

// Reaches only the atlases of AtlasAssetHandler; those in atlasedList stay.
void AssetCache::clear() { AtlasAssetHandler::inst()->ReleaseAtlasList(); }

void AssetCache::Failed(const char* what, const std::string& assetKey, const AssetHandle& handle) {
  LogError("[AssetCache] ", what, " failed : ", assetKey, " (", handle.Error(), ")");
}

AssetHandle AssetCache::LoadAtlas(const std::string& key) {
  auto [atlas, isNew] = atlasedList.try_emplace(key);
  // Only the first request for a key starts a load; later ones get the same stored handle,
  // finished or not.
  if (isNew) atlas->second = Assets::Load<SpriteAtlas>(key);
  return atlas->second;
}

std::shared_ptr<const Sprite> AssetCache::getSprite(const std::string& atlasName,
                                                    const std::string& spriteName) {
  auto atlas = atlasedList.find(atlasName);
  bool isHere = atlas != atlasedList.end() && atlas->second.Succeeded();
  return isHere ? atlas->second.Get<SpriteAtlas>()->Find(spriteName) : nullptr;
}

void AssetCache::AsyncLoadMulti(const std::vector<std::string>& keys, const SpritesCallback& callback) {
  Logger::Debug("AsyncLoadMulti key:", ToJsonText(keys));
  LoadMiscAssetsAsync(keys).WhenDone(this, [keys, callback](const AssetHandle& all) {
    std::vector<std::shared_ptr<const Sprite>> sprites;
    for (const AssetHandle& one : *all.Get<std::vector<AssetHandle>>()) {
      // One sprite is pushed for each key passed, so the size is the index of the one at hand: if
      // the third fails, two are stored and keys[2] is named. The first failure ends the loop
      // without an answer.
      if (!one.Succeeded()) return Failed("asyncLoadMulti", keys[sprites.size()], one);
      sprites.push_back(one.Get<Sprite>());
    }
    if (callback) callback(sprites);
  });
}

}  // namespace game
