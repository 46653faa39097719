#pragma once
#include "career/Shopkeeper.h"

namespace career {

struct Life {
  Habits habits;
  int days = 0;
  int number = 1;  // another one brings other luck, and begins on another day of the week
};

// What `tell` writes to std::cout about each of them; none where a life ended badly. Each has a clock of his own, and so a
// process.
std::vector<std::optional<std::string>> Live(const std::vector<Life>& lives,
                                             const std::function<void(const Diary&)>& tell);

}  // namespace career
