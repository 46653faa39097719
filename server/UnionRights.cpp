/*
 * Works out the door that a player finds at a union, and the empty union that his next founding
 * would end; neither changes anything.
 */
#include "server/UnionRights.h"

namespace server {

UnionDoor DoorFor(const Player& player, const Union& one, int now) {
  UnionDoor door = one.Door(now);
  bool isAwaited = one.IsAwaiting(now) && one.awaited == player.userId;
  if (!isAwaited && !one.IsOwner(player.userId)) return door;
  // Others may have come in the meantime.
  return {.level = 1, .members = door.members, .places = std::max(one.places, door.members + 1)};
}

const Union* EarlierUnionOf(Turn& turn, const Player& player) {
  // A union with a second owner never matches, since the whole list must equal his id.
  for (const Union* one : turn.unions.All())
    if (one->owners == std::vector{player.userId} && !one->HasPlayers()) return one;
  return nullptr;
}

}  // namespace server
