#pragma once
#include "client/core/Singleton.h"
#include "engine/assets/Assets.h"

namespace game {

// An atlas that scripts keep loaded, and how much they use it.
struct AtlasStack {
  AtlasStack(const std::string& name, bool release) : aoutRelease(release), name_(name) { Load(); }

  void Load() { referenceAtlas = Assets::Load<SpriteAtlas>(name_); }
  void Release() { referenceAtlas.Release(); }
  bool IsValid() const { return referenceAtlas.IsValid(); }
  // Null also until the atlas has come.
  std::shared_ptr<const Sprite> GetSprite(const std::string& sprite) const;

  bool aoutRelease;  // goes with the next Clear
  AssetHandle referenceAtlas;
  int hit = 1;

 private:
  std::string name_;
};

// Atlases for scripts, by name.
class GameAtlasSpriteManager : public TSingletonHotfix<GameAtlasSpriteManager> {
  SCRIPTED
 public:
  virtual void loadAtlas(const std::string& name, bool aoutrelease);
  // Counts one use less; the atlas stays.
  virtual void removeAtlas(const std::string& name);
  virtual bool ValidateAtlas(const std::string& name);
  // Null, and a line in the log when the atlas has not come yet.
  virtual std::shared_ptr<const Sprite> GetSprite(const std::string& atlasname,
                                                  const std::string& spritename);
  virtual void ReleaseSprite(const std::string& atlasname);
  // Lets go of the atlases marked so, whatever their uses.
  virtual void Clear(bool force);

 private:
  std::map<std::string, AtlasStack> atlasList;
};

}  // namespace game
