#pragma once

namespace engine {}

// The game client stands on the engine and writes its names without a prefix.
namespace game {
using namespace engine;
}
