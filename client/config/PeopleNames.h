#pragma once
#include "client/config/GameFacts.h"

namespace game {

// Residents of the town are numbered below all players.
constexpr int kFirstPlayerId = 100001;

// What somebody is called. Residents have names of the game's own; a player's stands as he wrote it.
inline std::string NameOf(const std::string& userId, const std::string& name) {
  return ToNumber<int>(userId).value_or(kFirstPlayerId) < kFirstPlayerId ? LocalText(name) : name;
}

}  // namespace game
