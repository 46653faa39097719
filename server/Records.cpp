/*
 * Compares a player's record with the rules and with itself, and describes the first contradiction
 * that it meets.
 */
#include "server/Records.h"

namespace server {

std::string FaultOf(const Player& player, const Rules& rules) {
  const UserData& data = player.data;
  for (int64_t amount :
       {data.gold, int64_t(data.gem), int64_t(data.energy), int64_t(data.drawing), int64_t(data.exp)})
    if (amount < 0) return "less than nothing of something";
  for (auto& [id, count] : player.items)
    if (count < 0) return Concat("less than nothing of ", id);
  if (!rules.levels.Find(data.level)) return Concat("there is no level ", data.level);
  if (!rules.shopSizes.Find(player.shop.shopLevel))
    return Concat("there is no shop of size ", player.shop.shopLevel);
  std::set<int> uids;
  for (const OneFurniture& piece : player.furniture)
    if (!uids.insert(piece.furnitureUid).second)
      return Concat("two pieces with the number ", piece.furnitureUid);
  // The views point into `player.equips`, which stays unchanged while the set lives.
  std::set<std::string_view> stacks;
  // A negative count and a second stack with the same id give the same answer, which names the
  // stack.
  for (const BagEquip& equip : player.equips)
    if (equip.count < 0 || equip.onShelfCount < 0 || !stacks.insert(equip.equipUid).second)
      return Concat("the equipment ", equip.equipUid);
  return "";
}

}  // namespace server
