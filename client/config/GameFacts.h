#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/Client.h"
#include "client/core/GameState.h"
#include "engine/base/Text.h"

namespace game {

// What some lookups need to know of the running game. The stores that own a fact set it here; without them
// (in tools, tests and the server) the answers below hold.
struct GameFacts {
  std::function<kGameState()> state = [] { return kGameState::Update; };
  // On the way to another state all windows close.
  std::function<bool()> isChangingState = [] { return false; };
  // The player looks at the game.
  std::function<bool()> hasFocus = [] { return true; };
  std::function<bool()> isLoggedIn = [] { return false; };
  // Both empty while nobody is logged in.
  std::function<std::string()> userId = [] { return ""; };
  std::function<std::string()> account = [] { return ""; };
  // A new player makes his character first.
  std::function<bool()> isCreatingRole = [] { return false; };
  std::function<std::string()> unionId = [] { return ""; };
  std::function<int()> playerLevel = [] { return 1; };
  // How far the shop has been extended; 0 before it is known.
  std::function<int()> shopLevel = [] { return 0; };
  // How much the player has of a material, and how much he can keep; none before that is known.
  std::function<std::optional<std::pair<int64_t, int64_t>>(int itemId)> stock = [](int) {
    return std::nullopt;
  };
  // None for a worker that the player does not have.
  std::function<std::optional<int>(int workerId)> workerLevel = [](int) { return std::nullopt; };
  std::function<bool(int drawingId)> isDrawingActive = [](int) { return false; };
  // How far the player is with a drawing: milestones reached, and stars.
  std::function<std::pair<int, int>(int drawingId)> drawingSteps = [](int) { return std::pair(0, 0); };
  // The group of main-line tasks that the player works on.
  std::function<int()> mainTaskGroup = [] { return 0; };
  std::function<bool(int stepId)> isGuideStepDone = [](int) { return false; };
  std::function<bool()> isGuideOver = [] { return false; };
  // What waits to be read or taken.
  std::function<bool()> hasNewMail = [] { return false; };
  std::function<bool()> hasNewAchievement = [] { return false; };
  std::function<bool()> isLandscape = [] { return false; };
  // The text of a Simplified Chinese source text in the player's language, with "{0}" ... filled in.
  std::function<std::string(const std::string& key, const std::vector<std::string>& values)> text =
      [](const std::string& key, const std::vector<std::string>& values) { return FillIn(key, values); };
};
inline GameFacts gameFacts;

inline bool IsInShop() { return gameFacts.state() == kGameState::Shop; }

inline std::string LocalText(const std::string& key, const std::vector<std::string>& values = {}) {
  return gameFacts.text(key, values);
}

}  // namespace game
