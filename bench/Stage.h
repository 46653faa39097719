#pragma once
#include <initializer_list>

#include "client/core/GameState.h"

namespace bench {

// The game with its tables, in that state, where nothing stands but these scenes.
void EnterScene(game::kGameState state, std::initializer_list<const char*> scenes);

}  // namespace bench
