// Who plays: logins, the character, accounts of platforms.
#include "client/config/GameSettingManager.h"
#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/messages/BindingMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/ReportMessages.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "server/Crafting.h"
#include "server/Favours.h"
#include "server/FloorPlan.h"
#include "server/Game.h"
#include "server/Looks.h"
#include "server/News.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

// The platform's account counts as one of the first kind that the client shows.
constexpr int kBindingType = 1;

// Asks the platform whether the account belongs to whoever has this token. That of a plain computer needs no question.
bool VouchesFor(const std::string& account, const std::string& token) {
  return !token.empty() && account == Protocol::PlatformAccount(token);
}

Player MakePlayer(Turn& turn, const std::string& userId) {
  Player player;
  player.userId = userId;
  player.account = "shop" + player.userId;
  player.mark = ToHex(RandomBytes(8));
  player.awaitsCharacter = !turn.game.House().givesCharacters;
  UserData& data = player.data;
  data.nickName = kUnnamed;
  data.level = 1;
  data.gold = 600;
  data.gem = 100;
  data.guideId = player.awaitsCharacter ? 0 : kTutorialOver;
  player.freeUses.freeHeroBuyCount = 1;
  WearFirstLook(player, turn.rules);
  FurnishShop(player, turn.now, turn.rules);
  BeginMaking(player, turn.rules);
  return player;
}

// A new device that asks again, because the answer was lost, gets the same player.
std::string Welcome(Turn& turn, const Request_User_Login& request) {
  std::string known = request.deviceId.empty() ? "" : turn.game.FindNewcomer(turn.text);
  if (!known.empty()) return known;
  turn.game.Admit(known);  // whom a closed house sends away takes nobody's turn
  Accounts& accounts = turn.game.accounts;
  std::string userId;
  if (turn.game.rates.Allow(Rates::kNewAccount, turn.origin.address)) {
    userId = accounts.NextUserId();
  } else {
    // A program that takes all of them closes the door to nobody.
    userId = turn.game.TakeIdleNewcomer(turn.origin.address);
    Demand(!userId.empty(), Refused::kTooMany);
    accounts.EndLogins(userId);
  }
  return turn.newcomer = turn.Begin(MakePlayer(turn, userId));
}

// Who comes with this token; empty when it is worth nothing. A ticket gives a new token, and the player's other devices
// have to come back over the account of the platform.
std::string Recognise(Turn& turn, const Request_User_Login& request) {
  Accounts& accounts = turn.game.accounts;
  auto proof = accounts.Check(request.accountToken);
  const Player* player = proof ? accounts.Find(proof->userId) : nullptr;
  bool isGood = player && proof->mark == player->mark && proof->number >= player->tokenNumber;
  if (!isGood && VouchesFor(request.platformUid, request.platformToken))
    player = accounts.Find(accounts.FindBound(request.platform, request.platformUid));
  else if (!isGood)
    return "";
  if (!player) return "";
  if (isGood && !proof->isTicket) return player->userId;
  Player known = *player;
  ++known.tokenNumber;
  return turn.Begin(known);
}

template <class Reply>
Reply BindingOf(const Player& player) {
  Reply reply;
  reply.bindingType = player.bindingType;
  reply.bindingId = player.bindingId;
  reply.bindingClaimState = player.isBindingRewarded;
  return reply;
}

// The account is the one whose token comes along; without a token a new one is made.
Response_User_Login LogIn(Turn& turn, const Request_User_Login& request) {
  constexpr size_t kLongestDevice = 200;
  Demand(request.deviceId.size() <= kLongestDevice, Refused::kNotUnderstood);
  Accounts& accounts = turn.game.accounts;
  Session session;
  session.userId = request.accountToken.empty() ? Welcome(turn, request) : Recognise(turn, request);
  Demand(!session.userId.empty(), Refused::kWrongProof, "unknown account");
  turn.game.Admit(session.userId);
  // The login after the making of a character names no device: it is the same one.
  session.device = request.deviceId.empty() ? accounts.LastDevice(session.userId) : request.deviceId;
  session.key = ToBase64(RandomBytes(6));
  const Player* before = accounts.Find(session.userId);
  turn.game.talk.BeginVisit(session.userId, before ? before->lastActive : turn.now);
  turn.newSession = accounts.Begin(session);
  turn.session = std::make_shared<Session>(session);

  const Player& player = turn.Me();
  auto reply = BindingOf<Response_User_Login>(player);
  reply.account = player.account;
  reply.userId = player.userId;
  reply.nickName = player.data.nickName;
  reply.accountToken = accounts.TokenOf(player);
  reply.isNewUser = player.awaitsCharacter;
  reply.k1 = session.key;
  return reply;
}

