#pragma once
#include <map>
#include <optional>
#include <utility>

namespace game {

// Where the player has used something that the server has not heard of yet, its counts wait here until it has.
template <class Key, class Count>
class HeldBack {
 public:
  void Use(const Key& key) { waiting_.try_emplace(key); }
  // False for a count that holds at once.
  bool Hold(const Key& key, const Count& count) {
    auto used = waiting_.find(key);
    if (used == waiting_.end()) return false;
    used->second = count;
    return true;
  }
  // The server knows of all: hands over what has waited.
  template <class Take>
  void Release(Take take) {
    for (auto& [key, count] : std::exchange(waiting_, {}))
      if (count) take(key, *count);
  }
  void Clear() { waiting_.clear(); }

 private:
  std::map<Key, std::optional<Count>> waiting_;  // the last one that the server has told
};

}  // namespace game
