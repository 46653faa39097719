#pragma once
#include <random>
#include <vector>

namespace server {

// From the least to the most, both among them. Players take turns, so one source is enough.
inline int Random(int least, int most) {
  static std::mt19937 source(std::random_device{}());
  return std::uniform_int_distribution(least, most)(source);
}

// Any of them; what is nothing when there is none.
template <class Thing>
Thing AnyOf(const std::vector<Thing>& things) {
  return things.empty() ? Thing() : things[size_t(Random(0, int(things.size()) - 1))];
}

}  // namespace server
