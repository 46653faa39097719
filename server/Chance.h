#pragma once
#include <random>
#include <vector>

namespace server {

// Players take turns, so one source is enough. Tests seed it.
inline std::mt19937& Chance() {
  static std::mt19937 source(std::random_device{}());
  return source;
}

// From the least to the most, both among them.
inline int Random(int least, int most) { return std::uniform_int_distribution(least, most)(Chance()); }

// Which of them is drawn: each is as likely as its weight.
inline int Draw(const std::vector<float>& weights) {
  return std::discrete_distribution<int>(weights.begin(), weights.end())(Chance());
}

// Any of them; what is nothing when there is none.
template <class Thing>
Thing AnyOf(const std::vector<Thing>& things) {
  return things.empty() ? Thing() : things[size_t(Random(0, int(things.size()) - 1))];
}

}  // namespace server
