// What players see of themselves and of each other, and how far the tutorial has come.
#include "client/player/messages/GuideMessages.h"
#include "client/player/messages/UserMessages.h"
#include "server/Game.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

Response_User_Data GiveData(Turn& turn, const Request_User_Data&) {
  const Player& player = turn.Me();
  Response_User_Data reply;
  reply.userData = player.data;
  reply.userExtData.freeNameCount = player.freeNames;
  ShopData shop = Dated(player.shop, turn.now);
  reply.designData = {shop.shopLevel, shop.state, shop.stateRemainTime};
  reply.freeData = player.freeUses;
  reply.vipData = player.vip;
  return reply;
}

// A visit: the shop and what may be known of its keeper.
Response_User_Detail ShowPlayer(Turn& turn, const Request_User_Detail& request) {
  turn.Me();
  const Player* player = turn.game.accounts.Find(request.userId);
  Demand(player, Refused::kNotYours, "no such player");
  Response_User_Detail reply;
  reply.userId = player->userId;
  reply.userData = player->data;
  reply.userData.gold = reply.userData.gem = 0;
  reply.shopData = Dated(player->shop, turn.now);
  reply.floorData = player->floor;
  reply.wallData = player->walls;
  reply.furnitureList = player->furniture;
  return reply;
}

Response_User_SetGuide SetGuide(Turn& turn, const Request_User_SetGuide& request) {
  Demand(turn.rules.guide.Find(request.guideId), Refused::kNotYours, "no such step");
  Response_User_SetGuide reply;
  reply.guideId = turn.Change().data.guideId = request.guideId;
  return reply;
}

Response_User_SkipGuide SkipGuide(Turn& turn, const Request_User_SkipGuide&) {
  Response_User_SkipGuide reply;
  reply.guideId = turn.Change().data.guideId = kTutorialOver;
  return reply;
}

const Commands kCommands{GiveData, ShowPlayer, SetGuide, SkipGuide};

}  // namespace
}  // namespace server
