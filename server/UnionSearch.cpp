// Finding unions and people by their names.
#include "client/config/WorldPar.h"
#include "server/Now.h"
#include "server/People.h"
#include "server/Ranking.h"
#include "server/UnionCards.h"
#include "server/UnionRights.h"

namespace server {
namespace {

constexpr size_t kShown = 20;

UnionSimpleData LineOf(Turn& turn, const Union& one) {
  UnionDoor door = DoorFor(turn.Me(), one, turn.now);
  UnionSimpleData line;
  line.unionId = one.id;
  line.unionName = one.name;
  line.unionLevel = one.Level();
  line.presidentUserId = one.President().userId;
  line.presidentNickName = CardOf(turn, line.presidentUserId).nickName;
  line.memberNum = int(one.members.size());
  line.memberNumLimit = door.places;
  line.enterSetting = door.setting;
  line.enterLevel = door.level;
  return line;
}

// When a player last came, or did something for the others.
int LastSeen(const Union& one) {
  int seen = 0;
  for (const Comrade& comrade : one.members)
    if (!IsResident(comrade.userId)) seen = std::max({seen, comrade.since, comrade.seen});
  return seen;
}

// As many as the list shows. Those of residents are always among them, however many players have founded.
void Shorten(std::vector<const Union*>& found) {
  auto residents = size_t(std::ranges::count_if(found, &Union::IsOfResidents));
  size_t left = kShown - std::min(kShown, residents);
  std::vector<const Union*> shown;
  for (const Union* one : found)
    if (one->IsOfResidents() || (left && left--)) shown.push_back(one);
  found = shown;
}

// Without a name those that the player could enter, but not where he belongs. The one that he has founded and left comes
// first, what players have left behind or forgotten last, after those of residents.
Response_Union_List FindUnions(Turn& turn, const Request_Union_List& request) {
  const Player& player = turn.Me();
  int least = int(turn.rules.Parameter(Par::UnionLevel));
  std::vector<const Union*> found = turn.unions.All();
  std::erase_if(found, [&](const Union* one) {
    if (!request.searchName.empty()) return !turn.game.names.Has(one->name, request.searchName);
    if (one->Find(player.userId)) return true;
    return DoorFor(player, *one, turn.now).Refuses(player.data.level, player.data.invest, least).has_value();
  });
  auto placeOf = [&](const Union* one) {
    constexpr int kForgottenDays = 14;
    int seen = LastSeen(*one);
    bool isLeft = one->deserted || seen <= turn.now - kForgottenDays * kDaySeconds;
    int rank = one->IsOfResidents() ? 1 : isLeft ? 2 : 0;
    return std::tuple(!one->IsOwner(player.userId), rank, -one->Level(), -seen);
  };
  std::map<const Union*, decltype(placeOf(nullptr))> places;
  for (const Union* one : found) places[one] = placeOf(one);
  std::ranges::stable_sort(found, {}, [&](const Union* one) { return places.at(one); });
  Shorten(found);
  Response_Union_List reply;
  for (const Union* one : found) reply.unionList.push_back(LineOf(turn, *one));
  return reply;
}

Response_Union_UserData FindPeople(Turn& turn, const Request_Union_UserData& request) {
  turn.Me();
  Response_Union_UserData reply;
  if (request.searchName.empty()) return reply;
  std::vector<std::string> found =
      PlayersCalled(turn.game.accounts.Storage(), request.searchName, int(kShown));
  for (const Resident* resident : turn.rules.townspeople.All())
    if (turn.game.names.Has(resident->name, request.searchName)) found.push_back(ToText(resident->id));
  if (found.size() > kShown) found.resize(kShown);
  for (const std::string& userId : found) {
    UnionData home = UnionDataOf(turn, userId);
    reply.unionMemberList.push_back({home.unionName, MemberOf(turn, userId, home.memberJob)});
  }
  return reply;
}

const Commands kCommands{FindUnions, FindPeople};

}  // namespace
}  // namespace server
