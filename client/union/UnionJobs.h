#pragma once
#include "client/core/StaticConstants.h"
#include "client/ui/GUIIcon.h"

namespace game {

// The place of a job among all, from the lowest on; -1 for one that there is not.
inline int UnionJobIndex(int64_t job) {
  constexpr auto& kJobs = StaticConstants::unionJobArray;
  auto found = std::find(kJobs.begin(), kJobs.end(), job);
  return found == kJobs.end() ? -1 : int(found - kJobs.begin());
}

inline void ShowUnionJob(GUIIcon* icon, int64_t job) {
  int index = UnionJobIndex(job);
  icon->GetNode()->SetActive(index >= 0);
  if (index >= 0) icon->SetSprite("union_atlas", StaticConstants::unionJobIconArray[index]);
}

}  // namespace game
