#pragma once
#include <cstdint>
#include <initializer_list>
#include <random>
#include <vector>

namespace server {

// Players take turns, so one source is enough. Tests seed it.
inline std::mt19937& Chance() {
  static std::mt19937 source(std::random_device{}());
  return source;
}

// One that says the same whenever somebody asks about the same thing: what happens by the clock is nobody's luck.
inline std::minstd_rand Fate(std::initializer_list<int64_t> about) {
  uint64_t mixed = 0;
  for (int64_t part : about) {
    mixed += uint64_t(part) + 0x9e3779b97f4a7c15;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    mixed ^= mixed >> 31;
  }
  return std::minstd_rand(uint32_t(mixed));
}

// From the least to the most, both among them.
template <class Source = std::mt19937>
int Random(int least, int most, Source& source = Chance()) {
  return std::uniform_int_distribution(least, most)(source);
}

// Which of them is drawn: each is as likely as its weight.
inline int Draw(const std::vector<float>& weights) {
  return std::discrete_distribution<int>(weights.begin(), weights.end())(Chance());
}

// Any of them; what is nothing when there is none.
template <class Thing, class Source = std::mt19937>
Thing AnyOf(const std::vector<Thing>& things, Source& source = Chance()) {
  return things.empty() ? Thing() : things[size_t(Random(0, int(things.size()) - 1, source))];
}

}  // namespace server
