#pragma once
#include <algorithm>
#include <functional>

namespace engine {

// The first thing of a list that has this value, as a whole or in one field; null when none does.
//   FindIn(player.heroes, uid, &HeroInfo::heroUid)
template <class List, class Value, class By = std::identity>
auto FindIn(List& list, const Value& value, By by = {}) {
  auto found = std::ranges::find(list, value, by);
  return found == std::ranges::end(list) ? nullptr : &*found;
}

// What a map holds under this key; `missing` when there is nothing.
template <class Map, class Key>
typename Map::mapped_type ValueOf(const Map& map, const Key& key, typename Map::mapped_type missing = {}) {
  auto found = map.find(key);
  return found == map.end() ? missing : found->second;
}

}  // namespace engine
