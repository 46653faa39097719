#pragma once
#include "server/Turn.h"

namespace server {

// The union of who asks; refuses who is in none.
inline const Union& UnionOf(Turn& turn) {
  const Union* mine = turn.unions.Of(turn.Me().userId);
  Demand(mine, Refused::kNotYours, "he is in no union");
  return *mine;
}

// To be changed by somebody of at least that job.
inline Union& ChangeUnionOf(Turn& turn, EUnionJob least) {
  const std::string& userId = turn.Change().userId;
  const Union& mine = UnionOf(turn);
  Demand(mine.Find(userId)->job >= int(least), Refused::kNotYours, "he has no right to do that");
  return turn.unions.Change(mine);
}

}  // namespace server
