#include "server/UnionRights.h"

#include "server/Now.h"

namespace server {

UnionDoor DoorFor(const Player& player, const Union& one, int now) {
  const UnionPast& past = player.unionPast;
  bool isOwner = one.IsOwner(player.userId);
  UnionDoor door = one.Door();
  if (isOwner) door = {.level = 1, .members = door.members, .places = one.places};
  bool takesBack =
      (isOwner || past.unionId == one.id) && (past.returnDay != DayOf(now) || past.returns < kUnionReturns);
  int opens = takesBack || !past.leftTime ? 0 : past.leftTime + kUnionPause;
  if (int thrownOut = one.LastTime(UnionDeed::kThrownOut, player.userId))
    opens = std::max(opens, thrownOut + kUnionPause);
  door.wait = std::max(0, opens - now);
  return door;
}

const Union* EarlierUnionOf(Turn& turn, const Player& player) {
  for (const Union* one : turn.unions.All())
    if (one->owners == std::vector{player.userId} && !one->HasPlayers()) return one;
  return nullptr;
}

}  // namespace server
