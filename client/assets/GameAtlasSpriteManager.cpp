/*
 * Keeps atlases by name with a count of their uses. loadAtlas starts the load, GetSprite gives
 * pictures once it has succeeded, and Clear drops entries by their mark, whatever the count.
 */
#include "client/assets/GameAtlasSpriteManager.h"

#include "engine/base/Log.h"

namespace game {

std::shared_ptr<const Sprite> AtlasStack::GetSprite(const std::string& sprite) const {
  auto atlas = referenceAtlas.Get<SpriteAtlas>();
  return atlas ? atlas->Find(sprite) : nullptr;
}

void GameAtlasSpriteManager::loadAtlas(const std::string& name, bool aoutrelease) {
  // A new entry begins loading in its constructor with hit at 1. A second call for the name makes
  // it 2 and leaves the first call's aoutrelease in force.
  auto [atlas, isNew] = atlasList.try_emplace(name, name, aoutrelease);
  if (!isNew) ++atlas->second.hit;
}

void GameAtlasSpriteManager::removeAtlas(const std::string& name) {
  if (auto atlas = atlasList.find(name); atlas != atlasList.end()) --atlas->second.hit;
}

bool GameAtlasSpriteManager::ValidateAtlas(const std::string& name) {
  auto atlas = atlasList.find(name);
  return atlas != atlasList.end() && atlas->second.referenceAtlas.Succeeded();
}

std::shared_ptr<const Sprite> GameAtlasSpriteManager::GetSprite(const std::string& atlasname,
                                                                const std::string& spritename) {
  if (!ValidateAtlas(atlasname)) {
    LogError(atlasname, "图集未被加载");
    return nullptr;
  }
  AtlasStack& atlas = atlasList.at(atlasname);
  // Counted before the lookup, so asking for a picture that the atlas lacks is a use too.
  ++atlas.hit;
  return atlas.GetSprite(spritename);
}

void GameAtlasSpriteManager::ReleaseSprite(const std::string& atlasname) {
  if (ValidateAtlas(atlasname)) --atlasList.at(atlasname).hit;
}

void GameAtlasSpriteManager::Clear(bool) {
  for (auto& [name, atlas] : atlasList)
    if (atlas.aoutRelease) atlas.Release();
  std::erase_if(atlasList, [](auto& entry) { return entry.second.aoutRelease; });
}

}  // namespace game
