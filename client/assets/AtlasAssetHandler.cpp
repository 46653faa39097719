/*
 * Hands out sprite atlases, or single sprites from them, with one load per name however many ask
 * meanwhile. LoadAtlasAsync answers from spriteaAtlasList if it can; otherwise it joins or creates
 * an AssetLoader in atlasLoaderList. When the load ends, the loader calls its listeners, the first
 * of which stores the atlas and drops the loader from its map.
 */
#include "client/assets/AtlasAssetHandler.h"

#include "client/core/Logger.h"

namespace game {

AssetHandle AssetLoader::LoadAtlas(const std::string& address, Callback call) {
  AddListenerCallBack(std::move(call));
  assetName = address;
  loading = true;
  AssetHandle handle = Assets::Load<SpriteAtlas>(address);
  // Holds the loader by shared_ptr, since AtlasLoad and ReleaseAtlas erase the map's reference
  // while it is still needed here.
  handle.WhenDone([self = shared_from_this()](const AssetHandle& ended) { self->loadAtlasEnd(ended); });
  return handle;
}

void AssetLoader::loadAtlasEnd(const AssetHandle& handle) {
  // Whoever drops his picture at once does not take the atlas from those after him.
  GSprite::addReference(assetName);
  callback.Fire(assetName, handle);
  GSprite::subReference(assetName);
  Release();
}

void AssetLoader::AddListenerCallBack(Callback call) {
  if (call) callback.Add(std::move(call));
}

void AssetLoader::Release() {
  callback.Clear();
  loading = false;
}

void AtlasAssetHandler::GetAtlasSprite(const std::string& atlasName, const std::string& spriteName,
                                       const std::function<void(const std::shared_ptr<GSprite>&)>& callback) {
  if (!CheckSpriteAtlas(atlasName)) Logger::Debug("需要加载图集：", atlasName);
  LoadAtlasAsync(atlasName, [=](const std::string& atlas, const AssetHandle& handle) {
    if (callback) callback(std::make_shared<GSprite>(atlas, spriteName, handle));
  });
}

void AtlasAssetHandler::LoadAtlasAsync(const std::string& atlasName, const AssetLoader::Callback& callback) {
  if (CheckSpriteAtlas(atlasName)) {
    if (callback) callback(atlasName, spriteaAtlasList[atlasName]);
    return;
  }
  auto& loader = atlasLoaderList[atlasName];
  if (loader) return loader->AddListenerCallBack(callback);
  loader = std::make_shared<AssetLoader>();
  // Has to be the first listener: the atlas is then stored before a caller's callback runs and
  // perhaps asks for it again.
  loader->LoadAtlas(atlasName, Bind(this, [this](const std::string& atlas, const AssetHandle& handle) {
                      AtlasLoad(atlas, handle);
                    }));
  loader->AddListenerCallBack(callback);
}

void AtlasAssetHandler::AtlasLoad(const std::string& atlasName, const AssetHandle& handle) {
  spriteaAtlasList[atlasName] = handle;
  atlasLoaderList.erase(atlasName);
}

// A failed load is stored too but does not count here, so the next request loads again and
// overwrites it.
bool AtlasAssetHandler::CheckSpriteAtlas(const std::string& atlasName) {
  auto found = spriteaAtlasList.find(atlasName);
  return found != spriteaAtlasList.end() && found->second.Succeeded();
}

void AtlasAssetHandler::ReleaseAtlas(const std::string& atlasName) {
  if (auto loaded = spriteaAtlasList.find(atlasName); loaded != spriteaAtlasList.end())
    loaded->second.Release();
  if (auto loader = atlasLoaderList.find(atlasName); loader != atlasLoaderList.end()) {
    // This takes out AtlasLoad as well, so the load under way ends without storing its atlas.
    loader->second->Release();
    atlasLoaderList.erase(loader);
  }
}

// Loads under way are left alone: they still enter the emptied map and answer their callers.
void AtlasAssetHandler::ReleaseAtlasList() {
  for (auto& [name, handle] : spriteaAtlasList) handle.Release();
  spriteaAtlasList.clear();
}

}  // namespace game
