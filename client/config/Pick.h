#pragma once
#include <numeric>
#include <random>
#include <vector>

#include "client/Client.h"
#include "engine/script/Script.h"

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

struct ListExstensions {
  template <class T>
  static std::vector<T> Shuffle(std::vector<T> list) {
    for (int left = int(list.size()); left > 1; --left) std::swap(list[left - 1], list[RandomBelow(left)]);
    return list;
  }
  // Any of them, each with the same chance; an empty value when there is none.
  template <class T>
  static T GetRandomElement(const std::vector<T>& list) {
    return list.empty() ? T{} : list[RandomBelow(int(list.size()))];
  }
  // Fewer when the list has no more.
  template <class T>
  static std::vector<T> GetRandomElements(const std::vector<T>& list, int elementsCount) {
    std::vector<T> some = Shuffle(list);
    some.resize(std::min(some.size(), size_t(std::max(0, elementsCount))));
    return some;
  }

  // ---- For scripts
  static std::vector<ScriptValue> Shuffle(const std::vector<ScriptValue>& list) {
    return Shuffle<ScriptValue>(list);
  }
  static ScriptValue GetRandomElement(const std::vector<ScriptValue>& list) {
    return GetRandomElement<ScriptValue>(list);
  }
  static std::vector<ScriptValue> GetRandomElements(const std::vector<ScriptValue>& list, int elementsCount) {
    return GetRandomElements<ScriptValue>(list, elementsCount);
  }
};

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
