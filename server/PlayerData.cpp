// What players see of themselves and of each other.
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"
#include "server/Game.h"
#include "server/Lesson.h"
#include "server/People.h"
#include "server/Pets.h"
#include "server/Shop.h"
#include "server/Till.h"
#include "server/Turn.h"
#include "server/UnionCards.h"

namespace server {
namespace {

Response_User_Data GiveData(Turn& turn, const Request_User_Data&) {
  const Player& player = turn.Me();
  Response_User_Data reply;
  reply.userData = player.data;
  // Written into the reply's copy; the lesson is worked out from the player on each request, and
  // his own record is left alone.
  reply.userData.guideId = NextLesson(player, turn.rules);
  reply.userExtData.freeNameCount = player.freeNames;
  // Dated first, because the record keeps moments while the client gets the time that remains.
  ShopData shop = Dated(player.shop, turn.now);
  reply.designData = {shop.shopLevel, shop.state, shop.stateRemainTime};
  reply.unionData = UnionDataOf(turn, player.userId);
  reply.freeData = player.freeUses;
  reply.vipData = Dated(player.vip, turn.now);
  reply.petInfo = MainPet(player, turn.now);
  reply.mainPetUid = player.mainPetUid;
  return reply;
}

// ---- Others

const Player& FindPlayer(Turn& turn, const std::string& userId) {
  turn.Me();
  const Player* player = turn.game.accounts.Find(userId);
  Demand(player, Refused::kNotYours, "no such player");
  return *player;
}

// What everybody may know.
UserData PublicData(const Player& player) {
  // Works on a copy, so blanking gold and gems leaves the player's own money untouched. GiveData
  // does not go through here, as the owner is to see his amounts.
  UserData data = player.data;
  data.gold = data.gem = 0;
  return data;
}

Response_Union_SearchUserData ShowProfile(Turn& turn, const Request_Union_SearchUserData& request) {
  Response_Union_SearchUserData reply;
  turn.Me();
  reply.unionData = UnionDataOf(turn, request.userId);
  // Residents are tried first, by their number in the table. Their answer ends here without pet or
  // VIP data; any other id has to belong to an account, or FindPlayer refuses the request.
  if (const Resident* resident = FindResident(request.userId, turn.rules)) {
    reply.userId = request.userId;
    reply.userData = PublicData(*resident, turn);
    reply.lastActiveTime = LastActiveOf(turn, request.userId);
    return reply;
  }
  const Player& player = FindPlayer(turn, request.userId);
  reply.userId = player.userId;
  reply.userData = PublicData(player);
  reply.lastActiveTime = LastActiveOf(turn, player.userId);
  reply.petInfo = MainPet(player, turn.now);
  reply.vipData = Dated(player.vip, turn.now);
  return reply;
}

Response_User_Detail ShowShop(Turn& turn, const Request_User_Detail& request) {
  // Declared outside the branch because `player` below may refer to it until the reply is filled.
  // A resident's shop is built for this one request, while a player's is read where it is stored:
  // both sides of the choice are lvalues, so neither is copied.
  Player home;
  const Resident* resident = FindResident(request.userId, turn.rules);
  if (resident) home = HomeOf(*resident, turn);
  const Player& player = resident ? home : FindPlayer(turn, request.userId);
  Response_User_Detail reply;
  reply.userId = player.userId;
  UnionData his = UnionDataOf(turn, player.userId);
  reply.unionId = his.unionId;
  reply.guildData = {his.unionName, his.unionLevel};
  // From here on residents and players are treated alike: the built home passes through the same
  // blanking of money as an account does.
  reply.userData = PublicData(player);
  reply.shopData = Dated(player.shop, turn.now);
  reply.floorData = player.floor;
  reply.wallData = player.walls;
  reply.furnitureList = player.furniture;
  // Leaves out places without a pet, so the list can be shorter than the number of pet houses
  // among the furniture.
  reply.petList = PetsOf(player, turn.now);
  return reply;
}

const Commands kCommands{GiveData, ShowProfile, ShowShop};

}  // namespace
}  // namespace server
