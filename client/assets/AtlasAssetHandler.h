#pragma once
#include "client/assets/GSprite.h"
#include "client/core/Singleton.h"

namespace game {

// One atlas on its way, and who waits for it.
class AssetLoader : public std::enable_shared_from_this<AssetLoader> {
 public:
  using Callback = std::function<void(const std::string& atlas, const AssetHandle& handle)>;

  // Calls everybody in the order in which they came.
  AssetHandle LoadAtlas(const std::string& address, Callback call);
  void AddListenerCallBack(Callback call);
  // Nobody waits any more.
  void Release();

  std::string assetName;
  bool loading = false;

 private:
  void loadAtlasEnd(const AssetHandle& handle);

  Signal<std::string, AssetHandle> callback;
};

// The atlases that are loaded, each once however many ask for it.
class AtlasAssetHandler : public TSingletonHotfix<AtlasAssetHandler> {
  SCRIPTED
 public:
  // At once when the atlas is there, else when it has come. A picture that does not exist arrives without a
  // sprite.
  virtual void GetAtlasSprite(const std::string& atlasName, const std::string& spriteName,
                              const std::function<void(const std::shared_ptr<GSprite>&)>& callback);
  // The same for the whole atlas.
  virtual void LoadAtlasAsync(const std::string& atlasName, const AssetLoader::Callback& callback);
  virtual bool CheckSpriteAtlas(const std::string& atlasName);
  // Whoever still waits for it hears nothing more.
  virtual void ReleaseAtlas(const std::string& atlasName);
  virtual void ReleaseAtlasList();
  // For scripts to fill.
  virtual void LoadAtlasMultiAnync(const std::vector<std::string>&, const std::function<void()>&) {}

 private:
  virtual void AtlasLoad(const std::string& atlasName, const AssetHandle& handle);

  std::map<std::string, AssetHandle> spriteaAtlasList;
  NOT_REFLECTED std::map<std::string, std::shared_ptr<AssetLoader>> atlasLoaderList;
};

}  // namespace game
