#pragma once
#include "client/Client.h"
#include "client/core/TimeUtils.h"
#include "engine/base/Text.h"

namespace game {

// How much faster somebody makes things work, in per cent.
inline std::string SpeedText(float percent) { return "+" + Percent(percent); }

}  // namespace game
