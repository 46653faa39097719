#pragma once
#include <unordered_map>

#include "client/Client.h"

namespace game {

// Values by key, in the order in which they came.
template <class Key, class Value>
class Dictionary {
 public:
  using key_type = Key;
  using mapped_type = Value;

  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  size_t size() const { return entries_.size(); }
  auto find(const Key& key) const {
    auto place = places_.find(key);
    return place == places_.end() ? end() : begin() + std::ptrdiff_t(place->second);
  }
  bool contains(const Key& key) const { return places_.contains(key); }
  // Made where it is missing.
  Value& operator[](const Key& key) {
    auto [place, isNew] = places_.try_emplace(key, entries_.size());
    if (isNew) entries_.emplace_back(key, Value{});
    return entries_[place->second].second;
  }
  // False when the key has a value already, which stays.
  bool Add(const Key& key, Value value) {
    if (!places_.try_emplace(key, entries_.size()).second) return false;
    entries_.emplace_back(key, std::move(value));
    return true;
  }
  void clear() {
    entries_.clear();
    places_.clear();
  }

 private:
  std::vector<std::pair<Key, Value>> entries_;
  std::unordered_map<Key, size_t> places_;
};

}  // namespace game

namespace engine {
template <class Key, class Value>
struct TypeMaker<game::Dictionary<Key, Value>> : MapMaker<game::Dictionary<Key, Value>> {};
}  // namespace engine
