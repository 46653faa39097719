#pragma once
#include <algorithm>
#include <functional>

#include "client/Client.h"

namespace game {

// The id of what comes next in a list (`step` 1) or before (-1), round and round. From one that is not there any more it
// goes on at the first or the last; in an empty list nothing changes.
template <class List, class Id, class By = std::identity>
Id NextOf(const List& list, const Id& from, int step, By idOf = {}) {
  int count = int(list.size()), place = int(std::ranges::find(list, from, idOf) - list.begin());
  if (!count) return from;
  if (place == count) place = step < 0 ? 0 : -1;
  return std::invoke(idOf, list[size_t((place + step + count) % count)]);
}

}  // namespace game
