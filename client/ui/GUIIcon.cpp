#include "client/ui/GUIIcon.h"

#include "client/ui/GUIHelper.h"
#include "engine/assets/Sprites.h"

namespace game {

static constexpr float kOutline = 3, kBigOutline = 8;

void GUIIcon::SetSprite(const std::string& atlas, const std::string& spriteName, const std::string& outline,
                        bool big, bool nativeSize) {
  Show(atlas.empty() || spriteName.empty() ? "" : atlas + "/" + spriteName, nativeSize);
  SetOutlineColor(outline, big);
}

void GUIIcon::SetSpriteURL(const std::string& address, const std::string& outline, bool big,
                           bool nativeSize) {
  Show(address, nativeSize);
  SetOutlineColor(outline, big);
}

void GUIIcon::Show(const std::string& name, bool nativeSize) {
  Image* image = iconImage();
  if (!image) return;
  image->sprite = name.empty() ? defaultIcon : FindSprite(name);
  image->SetEnabled(image->sprite != nullptr);
  if (image->sprite && nativeSize) image->SetNativeSize();
}

void GUIIcon::SetOutlineColor(const std::string& color, bool big) {
  Image* image = iconImage();
  if (!image || color == NOTNEEDCLEARMAT) return;
  image->outlineWidth = color.empty() ? 0 : big ? kBigOutline : kOutline;
  image->outlineColor = GUIHelper::GetColorByColorHex(color);
}

void GUIIcon::clear() {
  if (Image* image = iconImage()) {
    image->sprite = nullptr;
    image->SetEnabled(false);
  }
}

}  // namespace game
