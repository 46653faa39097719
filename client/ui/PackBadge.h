#pragma once
#include "client/ui/GUIIcon.h"

namespace game {

// The sign of the pack that sells something, in two pictures. False, and out of sight, while scripts offer no such pack; 0 is
// none.
bool ShowPackBadge(GUIIcon* background, GUIIcon* icon, int packId);

}  // namespace game
