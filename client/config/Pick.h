#pragma once
#include <random>
#include <vector>

#include "client/Client.h"

namespace game {

// From 0 up to, not including, `end`; 0 when there is no such number.
inline int RandomBelow(int end) {
  static std::mt19937 engine{std::random_device()()};
  return end > 1 ? std::uniform_int_distribution<int>(0, end - 1)(engine) : 0;
}

// Any of the rows, each with the same chance; null when there is none.
template <class Row>
const Row* PickAny(const std::vector<const Row*>& rows) {
  return rows.empty() ? nullptr : rows[RandomBelow(int(rows.size()))];
}

// One of the rows with a chance in proportion to its weight. A weight of 0 or less is never picked, though a
// negative one lowers the sum that is drawn from.
template <class Row>
const Row* PickByWeight(const std::vector<const Row*>& rows, int Row::*weight) {
  int total = 0;
  for (const Row* row : rows) total += row->*weight;
  int draw = RandomBelow(total);
  for (const Row* row : rows) {
    if (row->*weight <= 0) continue;
    if (draw < row->*weight) return row;
    draw -= row->*weight;
  }
  return nullptr;
}

}  // namespace game
