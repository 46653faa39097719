/*
 * Gives each pair of kind and address a share that refills with time; Allow takes one from it or
 * refuses.
 */
#include "server/Rates.h"

#include "engine/base/Text.h"
#include "server/Now.h"

namespace server {

using namespace engine;

bool Rates::Allow(Kind kind, const std::string& address) {
  struct Limit {
    double most, secondsForOne;
  };
  // Many players may share an address.
  static constexpr Limit kLimits[] = {{50, 60}, {30, 10}, {30, 60}, {60, 1}, {60, 1}, {1, 60}};
  constexpr size_t kMostAddresses = 10000;
  if (address.empty()) return true;
  if (shares_.size() > kMostAddresses) shares_.clear();
  const Limit& limit = kLimits[kind];
  int64_t now = Now();
  Share& share = shares_.try_emplace(Concat(int(kind), " ", address), Share{limit.most, now}).first->second;
  // With 0.2 left and a limit of 60 for one, 30 seconds make it 0.7: still refused, but kept for
  // the next call.
  share.left = std::min(limit.most, share.left + double(now - share.since) / limit.secondsForOne);
  share.since = now;
  if (share.left < 1) return false;
  --share.left;
  return true;
}

}  // namespace server
