#pragma once
#include "server/Turn.h"

// Who may come into a union, and what he may do there.
namespace server {

// A union's door as that player finds it: who has led it comes in whatever it says.
UnionDoor DoorFor(const Player& player, const Union& one, int now);
// The union that ends when he founds another one: it waits for nobody else. Null when there is none.
const Union* EarlierUnionOf(Turn& turn, const Player& player);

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

// To have its members, door or notice changed.
inline Union& RuleUnionOf(Turn& turn) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Manager);
  Demand(MayRuleUnion(mine.id, mine.Find(turn.Me().userId)->job), Refused::kNotYours, "residents lead here");
  return mine;
}

}  // namespace server
