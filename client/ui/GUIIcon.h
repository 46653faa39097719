#pragma once
#include "client/assets/GSprite.h"
#include "engine/ui/Image.h"

namespace game {

// Gives the image on its node a picture by name, as soon as that is loaded, and holds it. Only the latest request
// counts.
class GUIIcon : public Component {
  SCRIPTED
 public:
  // In place of an outline colour: leaves outline and grey as they are.
  static constexpr const char* NOTNEEDCLEARMAT = "alreadyGrayMat";

  std::shared_ptr<const Sprite> defaultIcon;  // where no picture is asked for

  // Both take an outline in a colour such as "#5eff44"; large pictures get a wider one. An empty name shows the
  // default icon, an unknown one nothing.
  virtual void SetSprite(const std::string& atlas, const std::string& spriteName,
                         const std::string& outline = "", bool big = false, bool nativeSize = false);
  virtual void SetSpriteURL(const std::string& address, const std::string& outline = "", bool big = false,
                            bool nativeSize = false);
  virtual void SetOutlineColor(const std::string& color, bool big);
  virtual void clear() { Await(nullptr); }
  virtual Image* iconImage() { return GetNode()->Get<Image>(); }

  virtual const std::shared_ptr<GSprite>& mGSprite() const { return _gsprite; }
  // Null, or one that could not be loaded, shows nothing.
  virtual void SetmGSprite(const std::shared_ptr<GSprite>& value);

 private:
  using Arrival = std::function<void(const std::shared_ptr<GSprite>&)>;
  // Shows this picture until the next one comes; what is still on its way does not count any more.
  NOT_REFLECTED void Await(const std::shared_ptr<const Sprite>& meanwhile);
  NOT_REFLECTED Arrival Arrives(bool nativeSize);

  std::shared_ptr<GSprite> _gsprite;
  int request_ = 0;
};

}  // namespace game
