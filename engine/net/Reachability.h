#pragma once

namespace engine {

enum class Reachability { kNone, kCarrier, kLocalNetwork };

// How this device is connected to others right now.
Reachability NetworkReachability();

}  // namespace engine
