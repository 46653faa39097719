#pragma once
#include "client/Client.h"
#include "engine/ui/Image.h"

namespace game {

// Gives the image on its node a picture by name. Only the latest request counts.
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
  virtual void clear();
  virtual Image* iconImage() { return GetNode()->Get<Image>(); }

 private:
  virtual void Show(const std::string& name, bool nativeSize);
};

}  // namespace game
