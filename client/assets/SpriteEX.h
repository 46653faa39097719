#pragma once
#include "client/assets/GSprite.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// Shows a loaded picture in the world and holds it meanwhile.
class SpriteEX : public Component {
  SCRIPTED
 public:
  virtual const std::shared_ptr<GSprite>& mGSprite() const { return _gsprite; }
  // The one before goes back. Null, or one that could not be loaded, shows nothing.
  virtual void SetmGSprite(const std::shared_ptr<GSprite>& value);
  virtual void showSprite(const std::shared_ptr<const Sprite>& sprite);

  void OnDestroy() override { _gsprite = nullptr; }

 private:
  std::shared_ptr<GSprite> _gsprite;
  Ref<SpriteRenderer> rander;
};

}  // namespace game
