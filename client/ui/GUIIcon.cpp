/*
 * Shows a loaded picture on the image and holds it. A request by name first sets the outline, then
 * lets Await show an interim picture and raise the request number, and only then builds the
 * callback, which remembers that number. When the picture arrives, the callback hands it to
 * SetmGSprite, which raises the number again.
 */
#include "client/ui/GUIIcon.h"

#include "client/assets/AssetCache.h"
#include "client/assets/AtlasAssetHandler.h"
#include "client/ui/GUIHelper.h"

namespace game {

static constexpr float kOutline = 3, kBigOutline = 8;

void GUIIcon::Await(const std::shared_ptr<const Sprite>& meanwhile) {
  ++request_;
  _gsprite = nullptr;
  Image* image = iconImage();
  if (!image) return;
  image->sprite = meanwhile;
  image->SetEnabled(meanwhile != nullptr);
}

void GUIIcon::SetmGSprite(const std::shared_ptr<GSprite>& value) {
  Await(value ? value->sprite() : nullptr);
  // Await empties the field, so it can be filled only afterwards.
  _gsprite = value;
}

GUIIcon::Arrival GUIIcon::Arrives(bool nativeSize) {
  return engine::Bind(this, [this, nativeSize, mine = request_](const std::shared_ptr<GSprite>& sprite) {
    // Of two requests numbered 1 and 2, the late answer to 1 finds 2 here and is dropped.
    if (mine != request_) return;
    SetmGSprite(sprite);
    if (Image* image = iconImage(); nativeSize && image && image->sprite) image->SetNativeSize();
  });
}

void GUIIcon::SetSprite(const std::string& atlas, const std::string& spriteName, const std::string& outline,
                        bool big, bool nativeSize) {
  SetOutlineColor(outline, big);
  std::shared_ptr<GSprite> before = _gsprite;  // keeps the atlas, which may be the same
  bool isNone = atlas.empty() || spriteName.empty();
  Await(isNone ? defaultIcon : nullptr);
  if (!isNone) AtlasAssetHandler::inst()->GetAtlasSprite(atlas, spriteName, Arrives(nativeSize));
}

void GUIIcon::SetSpriteURL(const std::string& address, const std::string& outline, bool big,
                           bool nativeSize) {
  SetOutlineColor(outline, big);
  Await(address.empty() ? defaultIcon : nullptr);
  if (!address.empty()) AssetCache::inst()->getSpriteAsync(address, Arrives(nativeSize));
}

void GUIIcon::SetOutlineColor(const std::string& color, bool big) {
  Image* image = iconImage();
  if (!image || color == NOTNEEDCLEARMAT) return;
  image->look.grey = 0;
  // Grey may sit on the image or in the node's own tint, so both are cleared, whatever the colour.
  if (auto* tint = GetNode()->Get<Tint>(); tint && tint->Grey()) tint->SetGrey(false);
  image->outlineWidth = color.empty() ? 0 : big ? kBigOutline : kOutline;
  image->outlineColor = GUIHelper::GetColorByColorHex(color);
}

}  // namespace game
