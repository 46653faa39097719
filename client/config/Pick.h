#pragma once
#include <numeric>
#include <random>
#include <vector>

#include "client/Client.h"

namespace game {

// From 0 up to, not including, `end`; 0 when there is no such number.
inline int RandomBelow(int end) {
  static std::mt19937 engine{std::random_device()()};
  return end > 1 ? std::uniform_int_distribution<int>(0, end - 1)(engine) : 0;
}

inline float RandomBetween(float least, float most) {
  return least + (most - least) * float(RandomBelow(10001)) / 10000;
}

// Whether something with this chance happens.
inline bool randomResult(int percent) { return RandomBelow(100) < percent; }

// Any of the rows, each with the same chance; null when there is none.
template <class Row>
const Row* PickAny(const std::vector<const Row*>& rows) {
  return rows.empty() ? nullptr : rows[RandomBelow(int(rows.size()))];
}

// The place of one of the weights, each with a chance in proportion to it; -1 when there is none. A weight of 0 or
// less is never picked, though a negative one lowers the sum that is drawn from.
inline int getRandomValuefromweights(const std::vector<int>& weights) {
  int draw = RandomBelow(std::accumulate(weights.begin(), weights.end(), 0));
  for (size_t i = 0; i < weights.size(); ++i) {
    if (weights[i] <= 0) continue;
    if (draw < weights[i]) return int(i);
    draw -= weights[i];
  }
  return -1;
}

// The same for rows, by one of their columns.
template <class Row>
const Row* PickByWeight(const std::vector<const Row*>& rows, int Row::*weight) {
  std::vector<int> weights;
  for (const Row* row : rows) weights.push_back(row->*weight);
  int place = getRandomValuefromweights(weights);
  return place < 0 ? nullptr : rows[place];
}

}  // namespace game
