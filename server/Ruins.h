#pragma once
#include <map>
#include <vector>

namespace server {

// How far a player is in the ruins. Every day his heroes are whole again; every Monday the way begins anew.
struct Ruins {
  int day = 0;              // to which the rest belongs, since 1970
  int house = 1;            // to be freed next; beyond the last one when all are free
  std::vector<int> fallen;  // its monsters, counted from 0 through all waves
  // What heroes who are hurt have left, by their ids, in parts of kWhole: clothes and companions change how much they can
  // bear. 0 for those who have fallen.
  std::map<int, int> life;
};
constexpr int kWhole = 10000;

}  // namespace server
