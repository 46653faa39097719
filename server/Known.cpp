#include "server/Known.h"

#include <algorithm>

namespace server {

void Known::SetChange(const Part& part, int64_t number) {
  // More than a client can have on its way; answers that have overtaken each other lead it back by no more.
  constexpr int64_t kMostBack = 500;
  constexpr size_t kMany = 2000;
  changes_[part] = number;
  if (changes_.size() < kMany || latest_ - forgotten_ < 2 * kMostBack) return;
  forgotten_ = latest_ - kMostBack;
  std::erase_if(changes_, [this](auto& change) { return change.second <= forgotten_; });
}

int64_t Known::ChangeOf(const Part& part, int64_t known) const {
  auto change = changes_.find(part);
  if (change != changes_.end() && change->second > known) return change->second;
  return known < forgotten_ ? forgotten_ : 0;
}

}  // namespace server
