#pragma once
#include "client/Client.h"
#include "engine/assets/Assets.h"

namespace game {

// A picture that was loaded for somebody, out of an atlas or by itself. An atlas stays as long as any of its
// pictures is held: release one that is not needed any more, or let go of it.
class GSprite {
 public:
  // An empty atlas name: `handle` is that of the single sprite.
  GSprite(const std::string& atlas, const std::string& sprite, AssetHandle handle);
  ~GSprite() { release(); }
  GSprite(const GSprite&) = delete;

  // Null when it could not be loaded.
  std::shared_ptr<const Sprite> sprite() const;
  void release();
  std::string HandleKey() const { return isAtlasSprite ? handlename : spritename; }

  // ---- How many hold pictures of an atlas
  static void addReference(const std::string& atlas);
  static void subReference(const std::string& atlas);
  static int SpriteReferenceCount(const std::string& atlas);

  AssetHandle atlasOperationHandle;
  std::string handlename, spritename;
  bool isAtlasSprite;

 private:
  bool isHeld_ = true;
};

}  // namespace game