Response_User_Create CreateCharacter(Turn& turn, const Request_User_Create& request) {
  Player& player = turn.Change();
  // Whoever asks again has missed the answer: he has his shopkeeper, and goes on to the login.
  if (player.awaitsCharacter) {
    CheckPlayersName(turn, request.nickName);
    CheckLook(request.gender, request.userDress, player, turn.rules);
    player.data.nickName = request.nickName;
    player.data.gender = request.gender;
    player.data.userDress = request.userDress;
    player.awaitsCharacter = false;
  }
  Response_User_Create reply;
  reply.account = player.account;
  reply.userId = player.userId;
  return reply;
}

Response_Heartbeat Beat(Turn& turn, const Request_Heartbeat& request) {
  auto number = GameSettingManager::VersionNumber;
  turn.Me();
  // The house may ask for more than it did when he came through the gate.
  Demand(number(request.appVer) >= number(turn.game.House().appVer), Refused::kOldClient);
  Response_Heartbeat reply;
  News::Tell(turn, reply);
  // The answer to his leaving may have been lost.
  if (!request.unionId.empty() && request.unionId != turn.Me().membership.unionId) reply.newUnionEvent = 1;
  TellBlessing(turn, request, reply);
  TellTalk(turn, request, reply);
  return reply;
}

Response_User_BehaviorCounter Count(Turn& turn, const Request_User_BehaviorCounter& request) {
  for (const OneBehavior& behavior : request.list)
    LogDebug(turn.Me().userId, " did ", behavior.type, " ", behavior.optionName);
  return {};
}

// ---- Accounts of platforms

Response_User_BindingQuery FindBinding(Turn& turn, const Request_User_BindingQuery& request) {
  Accounts& accounts = turn.game.accounts;
  turn.Me();
  Response_User_BindingQuery reply;
  Demand(VouchesFor(request.platformUid, request.platformToken), Refused::kWrongProof);
  const Player* owner = accounts.Find(accounts.FindBound(request.platform, request.platformUid));
  if (!owner) return reply;
  reply.isBinding = 1;
  reply.alreadyBindingUser = owner->data;
  reply.alreadyBindingAccountToken = accounts.TicketFor(*owner);
  return reply;
}

Response_User_Binding Bind(Turn& turn, const Request_User_Binding& request) {
  Accounts& accounts = turn.game.accounts;
  Player& player = turn.Change();
  Demand(VouchesFor(request.platformUid, request.platformToken), Refused::kWrongProof);
  Demand(!player.bindingType && accounts.FindBound(request.platform, request.platformUid).empty(),
         Refused::kNotNow);
  accounts.Bind(player.userId, request.platform, request.platformUid);
  player.bindingType = kBindingType;
  constexpr int kLongestName = 40;
  player.bindingId = CutUtf16(request.platformUserName, kLongestName);
  return BindingOf<Response_User_Binding>(player);
}

Response_User_BindingClaim RewardBinding(Turn& turn, const Request_User_BindingClaim&) {
  Player& player = turn.Change();
  Demand(player.bindingType && !player.isBindingRewarded, Refused::kNotNow);
  player.isBindingRewarded = true;
  player.data.gem += int(turn.rules.Parameter(Par::BindingGems));
  turn.reason = EItemLogReason::AccountBinding;
  return BindingOf<Response_User_BindingClaim>(player);
}

const Commands kCommands{LogIn, CreateCharacter, Beat, Count, FindBinding, Bind, RewardBinding};

}  // namespace
}  // namespace server
