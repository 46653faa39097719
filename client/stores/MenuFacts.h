#pragma once
#include <functional>
#include <vector>

namespace game {

// What the main screen shows of features that it does not know. Their stores set it here; until then nothing waits.
struct MenuFacts {
  std::function<bool()> hasNewChat = [] { return false; };
  std::function<bool()> hasTaskReward = [] { return false; };
  std::function<bool()> hasNewPeople = [] { return false; };
  std::function<bool()> hasFinishedExpedition = [] { return false; };
  std::function<bool()> hasMarketNews = [] { return false; };
  std::function<bool()> hasNewBoxes = [] { return false; };
  std::function<int()> idleHeroes = [] { return 0; };
  // The buffs for the whole shop that run: uid and GlobalBuffType of each.
  std::function<std::vector<std::pair<int, int>>()> globalBuffs = [] {
    return std::vector<std::pair<int, int>>();
  };
  // Whether the refuge is to be shown; true once each time.
  std::function<bool()> takeRefugeWish = [] { return false; };
  // Shows what the player has reached of the first seven days while he was elsewhere.
  std::function<void()> showSevenDayNews = [] {};
};
inline MenuFacts menuFacts;

}  // namespace game
