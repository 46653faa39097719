/*
 * Holds a picture with its asset handle and counts, per atlas name, how many pictures are held.
 * The constructor adds one to a table shared by all instances, and release takes it off again.
 * sprite looks the picture up in its atlas on each call.
 */
#include "client/assets/GSprite.h"

namespace game {

static std::map<std::string, int> referenceCounts;

GSprite::GSprite(const std::string& atlas, const std::string& sprite, AssetHandle handle)
    : atlasOperationHandle(std::move(handle)),
      handlename(atlas),
      spritename(sprite),
      isAtlasSprite(!atlas.empty()) {
  if (isAtlasSprite) addReference(atlas);
}

std::shared_ptr<const Sprite> GSprite::sprite() const {
  if (!isAtlasSprite) return atlasOperationHandle.Get<Sprite>();
  auto atlas = atlasOperationHandle.Get<SpriteAtlas>();
  return atlas ? atlas->Find(spritename) : nullptr;
}

void GSprite::release() {
  // The flag falls first, so a release by hand and the destructor after it count down only once.
  if (!std::exchange(isHeld_, false)) return;
  if (isAtlasSprite) subReference(handlename);
  if (!isAtlasSprite || SpriteReferenceCount(handlename) <= 0) atlasOperationHandle.Release();
}

void GSprite::addReference(const std::string& atlas) { ++referenceCounts[atlas]; }

void GSprite::subReference(const std::string& atlas) {
  if (auto count = referenceCounts.find(atlas); count != referenceCounts.end()) --count->second;
}

int GSprite::SpriteReferenceCount(const std::string& atlas) {
  auto count = referenceCounts.find(atlas);
  return count == referenceCounts.end() ? 0 : count->second;
}

}  // namespace game
