/*
 * Fills two icons from the script table of a pack, or disables both pictures when that table is
 * nil.
 */
#include "client/ui/PackBadge.h"

#include "client/core/HotfixBridge.h"

namespace game {

bool ShowPackBadge(GUIIcon* background, GUIIcon* icon, int packId) {
  // Id 0 gives nil without asking the scripts.
  ScriptValue pack = packId ? HotfixBridge::inst()->GetDirectPurchaseDataById(packId) : ScriptValue();
  auto show = [&](GUIIcon* part, const char* atlas, const char* name) {
    part->iconImage()->SetEnabled(!pack.IsNil());
    if (pack.IsNil()) return;
    // An entry that is not text becomes an empty string.
    part->SetSprite(pack.Get(atlas).As<std::string>().value_or(""),
                    pack.Get(name).As<std::string>().value_or(""));
  };
  show(background, "bgIconAtlas", "bgIcon");
  show(icon, "iconAtlas", "icon");
  return !pack.IsNil();
}

}  // namespace game
