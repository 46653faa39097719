#pragma once
#include "client/config/GameFacts.h"

namespace game {

// The number that an id is; none for whatever else reads like one.
inline std::optional<int> NumberOfId(const std::string& id) {
  auto number = ToNumber<int>(id);
  return number && ToText(*number) == id ? number : std::nullopt;
}

// Residents of the town are numbered below all players.
constexpr int kFirstPlayerId = 100001;

inline bool IsResident(const std::string& userId) {
  return ToNumber<int>(userId).value_or(kFirstPlayerId) < kFirstPlayerId;
}

// Who has not chosen a name yet.
constexpr const char* kUnnamed = "店主";

// What somebody is called. Residents have names of the game's own; a player's stands as he wrote it.
inline std::string NameOf(const std::string& userId, const std::string& name) {
  return IsResident(userId) || name == kUnnamed ? LocalText(name) : name;
}

// The same for unions.
constexpr int kFirstPlayersUnion = 1001;
inline bool IsResidentsUnion(const std::string& unionId) {
  return ToNumber<int>(unionId).value_or(kFirstPlayersUnion) < kFirstPlayersUnion;
}
inline std::string UnionNameOf(const std::string& unionId, const std::string& name) {
  return IsResidentsUnion(unionId) ? LocalText(name) : name;
}

}  // namespace game
