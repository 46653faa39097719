#pragma once
#include "client/Client.h"
#include "engine/base/Text.h"

namespace game {

// How much faster somebody makes things work, in per cent.
inline std::string SpeedText(float percent) { return Concat("+", percent, "%"); }

}  // namespace game
