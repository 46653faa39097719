/*
 * Gives table tests one row type whose cells span integers of several widths, text, fractions, a
 * flag, an enum and lists, with defaults that mark an unfilled cell.
 */
#pragma once
#include "client/config/ConfigManager.h"

namespace tablefixture {

enum class Metal { kIron = 3, kGold = 7 };

struct Priced {
  int price = 5;
};

// A row with every kind of cell.
struct Ware : Priced {
  int id = 0;
  std::string name = "nameless";
  uint32_t count = 0;
  uint16_t small = 0;
  uint8_t tiny = 0;
  int64_t large = 0;
  float weight = 0;
  double exact = 0;
  bool isNew = true;
  Metal metal = Metal::kIron;
  std::vector<int> numbers{9};
  std::vector<float> places;
  std::vector<std::string> words;
};

}  // namespace tablefixture
